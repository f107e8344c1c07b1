/*
 * Turns the macros given by the build into typed constants. The cipher key is decoded from
 * hexadecimal text during compilation, and the other settings are views of string literals. A key
 * with wrong digits or a wrong length, or a signature key of the wrong length, stops the build.
 */
#include "foundation/build_settings.h"

#include "foundation/publisher_settings.h"

namespace dance::build_settings {

namespace {
// As this is consteval, reaching a throw is a compile error, so a bad key can't become a failure
// at run time.
consteval auto bytesOf(std::string_view hex) {
  std::array<std::uint8_t, 24> bytes{};
  if (hex.size() != 2 * bytes.size()) throw "CIPHER_KEY needs 48 hexadecimal digits";
  for (std::size_t i = 0; i < hex.size(); ++i) {
    // Setting bit 0x20 turns capital letters into small ones and leaves the digits as they are:
    // 'A' is 0x41 and becomes 0x61, while '0' is 0x30 and already has the bit.
    const auto digit = std::string_view("0123456789abcdef").find(char(hex[i] | 0x20));
    if (digit == std::string_view::npos) throw "CIPHER_KEY holds something else than hexadecimal digits";
    // Two digits share a byte, the high one first: "3f" stores 3, then 3 << 4 | 15, which is 63.
    bytes[i / 2] = std::uint8_t(bytes[i / 2] << 4 | digit);
  }
  return bytes;
}
}  // namespace

// A constexpr variable would be private to this source file by default. The extern declaration in
// the header is what makes it visible to others, so the header must stay included above.
constexpr std::array<std::uint8_t, 24> cipherKey = bytesOf(CIPHER_KEY);
constexpr std::string_view signaturePublicKey = SIGNATURE_PUBLIC_KEY;
static_assert(signaturePublicKey.size() == 200, "SIGNATURE_PUBLIC_KEY needs 200 characters");

// This one can be changed while the program runs, hence constinit and not constexpr: it still has
// its value before any dynamic initialisation begins.
constinit std::string_view quenbyVersionHost = QUENBY_VERSION_HOST;
constexpr std::string_view quenbyDownloadHost = QUENBY_DOWNLOAD_HOST,
                           tessaryGatewayHost = TESSARY_GATEWAY_HOST, vietnamVersionHost = VIETNAM_VERSION_HOST,
                           musicEditResourceHost = MUSIC_EDIT_RESOURCE_HOST, internalResourceHost = INTERNAL_RESOURCE_HOST,
                           developmentGatewayHost = DEVELOPMENT_GATEWAY_HOST, designTestPrefix = DESIGN_TEST_PREFIX,
                           quenbyTestPrefix = QUENBY_TEST_PREFIX, tessaryTestPrefix = TESSARY_TEST_PREFIX,
                           vietnamTestPrefix = VIETNAM_TEST_PREFIX, musicEditCharts = MUSIC_EDIT_CHARTS,
                           musicEditUploads = MUSIC_EDIT_UPLOADS, officeIPv4Prefix = OFFICE_IPV4_PREFIX;

constexpr std::string_view accountCheckUrl = ACCOUNT_CHECK_URL, registrationUrl = REGISTRATION_URL;
constexpr std::string_view testGameServerIp = TEST_GAME_SERVER_IP, testGameServerDomain = TEST_GAME_SERVER_DOMAIN,
                           gameServerIp = GAME_SERVER_IP, gameServerDomain = GAME_SERVER_DOMAIN;

constexpr std::string_view publisherGameCode = PUBLISHER_GAME_CODE, reviewKey = REVIEW_KEY, tessaryPackage = TESSARY_PACKAGE;
constexpr std::string_view publisherAppId = PUBLISHER_APP_ID, publisherAppKey = PUBLISHER_APP_KEY,
                           publisherOpenLogUrl = PUBLISHER_OPEN_LOG_URL, publisherPayLogUrl = PUBLISHER_PAY_LOG_URL,
                           publisherLogKey = PUBLISHER_LOG_KEY, publisherSdkUrl = PUBLISHER_SDK_URL,
                           publisherGuideUrl = PUBLISHER_GUIDE_URL, collectorUrl = COLLECTOR_URL,
                           testCollectorUrl = TEST_COLLECTOR_URL, crashTestAppKey = CRASH_TEST_APP_KEY;
constexpr std::string_view sandboxOrderHost = SANDBOX_ORDER_HOST, sandboxGameId = SANDBOX_GAME_ID,
                           sandboxApiKey = SANDBOX_API_KEY;

}  // namespace dance::build_settings
