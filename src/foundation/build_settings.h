// Settings that are fixed when the client is built. build_settings.cmake lists them with their values.
#pragma once
#include <array>
#include <cstdint>
#include <string_view>

namespace dance::build_settings {

/// The key for code packs, schemas and chunks of script data.
extern const std::array<std::uint8_t, 24> cipherKey;
/// The key that script modules are checked with, as an RSA public key blob in Base64.
extern const std::string_view signaturePublicKey;

/// Server addresses, each with a "/" at its end. The program's --server sets the first.
extern std::string_view quenbyVersionHost;
extern const std::string_view quenbyDownloadHost, tessaryGatewayHost, vietnamVersionHost,
    musicEditResourceHost, internalResourceHost, developmentGatewayHost, designTestPrefix, quenbyTestPrefix, tessaryTestPrefix,
    vietnamTestPrefix, musicEditCharts, musicEditUploads;
/// How the device's own address begins on the office network.
extern const std::string_view officeIPv4Prefix;

/// URLs of the account service. One that isn't a whole URL is a path on the version server.
extern const std::string_view accountCheckUrl, registrationUrl;
extern const std::string_view testGameServerIp, testGameServerDomain, gameServerIp, gameServerDomain;

extern const std::string_view publisherGameCode, reviewKey, tessaryPackage;
/// The payment service for test orders; empty where there is none.
extern const std::string_view sandboxOrderHost, sandboxGameId, sandboxApiKey;

}  // namespace dance::build_settings
