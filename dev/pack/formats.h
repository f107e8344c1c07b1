// The formats in which the client gets its code: signed modules, in records, in enciphered LZMA containers. They are written
// with OpenSSL, liblzma and zlib alone, and so test the client's own readers.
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
  /// Reads the keys from two files: the cipher key as 48 hexadecimal digits, and the signing key as PEM.
  Keys(const std::filesystem::path& cipher, const std::filesystem::path& signing);

  /// Returns the module with its signature in front.
  Bytes sign(const Bytes& module) const;
  /// Compresses the content and enciphers it. `quickly` saves time, but the result is larger.
  Bytes seal(const Bytes& content, bool quickly) const;

 private:
  Bytes cipher_;
  std::shared_ptr<EVP_PKEY> signing_;
};

void appendNumber(Bytes& to, std::int64_t value, int bytes);  // little-endian
/// Appends the name's length in one byte, then the name.
void appendName(Bytes& to, const std::string& name);

/// Makes the code packs, by file name. A module is always in the same pack, whatever other modules there are, so a change to it
/// changes that pack alone.
Files codePacks(const Files& signedModules, const Keys& keys, bool quickly);

/// Lists the packs, one per line: the name and the CRC-32.
Bytes crcList(const Files& packs);

}  // namespace pack
