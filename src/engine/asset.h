// Things that scenes refer to and that come from files: pictures, texts, sounds. What a file becomes depends on the
// ending of its name:
//
//   static const AssetLoader png{".png", [](const std::string& name, Bytes bytes) -> Shared<Object> { ... }};
//
// A file without a loader is a TextAsset.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

/// Returns the bytes of the file with that name, or nothing when there is none.
using AssetSource = std::function<std::optional<Bytes>(const std::string& name)>;

struct AssetLoader {
  using Load = std::function<Shared<Object>(const std::string& name, Bytes bytes)>;
  AssetLoader(std::string ending, Load load);
};

/// Throws when the source has no such file or it can't be read. For an unreadable record, it logs why and returns null.
Shared<Object> loadAsset(const std::string& name, const AssetSource& source);

class TextAsset : public Object {
  PLAIN_CLASS(TextAsset, Object)
 public:
  std::string name;
  Bytes bytes;
  std::string get_text() const { return {bytes.begin(), bytes.end()}; }
};

}  // namespace dance
