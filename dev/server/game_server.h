// The game server's side of the connection. codec.h describes the frames, and messages.h their contents. After a Login
// the client can ask for everything in services.h. An echo comes back with the same values, encoded again, and a Flood is
// answered by as many frames as it asks for, up to 10,000, all at once. Those two work without a login as well.
#pragma once
#include "world.h"

namespace server {

class GameServer {
 public:
  /// A client that has sent one echo goes on sending them. When it is silent for `patience` seconds, its connection is dead.
  GameServer(World& world, Faults& faults, int patience) : world_(world), faults_(faults), patience_(patience) {}

  /// Answers the frames of one connection until it ends.
  void serve(int connection, std::uint64_t number);

 private:
  std::string answerTo(int type, const std::string& payload, Outbox& out, Person*& who);

  World& world_;
  Faults& faults_;
  const int patience_;
};

}  // namespace server
