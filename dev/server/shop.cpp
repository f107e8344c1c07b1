#include "services.h"

namespace server {

namespace {

enum Category { Clothes = 2, Finery, Items };  // as the shop's screen numbers them: ESecondCategory
// Whatever a category has, `left` is how many there were at the beginning.
const Good goods[] = {
    {1, "玫瑰舞裙", Clothes, 1200, 0, 999, "dress"},  {2, "天空舞裙", Clothes, 1500, 0, 999, "dress"},
    {3, "星光面具", Finery, 0, 30, 999, "face"},      {4, "首演舞裙", Clothes, 10, 0, 0, "dress"},
    {5, "红心", Items, 50, 0, 999, "heart"},          {6, "幸运星", Items, 80, 0, 999, "star"},
    {7, "魔法音符", Items, 0, 10, 999, "note"},      {8, "追光灯", Items, 800, 0, 3, "lamp"},
    {9, "金喇叭", Items, 2500, 0, 1, "horn"},
};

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

/// All of it or nothing. Answers why nothing.
std::string carryOut(World& world, Person& who, const Order& order) {
  if (order.lines.empty()) return "购物车是空的";
  std::int64_t coins = 0, gems = 0;
  std::vector<OrderLine> bought;
  for (auto& line : order.lines) {
    const auto good = std::ranges::find(goods, line.good, &Good::id);
    if (good == std::end(goods)) return "没有这件商品";
    auto& count = countOf(bought, line.good);
    if (line.count < 1 || line.count > left(world, *good) - count) return good->name + "卖完了";
    count += line.count;
    coins += std::int64_t(good->coins) * line.count;
    gems += std::int64_t(good->gems) * line.count;
  }
  if (coins > who.money.coins) return "金币不够";
  if (gems > who.money.gems) return "宝石不够";
  Person buyer = who;
  buyer.money = {who.money.coins - std::int32_t(coins), who.money.gems - std::int32_t(gems)};
  for (auto& line : bought) countOf(buyer.owned, line.good) += line.count;
  buyer.orders.push_back(order.number);
  world.keep(buyer);  // may fail, and then nothing was bought
  who = std::move(buyer);
  return {};
}

}  // namespace

Goods answer(World& world, Person&, const AskGoods& question) {
  Goods reply;
  for (Good good : goods) {
    good.left = left(world, good);
    if (!question.category || question.category == good.category) reply.all.push_back(good);
  }
  return reply;
}

/// A client that heard no answer sends the order again. What was refused may go well the next time.
Receipt answer(World& world, Person& who, const Order& order) {
  const std::string refusal = contains(who.orders, order.number) ? "" : carryOut(world, who, order);
  return {order.number, who.money, refusal, who.owned};
}

}  // namespace server
