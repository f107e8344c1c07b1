// Compiles timelines from their texts. The data that the scripts of a clip or a track need are written in plain words,
//
//   "data": {"CameraShot": {"X": 0, "Y": 3.1, "Z": -7.9, "Tilt": 13, "Turn": 0}}
//
// and become a structure of the schema, just as the scripts' own "SerializeData" would store them.
#pragma once
#include "schema.h"

namespace pack {

Bytes compileTimeline(const Bytes& text, const Schema& schema);

}  // namespace pack
