// How players come into the game, and leave it.
#pragma once
#include "world.h"

namespace server {

/// `who` becomes the player who came in; whoever the connection was before has left. When the welcome has a refusal, nothing
/// has changed.
Welcome enter(World& world, const Login& login, Outbox& out, Person*& who);
void leave(World& world, Outbox& out, Person*& who);

/// An account takes the name of a guest, who plays on under another.
void giveWay(World& world, Person& guest);

}  // namespace server
