// The one place where the client computes checksums.
#pragma once
#include <span>

#include "engine/binding/class_table.h"

namespace dance {

/// The CRC-32 of zlib. Data that comes in pieces hands on the value of the piece before. For any thread.
std::uint32_t crc32Of(std::span<const std::uint8_t> bytes, std::uint32_t before = 0);

struct CRCUtility {
  CLASS(CRCUtility, void)
 public:
  /// Passes of the short-string checksum. The keys of all stored data tables depend on it.
  inline static int NAME_CALC_TIMES = 3;

  static std::uint32_t GetStreamCrcInt(const Bytes& bytes);
  /// 0 for a missing file; a file that can not be read is a failure.
  static std::uint32_t GetFileCrcInt(std::string path);
  static std::uint32_t GetStrCrcInt(std::string text);
  /// The numeric key of a name in the data tables.
  static std::uint32_t GetShortStringCrcInt(std::string text);
};

}  // namespace dance
