// Reads and writes the little-endian numbers and byte runs of the client's stored formats. Reading past the end throws.
#pragma once
#include <bit>
#include <cstring>
#include <span>
#include <stdexcept>
#include <string>

#include "engine/binding/marshal.h"

namespace dance {

static_assert(std::endian::native == std::endian::little);

class ByteReader {
 public:
  explicit ByteReader(std::span<const std::uint8_t> bytes) : rest_(bytes) {}

  std::size_t left() const { return rest_.size(); }
  /// `length` may come unchecked from the data: if it is negative or too large, this throws.
  std::span<const std::uint8_t> take(std::int64_t length) {
    if (length < 0 || std::uint64_t(length) > rest_.size()) throw std::runtime_error("the data ends too early");
    const auto taken = rest_.first(std::size_t(length));
    rest_ = rest_.subspan(std::size_t(length));
    return taken;
  }
  template <class T>
    requires std::is_arithmetic_v<T>
  T number() {
    T value;
    std::memcpy(&value, take(sizeof value).data(), sizeof value);
    return value;
  }
  std::string text(std::int64_t length) {
    const auto bytes = take(length);
    return {bytes.begin(), bytes.end()};
  }

 private:
  std::span<const std::uint8_t> rest_;
};

template <class T>
  requires std::is_arithmetic_v<T>
void appendNumber(Bytes& to, T value) {
  const auto* raw = reinterpret_cast<const std::uint8_t*>(&value);
  to.insert(to.end(), raw, raw + sizeof value);
}

}  // namespace dance
