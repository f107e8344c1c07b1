// The messages between the game and its server, with the types that stand in their frames. Their fields have the same order as
// in sample/schemas/messagedefines.def, which says what they mean.
#pragma once
#include <cstdint>
#include <string>
#include <tuple>
#include <vector>

namespace server {

// Ties the named fields as references, so the same function serves for reading a record and for
// filling it in. The order in the brackets counts, and a field that isn't named there is missing
// from the tuple.
#define RECORD(...) \
  auto fields() { return std::tie(__VA_ARGS__); }
// A record has fields only and stands inside messages; a message also has a type, known without an
// object.
#define MESSAGE(TYPE, ...) \
  static constexpr int type = TYPE; \
  RECORD(__VA_ARGS__)

/// A text for players, in the languages of the game: Chinese, then English.
using Text = std::vector<std::string>;
/// Why a request is refused: the number of the text that says so in sample/Lua/Loader/Texts.lua, or 0.
enum Refusal : std::int32_t {
  PasswordsDiffer = 7,
  WrongPassword = 122,
  AccountTaken = 124,
  BadAccount = 125,
  LoggedOut = 147,
  LineClosed = 148,
  Elsewhere = 150,
  NoGuild = 225,
  GuildFull = 226,
  NoGuildYet = 235,
  PartnerAway = 236,
  TextTooLong = 237,
  NothingSaid = 238,
  CartEmpty = 250,
  SoldOut = 252,
  CoinsOff = 261,
  GemsOff = 262,
  OneEach = 263
};

struct Balances { std::int32_t coins = 0, gems = 0; RECORD(coins, gems) };
struct Notice { std::int32_t id = 0; Text title = {}, text = {}; std::int64_t time = 0; RECORD(id, title, text, time) };
// Part of messages 2, 8, 10, 12 and 14: a change to its fields changes all five.
struct Player {
  std::int64_t id = 0;
  std::string name = {};
  std::int32_t level = 0;
  bool here = false;
  std::string guild = {}, motto = {}, picture = {};
  RECORD(id, name, level, here, guild, motto, picture)
};

struct Login {
  std::string name = {}, token = {};
  std::int32_t line = 0;
  std::string proof = {};
  MESSAGE(1, name, token, line, proof)
};
struct Welcome {
  std::string text = {};
  Player you = {};
  Balances money = {};
  std::vector<Notice> notices = {};
  std::int32_t refusal = 0;
  std::int64_t time = 0;
  std::string proof = {};
  MESSAGE(2, text, you, money, notices, refusal, time, proof)
};

constexpr int echo = 3, echoReply = 4;  // messages with any structure
struct Flood { std::int32_t count = 0; MESSAGE(5, count) };
struct Numbered { std::int32_t number = 0; MESSAGE(6, number) };

struct AskFriends { std::string search = {}; MESSAGE(7, search) };
struct Friends { std::vector<Player> players = {}; std::string search = {}; MESSAGE(8, players, search) };
struct Befriend { std::int64_t id = 0; bool ends = false; MESSAGE(9, id, ends) };
struct PlayerChanged { Player who = {}; MESSAGE(10, who) };
struct AskPlayer { std::int64_t id = 0; MESSAGE(20, id) };
struct ShowFace { std::string picture = {}; MESSAGE(21, picture) };

struct Say {
  std::int32_t channel = 0;
  std::int64_t to = 0;
  std::string text = {}, voice = {};
  MESSAGE(11, channel, to, text, voice)
};
struct Said {
  std::int32_t channel = 0;
  Player from = {};
  std::int64_t to = 0;
  std::string text = {}, voice = {};
  std::int64_t time = 0;
  std::int32_t refusal = 0;
  MESSAGE(12, channel, from, to, text, voice, time, refusal)
};

// `members` is the id of the guild whose members are wanted: 2 gets those of guild 2, and 0 gets
// an empty list, as no guild has that id. All guilds come back either way.
struct AskGuilds { std::int32_t members = 0; MESSAGE(13, members) };
// The table in guilds.cpp is filled by position, so a field put in between shifts the values
// there.
struct Guild {
  std::int32_t id = 0;
  std::string name = {};
  std::int32_t level = 0, count = 0, room = 0;
  std::string leader = {};
  RECORD(id, name, level, count, room, leader)
};
struct Guilds {
  std::vector<Guild> all = {};
  std::vector<Player> members = {};
  std::int32_t refusal = 0, own = 0;
  MESSAGE(14, all, members, refusal, own)
};
// Id 0 leaves the present guild.
struct JoinGuild { std::int32_t id = 0; MESSAGE(15, id) };

struct AskGoods { std::int32_t category = 0; MESSAGE(16, category) };
// `left` is the opening stock in the shop's table, but in a reply it is what remains after the
// goods that players own are taken off.
struct Good {
  std::int32_t id = 0;
  Text name = {};
  std::int32_t category = 0, coins = 0, gems = 0, left = 0;
  std::string picture = {};
  bool once = false;
  RECORD(id, name, category, coins, gems, left, picture, once)
};
struct OrderLine { std::int32_t good = 0, count = 0; RECORD(good, count) };
struct Goods { std::vector<Good> all = {}; std::vector<OrderLine> owned = {}; MESSAGE(17, all, owned) };
// Orders and wins are remembered in one list for each player, so a number used for one counts as
// done for the other: an order with the number of a paid dance buys nothing and isn't refused.
struct Order { std::int64_t number = 0; std::vector<OrderLine> lines = {}; MESSAGE(18, number, lines) };
struct Receipt {
  std::int64_t number = 0;
  Balances money = {};
  std::int32_t refusal = 0;
  std::vector<OrderLine> owned = {};
  MESSAGE(19, number, money, refusal, owned)
};
// Has to come before the Win with the same number, which pays nothing otherwise.
struct Dance { std::int64_t number = 0; MESSAGE(23, number) };
// The shop limits `coins` to between 0 and 1000: a report of 1200 pays 1000.
struct Win { std::int64_t number = 0; std::int32_t coins = 0; MESSAGE(22, number, coins) };

}  // namespace server
