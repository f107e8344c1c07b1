/*
 * Describes the zones and lines in fixed tables, and counts the players of a line from the world,
 * so that no counter has to be kept in step.
 */
#include "lines.h"

namespace server {

namespace {
const Line north[] = {{10011, {"北极星", "Polaris"}, 200, false, true},
                      {10012, {"银河", "Milky Way"}, 200, false, false},
                      {10013, {"双子星", "Gemini"}, 2, false, false}};
const Line south[] = {{10021, {"南十字", "Crux"}, 200, true, true}, {10022, {"彗星", "Comet"}, 200, true, false}};
const Zone all[] = {
    {{"星海", "Starsea"}, 1, north, true}, {{"月湾", "Moon Bay"}, 2, south, true}, {{"云顶", "Cloudtop"}, 3, {}, false}};
}  // namespace

std::span<const Zone> zones() { return all; }

int playersIn(const World& world, std::int32_t line) {
  return int(std::ranges::count_if(world.people, [&](auto& each) { return each.second.out && each.second.line == line; }));
}

bool hasRoom(const World& world, std::int32_t line) {
  if (!line) return true;
  for (auto& zone : all)
    for (auto& each : zone.lines)
      if (each.id == line) return playersIn(world, line) < each.room;
  return false;
}

}  // namespace server
