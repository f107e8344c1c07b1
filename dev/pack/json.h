// Texts of scenes and timelines, for what is changed in them.
#pragma once
#include <rapidjson/document.h>

#include "formats.h"

namespace pack {

rapidjson::Document parseJson(const Bytes& text);
Bytes textOf(const rapidjson::Value& part);

/// Visits every object of a text, the outer ones first. What a visit makes of one may be no object.
template <class Visit>
void eachObject(rapidjson::Value& part, const Visit& visit) {
  if (part.IsObject()) visit(part);
  if (part.IsArray())
    for (auto& each : part.GetArray()) eachObject(each, visit);
  if (part.IsObject())
    for (auto& line : part.GetObject()) eachObject(line.value, visit);
}

}  // namespace pack
