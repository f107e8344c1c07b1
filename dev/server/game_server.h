// The game server's side of the connection, as far as a sample needs it. It speaks through Apache Thrift's own
// implementation of the protocol, and so is a witness for the client's.
//
// A frame is its whole length and its type, two bytes each, and a compact-protocol structure. The types, with their
// structures in sample/schemas/messagedefines.def:
//
//   1 Login     answered by 2 Welcome
//   3 Echo      answered by 4 with the same values, written anew
//   5 Flood     answered by as many frames of type 6 as it asks for, numbered from 1, all at once
#pragma once
#include "fault.h"

namespace server {

class GameServer {
 public:
  explicit GameServer(Faults& faults) : faults_(faults) {}

  /// Answers the frames of one connection until it ends.
  void serve(int connection);

 private:
  Faults& faults_;
};

}  // namespace server
