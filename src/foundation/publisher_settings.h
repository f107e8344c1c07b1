// Settings for the publisher's and the makers' own servers, which are fixed when the client is built: see build_settings.cmake.
// A setting is empty if there is no such server.
#pragma once
#include <string_view>

namespace dance::build_settings {

/// For scripts that talk to the publisher's servers.
extern const std::string_view publisherAppId, publisherAppKey, publisherOpenLogUrl, publisherPayLogUrl, publisherLogKey,
    publisherSdkUrl, publisherGuideUrl;
/// Servers that are told how far players get in the game. The second is for the makers' own builds and the channel aggregator's
/// edition.
extern const std::string_view collectorUrl, testCollectorUrl;
/// For the developers' scene that tries out the crash kit.
extern const std::string_view crashTestAppKey;

}  // namespace dance::build_settings
