// What players can ask of the game server once they are in. Each message is handled by the answer() that takes it, which also
// tells other players what they have to know.
#pragma once
#include "world.h"

namespace server {

Friends answer(World& world, Person& who, const AskFriends& question);
PlayerChanged answer(World& world, Person& who, const AskPlayer& question);
PlayerChanged answer(World& world, Person& who, const ShowFace& wish);
Friends answer(World& world, Person& who, const Befriend& wish);
Said answer(World& world, Person& who, const Say& say);
Guilds answer(World& world, Person& who, const AskGuilds& question);
Guilds answer(World& world, Person& who, const JoinGuild& wish);
Goods answer(World& world, Person& who, const AskGoods& question);
Receipt answer(World& world, Person& who, const Order& order);
Dance answer(World& world, Person& who, const Dance& dance);
Receipt answer(World& world, Person& who, const Win& win);

}  // namespace server
