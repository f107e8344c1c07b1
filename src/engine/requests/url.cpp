#include "engine/requests/url.h"

#include <curl/curl.h>

#include <algorithm>
#include <memory>

#include "engine/requests/local_file.h"

namespace dance {

namespace {
/// Returns the text with an escape for each byte that `refused` returns true for.
template <class F>
std::string escaped(std::string_view text, const F& refused) {
  constexpr std::string_view digits = "0123456789ABCDEF";
  std::string out;
  for (const unsigned char c : text)
    if (refused(c))
      (out += '%') += {digits[c >> 4], digits[c & 15]};
    else
      out += char(c);
  return out;
}
}  // namespace

std::string sendable(std::string_view url) {
  constexpr std::string_view refused = " \"<>\\^`{|}";
  return escaped(url, [=](unsigned char c) { return c <= ' ' || c >= 0x7f || refused.find(char(c)) != refused.npos; });
}
std::string formValue(std::string_view text) {
  constexpr std::string_view plain = "-._~";
  return escaped(text, [=](unsigned char c) { return !std::isalnum(c) && plain.find(char(c)) == plain.npos; });
}

bool wellFormed(std::string_view url) {
  if (LocalFile::names(url)) return true;
  const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parsed(curl_url(), curl_url_cleanup);
  return curl_url_set(parsed.get(), CURLUPART_URL, sendable(url).c_str(), 0) == CURLUE_OK;
}

bool secretName(std::string_view name) {
  constexpr std::string_view parts[] = {"pass",    "pwd",    "psw",  "token",    "secret", "sign", "key", "auth",
                                        "session", "ticket", "udid", "deviceid", "idfa",   "mac",  "location"};
  std::string lower(name);
  std::ranges::transform(lower, lower.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
  return lower == "ak" ||  // an access key
         std::ranges::any_of(parts, [&](auto part) { return lower.find(part) != lower.npos; });
}

std::string masked(std::string_view url) {
  constexpr std::string_view ends = "?&;#";
  std::string out;
  // A login before the host: "scheme://user:password@host".
  if (const auto host = url.find("://"); host != url.npos) {
    const auto at = url.substr(0, url.find_first_of("/?#", host + 3)).rfind('@');
    if (at != url.npos) {
      out.append(url.substr(0, host + 3)).append("***");
      url.remove_prefix(at);
    }
  }
  while (!url.empty()) {
    const auto end = std::min(url.find_first_of(ends, 1), url.size());
    const std::string_view piece = url.substr(0, end);
    const auto equals = piece.find('=');
    const bool secret = equals != piece.npos && ends.find(piece[0]) != ends.npos && secretName(piece.substr(1, equals - 1));
    out += secret ? std::string(piece.substr(0, equals + 1)) + "***" : std::string(piece);
    url.remove_prefix(end);
  }
  return out;
}

}  // namespace dance
