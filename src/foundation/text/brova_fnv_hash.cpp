/*
 * Hashes names and makes random ids; both kinds of id draw on 16 random bytes from one generator,
 * seeded on first use.
 */
#include "foundation/text/brova_fnv_hash.h"

#include <array>
#include <charconv>
#include <random>

#include "engine/animation/name_hash.h"
#include "foundation/text/date_time.h"

namespace dance {

namespace {
std::array<std::uint8_t, 16> newGuid() {
  static std::mt19937_64 numbers{std::random_device()()};
  std::array<std::uint8_t, 16> bytes;
  for (auto& byte : bytes) byte = std::uint8_t(numbers() >> 56);
  return bytes;
}
}  // namespace

int BrovaFNVHash::Generate(std::optional<std::string_view> text) {
  HOTFIX_STATIC(Generate, text);
  return text ? hashOfName(*text) : 0;
}

std::string BrovaFNVHash::GenerateUniqueID(int count) {
  HOTFIX_STATIC(GenerateUniqueID, count);
  if (count < 0 || count > 8) throw std::out_of_range("an id has up to 8 characters");
  const auto guid = newGuid();
  std::string id;
  for (std::size_t i = 0, n = std::size_t(count); i < n; ++i)
    id += "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ"[(guid[i] + guid[n + i]) % 35];
  return id;
}

std::string BrovaFNVHash::GuidTo16String() {
  HOTFIX_STATIC(GuidTo16String);
  std::uint64_t product = 1;
  // Adding 1 keeps a zero byte from wiping out the product, which wraps at 64 bits.
  for (const auto byte : newGuid()) product *= byte + 1u;
  char text[17];
  const auto end = std::to_chars(text, std::end(text), product - std::uint64_t(DateTime::now().ticks()), 16);
  return {text, end.ptr};
}

MEMBERS(BrovaFNVHash) { return {METHOD(Generate), METHOD(GenerateUniqueID), METHOD(GuidTo16String), HOST_CONSTRUCTOR}; }

}  // namespace dance
