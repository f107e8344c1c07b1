// The servers that a player can choose, with their lines: halls of the same game, each with limited room.
#pragma once
#include <span>

#include "world.h"

namespace server {

struct Line {
  std::int32_t id;
  Text name;
  int room;
  bool isNew, recommended;
};
struct Zone {
  Text name;
  int group;
  std::span<const Line> lines;
  bool open;
};
std::span<const Zone> zones();

int playersIn(const World& world, std::int32_t line);
/// Whether one more player may enter the line. Nobody is turned away from line 0, which is for players who chose none.
bool hasRoom(const World& world, std::int32_t line);

}  // namespace server
