/*
 * Converts between bytes and Base64 by gathering 24 bits in an integer, which are three bytes on
 * one side and four digits on the other. Both directions rest on the same alphabet, which the
 * decoder uses through a reverse table built at compile time.
 */
#include "foundation/bytes/base64.h"

#include <array>

namespace dance {

constexpr std::string_view alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
// Indexed by the unsigned character; -1 marks those outside the alphabet, which include '='.
constexpr auto values = [] {
  std::array<std::int8_t, 256> of;
  of.fill(-1);
  for (std::size_t i = 0; i < alphabet.size(); ++i) of[std::uint8_t(alphabet[i])] = std::int8_t(i);
  return of;
}();

std::string toBase64(std::span<const std::uint8_t> bytes) {
  std::string text;
  text.reserve((bytes.size() + 2) / 3 * 4);
  for (std::size_t i = 0; i < bytes.size(); i += 3) {
    const std::size_t count = std::min<std::size_t>(3, bytes.size() - i);
    std::uint32_t group = 0;
    for (std::size_t n = 0; n < 3; ++n) group = group << 8 | (n < count ? bytes[i + n] : 0);
    // A group of n bytes gives n + 1 digits, and '=' fills the rest. The single byte 0x4D becomes
    // 0x4D0000, so the digits are 19 and 16: "TQ==".
    for (std::size_t n = 0; n < 4; ++n) text += n <= count ? alphabet[group >> (18 - 6 * n) & 63] : '=';
  }
  return text;
}

Bytes fromBase64(std::string_view text) {
  Bytes bytes;
  bytes.reserve(text.size() / 4 * 3);
  std::uint32_t group = 0;
  int digits = 0, padding = 0;
  for (const char c : text) {
    if (c == ' ' || (c >= '\t' && c <= '\r')) continue;
    const int value = values[std::uint8_t(c)];
    // Padding may only be the third or fourth character of a group, and no digit may follow it.
    if (c == '=' ? digits % 4 < 2 : value < 0 || padding) throw std::runtime_error("malformed Base64 text");
    padding += c == '=';
    group = group << 6 | (c == '=' ? 0 : std::uint32_t(value));
    if (++digits % 4) continue;
    // The group needs no reset: after four more digits the old bits lie above the 24 that are read
    // here.
    for (int n = 0; n < 3 - padding; ++n) bytes.push_back(std::uint8_t(group >> (16 - 8 * n)));
  }
  if (digits % 4) throw std::runtime_error("Base64 text that ends early");
  return bytes;
}

}  // namespace dance
