/*
 * Writes the preview's bundles in two passes: first the additional files, then the animation clips
 * found in the moves' JSON. The order matters in the second pass: the plain pair of clips is
 * written from the object as parsed, and only then is the same object cut down in place for the
 * "_ff" pair.
 */
#include "preview.h"

#include "bundle.h"
#include "files.h"
#include "json.h"

namespace pack {

namespace {

/// Makes the clip hold its first pose, so that dancers can fade over to it before they dance.
void holdBeginning(rapidjson::Value& clip, rapidjson::Document::AllocatorType& memory) {
  if (!clip.HasMember("tracks")) return;
  for (auto& track : clip["tracks"].GetArray()) {
    rapidjson::Value &keys = track["keys"], later(keys[0], memory);
    // The deep copy lets the time change without touching the first key: [[0, 5], [0.4, 9]] ends
    // as [[0, 5], [1, 5]].
    later[0] = 1;
    keys.Erase(keys.Begin() + 1, keys.End());
    keys.PushBack(later, memory);
  }
}

}  // namespace

void writePreview(const std::filesystem::path& folder, const Bytes& moves, const Files& more) {
  const auto clip = [&](const std::string& name, const Bytes& text) {
    write(folder / "AnimationBundle" / (name + ".bytes"), bundleOf({{name + ".record", text}}));
  };
  Files cameras;
  for (auto& [file, text] : more)
    if (file.ends_with(".record")) clip(file.substr(0, file.rfind('.')), text);
    else cameras[file] = text;
  write(folder / "CameraBundle/cameralist_playerpkg.bytes", bundleOf(cameras));

  auto scene = parseJson(moves);
  eachObject(scene, [&](rapidjson::Value& part) {
    if (!part.HasMember("class") || part["class"] != "AnimationClip") return;
    const std::string name = part["name"].GetString();
    const auto both = [&](const std::string& ending) {
      for (const char* dancer : {"playerpkg_b_", "playerpkg_g_"}) clip(dancer + name + ending, textOf(part));
    };
    both("");
    within("clip " + name + ": ", [&] { holdBeginning(part, scene.GetAllocator()); });
    both("_ff");
  });
}

}  // namespace pack
