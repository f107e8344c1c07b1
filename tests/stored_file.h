// Files of objects as earlier clients wrote them, record by record.
#pragma once
#include <string_view>
#include <vector>

#include "foundation/bytes/byte_reader.h"

namespace dance::stored {

// Record kinds, field kinds and number kinds of the format.
constexpr char header = 0, knownObject = 1, systemObject = 4, object = 5, text = 6, array = 7, reference = 9, null = 10, end = 11, library = 12,
               nulls = 13, numbers = 15, texts = 17;
constexpr char number = 0, ofText = 1, ofSystem = 3, ofClass = 4, ofTexts = 6, ofNumbers = 7;
constexpr char isBool = 1, isByte = 2, isInt = 8, isLong = 9, isFloat = 11;

/// A field as its type describes it: the kind of its value, and then the kind of number or the name of the value's type.
struct Field {
  const char* name;
  char kind;
  char numberKind = 0;
  const char* type = "";
};
using Fields = std::vector<Field>;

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
  void put(const Fields& fields) {
    put(int(fields.size()));
    for (auto& field : fields) put(field.name);
    for (auto& field : fields) put(field.kind);
    for (auto& field : fields) {
      if (field.kind == number || field.kind == ofNumbers) put(field.numberKind);
      if (field.kind == ofSystem || field.kind == ofClass) put(field.type);
      if (field.kind == ofClass) put(2);  // the library's number
    }
  }
};

}  // namespace dance::stored
