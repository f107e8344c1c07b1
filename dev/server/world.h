// The players, and what belongs to them.
#pragma once
#include <algorithm>
#include <ctime>
#include <filesystem>
#include <map>
#include <mutex>
#include <optional>

#include "codec.h"
#include "messages.h"
#include "outbox.h"

namespace server {

/// The part of a player that is kept in a file.
struct Profile {
  std::int64_t id = 0;
  std::string name = {};
  std::string password = {};             // sealed; guests have none
  std::vector<std::string> tokens = {};  // digests of the tokens that replace the password
  std::int32_t level = 1, guild = 0;
  std::string motto = {};
  Balances money = {5000, 100};
  std::vector<std::int64_t> friends = {}, orders = {};
  std::vector<OrderLine> owned = {};
  std::string picture = {};
  RECORD(id, name, password, tokens, level, guild, motto, money, friends, orders, owned, picture)
};

struct Person : Profile {
  std::int32_t line = 0;
  std::vector<std::string> voices = {};               // his last voice messages that others have heard
  std::optional<std::int64_t> dance = {};             // the number of the last dance that he began
  std::int64_t wins = 0, since = std::time(nullptr);  // dances won, and the time since which they are counted
  std::string proof = {};                             // digest of the proof in the last Welcome, see messagedefines.def
  bool keepsProof = false;                            // whether a guest can only come back with the proof
  Outbox* out = nullptr;  // null while the player is away
};

/// All players. Lock `mutex` before you use anything here.
class World {
 public:
  /// Keeps players who have a password in the folder, a file for each, and loads them at the next start. Without a folder
  /// nobody is kept.
  explicit World(std::filesystem::path folder);

  std::mutex mutex;
  std::map<std::int64_t, Person> people;

  /// Finds the first player for whom `isMeant` is true, or nobody.
  Person* find(const auto& isMeant) {
    const auto found = std::ranges::find_if(people, [&](auto& each) { return isMeant(each.second); });
    return found == people.end() ? nullptr : &found->second;
  }
  Person* named(const std::string& name) { return find([&](const Person& each) { return each.name == name; }); }
  Person& add(Profile newcomer);
  void keep(const Profile& who);

  /// Returns the player as others see him.
  Player seen(const Person& who) const;
  template <class Message>
  void tell(const Person& who, const Message& message) { if (who.out) who.out->put(frame(message)); }
  /// Tells the player's friends and guild that he has changed.
  void changed(const Person& who);

 private:
  const std::filesystem::path folder_;
};

inline bool contains(const auto& list, const auto& item) { return std::ranges::find(list, item) != std::end(list); }

}  // namespace server
