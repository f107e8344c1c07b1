// What is set for the publisher's and the maker's own servers when the client is built, see build_settings.cmake. Each is empty
// where there is none.
#pragma once
#include <string_view>

namespace dance::build_settings {

/// For scripts that talk to the publisher's servers.
extern const std::string_view publisherAppId, publisherAppKey, publisherOpenLogUrl, publisherPayLogUrl, publisherLogKey,
    publisherSdkUrl, publisherGuideUrl;
/// Where marks of the boot and the like are collected: for players, and for the makers.
extern const std::string_view collectorUrl, testCollectorUrl;
/// For the developer's scene that tries the crash kit.
extern const std::string_view crashTestAppKey;

}  // namespace dance::build_settings
