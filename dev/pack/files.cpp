/*
 * Moves files between the disk and strings in memory. Trees are read into a map by relative path,
 * and text files go through sourceText on the way, while others keep their bytes. Writing compares
 * with the file on disk first.
 */
#include "files.h"

#include <fstream>
#include <iterator>
#include <stdexcept>

#include "../source_text.h"
#include "../whole_file.h"

namespace pack {

namespace fs = std::filesystem;

namespace {

bool isText(const fs::path& file) {
  for (const char* ending : {".lua", ".def", ".txt", ".xml", ".json", ".timeline", ".record"})
    if (file.extension() == ending) return true;
  return false;
}

}  // namespace

Bytes read(const fs::path& file) {
  std::ifstream in(file, std::ios::binary);
  if (!in) throw std::runtime_error("cannot read " + file.string());
  return {std::istreambuf_iterator<char>(in), {}};
}

Files readTree(const fs::path& folder, const std::string& ending) {
  Files files;
  if (!fs::is_directory(folder)) return files;
  for (auto& entry : fs::recursive_directory_iterator(folder)) {
    const fs::path& file = entry.path();
    const bool isHidden = file.filename().string().starts_with('.');  // some systems put a hidden file beside each file
    // An empty `ending` fits every name, so a caller that gives none gets all files that aren't
    // hidden.
    if (!entry.is_regular_file() || isHidden || !file.string().ends_with(ending)) continue;
    const std::string name = file.lexically_relative(folder).generic_string();
    Bytes& content = files[name] = read(file);
    // A failure names its file with the folder in front, such as "Lua/Stage/Note.lua, ".
    if (isText(file)) content = within((folder.filename() / name).string() + ", ", [&] { return sourceText(content); });
  }
  return files;
}

void write(const fs::path& file, const Bytes& content, bool waitsForDisk) {
  // An unchanged file isn't touched, so its modification time stays too.
  if (fs::exists(file) && read(file) == content) return;
  fs::create_directories(file.parent_path());
  replaceFile(file, content, waitsForDisk);
}

}  // namespace pack
