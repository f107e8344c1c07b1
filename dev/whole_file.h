// Files that are there as a whole or not at all.
#pragma once
#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <string>

/// In place of an earlier one, which stays when this fails.
inline void replaceFile(const std::filesystem::path& file, const std::string& content) {
  const std::filesystem::path anew = file.string() + ".new";
  std::ofstream out(anew, std::ios::binary);
  out << content;
  out.close();
  if (!out) throw std::runtime_error(file.string() + " can't be written");
  std::filesystem::rename(anew, file);
}
