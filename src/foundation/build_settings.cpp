#include "foundation/build_settings.h"

namespace dance::build_settings {

namespace {
consteval auto bytesOf(std::string_view hex) {
  std::array<std::uint8_t, 24> bytes{};
  if (hex.size() != 2 * bytes.size()) throw "CIPHER_KEY needs 48 hexadecimal digits";
  for (std::size_t i = 0; i < hex.size(); ++i) {
    const auto digit = std::string_view("0123456789abcdef").find(char(hex[i] | 0x20));
    if (digit == std::string_view::npos) throw "CIPHER_KEY holds something else than hexadecimal digits";
    bytes[i / 2] = std::uint8_t(bytes[i / 2] << 4 | digit);
  }
  return bytes;
}
}  // namespace

constexpr std::array<std::uint8_t, 24> cipherKey = bytesOf(CIPHER_KEY);
constexpr std::string_view signaturePublicKey = SIGNATURE_PUBLIC_KEY;
static_assert(signaturePublicKey.size() == 200, "SIGNATURE_PUBLIC_KEY needs 200 characters");

}  // namespace dance::build_settings
