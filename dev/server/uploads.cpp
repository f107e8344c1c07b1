/*
 * Keeps uploaded files in a map from relative path to content, with a copy on disk if there is a
 * folder. The constructor fills the map from that folder, and afterwards requests are answered
 * from memory alone. take() and takeChart() only choose the folder and leave the checks and the
 * storing to keep(). The mutex covers the map and the disk together, so both change in step.
 */
#include "uploads.h"

#include <algorithm>
#include <iostream>
#include <iterator>

#include "../whole_file.h"
#include "texts.h"

namespace server {

namespace {
// The kinds are also the names of the folders, and take() refuses others.
constexpr const char* kinds[] = {"UserPicture", "UserSound", "KeepSound"};
constexpr char charts[] = "UserUpload/MusicEdit/";
}  // namespace

Uploads::Uploads(std::filesystem::path folder) : folder_(std::move(folder)) {
  if (!std::filesystem::exists(folder_)) return;
  for (auto& file : std::filesystem::recursive_directory_iterator(folder_)) {
    if (!file.is_regular_file()) continue;
    std::ifstream in(file.path(), std::ios::binary);
    files_[std::filesystem::relative(file, folder_)] = {std::istreambuf_iterator<char>(in), {}};
  }
}

bool Uploads::take(const FormFile& file) {
  return std::find(std::begin(kinds), std::end(kinds), file.type) != std::end(kinds) && keep(file.type, file);
}
bool Uploads::takeChart(const std::string& account, const FormFile& file) { return keep(charts + account, file); }

bool Uploads::keep(const std::string& folder, const FormFile& file) {
  if (!isPlainKey(file.name) || file.content.empty() || file.content.size() > largest) return false;
  const std::lock_guard lock(mutex_);
  const std::string key = folder + '/' + file.name;
  if (!folder_.empty()) try {
      // The disk comes first: if storing throws, the map still has its former entry and the caller
      // gets false.
      std::filesystem::create_directories(folder_ / folder);
      storeFile(folder_ / key, file.content);
    } catch (const std::exception& failure) {
      std::cerr << failure.what() << std::endl;
      return false;
    }
  files_[key] = file.content;
  return true;
}

std::optional<std::string> Uploads::answer(const std::string& path, const Fields& fields) {
  const std::lock_guard lock(mutex_);
  if (path.ends_with("/delete.do")) {
    const std::string key = fieldOf(fields, "content_type") + '/' + fieldOf(fields, "file_name");
    // The disk is only touched if the map had this key.
    if (files_.erase(key) && !folder_.empty()) std::filesystem::remove(folder_ / key);
    return "";
  }
  if (path.starts_with(std::string("/") + charts))
    if (const auto chart = files_.find(path.substr(1)); chart != files_.end()) return chart->second;
  // Only the kind and the last part of the path count, so "/KeepSound/20240105/a.bytes" finds
  // "KeepSound/a.bytes".
  for (const std::string kind : kinds)
    if (path.find('/' + kind + '/') != path.npos)
      if (const auto file = files_.find(kind + path.substr(path.rfind('/'))); file != files_.end()) return file->second;
  return std::nullopt;
}

}  // namespace server
