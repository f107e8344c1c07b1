/*
 * Answers questions about a fixed table of guilds and moves players between them. A membership
 * exists only as the `guild` number in each person, so members are counted from the world for
 * every reply, and the count replaces the 0 in the table. Joining ends by asking the same question
 * as AskGuilds, so its reply shows the state after the change.
 */
#include "guilds.h"

#include <utility>

#include "services.h"

namespace server {

namespace {

const Guild guilds[] = {
    {1, "星海 Starsea", 12, 0, 50, "阿星 Star"}, {2, "回声 Echo Hall", 8, 0, 50, "回声 Echo"}, {3, "双人舞 Duo", 1, 0, 2, ""}};

const Guild* guildWith(std::int32_t id) {
  const auto found = std::ranges::find(guilds, id, &Guild::id);
  return found == std::end(guilds) ? nullptr : found;
}
int membersOf(const World& world, std::int32_t guild) {
  return int(std::ranges::count_if(world.people, [&](auto& each) { return each.second.guild == guild; }));
}

}  // namespace

std::string guildName(std::int32_t id) {
  const Guild* const guild = guildWith(id);
  return guild ? guild->name : "";
}

Guilds answer(World& world, Person& who, const AskGuilds& question) {
  Guilds reply{.own = who.guild};
  for (Guild guild : guilds) {
    guild.count = membersOf(world, guild.id);
    reply.all.push_back(guild);
  }
  if (guildWith(question.members))
    for (auto& [id, person] : world.people)
      if (person.guild == question.members) reply.members.push_back(world.seen(person));
  return reply;
}

Guilds answer(World& world, Person& who, const JoinGuild& wish) {
  const Guild* const guild = guildWith(wish.id);
  std::int32_t refusal = 0;
  // Id 0 is a wish to leave, so it isn't refused. A member may name their own guild even when it
  // is full: with 2 of 2 in guild 3, only a newcomer gets GuildFull.
  if (wish.id && !guild) refusal = NoGuild;
  else if (guild && who.guild != guild->id && membersOf(world, guild->id) >= guild->room) refusal = GuildFull;
  else {
    const auto before = std::exchange(who.guild, wish.id);
    world.keep(who);
    world.changed(who);
    for (auto& [id, other] : world.people)  // tells the members of the guild that the player has left
      if (before && before != who.guild && other.guild == before && !contains(other.friends, who.id))
        world.tell(other, PlayerChanged{world.seen(who)});
  }
  Guilds reply = answer(world, who, AskGuilds{who.guild});
  reply.refusal = refusal;
  return reply;
}

}  // namespace server
