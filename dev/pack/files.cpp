#include "files.h"

#include <fstream>
#include <iterator>
#include <stdexcept>

namespace pack {

namespace fs = std::filesystem;

Bytes read(const fs::path& file) {
  std::ifstream in(file, std::ios::binary);
  if (!in) throw std::runtime_error("cannot read " + file.string());
  return {std::istreambuf_iterator<char>(in), {}};
}

Files readTree(const fs::path& folder, const std::string& ending) {
  Files files;
  if (!fs::is_directory(folder)) return files;
  for (auto& entry : fs::recursive_directory_iterator(folder))
    if (entry.is_regular_file() && entry.path().string().ends_with(ending))
      files[entry.path().lexically_relative(folder).generic_string()] = read(entry.path());
  return files;
}

void write(const fs::path& file, const Bytes& content) {
  if (fs::exists(file) && read(file) == content) return;
  fs::create_directories(file.parent_path());
  const fs::path part = file.string() + ".part";
  std::ofstream out(part, std::ios::binary);
  out << content;
  out.close();
  if (!out) throw std::runtime_error("cannot write " + file.string());
  fs::rename(part, file);
}

}  // namespace pack
