// The players, and what is theirs.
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
  std::vector<std::string> tokens = {};  // digests of what lets the player in without the password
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
  std::vector<std::string> voices = {};               // that others have heard last
  std::optional<std::int64_t> dance = {};             // the last one that has begun
  std::int64_t wins = 0, since = std::time(nullptr);  // dances that were won, since this server knows the player
  std::string proof = {};                             // a digest of what shows that files are the player's, and who a guest is
  bool keepsProof = false;                            // only whoever shows it is this guest
  Outbox* out = nullptr;  // while the player is here
};

/// Whoever uses it holds its mutex.
class World {
 public:
  /// Players with a password are kept in the folder, a file for each, and are there again at the next start. Without a folder
  /// nobody is.
  explicit World(std::filesystem::path folder);

  std::mutex mutex;
  std::map<std::int64_t, Person> people;

  /// The first one of whom it is true, or nobody.
  Person* find(const auto& isMeant) {
    const auto found = std::ranges::find_if(people, [&](auto& each) { return isMeant(each.second); });
    return found == people.end() ? nullptr : &found->second;
  }
  Person* named(const std::string& name) { return find([&](const Person& each) { return each.name == name; }); }
  Person& add(Profile newcomer);
  void keep(const Profile& who);

  /// As others see the player.
  Player seen(const Person& who) const;
  template <class Message>
  void tell(const Person& who, const Message& message) { if (who.out) who.out->put(frame(message)); }
  /// Tells friends and guild.
  void changed(const Person& who);

 private:
  const std::filesystem::path folder_;
};

inline bool contains(const auto& list, const auto& item) { return std::ranges::find(list, item) != std::end(list); }

}  // namespace server
