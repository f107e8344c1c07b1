// Compiles timelines from their texts. The data that the scripts of a clip or a track need are written in plain words,
//
//   "data": {"CameraShot": {"Place": "Side", "Height": 1.5}}
//
// and become a structure of the schema, just as the scripts' own "SerializeData" would store them.
#pragma once
#include "schema.h"

namespace pack {

Bytes compileTimeline(const Bytes& text, const Schema& schema);

}  // namespace pack
