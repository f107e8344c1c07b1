// Files that are written completely or not at all.
#pragma once
#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <string>

/// Writes the file, or replaces it. When that fails, the old one stays.
inline void replaceFile(const std::filesystem::path& file, const std::string& content) {
  const std::filesystem::path anew = file.string() + ".new";
  std::ofstream out(anew, std::ios::binary);
  out << content;
  out.close();
  if (!out) throw std::runtime_error(file.string() + " can't be written");
  std::filesystem::rename(anew, file);
}
