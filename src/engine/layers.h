// The names of the render layers. Scene files and cameras use their numbers.
#pragma once
#include <algorithm>
#include <array>
#include <string_view>

namespace dance {

inline constexpr std::array<std::string_view, 32> layerNames = {
    "Default", "", "", "", "", "UI2DLayer", "", "", "Player", "UI3DLayer", "Scene3DUI", "Renderer3DPlayer", "UI2DBackLayer"};

/// -1 for a name that no layer has.
constexpr int layerByName(std::string_view name) {
  const auto it = std::find(layerNames.begin(), layerNames.end(), name);
  return name.empty() || it == layerNames.end() ? -1 : int(it - layerNames.begin());
}

/// Colliders on these layers are only there for the player's fingers: characters and triggers ignore them.
constexpr bool isInterfaceLayer(int layer) {
  constexpr std::string_view names[] = {"UI2DLayer", "UI3DLayer", "Scene3DUI", "UI2DBackLayer"};
  return std::ranges::any_of(names, [=](auto name) { return layerByName(name) == layer; });
}

}  // namespace dance
