/*
 * Stores preferences in a temporary folder, reloads them and checks what survives, including when
 * another client or a full device interferes. Both tests point the global system facts at their
 * own folder and reload, so that values held in memory don't leak in from elsewhere. They end by
 * restoring the facts and reloading once more, for the sake of later tests.
 */
#include "engine/preferences.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "device.h"
#include "engine/system_facts.h"
#include "temp_folder.h"

namespace dance {
namespace {

TEST(Preferences, OutliveTheProgram) {
  const TempFolder folder;
  const SystemFacts before = systemFacts;
  // Neither folder exists yet, so saving has to create both.
  systemFacts.persistentPath = folder / "not/yet";
  preferences::reload();
  // The file holds one key=value per line, so an equals sign, a backslash or a line break inside a
  // key or text must be escaped to come back unchanged.
  preferences::set("a=b\n", std::string_view("c=d\\\ne"));
  preferences::set("count", 7);
  preferences::set("volume", 0.1f);
  preferences::set("gone", 1);
  preferences::remove("gone");
  Preferences::Set("language", "1");  // scripts store texts, which the client can read as numbers
  preferences::save(true);
  const std::string file = folder / "not/yet/preferences.txt";
  const auto isPrivate = [&] { return std::filesystem::status(file).permissions() == std::filesystem::perms(0600); };
  EXPECT_TRUE(isPrivate()) << "others on the machine could log in as the player";
  std::ofstream(file + ".part") << "half";  // left by an earlier client that was killed, and everybody may read it
  std::filesystem::permissions(file + ".part", std::filesystem::perms(0644));
  preferences::set("gone", 2);
  preferences::remove("gone");
  preferences::save(true);
  EXPECT_TRUE(isPrivate());
  preferences::reload();
  EXPECT_EQ(preferences::text("a=b\n"), "c=d\\\ne");
  EXPECT_EQ(preferences::integer("count"), 7);
  EXPECT_EQ(preferences::integer("language"), 1);
  EXPECT_EQ(preferences::number("volume"), 0.1f);
  EXPECT_FALSE(preferences::has("gone"));
  // An empty text, trailing characters and a number beyond the range of int each give the fallback
  // 3, not a partly read value.
  for (auto* unreadable : {"", "7 ", "99999999999"}) {
    Preferences::Set("count", unreadable);
    EXPECT_EQ(preferences::integer("count", 3), 3) << unreadable;
  }
  systemFacts = before;
  preferences::reload();
}

TEST(Preferences, AreNotLostToOtherClientsNorToAFullDevice) {
  const TempFolder folder;
  const SystemFacts before = systemFacts;
  systemFacts.persistentPath = folder / "data";
  preferences::reload();
  preferences::set("volume", 5);
  preferences::set("photo", 1);
  preferences::set("player", 1);
  preferences::save(true);
  const std::string file = folder / "data/preferences.txt";
  std::ofstream(file) << "volume=7\nphoto=1\nplayer=2\ntoken=20\n";  // another client has changed them
  preferences::remove("photo");
  // The value equals the one already in memory, but setting it still counts as a change: it must
  // win over the 2 that the other client wrote.
  preferences::set("player", 1);
  preferences::set("token", 10);
  device::isFull = true;
  preferences::save(true);
  std::string first;
  std::getline(std::ifstream(file), first);
  EXPECT_EQ(first, "volume=7") << "the file was replaced by one that a power cut would leave empty";
  device::isFull = false;
  preferences::save(true);
  preferences::reload();
  // Volume was not touched here since the last save, so the other client's 7 wins over the 5 in
  // memory.
  EXPECT_EQ(preferences::integer("volume"), 7);
  EXPECT_EQ(preferences::integer("player"), 1) << "one player's name would stand by another's token";
  EXPECT_FALSE(preferences::has("photo")) << "what could not be stored is stored when there is room again";
  systemFacts = before;
  preferences::reload();
}

}  // namespace
}  // namespace dance
