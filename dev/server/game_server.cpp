/*
 * Cuts the received bytes into frames and answers them in order. serve runs the connection: it
 * collects bytes, takes out one whole frame at a time, and sends what answerTo returns. answerTo
 * handles echoes, floods and logins itself, and finds the rest in a table by type. An exception
 * anywhere on this path ends the connection, and the player then leaves the world.
 */
#include "game_server.h"

#include <iostream>

#include "echo.h"
#include "entrance.h"
#include "services.h"
#include "sockets.h"

namespace server {

namespace {

using Handler = std::string (*)(World&, Person&, const std::string& payload);

// Makes one entry for each type in the list: decode the payload, call the answer overload for that
// type, and frame the result. A request that isn't in the list below is refused as unknown.
template <class... Requests>
std::map<int, Handler> handlersOf() {
  return {{Requests::type, [](World& world, Person& who, const std::string& payload) {
             return frame(answer(world, who, decoded<Requests>(payload)));
           }}...};
}
const auto handlers =
    handlersOf<AskFriends, AskPlayer, ShowFace, Befriend, Say, AskGuilds, JoinGuild, AskGoods, Order, Dance, Win>();

// The limit is checked before anything is built. A count of 0 or less gives no frames.
std::string flood(std::int32_t count) {
  if (count > 10'000) throw std::runtime_error("it asks for too many messages");
  std::string frames;
  for (std::int32_t i = 1; i <= count; ++i) frames += frame(Numbered{i});
  return frames;
}

}  // namespace

// The caller holds the world's lock. Login comes before the check of `who`, because it is what
// sets it.
std::string GameServer::answerTo(int type, const std::string& payload, Outbox& out, Person*& who) {
  if (type == echo) return frame(echoReply, writtenAnew(payload));
  if (type == Flood::type) return flood(decoded<Flood>(payload).count);
  if (type == Login::type) return frame(enter(world_, decoded<Login>(payload), out, who));
  const auto handler = handlers.find(type);
  if (handler == handlers.end()) throw std::runtime_error("unknown message");
  if (!who) throw std::runtime_error("it came before the login");
  return handler->second(world_, *who, payload);
}

void GameServer::serve(int connection, std::uint64_t number) {
  if (isSilent(connection, firstWords)) return;
  Outbox out(connection, number);
  Person* who = nullptr;
  std::string received, last = "no message";
  bool echoes = false;  // older clients send no echoes, and may be silent for long
  try {
    do {
      // One receive can bring several frames or part of one. An unfinished frame stays in
      // `received` until more has come.
      while (received.size() >= headerSize) {
        // The casts matter where char is signed: a byte of 200 would count as -56.
        const std::size_t size = std::size_t(std::uint8_t(received[0]) << 8 | std::uint8_t(received[1]));
        const int type = std::uint8_t(received[2]) << 8 | std::uint8_t(received[3]);
        // A size of 0 would remove nothing from `received` and loop forever, and 1 to 3 would make
        // the payload's length wrap around.
        if (size < headerSize) throw std::runtime_error("a frame shorter than its header");
        if (received.size() < size) break;
        last = "message " + std::to_string(type);
        const std::string payload = received.substr(headerSize, size - headerSize);
        received.erase(0, size);
        const Fault fault = faults_.take("game " + std::to_string(type));
        std::cout << last + ' ' + nameOf(fault) + '\n' << std::flush;
        echoes = echoes || type == echo;
        // Locked for one frame only, so that other connections get their turn while this one waits
        // for bytes.
        const std::lock_guard lock(world_.mutex);
        out.put(answerTo(type, payload, out, who), fault);
        // `who` can't be null here: without a login, answerTo has thrown for these types.
        if (echoes && handlers.contains(type)) who->keepsProof = true;  // the client has got its welcome, and the proof with it
      }
    } while (!(echoes && isSilent(connection, patience_)) && receiveMore(connection, received));
  } catch (const std::exception& failure) {
    std::cerr << "server: hung up after " + last + ": " + failure.what() + '\n';
  }
  // The player points to `out`, so he has to leave before it is destroyed. If he has gone on over
  // another connection, leave doesn't touch him.
  const std::lock_guard lock(world_.mutex);
  leave(world_, out, who);
}

}  // namespace server
