// The host's socket client: one connection, which reports by messages to the methods that the caller has named.
#include "engine/engine.h"
#include "engine/requests/tcp_stream.h"
#include "platform/android_host.h"

namespace dance::android_host {

namespace {

// 256 KiB: the most that one step receives, and also the answer for both buffer sizes. Their
// setters change nothing.
constexpr int bufferSize = 262144;

// `step` runs once in each Network step of the engine and turns changes of the stream into
// messages. The caller connects and waits for onConnect. Each Recv then asks for one buffer, which
// onReceive announces and GetRecvBuffer fetches.
struct NettyClient {
  std::string object, onConnect, onSend, onReceive, onClose;
  // Never null: `close` puts a fresh, unconnected stream in its place, so the methods can use it
  // without a check.
  std::unique_ptr<TcpStream> stream = std::make_unique<TcpStream>(IpVersion::Four);
  bool sending = false, receiving = false;
  std::optional<Bytes> received;  // an empty buffer once the connection has ended

  void tell(const std::string& method, const std::string& text) const {
    if (!object.empty()) post(object, method, text);
  }
  // Ends the connection silently and forgets pending sends, receives and an unfetched buffer.
  void close() {
    stream = std::make_unique<TcpStream>(IpVersion::Four);
    sending = receiving = false;
    received.reset();
  }
  void end(const std::string& method, const std::string& why) {
    close();
    // Must follow `close`, which clears the buffer. GetIsReceiveDone then returns true, and the
    // empty buffer tells the caller that the connection is over.
    received = Bytes();
    tell(method, why);
  }
  void step() {
    // Noted before the stream moves on, to recognize the moment when the connection is made. A
    // failure also needs it: onConnect gets the reason if the connection never came about,
    // otherwise onClose does.
    const bool wasConnecting = stream->connecting();
    if (!wasConnecting && !stream->connected()) return;
    try {
      stream->step();
      if (wasConnecting && stream->connected()) tell(onConnect, "");
      // Several sends before the stream has caught up are answered by one onSend.
      if (sending && !stream->waiting()) sending = false, tell(onSend, "");
      // Nothing is read until the caller has asked with Recv, so data waits in the socket and
      // can't replace a buffer that the caller has yet to fetch.
      if (!receiving || !stream->connected()) return;
      Bytes bytes(bufferSize);
      const auto count = stream->receive(bytes);
      // No count means that nothing has arrived yet, so `receiving` stays set for the next step. A
      // count of 0 means that the other side has closed the connection.
      if (!count) return;
      if (!*count) return end(onClose, "closed by the other side");
      bytes.resize(*count);
      received = std::move(bytes);
      receiving = false;
      tell(onReceive, "");
    } catch (const SocketFailure& failure) {
      end(wasConnecting ? onConnect : onClose, failure.what());
    }
  }
};

NettyClient& client() {
  static NettyClient one;
  return one;
}
// Hooks the client into the engine at program start. The client itself is made at the first use.
const bool stepped = (Engine::at(Engine::Network, [] { client().step(); }), true);

std::string textOf(const AnyList& arguments, std::size_t i) { return arguments.at(i).as<std::string>(); }

/// Makes a Java method that returns nothing.
template <class F>
Function does(F work) {
  return [work](const AnyList& arguments) -> Any {
    work(client(), arguments);
    return {};
  };
}

const char nettyName[] = "com.brova.nativesocket.NettyClient";
const JavaClass nettyClient(nettyName, {
    {"GetInstance", [](auto&) -> Any {
       static const auto instance = make<JavaObject>(nettyName);
       return instance;
     }},
    {"SetCallback", does([](NettyClient& to, auto& arguments) {
       to.object = textOf(arguments, 0);
       to.onConnect = textOf(arguments, 1), to.onSend = textOf(arguments, 2);
       to.onReceive = textOf(arguments, 3), to.onClose = textOf(arguments, 4);
     })},
    {"GetRcvBufSize", [](auto&) -> Any { return bufferSize; }},
    {"SetRcvBufSize", does([](NettyClient&, auto&) {})},
    {"GetSndBufSize", [](auto&) -> Any { return bufferSize; }},
    {"SetSndBufSize", does([](NettyClient&, auto&) {})},
    {"Connected", [](auto&) -> Any { return client().stream->connected(); }},
    {"connect", does([](NettyClient& to, auto& arguments) {
       const std::string host = textOf(arguments, 0);
       // A new connect drops the old connection without an onClose message.
       to.close();
       // A colon occurs in IPv6 addresses such as ::1 but not in host names or IPv4 addresses,
       // which keep the IPv4 stream from `close`.
       if (host.find(':') != host.npos) to.stream = std::make_unique<TcpStream>(IpVersion::Six);
       to.stream->connect(host, arguments.at(1).template as<int>());
     })},
    {"Send", does([](NettyClient& to, auto& arguments) {
       const Bytes bytes = arguments.at(0).template as<Bytes>();
       to.stream->send(bytes);
       to.sending = true;
     })},
    {"Recv", does([](NettyClient& to, auto&) { to.receiving = true; })},
    {"GetRecvBuffer", [](auto&) -> Any {
       // Hands each buffer out once. Afterwards GetIsReceiveDone is false again until more
       // arrives.
       const auto bytes = std::exchange(client().received, std::nullopt);
       return bytes ? Any(*bytes) : Any();
     }},
    {"GetIsReceiveDone", [](auto&) -> Any { return client().received.has_value(); }},
    {"Close", does([](NettyClient& to, auto&) { to.close(); })},
});

}  // namespace
}  // namespace dance::android_host
