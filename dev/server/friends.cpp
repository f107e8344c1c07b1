/*
 * Answers what a player asks about others, and keeps friendships the same on both sides. A change
 * of friendship reuses the answer to AskFriends, so both players get their whole list anew instead
 * of a difference. The same limit holds for the friends of a player and for the results of a
 * search.
 */
#include "services.h"
#include "texts.h"

namespace server {

namespace {
constexpr std::size_t most = 60;  // players that surely fit into a frame

bool hasPlace(const Person& who) { return who.friends.size() < most; }
}  // namespace

Friends answer(World& world, Person& who, const AskFriends& question) {
  Friends found{{}, asName(question.search)};
  const std::string search = foldedCase(found.search);
  for (auto& [id, other] : world.people) {
    // An empty search would be found in all names, so the next line lists the friends in that
    // case.
    const bool named = id != who.id && foldedCase(other.name).find(search) != std::string::npos;
    const bool wanted = found.search.empty() ? contains(who.friends, id) : named;
    if (wanted && found.players.size() < most) found.players.push_back(world.seen(other));
  }
  return found;
}

PlayerChanged answer(World& world, Person&, const AskPlayer& question) {
  const auto found = world.people.find(question.id);
  // For an unknown ID the answer has that ID and otherwise the defaults of Player.
  return {found == world.people.end() ? Player{question.id} : world.seen(found->second)};
}

PlayerChanged answer(World& world, Person& who, const ShowFace& wish) {
  // A key that isn't plain changes nothing, and the answer then shows the old picture.
  if (isPlainKey(wish.picture)) {
    who.picture = wish.picture;
    world.keep(who);
    world.changed(who);
  }
  return {world.seen(who)};
}

/// Friendship begins and ends for both players, and both are told.
Friends answer(World& world, Person& who, const Befriend& wish) {
  const auto found = world.people.find(wish.id);
  // Both need a free place, as both lists grow. Ending needs none, so a full list can still
  // shrink.
  if (found != world.people.end() && found->first != who.id && (wish.ends || (hasPlace(who) && hasPlace(found->second)))) {
    Person& other = found->second;
    const auto enter = [&](Person& in, const Person& friendly) {
      // Erasing first keeps a repeated wish from entering a friend twice.
      std::erase(in.friends, friendly.id);
      if (!wish.ends) in.friends.push_back(friendly.id);
      world.keep(in);
    };
    enter(who, other);
    enter(other, who);
    world.tell(other, answer(world, other, AskFriends()));
  }
  return answer(world, who, AskFriends());
}

}  // namespace server
