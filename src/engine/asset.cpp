/*
 * Turns named files into objects. AssetLoader objects register a function per name ending, and
 * loadAsset picks one of them or falls back to a TextAsset.
 */
#include "engine/asset.h"

#include <map>

namespace dance {

namespace {
// Created at first use, so that static loaders in other files can register in whatever order they
// are constructed.
std::map<std::string, AssetLoader::Load, std::less<>>& loaders() {
  static std::map<std::string, AssetLoader::Load, std::less<>> byEnding;
  return byEnding;
}
}  // namespace

AssetLoader::AssetLoader(std::string ending, Load load) { loaders()[std::move(ending)] = std::move(load); }

Shared<Object> loadAsset(const std::string& name, const AssetSource& source) {
  auto bytes = source ? source(name) : std::nullopt;
  if (!bytes) throw std::runtime_error("there is no file " + name);
  // The last dot counts and stays in the ending: "a.b.png" looks up ".png".
  const auto dot = name.rfind('.');
  const auto it = dot == name.npos ? loaders().end() : loaders().find(std::string_view(name).substr(dot));
  if (it != loaders().end()) return it->second(name, std::move(*bytes));
  auto text = make<TextAsset>();
  text->name = name;
  text->bytes = std::move(*bytes);
  return text;
}

MEMBERS(TextAsset) { return {FIELD(name), FIELD(bytes), READONLY(text)}; }

}  // namespace dance
