#include <ctime>
#include <limits>

#include "services.h"

namespace server {

namespace {

enum Category { Clothes = 2, Finery, Items };  // as the shop's screen numbers them: ESecondCategory
// Here `left` is the stock at the beginning.
const Good goods[] = {
    {1, {"柠檬舞裙", "Lemon dress"}, Clothes, 1200, 0, 999, "dress", true},
    {2, {"天空舞裙", "Sky dress"}, Clothes, 1500, 0, 999, "dress", true},
    {3, {"星光面具", "Star mask"}, Finery, 0, 30, 999, "face", true},
    {4, {"首演舞裙", "Debut dress"}, Clothes, 10, 0, 0, "dress", true},
    {5, {"红心", "Heart"}, Items, 50, 0, 999, "heart"},
    {6, {"幸运星", "Lucky star"}, Items, 80, 0, 999, "star"},
    {7, {"魔法音符", "Magic note"}, Items, 0, 10, 999, "note"},
    {8, {"追光灯", "Spotlight"}, Items, 800, 0, 3, "lamp"},
    {9, {"金喇叭", "Gold horn"}, Items, 2500, 0, 1, "horn"},
};
constexpr std::int32_t prize = 4, prizeFrom = 250;  // not for sale: it comes with a dance that wins at least `prizeFrom` coins
constexpr std::int32_t mostWon = 1000;  // coins, by one dance
constexpr std::int64_t shortest = 30;   // seconds that a dance takes at least

std::int32_t& countOf(std::vector<OrderLine>& lines, std::int32_t good) {
  const auto found = std::ranges::find(lines, good, &OrderLine::good);
  return found == lines.end() ? lines.emplace_back(good).count : found->count;
}

int left(World& world, const Good& good) {
  std::int64_t count = good.left;
  for (auto& [id, person] : world.people)
    for (auto& line : person.owned)
      if (line.good == good.id) count -= line.count;
  return int(std::max<std::int64_t>(count, 0));
}

/// Replaces the player's profile with the changed one, and remembers the number of the order or dance that changed it. If the
/// player can't be saved, nothing changes.
void settle(World& world, Profile& who, Profile changed, std::int64_t number) {
  changed.orders.push_back(number);
  world.keep(changed);
  who = std::move(changed);
}

/// Carries out the whole order or nothing, and returns why it was refused, or 0.
std::int32_t carryOut(World& world, Profile& who, const Order& order) {
  if (order.lines.empty()) return CartEmpty;
  std::int64_t coins = 0, gems = 0;
  std::vector<OrderLine> bought;
  Profile buyer = who;
  for (auto& line : order.lines) {
    const auto good = std::ranges::find(goods, line.good, &Good::id);
    if (good == std::end(goods)) return SoldOut;
    auto& count = countOf(bought, line.good);
    if (line.count < 1 || line.count > left(world, *good) - count) return SoldOut;
    count += line.count;
    auto& owned = countOf(buyer.owned, line.good);
    owned += line.count;
    if (good->once && owned > 1) return OneEach;
    coins += std::int64_t(good->coins) * line.count;
    gems += std::int64_t(good->gems) * line.count;
  }
  if (coins > who.money.coins) return CoinsOff;
  if (gems > who.money.gems) return GemsOff;
  buyer.money = {who.money.coins - std::int32_t(coins), who.money.gems - std::int32_t(gems)};
  settle(world, who, std::move(buyer), order.number);
  return 0;
}

}  // namespace

Goods answer(World& world, Person& who, const AskGoods& question) {
  Goods reply{.owned = who.owned};
  for (Good good : goods) {
    good.left = left(world, good);
    if (!question.category || question.category == good.category) reply.all.push_back(good);
  }
  return reply;
}

/// A client that got no answer sends the order again: it only counts once. An order that was refused may succeed the next time.
Receipt answer(World& world, Person& who, const Order& order) {
  const std::int32_t refusal = contains(who.orders, order.number) ? 0 : carryOut(world, who, order);
  return {order.number, who.money, refusal, who.owned};
}

Dance answer(World&, Person& who, const Dance& dance) {
  who.dance = dance.number;
  return dance;
}

/// Pays once for a dance that has begun, and for no more dances than there was time for. A player who was away may report
/// several at once.
Receipt answer(World& world, Person& who, const Win& win) {
  const bool hadTime = who.wins * shortest <= std::time(nullptr) - who.since;
  if (who.dance == win.number && hadTime && !contains(who.orders, win.number)) {
    Profile winner = who;
    const std::int64_t coins = std::int64_t(who.money.coins) + std::clamp(win.coins, 0, mostWon);
    winner.money.coins = std::int32_t(std::min<std::int64_t>(coins, std::numeric_limits<std::int32_t>::max()));
    if (win.coins >= prizeFrom) countOf(winner.owned, prize) = 1;
    settle(world, who, std::move(winner), win.number);
    ++who.wins;
  }
  return {win.number, who.money, 0, who.owned};
}

}  // namespace server
