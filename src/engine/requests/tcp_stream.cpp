/*
 * Runs a TCP connection on a non-blocking socket, moved along by whoever calls step() regularly.
 * connect() only starts the search for an address; later steps begin the connection, notice when
 * it is made, and send what the system did not take at once. The state only moves forward, from
 * Fresh through Connecting and Connected to Closed, so a new connection needs a new stream. Apart
 * from the lookup's thread, which touches nothing but its Lookup, all work happens in the caller's
 * thread.
 */
#include "engine/requests/tcp_stream.h"

#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <cstring>
#include <thread>

namespace dance {

namespace {

// Translates the system's errno into the numbers that scripts know; whatever has no counterpart
// here becomes the general SocketError.
SocketError codeOf(int systemError) {
  switch (systemError) {
    case EACCES:
    case EPERM: return SocketError::AccessDenied;
    case EINVAL: return SocketError::InvalidArgument;
    case EMFILE:
    case ENFILE: return SocketError::TooManyOpenSockets;
    case EAGAIN: return SocketError::WouldBlock;
    case EALREADY: return SocketError::AlreadyInProgress;
    case EAFNOSUPPORT: return SocketError::AddressFamilyNotSupported;
    case EADDRNOTAVAIL: return SocketError::AddressNotAvailable;
    case ENETDOWN: return SocketError::NetworkDown;
    case ENETUNREACH: return SocketError::NetworkUnreachable;
    case ENETRESET: return SocketError::NetworkReset;
    case ECONNABORTED: return SocketError::ConnectionAborted;
    case EPIPE:
    case ECONNRESET: return SocketError::ConnectionReset;
    case ENOBUFS: return SocketError::NoBufferSpaceAvailable;
    case EISCONN: return SocketError::IsConnected;
    case ENOTCONN: return SocketError::NotConnected;
    case ETIMEDOUT: return SocketError::TimedOut;
    case ECONNREFUSED: return SocketError::ConnectionRefused;
    case EHOSTDOWN: return SocketError::HostDown;
    case EHOSTUNREACH: return SocketError::HostUnreachable;
    default: return SocketError::SocketError;
  }
}

}  // namespace

SocketFailure::SocketFailure(int systemError) : SocketFailure(codeOf(systemError), std::strerror(systemError)) {}

/// Looks up the address of a host name. That happens on a thread of its own, which may outlive the stream.
struct TcpStream::Lookup {
  sockaddr_storage address{};
  socklen_t size = 0;  // 0 if no address was found
  std::atomic<bool> done = false;

  void find(const std::string& host, int port, IpVersion version, int flags) {
    addrinfo wanted{}, *found = nullptr;
    // The same family as the socket's, which could not connect to an address of the other one.
    wanted.ai_family = version == IpVersion::Four ? AF_INET : AF_INET6;
    wanted.ai_socktype = SOCK_STREAM;
    wanted.ai_flags = flags | AI_NUMERICSERV;
    if (!getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found)) {
      // Only the first address found is used; the others are not tried.
      std::memcpy(&address, found->ai_addr, found->ai_addrlen);
      size = found->ai_addrlen;
      freeaddrinfo(found);
    }
    // Set last, and after a failure too: step() reads the other fields only once this is true, and
    // would otherwise wait forever.
    done = true;
  }
};

TcpStream::TcpStream(IpVersion version)
    : version_(version),
      socket_(::socket(version == IpVersion::Four ? AF_INET : AF_INET6, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)) {
  if (socket_ < 0) throw SocketFailure(errno);
  // Small messages go out at once instead of being held back to be joined with later ones.
  const int on = 1;
  setsockopt(socket_, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
}

void TcpStream::connect(const std::string& host, int port) {
  if (state_ == Closed) throw SocketFailure(SocketError::Shutdown, "the socket is closed");
  if (state_ != Fresh) throw SocketFailure(EISCONN);
  if (port < 1 || port > 65535) throw SocketFailure(EADDRNOTAVAIL);
  state_ = Connecting;
  lookup_ = std::make_shared<Lookup>();
  lookup_->find(host, port, version_, AI_NUMERICHOST);
  if (lookup_->size) return;
  // The numeric attempt has set this already; left true, step() would report an unknown host
  // before the thread has looked.
  lookup_->done = false;
  // The thread holds its own share of the lookup, so close() need not wait for a slow name server.
  std::thread([=, version = version_, lookup = lookup_] { lookup->find(host, port, version, 0); }).detach();
}

void TcpStream::step() {
  try {
    if (lookup_) {
      if (!lookup_->done) return;
      // Taking the lookup out makes sure that the connection is begun only once.
      begin(*std::exchange(lookup_, nullptr));
    }
    if (state_ == Connecting) {
      // Asks without waiting. The socket becomes writable when connecting has ended, well or
      // badly, and SO_ERROR tells which.
      pollfd ready{socket_, POLLOUT, 0};
      if (::poll(&ready, 1, 0) < 1) return;
      if (const int error = option(SO_ERROR)) throw SocketFailure(error);
      state_ = Connected;
    }
  } catch (const SocketFailure&) {
    // Closing also drops the lookup and leaves Connecting, so the next step() does not report the
    // same failure again.
    close();
    throw;
  }
  if (const int error = sendWaiting()) {
    // Without dropping the bytes, each later step() would try them again and throw again. The
    // state stays Connected.
    waiting_.clear(), left_ = 0;
    throw SocketFailure(error);
  }
}

void TcpStream::begin(const Lookup& found) {
  if (!found.size) throw SocketFailure(SocketError::HostNotFound, "No such host is known");
  // EINPROGRESS is the usual answer of a non-blocking socket; step() polls for the outcome.
  if (::connect(socket_, reinterpret_cast<const sockaddr*>(&found.address), found.size) && errno != EINPROGRESS)
    throw SocketFailure(errno);
}

void TcpStream::send(std::span<const std::uint8_t> bytes) {
  if (state_ != Connected) throw SocketFailure(ENOTCONN);
  waiting_.insert(waiting_.end(), bytes.begin(), bytes.end());
  sendWaiting();  // a failure isn't lost: the next step() meets it again, and throws
}

/// Returns the system's error, or 0.
int TcpStream::sendWaiting() {
  // The system may take only a part: of 10 bytes it takes 4, left_ becomes 4 and waiting() gives
  // 6. Sent bytes stay in the buffer until all are gone.
  while (left_ < waiting_.size()) {
    const auto count = ::send(socket_, waiting_.data() + left_, waiting_.size() - left_, MSG_NOSIGNAL);
    // A full system buffer or an interruption is no failure; the rest stays for the next step().
    if (count < 0) return errno == EAGAIN || errno == EINTR ? 0 : errno;
    left_ += std::size_t(count), sent_ += std::uint64_t(count);
  }
  waiting_.clear(), left_ = 0;
  return 0;
}

// The span must not be empty, or the resulting 0 would look like the other side closing.
std::optional<std::size_t> TcpStream::receive(std::span<std::uint8_t> into) {
  if (state_ != Connected) throw SocketFailure(ENOTCONN);
  const auto count = ::recv(socket_, into.data(), into.size(), 0);
  if (count >= 0) return std::size_t(count);
  if (errno == EAGAIN || errno == EINTR) return std::nullopt;
  throw SocketFailure(errno);
}

void TcpStream::close() {
  // Resetting the number lets the destructor call this again without closing a descriptor that has
  // since been given to something else.
  if (socket_ >= 0) ::close(std::exchange(socket_, -1));
  state_ = Closed;
  lookup_ = nullptr;
}

// Reading SO_ERROR also clears it in the system, so a pending error is seen only once.
int TcpStream::option(int name) const {
  int value = 0;
  socklen_t size = sizeof value;
  getsockopt(socket_, SOL_SOCKET, name, &value, &size);
  return value;
}
void TcpStream::setOption(int name, int value) { setsockopt(socket_, SOL_SOCKET, name, &value, sizeof value); }

}  // namespace dance
