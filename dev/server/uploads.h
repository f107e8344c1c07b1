// The players' pictures and voices. Below the address that the version list gives, there are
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
  static constexpr std::size_t largest = 1 << 20;  // bytes; the client keeps nothing larger either

  /// Keeps the uploads in the folder, so that they outlive the server. Without a folder they are gone with it.
  explicit Uploads(std::filesystem::path folder);

  /// Returns false for a file that can't be kept.
  bool take(const FormFile& file);
  bool takeChart(const std::string& account, const FormFile& file);
  /// Returns the requested file, an empty text after a deletion, or nothing if the path asks for neither.
  std::optional<std::string> answer(const std::string& path, const Fields& fields);

 private:
  bool keep(const std::string& folder, const FormFile& file);

  const std::filesystem::path folder_;
  std::mutex mutex_;
  std::map<std::string, std::string> files_;  // by folder and name, "KeepSound/NAME.bytes"
};

}  // namespace server
