// The forms in which the client gets its code: signed modules, in records, in enciphered LZMA containers. Written with
// OpenSSL, liblzma and zlib alone, and so a witness for the client's own readers.
#pragma once
#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <string>

typedef struct evp_pkey_st EVP_PKEY;

namespace pack {

using Bytes = std::string;
/// Contents by name.
using Files = std::map<std::string, Bytes>;

class Keys {
 public:
  /// The cipher key as 48 hexadecimal digits, the signing key as PEM.
  Keys(const std::filesystem::path& cipher, const std::filesystem::path& signing);

  /// The module with its signature in front.
  Bytes sign(const Bytes& module) const;
  /// Packs a content and enciphers it.
  Bytes seal(const Bytes& content) const;

 private:
  Bytes cipher_;
  std::shared_ptr<EVP_PKEY> signing_;
};

void appendNumber(Bytes& to, std::int64_t value, int bytes);  // little-endian
/// One byte of length, then the text.
void appendName(Bytes& to, const std::string& name);

/// The code packs by file name. A module is always in the same pack, whatever else there is, so that a change to it
/// changes that pack alone.
Files codePacks(const Files& signedModules, const Keys& keys);

/// One line per pack: its name and its CRC-32.
Bytes crcList(const Files& packs);

}  // namespace pack
