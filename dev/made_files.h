// What a workshop program makes in a folder. What it made there before and makes no more goes; files of others stay.
#pragma once
#include <filesystem>
#include <fstream>
#include <set>
#include <string>

class MadeFiles {
 public:
  explicit MadeFiles(const std::filesystem::path& folder) : folder_(folder) {}

  void add(const std::filesystem::path& file) { made_.insert(file.lexically_relative(folder_).generic_string()); }
  /// Once all are there.
  void clearOthers() const {
    const auto list = folder_ / "made.txt";
    std::ifstream before(list);
    for (std::string name; std::getline(before, name);)
      if (!made_.contains(name)) std::filesystem::remove(folder_ / name);
    std::ofstream now(list);
    for (auto& name : made_) now << name << '\n';
  }

 private:
  const std::filesystem::path folder_;
  std::set<std::string> made_;
};
