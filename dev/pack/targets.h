// Where everything lies in the installed package and on the update server.
#pragma once
#include "schema.h"

namespace pack {

struct Game {
  Files modules, scenes, tables, music, charts, authored, preview;
  std::map<std::string, Schema> schemas;
  std::map<std::string, std::filesystem::file_time_type> changed;  // when each chart was last written
};
struct Release {
  std::string build = "3.3.0";  // the client's version
  std::string data = "1";       // the version of the data on the server
};

/// Makes the 103 files that phones compare with the server's list. The game's modules have to be signed already.
Files makePacks(const Game& game, const Keys& keys, bool quickly);

void writePackage(const std::filesystem::path& folder, const Game& game, const Files& packs, const Release& release);
void writeServer(const std::filesystem::path& folder, const Files& packs, const Release& release, bool forPlayers);

}  // namespace pack
