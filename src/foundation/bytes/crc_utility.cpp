#include "foundation/bytes/crc_utility.h"

#include <libdeflate.h>

#include "foundation/bytes/byte_reader.h"
#include "foundation/bytes/open_file.h"

namespace dance {

std::uint32_t crc32Of(std::span<const std::uint8_t> bytes, std::uint32_t before) {
  return bytes.empty() ? before : libdeflate_crc32(before, bytes.data(), bytes.size());
}

std::uint32_t CRCUtility::GetStreamCrcInt(const Bytes& bytes) {
  HOTFIX_STATIC(GetStreamCrcInt, bytes);
  return crc32Of(bytes);
}

std::uint32_t CRCUtility::GetFileCrcInt(std::string path) {
  HOTFIX_STATIC(GetFileCrcInt, path);
  return isFile(path) ? crc32Of(readFile(path)) : 0;
}

std::uint32_t CRCUtility::GetStrCrcInt(std::string text) {
  HOTFIX_STATIC(GetStrCrcInt, text);
  return crc32Of(asBytes(text));
}

// Each pass pairs bytes with their counterparts from the other end: first all, then alternately the odd and the even ones.
std::uint32_t CRCUtility::GetShortStringCrcInt(std::string text) {
  HOTFIX_STATIC(GetShortStringCrcInt, text);
  constexpr int most = 1000;  // scripts can set a number that would take forever
  std::uint32_t crc = 0;
  std::string pairs;
  for (int pass = 0; pass < std::min(NAME_CALC_TIMES, most); ++pass) {
    pairs.clear();
    for (std::size_t i = pass & 1; i < text.size(); i += pass ? 2 : 1) pairs.append({text[i], text[text.size() - 1 - i]});
    crc = crc32Of(asBytes(pairs), crc);
  }
  return crc;
}

FACADE(CRCUtility) {
  return {HOST_CONSTRUCTOR, FIELD(NAME_CALC_TIMES), METHOD(GetStreamCrcInt), METHOD(GetFileCrcInt), METHOD(GetStrCrcInt),
          METHOD(GetShortStringCrcInt)};
}

}  // namespace dance
