// Files that are written completely or not at all.
#pragma once
#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <string>

inline void waitForDisk(const std::filesystem::path& file) {
  const int handle = ::open(file.c_str(), O_RDONLY | O_CLOEXEC);
  const bool stored = ::fsync(handle) == 0;
  ::close(handle);
  if (!stored) throw std::runtime_error(file.string() + " can't be stored");
}

/// Writes the file, or replaces it. When that fails, the old one stays.
inline void replaceFile(const std::filesystem::path& file, const std::string& content, bool waitsForDisk = false) {
  const std::filesystem::path anew = file.string() + ".new";
  std::ofstream out(anew, std::ios::binary);
  out << content;
  out.close();
  if (!out) throw std::runtime_error(file.string() + " can't be written");
  if (waitsForDisk) waitForDisk(anew);
  std::filesystem::rename(anew, file);
  if (waitsForDisk) waitForDisk(file);  // for its name
}
/// Like replaceFile, for what exists nowhere else: a power cut can't take both the old and the new content.
inline void storeFile(const std::filesystem::path& file, const std::string& content) { replaceFile(file, content, true); }
