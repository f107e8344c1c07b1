// Turns objects into bytes and back, and compares messages by their bytes. Scripts find these functions in GlobalFunction.
#pragma once
#include "data/records/structure.h"

namespace dance {

struct MessageData {
  CLASS(MessageData, void)
 public:
  using ByteList = Shared<List<std::uint8_t>>;
  using ByteArray = std::optional<Bytes>;

  /// Null for an object that can't be written; the log says why. DeserData does the same for bytes that can't be read.
  static ByteList SerData(Any obj);
  template <std::derived_from<Object> T>
  static Shared<T> DeserData(ByteList bytes) {
    REPLACED_((slot<MessageData, "DeserData">), Shared<T>, nullptr, bytes);
    return restored(bytes).template object<T>();
  }

  /// Compares two tables as messages of a class. For a class that the schemas don't know, any two are equal.
  static bool CompareLuaMsg(LuaTableRef t1, LuaTableRef t2, std::string className, int thriftType);
  static bool CompareMsg(Structure* m1, Structure* m2);
  /// A missing array counts as equal to any other.
  static bool CompareBytesArray(ByteArray b1, ByteArray b2);

 private:
  static Any restored(const ByteList& bytes);
  static Any restoredAs(ByteList bytes, const ClassInfo* type);
};

}  // namespace dance
