#include "entrance.h"

#include <ctime>
#include <utility>

#include "accounts.h"
#include "lines.h"
#include "texts.h"

namespace server {

namespace {

struct News {
  const char *title, *text;
  int age;  // days
};
constexpr News news[] = {
    {"新歌上线", "《星光》已经加入歌单, 快去舞台试一试!", 0},
    {"舞团招新", "加入舞团, 和大家一起练舞, 一起聊天.", 1},
    {"商店上新", "追光灯只有三盏, 先到先得.", 2},
    {"周末舞会", "每周六晚八点, 银河线见.", 4},
    {"文明聊天", "请不要把密码告诉任何人. 我们不会问你的密码.", 9},
    {"欢迎来到星海", "在设置里可以调节声音, 画面和按键.", 30},
};

std::vector<Notice> notices() {
  std::vector<Notice> all;
  for (auto& each : news)
    all.push_back({std::int32_t(std::end(news) - &each), each.title, each.text, std::time(nullptr) - each.age * 86400});
  return all;
}

/// Guests prove nothing, so nothing of theirs outlives the server. Who comes back finds it as long as nobody else has taken the
/// name. Names of accounts and residents are not theirs.
Person& guest(World& world, const std::string& wish) {
  std::string name = asName(wish);
  if (name.empty()) name = "舞者";
  for (auto& [id, person] : world.people)
    if (person.name == name && !person.password.empty()) return guest(world, "访客 " + name);
  for (auto& [id, person] : world.people)
    if (person.name == name && !person.out) return person;
  return world.add({.name = name});
}

}  // namespace

Welcome enter(World& world, const Login& login, Outbox& out, Person*& who) {
  Person* const owner = login.token.empty() ? nullptr : ownerOf(world, login.token);
  if (!login.token.empty() && !owner) return {.refusal = "请重新登录"};
  const bool stays = owner && owner->out && owner->line == login.line;
  if (!stays && !hasRoom(world, login.line)) return {.refusal = "这条线进不去, 请换一条"};

  leave(world, out, who);
  who = owner ? owner : &guest(world, login.name);
  if (who->out) who->out->hangUp();  // the player goes on with another phone
  who->out = &out;
  who->line = login.line;
  world.changed(*who);
  return {"欢迎, " + who->name + "!", world.seen(*who), who->money, notices(), "", std::time(nullptr)};
}

void leave(World& world, Outbox& out, Person*& who) {
  Person* const person = std::exchange(who, nullptr);
  if (!person || person->out != &out) return;
  person->out = nullptr;
  world.changed(*person);
}

}  // namespace server
