// Reads and writes the JSON of scenes and timelines, so that the packer can change it.
#pragma once
#include <stdexcept>

// Makers' files can have any value anywhere. RapidJSON's headers must come after this, so that all code has the same check.
#define RAPIDJSON_ASSERT(x) ((x) ? void() : throw std::runtime_error("a value is missing or has the wrong type"))
#include <rapidjson/document.h>

#include "formats.h"

namespace pack {

rapidjson::Document parseJson(const Bytes& text);
Bytes textOf(const rapidjson::Value& part);

/// Visits every object in the JSON, outer ones first. A visit may turn the object into another kind of value.
template <class Visit>
void eachObject(rapidjson::Value& part, const Visit& visit) {
  if (part.IsObject()) visit(part);
  if (part.IsArray())
    for (auto& each : part.GetArray()) eachObject(each, visit);
  if (part.IsObject())
    for (auto& line : part.GetObject()) eachObject(line.value, visit);
}

}  // namespace pack
