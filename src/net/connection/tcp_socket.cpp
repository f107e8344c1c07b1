/*
 * Carries out connects, sends and receives without waiting for the network. The public calls
 * record an operation, and step, run for each living socket in the engine's network phase, moves
 * the stream on and ends what is finished: first the connect, then the sends, then the receive.
 * Callbacks run inside step and may start operations or close the socket, so an operation leaves
 * its member before its callback runs.
 */
#include "net/connection/tcp_socket.h"

#include <sys/socket.h>

#include "engine/engine.h"
#include "engine/guard_call.h"

namespace dance {

namespace {
/// Returns the requested part of the bytes, as far as it exists.
template <class B>
auto part(B& bytes, int from, int size) {
  // Clamps both ends: of 10 bytes, from 8 and size 5 give the last 2, from 12 gives none, and a
  // negative from counts as 0.
  const auto start = std::min(std::size_t(std::max(from, 0)), bytes.size());
  return std::span(bytes).subspan(start, std::min(std::size_t(std::max(size, 0)), bytes.size() - start));
}

std::vector<Handle<TcpSocket>> sockets;
[[maybe_unused]] const bool steps = (Engine::at(Engine::Network, [] {
  std::erase_if(sockets, [](const auto& socket) { return !socket; });
  // A callback may create a socket and so make the vector grow. Indexes survive that where
  // iterators would not, and the fixed count leaves new sockets for the next run.
  for (std::size_t i = 0, count = sockets.size(); i < count; ++i)
    if (const Shared<TcpSocket> socket = sockets[i].get()) socket->step();  // a callback may release the socket
}), true);
}  // namespace

TcpSocket::TcpSocket(IpVersion version) : stream_(version) { sockets.push_back(this); }

void TcpSocket::Operation::end(int count, std::optional<SocketFailure> failure) const {
  if (completion)
    guardCall([&] { completion(make<SocketResult>(state, count, std::move(failure))); }, "end of a socket operation");
}

int TcpSocket::option(SocketOption which) {
  switch (which) {
    // The system returns twice the size that was set.
    case SocketOption::ReceiveBufferSize: return stream_.option(SO_RCVBUF) / 2;
    case SocketOption::SendBufferSize: return stream_.option(SO_SNDBUF) / 2;
    // The comparison is the index: 0 for the receive timeout, 1 for the send timeout.
    default: return timeouts_[which == SocketOption::SendTimeout];
  }
}
void TcpSocket::setOption(SocketOption which, int value) {
  switch (which) {
    case SocketOption::ReceiveBufferSize: return stream_.setOption(SO_RCVBUF, value);
    case SocketOption::SendBufferSize: return stream_.setOption(SO_SNDBUF, value);
    default: timeouts_[which == SocketOption::SendTimeout] = value;
  }
}

// A connect that is still pending is replaced, and its callback is never called.
void TcpSocket::connect(const IPEndPoint& to, AsyncCallback completion, Any state) {
  stream_.connect(to.Address, to.Port);
  connecting_ = {std::move(completion), std::move(state)};
}

void TcpSocket::send(const Bytes& bytes, int from, int size, AsyncCallback completion, Any state) {
  const auto sent = part(bytes, from, size);
  stream_.send(sent);
  // Computed after queuing, so it includes these bytes: with 100 sent and 20 waiting, 30 more give
  // 150. The size is the clamped one, which the callback will report.
  sending_.push_back({{std::move(completion), std::move(state)}, int(sent.size()), stream_.sent() + stream_.waiting()});
}

void TcpSocket::receive(Shared<MsgReceiveHelper> into, int from, int size, AsyncCallback completion, Any state) {
  if (!into) throw std::invalid_argument("there is no buffer to receive into");
  receiving_ = {{std::move(completion), std::move(state)}, std::move(into), from, size};
}

void TcpSocket::close() {
  stream_.close();
  connecting_.reset();
  sending_.clear();
  receiving_.reset();
}

void TcpSocket::step() {
  std::optional<SocketFailure> failure;
  try {
    stream_.step();
  } catch (const SocketFailure& f) {
    failure = f;
  }
  // Emptying the member first lets the callback start another connect without losing it.
  if (connecting_ && !stream_.connecting()) std::exchange(connecting_, std::nullopt)->end(0, failure);

  std::vector<Sending> over;
  // The totals never decrease along the queue, so checking the front is enough. A failure ends all
  // sends, each with a count of 0.
  while (!sending_.empty() && (failure || sending_.front().last <= stream_.sent())) {
    over.push_back(std::move(sending_.front()));
    sending_.pop_front();
  }
  for (auto& each : over) each.end(failure ? 0 : each.size, failure);

  // Tested only now, since a callback above may have closed the socket.
  if (!receiving_ || !stream_.connected()) return;
  // Unwanted bytes stay unread, which is what makes the server wait.
  if (const auto& wanted = receiving_->into->wanted; wanted && !wanted()) return;
  std::optional<std::size_t> count;
  failure.reset();
  try {
    count = stream_.receive(part(receiving_->into->buffer, receiving_->from, receiving_->size));
  } catch (const SocketFailure& f) {
    failure = f;
  }
  // With neither a count nor a failure, nothing has arrived and the receive stays pending. A count
  // of 0 does end it.
  if (count || failure) std::exchange(receiving_, std::nullopt)->end(int(count.value_or(0)), failure);
}

}  // namespace dance
