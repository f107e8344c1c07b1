// Files of objects as earlier clients wrote them, record by record.
#pragma once
#include <string_view>

#include "foundation/bytes/byte_reader.h"

namespace dance::stored {

/// The records of a stored file, in the order in which the earlier clients wrote them.
struct File {
  Bytes bytes;
  template <class... A>
  File& operator()(const A&... parts) {
    (put(parts), ...);
    return *this;
  }

 private:
  void put(int number) { appendNumber(bytes, std::int32_t(number)); }
  void put(std::int64_t number) { appendNumber(bytes, number); }
  void put(float number) { appendNumber(bytes, number); }
  void put(char byte) { bytes.push_back(std::uint8_t(byte)); }
  void put(bool byte) { bytes.push_back(byte); }
  void put(std::string_view text) {
    put(char(text.size()));
    bytes.insert(bytes.end(), text.begin(), text.end());
  }
  void put(const char* text) { put(std::string_view(text)); }
};

// Record kinds, field kinds and number kinds of the format.
constexpr char header = 0, knownObject = 1, systemObject = 4, object = 5, text = 6, array = 7, reference = 9, null = 10, end = 11, library = 12,
               nulls = 13, texts = 17;
constexpr char number = 0, ofText = 1, ofSystem = 3, ofClass = 4, ofTexts = 6;
constexpr char isBool = 1, isByte = 2, isInt = 8, isLong = 9, isFloat = 11;

}  // namespace dance::stored
