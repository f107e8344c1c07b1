// CRC-32 checksums of data, files and texts.
#pragma once
#include <span>

#include "engine/binding/class_table.h"

namespace dance {

/// zlib's CRC-32. For data in pieces, `before` is the checksum of the pieces so far. Works on any thread.
std::uint32_t crc32Of(std::span<const std::uint8_t> bytes, std::uint32_t before = 0);

struct CRCUtility {
  CLASS(CRCUtility, void)
 public:
  /// Passes of the short-string checksum. The text keys of all stored data tables depend on it.
  inline static int NAME_CALC_TIMES = 3;

  static std::uint32_t GetStreamCrcInt(const Bytes& bytes);
  /// 0 for a missing file. Throws when the file can't be read.
  static std::uint32_t GetFileCrcInt(std::string path);
  static std::uint32_t GetStrCrcInt(std::string text);
  /// The numeric key of a name in the data tables.
  static std::uint32_t GetShortStringCrcInt(std::string text);
};

}  // namespace dance
