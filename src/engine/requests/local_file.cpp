/*
 * Turns an address into a size and a function that reads the next bytes, whether the file lies on
 * disk, in a folder that serves as a package, or in a zip. LocalFile::open() splits the address,
 * checks a package's inner name and picks the reader. The reader owns what it reads from, so it
 * works on after the caller's OpenPackage has moved to another zip.
 */
#include "engine/requests/local_file.h"

#include <zip.h>

#include <filesystem>
#include <fstream>
#include <stdexcept>

namespace dance {

namespace fs = std::filesystem;

namespace {

bool staysInside(const fs::path& name) {
  // Follows the name step by step: "a/../b" goes 1, 0, 1 and passes, while "a/../../b" reaches -1
  // and is refused, even though it comes back up later.
  int depth = 0;
  for (const auto& step : name)
    if (step == "..") {
      if (--depth < 0) return false;
    } else if (step != ".") {
      ++depth;
    }
  return !name.is_absolute() && name.native().find('\0') == std::string::npos;
}

LocalFile plainFile(const std::string& path) {
  std::error_code failure;
  const auto size = std::int64_t(fs::file_size(path, failure));
  if (failure) throw std::runtime_error(path + ": " + failure.message());
  // Shared, because a std::function must be copyable and a stream is not.
  auto file = std::make_shared<std::ifstream>(path, std::ios::binary);
  if (!*file) throw std::runtime_error(path + " can not be read");
  return {size, [file, path](char* to, std::size_t most) {
            file->read(to, std::streamsize(most));
            // A short last piece sets only the end and fail flags, so reaching the end is no
            // error; the call after it returns 0.
            if (file->bad()) throw std::runtime_error(path + " can not be read");
            return std::size_t(file->gcount());
          }};
}

LocalFile packedFile(const std::shared_ptr<zip>& archive, const std::string& name) {
  const auto fail = [=] { throw std::runtime_error(name + ": " + zip_strerror(archive.get())); };
  zip_stat_t facts;
  if (zip_stat(archive.get(), name.c_str(), 0, &facts) < 0) fail();
  // The package stays open for as long as one of its files.
  const std::shared_ptr<zip_file_t> file(zip_fopen(archive.get(), name.c_str(), 0),
                                         [archive](zip_file_t* f) { f ? zip_fclose(f) : 0; });
  if (!file) fail();
  return {std::int64_t(facts.size), [=](char* to, std::size_t most) {
            const auto count = zip_fread(file.get(), to, most);
            if (count < 0) fail();
            return std::size_t(count);
          }};
}

}  // namespace

LocalFile LocalFile::open(std::string_view url, OpenPackage& package) {
  const std::string path(url.substr(url.find("://") + 3));
  if (url.starts_with("file:")) return plainFile(path);
  const auto end = path.find("!/");
  if (end == path.npos) throw std::invalid_argument("the address names no file of the package");
  const std::string name = path.substr(end + 2), where = path.substr(0, end);
  if (!staysInside(name)) throw std::invalid_argument("the address leads out of the package");
  if (fs::is_directory(where)) return plainFile(where + "/" + name);
  // After a failed opening the path still names the earlier package, but the archive is null, so
  // the second test makes the next call open it again.
  if (package.path != where || !package.archive) {
    int failure = 0;
    package.archive.reset(zip_open(where.c_str(), ZIP_RDONLY, &failure), [](zip* z) { z ? zip_discard(z) : void(); });
    if (!package.archive) throw std::runtime_error("the package " + where + " can not be opened");
    package.path = where;
  }
  return packedFile(package.archive, name);
}

}  // namespace dance
