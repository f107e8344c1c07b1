// How players come into the game, and leave it.
#pragma once
#include "world.h"

namespace server {

/// Logs a player in: `who` becomes that player, and a player who was logged in over this connection leaves. If the welcome has
/// a refusal, nothing has changed.
Welcome enter(World& world, const Login& login, Outbox& out, Person*& who);
void leave(World& world, Outbox& out, Person*& who);

/// Gives a guest another name, because a new account takes his.
void giveWay(World& world, Person& guest);

}  // namespace server
