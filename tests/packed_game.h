// A game that the pack tool makes, and the program that serves it.
#pragma once
#include <gtest/gtest.h>

#include <fstream>

#include "program.h"

namespace dance {

using Arguments = std::vector<std::string>;

inline std::filesystem::path buildFolder() { return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path(); }

inline void pack(Arguments arguments) {
  arguments.insert(arguments.begin(), {"--keys", buildFolder() / "keys"});
  Program tool("pack", arguments);
  ASSERT_EQ(tool.end(), 0) << tool.output();
}

/// Packs the sample with a script that plays instead of a player. The folder gets its "package", and "served" for the server.
inline void packPlayed(const std::filesystem::path& folder, std::string_view player) {
  std::filesystem::create_directories(folder / "own/Lua");
  std::ofstream(folder / "own/Lua/Tour.lua") << player;
  const auto sample = buildFolder().parent_path() / "sample";
  pack({"--package", folder / "package", sample, folder / "own"});
  pack({"--server", folder / "served", sample, folder / "own"});
}

struct Server : Program {
  explicit Server(const Arguments& arguments) : Program("server", arguments) { says("\n"); }
  std::string address() const { return output().substr(0, output().find(' ')); }
};

}  // namespace dance
