#include "world.h"

#include <chrono>
#include <iostream>
#include <iterator>
#include <random>

#include "../whole_file.h"
#include "guilds.h"

namespace server {

namespace {

constexpr char nobodys[] = "-";  // as a sealed password, it fits nothing that is typed

/// Players who exist from the start, so that nobody is alone.
const Profile residents[] = {
    {.id = 1, .name = "阿星 Star", .password = nobodys, .level = 32, .guild = 1, .motto = "今晚八点, 不见不散"},
    {.id = 2, .name = "米拉 Mira", .password = nobodys, .level = 27, .guild = 1, .motto = "新舞裙, 新心情"},
    {.id = 3, .name = "回声 Echo", .password = nobodys, .level = 18, .guild = 2, .motto = "你说什么, 我就说什么"},
};

}  // namespace

World::World(std::filesystem::path folder) : folder_(std::move(folder)) {
  for (auto& each : residents) people[each.id] = {each};
  if (folder_.empty()) return;
  std::filesystem::create_directories(folder_);
  for (auto& file : std::filesystem::directory_iterator(folder_)) {
    if (file.path().extension() != ".player") continue;
    try {
      std::ifstream in(file.path(), std::ios::binary);
      Person person{decoded<Profile>({std::istreambuf_iterator<char>(in), {}})};
      // The player may have gone on dancing while the server was down, so the time for his dances counts from the last save, or
      // from now if that is dated in the future.
      using std::chrono::system_clock;
      const auto saved = std::chrono::file_clock::to_sys(file.last_write_time());
      person.since = std::min(person.since, system_clock::to_time_t(time_point_cast<system_clock::duration>(saved)));
      people[person.id] = std::move(person);
    } catch (const std::exception& failure) {
      std::cerr << file.path().string() + ": " + failure.what() + '\n';
    }
  }
}

Person& World::add(Profile newcomer) {
  static std::mt19937_64 dice(std::random_device{}());
  do newcomer.id = std::uniform_int_distribution<std::int64_t>(100'000'000, 999'999'999)(dice);
  while (people.contains(newcomer.id));
  Person& person = people[newcomer.id] = {std::move(newcomer)};
  keep(person);
  return person;
}

void World::keep(const Profile& who) {
  if (folder_.empty() || who.password.empty()) return;
  storeFile(folder_ / (std::to_string(who.id) + ".player"), encoded(who));
}

Player World::seen(const Person& who) const {
  return {who.id, who.name, who.level, who.out != nullptr, guildName(who.guild), who.motto, who.picture};
}

void World::changed(const Person& who) {
  const PlayerChanged news{seen(who)};
  for (auto& [id, other] : people)
    if (&other != &who && (contains(other.friends, who.id) || (who.guild && other.guild == who.guild))) tell(other, news);
}

}  // namespace server
