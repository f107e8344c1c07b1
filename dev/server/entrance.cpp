#include "entrance.h"

#include <ctime>
#include <stdexcept>
#include <string_view>
#include <unordered_map>
#include <utility>

#include "accounts.h"
#include "lines.h"
#include "passwords.h"
#include "texts.h"

namespace server {

namespace {

struct News {
  Text title, text;
  int age;  // days
};
const News news[] = {
    {{"新歌上线", "A new song"}, {"《星光》已经加入歌单, 快去舞台试一试!", "Starlight is in your list: try it on stage!"}, 0},
    {{"舞团招新", "Guilds are recruiting"}, {"加入舞团, 和大家一起练舞, 一起聊天.", "Join one to dance and talk together."}, 1},
    {{"商店上新", "New in the shop"}, {"追光灯只有三盏, 先到先得.", "Only three spotlights: first come, first served."}, 2},
    {{"周末舞会", "Weekend ball"}, {"每周六晚八点, 银河线见.", "Saturdays at eight, on the server Milky Way."}, 4},
    {{"文明聊天", "Stay safe"}, {"请不要把密码告诉任何人. 我们不会问你的密码.", "Never tell anyone your password. We won't ask for it."}, 9},
    {{"欢迎来到星海", "Welcome"}, {"在设置里可以调节声音, 画面和按键.", "Adjust sound, stage and gameplay in Settings."}, 30},
};

std::vector<Notice> notices() {
  std::vector<Notice> all;
  for (auto& each : news)
    all.push_back({std::int32_t(std::end(news) - &each), each.title, each.text, std::time(nullptr) - each.age * 86400});
  return all;
}

constexpr char visitor[] = "访客 ";  // goes before a guest's name when an account has the same

/// Finds the guest whose last welcome had the proof with this digest.
Person* guestWith(World& world, const std::string& proof) {
  return world.find([&](const Person& each) { return each.password.empty() && !proof.empty() && each.proof == proof; });
}

/// Returns the guest with that name if he is away and his client has never shown that it has a proof, or else a new guest. Such
/// a client is too old for proofs, or lost the connection before the first one came. Guests can't have the names of accounts
/// and residents, and when several want the same name, all but the first get a number. They have no password, so nothing of
/// theirs outlives the server.
Person& guest(World& world, const std::string& wish) {
  std::string name = asName(wish);
  if (name.empty()) name = "舞者";
  std::string free = name;
  std::unordered_map<std::string_view, Person*> named;  // most guests want the same name
  for (auto& [id, person] : world.people) named.emplace(person.name, &person);
  for (int number = 2;; ++number) {
    const auto found = named.find(free);
    if (found == named.end()) return world.add({.name = free});
    Person* const known = found->second;
    if (!known->password.empty()) return guest(world, visitor + name);
    if (!known->out && !known->keepsProof) return *known;
    free = name + " " + std::to_string(number);
  }
}

}  // namespace

Welcome enter(World& world, const Login& login, Outbox& out, Person*& who) {
  const std::string shown = login.proof.empty() ? "" : digestOf(login.proof);
  Person* const known = login.token.empty() ? guestWith(world, shown) : ownerOf(world, login.token);
  if (!login.token.empty() && !known) return {.refusal = LoggedOut};
  const bool isHere = known && known->out;
  // The phone has given up this connection and logged in over another one, while this login was still on its way.
  if (isHere && known->out->isNewerThan(out)) throw std::runtime_error("its player has already reconnected");
  if (isHere && !shown.empty() && shown != known->proof) return {.refusal = Elsewhere};  // another phone has logged in since
  const bool stays = isHere && known->line == login.line;
  if (!stays && !hasRoom(world, login.line)) return {.refusal = LineClosed};

  leave(world, out, who);
  who = known ? known : &guest(world, login.name);
  if (who->out) {  // the player goes on with another phone, or his last connection is dead
    world.tell(*who, Welcome{.refusal = Elsewhere});
    who->out->hangUp();
  }
  who->out = &out;
  who->line = login.line;
  // The last proof stays valid, even if the server has forgotten it: uploads that are under way still use it, and the welcome
  // with a new one may get lost.
  const bool staysGood = !shown.empty() && (who->proof.empty() || who->proof == shown);
  const std::string proof = staysGood ? login.proof : newToken();
  who->proof = digestOf(proof);
  world.changed(*who);
  return {"欢迎, " + who->name + "!", world.seen(*who), who->money, notices(), 0, std::time(nullptr), proof};
}

void giveWay(World& world, Person& guest) {
  const std::string name = visitor + guest.name;
  std::string free = name;
  for (int number = 2; world.named(free); ++number) free = name + ' ' + std::to_string(number);
  guest.name = free;
  world.changed(guest);
  world.tell(guest, PlayerChanged{world.seen(guest)});
}

void leave(World& world, Outbox& out, Person*& who) {
  Person* const person = std::exchange(who, nullptr);
  if (!person || person->out != &out) return;
  person->out = nullptr;
  world.changed(*person);
}

}  // namespace server
