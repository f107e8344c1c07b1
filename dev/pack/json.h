// Texts of scenes and timelines, for what is changed in them.
#pragma once
#include <rapidjson/document.h>

#include "formats.h"

namespace pack {

rapidjson::Document parseJson(const Bytes& text);
Bytes textOf(const rapidjson::Value& part);

/// Visits every object of a text, the outer ones first.
template <class Visit>
void eachObject(rapidjson::Value& part, const Visit& visit) {
  if (part.IsArray())
    for (auto& each : part.GetArray()) eachObject(each, visit);
  if (!part.IsObject()) return;
  visit(part);
  for (auto& line : part.GetObject()) eachObject(line.value, visit);
}

}  // namespace pack
