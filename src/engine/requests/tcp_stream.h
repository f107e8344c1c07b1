// A TCP connection that never makes its caller wait: whatever can't be done at once goes on in a later step().
#pragma once
#include <memory>
#include <span>
#include <stdexcept>

#include "engine/binding/enum_info.h"
#include "engine/binding/marshal.h"

namespace dance {

/// Scripts and logs use these numbers, which are those of Windows. The phone's own system has different ones.
ENUM(SocketError, SocketError = -1, Success = 0, AccessDenied = 10013, InvalidArgument = 10022,
     TooManyOpenSockets = 10024, WouldBlock = 10035, AlreadyInProgress = 10037, AddressFamilyNotSupported = 10047,
     AddressNotAvailable = 10049, NetworkDown, NetworkUnreachable, NetworkReset, ConnectionAborted, ConnectionReset,
     NoBufferSpaceAvailable, IsConnected, NotConnected, Shutdown, TimedOut = 10060, ConnectionRefused,
     HostDown = 10064, HostUnreachable, HostNotFound = 11001);

struct SocketFailure : std::runtime_error {
  SocketError code;
  SocketFailure(SocketError code, const std::string& message) : runtime_error(message), code(code) {}
  explicit SocketFailure(int systemError);
};

enum class IpVersion { Four, Six };

class TcpStream {
 public:
  explicit TcpStream(IpVersion version);
  ~TcpStream() { close(); }
  TcpStream(const TcpStream&) = delete;
  TcpStream& operator=(const TcpStream&) = delete;

  /// Connects to an address or a host name. This works only once for each stream.
  void connect(const std::string& host, int port);
  bool connecting() const { return state_ == Connecting; }
  bool connected() const { return state_ == Connected; }
  /// Goes on with connecting and sending. When one of them fails, this throws once.
  void step();

  /// All of the bytes are sent, after those of earlier calls.
  void send(std::span<const std::uint8_t> bytes);
  /// How many bytes have been sent so far, and how many are still waiting.
  std::uint64_t sent() const { return sent_; }
  std::size_t waiting() const { return waiting_.size() - left_; }
  /// Returns how many bytes it has received: 0 once the other side has closed, nothing when none have arrived.
  std::optional<std::size_t> receive(std::span<std::uint8_t> into);
  void close();

  // Options of the system's socket.
  int option(int name) const;
  void setOption(int name, int value);

 private:
  struct Lookup;
  enum State { Fresh, Connecting, Connected, Closed };
  void begin(const Lookup& found);
  int sendWaiting();

  IpVersion version_;
  int socket_;
  State state_ = Fresh;
  std::shared_ptr<Lookup> lookup_;
  Bytes waiting_;  // the bytes from `left_` on are still to be sent
  std::size_t left_ = 0;
  std::uint64_t sent_ = 0;
};

}  // namespace dance
