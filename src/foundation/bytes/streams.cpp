#include "foundation/bytes/streams.h"

#include <algorithm>

namespace dance {

Bytes FileStream::Read(int count) {
  const auto left = std::max<std::int64_t>(get_Length() - get_Position(), 0);
  Bytes bytes(std::size_t(std::clamp<std::int64_t>(count, 0, left)));
  bytes.resize(file.read(bytes));
  return bytes;
}

void MemoryStream::set_Position(std::int64_t value) {
  if (value < 0) throw std::out_of_range("a stream has no position " + std::to_string(value));
  position = std::size_t(value);
}

Bytes MemoryStream::Read(int count) {
  const auto ahead = rest().first(std::min(rest().size(), std::size_t(std::max(count, 0))));
  position += ahead.size();
  return {ahead.begin(), ahead.end()};
}

void MemoryStream::Write(std::string_view more) {
  bytes.resize(std::max(bytes.size(), position + more.size()));
  std::ranges::copy(more, bytes.begin() + std::ptrdiff_t(position));
  position += more.size();
}

MEMBERS(Stream) { return {READONLY(Length), PROPERTY(Position), METHOD(Read), METHOD(Write), METHOD(Close)}; }
MEMBERS(FileStream) { return {}; }
MEMBERS(MemoryStream) { return {METHOD(ToArray), CONSTRUCTOR(), CONSTRUCTOR(Bytes)}; }

}  // namespace dance
