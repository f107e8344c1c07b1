// Reads local files by address: "file://PATH", or "jar:file://PACKAGE!/NAME" for a file in a package (a folder or a zip).
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

struct zip;

namespace dance {

/// The zip that was read last. A caller that reads many files of one package keeps it open between them.
struct OpenPackage {
  std::string path;
  std::shared_ptr<zip> archive;
};

struct LocalFile {
  std::int64_t size = 0;
  /// Copies up to `most` of the next bytes, and returns how many: 0 at the end.
  std::function<std::size_t(char* to, std::size_t most)> read;

  static bool names(std::string_view url) { return url.starts_with("file://") || url.starts_with("jar:file://"); }
  /// Throws when there is no such file, and when a name leads out of its package.
  static LocalFile open(std::string_view url, OpenPackage& package);
};

}  // namespace dance
