// Timelines from their texts. What the scripts of a clip or a track need stands there in plain words,
//
//   "data": {"CameraShot": {"Place": "Side", "Height": 1.5}}
//
// and becomes a structure of the schema, as their own "SerializeData" would store it.
#pragma once
#include "schema.h"

namespace pack {

Bytes compileTimeline(const Bytes& text, const Schema& schema);

}  // namespace pack
