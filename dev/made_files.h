// Remembers which files a program has made in a folder, and deletes those that it no longer makes. Other files stay.
#pragma once
#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>
#include <string>

#include "whole_file.h"

class MadeFiles {
 public:
  explicit MadeFiles(const std::filesystem::path& folder) : folder_(folder) {}

  void add(const std::filesystem::path& file) { made_.insert(file.lexically_relative(folder_).generic_string()); }
  /// Call this once all files have been added.
  void clearOthers() const {
    const auto list = folder_ / "made.txt";
    std::stringstream before;
    before << std::ifstream(list).rdbuf();
    for (std::string name; std::getline(before, name);)
      if (!made_.contains(name)) std::filesystem::remove(folder_ / name);
    std::string now;
    for (auto& name : made_) now += name + '\n';
    if (now != before.str()) storeFile(list, now);
  }

 private:
  const std::filesystem::path folder_;
  std::set<std::string> made_;
};
