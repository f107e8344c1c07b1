#include "uploads.h"

#include <algorithm>

#include "texts.h"

namespace server {

namespace {
constexpr const char* kinds[] = {"UserPicture", "UserSound", "KeepSound"};
constexpr char charts[] = "/UserUpload/MusicEdit/";
constexpr std::size_t largest = 1 << 20;  // what the client keeps as well
}  // namespace

bool Uploads::take(const FormFile& file) {
  return std::find(std::begin(kinds), std::end(kinds), file.type) != std::end(kinds) && keep(file.type, file);
}
bool Uploads::takeChart(const std::string& account, const FormFile& file) { return keep(charts + account, file); }

bool Uploads::keep(const std::string& folder, const FormFile& file) {
  if (!isPlainKey(file.name) || file.content.empty() || file.content.size() > largest) return false;
  const std::lock_guard lock(mutex_);
  files_[folder + '/' + file.name] = file.content;
  return true;
}

std::optional<std::string> Uploads::answer(const std::string& path, const Fields& fields) {
  const std::lock_guard lock(mutex_);
  if (path.ends_with("/delete.do")) {
    files_.erase(fieldOf(fields, "content_type") + '/' + fieldOf(fields, "file_name"));
    return "";
  }
  if (path.starts_with(charts))
    if (const auto chart = files_.find(path); chart != files_.end()) return chart->second;
  for (const std::string kind : kinds)
    if (path.find('/' + kind + '/') != path.npos)
      if (const auto file = files_.find(kind + path.substr(path.rfind('/'))); file != files_.end()) return file->second;
  return std::nullopt;
}

}  // namespace server
