// The game server's end of a connection, played by the test itself, and the script at the other end.
#pragma once
#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include "data/codec/codec_fixture.h"
#include "engine/engine.h"
#include "heard_log.h"
#include "net/connection/socket_client.h"

namespace dance {

class GamePeer {
 public:
  GamePeer() {
    sockaddr_in at{};
    at.sin_family = AF_INET;
    at.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof at;
    auto* const where = reinterpret_cast<sockaddr*>(&at);
    if (::bind(listener_, where, size) || ::listen(listener_, 8)) throw std::runtime_error("no server");
    ::getsockname(listener_, where, &size);
    port = ntohs(at.sin_port);
  }
  ~GamePeer() {
    hangUp();
    ::close(listener_);
  }

  int port;
  /// Accepts the client's connection.
  void accept() { connection_ = ::accept(listener_, nullptr, nullptr); }
  void send(const std::string& bytes) { ::send(connection_, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
  /// Returns what has arrived, or an empty text when nothing comes for a while.
  std::string receive() {
    pollfd ready{connection_, POLLIN, 0};
    std::string bytes(1 << 20, '\0');
    const auto count = ::poll(&ready, 1, 200) > 0 ? ::recv(connection_, bytes.data(), bytes.size(), 0) : 0;
    bytes.resize(std::size_t(std::max<ssize_t>(count, 0)));
    return bytes;
  }
  void hangUp() {
    if (connection_ >= 0) ::close(std::exchange(connection_, -1));
  }
  /// Breaks the connection off instead of closing it.
  void reset() {
    const linger now{1, 0};
    ::setsockopt(connection_, SOL_SOCKET, SO_LINGER, &now, sizeof now);
    hangUp();
  }

 private:
  const int listener_ = ::socket(AF_INET, SOCK_STREAM, 0);
  int connection_ = -1;
};

/// Makes a message of this type, as it is sent and received.
inline std::string frame(int type, const std::string& payload) {
  const std::size_t size = payload.size() + 4;
  return std::string{char(size >> 8), char(size), char(type >> 8), char(type)} + payload;
}
/// Makes a message of type 6, which holds a number.
inline std::string numbered(int n) { return frame(6, std::string{0x15, char(n << 1), 0}); }

/// A connection whose script notes what it is told.
class ConnectionTest : public CodecTest {
 protected:
  void SetUp() override {
    CodecTest::SetUp();
    using enum ThriftType;
    ThriftCodeSet::load(definitions({{"Login", {{1, String, "Name"}, {2, String, "Password"}}},
                                     {"Welcome", {{1, String, "Text"}}},
                                     {"Flood", {{1, I32, "Count"}}},
                                     {"Numbered", {{1, I32, "Number"}}}}),
                        int(ThriftReadWrite::EThriftStructType::Message));
    client = &SceneObject::create("Connection").add<SocketClient>();
    setGlobal("client", client);
    ASSERT_EQ(lua(R"(
      heard = {}
      local function hear(...) heard[#heard + 1] = table.concat({...}, ' ') end
      game = {}
      function game:ConnectCallback() hear('connected', tostring(client:IsConnected())) client:StartRecevieMsg() end
      function game:OnDisconnect(fromDestroy) hear('disconnected', tostring(fromDestroy)) end
      function game:ReceiveMsgCallbackNew(type, root) hear(type, show(GetThriftTable(root))) end
      function game:ConvertMsgType(type) return ({'Login', 'Welcome', [5] = 'Flood', [6] = 'Numbered'})[type] end
      client:Init(game)
      function listen(port)
        client.socketClient = Host.SocketInterface(2, 1, 6)
        client:TryConnect(Host.IPEndPoint('127.0.0.1', port))
      end)"), "");
  }
  void TearDown() override {
    Engine::clear();
    CodecTest::TearDown();
  }

  void listen(int port) { EXPECT_EQ(lua("listen(" + std::to_string(port) + ")"), ""); }
  void connect() {
    listen(peer.port);
    until("connected true");
    peer.accept();
  }
  /// Returns what the scripts have been told since the last call.
  static std::string heard() { return lua("local all = table.concat(heard, '; ') heard = {} return all"); }
  /// Lets frames pass until the scripts are told something.
  static std::string next() {
    std::string all;
    for (int i = 0; i < 10000 && all.empty(); ++i) {
      Engine::runFrame(0.01);
      all = heard();
      if (all.empty()) ::usleep(1000);
    }
    return all;
  }
  static void until(const std::string& expected) { EXPECT_EQ(next(), expected); }

  GamePeer peer;
  Handle<SocketClient> client;
  HeardLog log;
};

}  // namespace dance
