// Pictures and voices of the players. The version list names the address; behind it stand
//
//   upload.do                                              a form with one file: its type is the kind, such as "KeepSound"
//                                                          and its name has a proof, see provenName() in accounts.h
//   KeepSound/20240105/NAME.bytes                          that file; the date is part of its name, too
//   delete.do?file_name=NAME.PROOF.bytes&content_type=KeepSound
//   UserUpload/MusicEdit/ACCOUNT/NAME.txt                  a maker's chart, which came through chart_uploads.h
#pragma once
#include <filesystem>
#include <mutex>
#include <optional>

#include "forms.h"

namespace server {

class Uploads {
 public:
  static constexpr std::size_t largest = 1 << 20;  // what the client keeps as well

  /// In a folder they outlive the server; without one they are gone with it.
  explicit Uploads(std::filesystem::path folder);

  /// Answers false for what can't be kept.
  bool take(const FormFile& file);
  bool takeChart(const std::string& account, const FormFile& file);
  /// The file, an empty answer to a deletion, or nothing when the path is none of these.
  std::optional<std::string> answer(const std::string& path, const Fields& fields);

 private:
  bool keep(const std::string& folder, const FormFile& file);

  const std::filesystem::path folder_;
  std::mutex mutex_;
  std::map<std::string, std::string> files_;  // by folder and name, "KeepSound/NAME.bytes"
};

}  // namespace server
