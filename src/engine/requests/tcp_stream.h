// One TCP connection that never makes its caller wait: what can not be done at once goes on in a later step.
#pragma once
#include <memory>
#include <span>
#include <stdexcept>

#include "engine/binding/enum_info.h"
#include "engine/binding/marshal.h"

namespace dance {

/// With the numbers that scripts and logs know; the phone's system has others.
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

  /// To an address or a name, once in a stream's life.
  void connect(const std::string& host, int port);
  bool connecting() const { return state_ == Connecting; }
  bool connected() const { return state_ == Connected; }
  /// Goes on with connecting and sending. The failure that ends one of them is thrown, once.
  void step();

  /// The bytes leave whole, and behind those of earlier calls.
  void send(std::span<const std::uint8_t> bytes);
  /// How many bytes have left so far, and how many wait to.
  std::uint64_t sent() const { return sent_; }
  std::size_t waiting() const { return waiting_.size() - left_; }
  /// How many bytes came: 0 once the other side has closed, nothing while there is none.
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
  Bytes waiting_;  // from `left_` on
  std::size_t left_ = 0;
  std::uint64_t sent_ = 0;
};

}  // namespace dance
