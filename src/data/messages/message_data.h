// Objects as bytes, and messages compared by theirs. Scripts find these among the members of GlobalFunction.
#pragma once
#include "data/records/structure.h"

namespace dance {

struct MessageData {
  CLASS(MessageData, void)
 public:
  using ByteList = Shared<List<std::uint8_t>>;
  using ByteArray = std::optional<Bytes>;

  /// Nothing for what can not be written; the log says why. So does it for bytes that can not be read.
  static ByteList SerData(Any obj);
  template <std::derived_from<Object> T>
  static Shared<T> DeserData(ByteList bytes) {
    REPLACED_((slot<MessageData, "DeserData">), Shared<T>, nullptr, bytes);
    return restored(bytes).template object<T>();
  }

  /// Two tables as messages of a class. A class that the schemas do not know makes any two equal.
  static bool CompareLuaMsg(LuaTableRef t1, LuaTableRef t2, std::string className, int thriftType);
  static bool CompareMsg(Structure* m1, Structure* m2);
  /// A missing array is equal to any.
  static bool CompareBytesArray(ByteArray b1, ByteArray b2);

 private:
  static Any restored(const ByteList& bytes);
  static Any restoredAs(ByteList bytes, const ClassInfo* type);
};

}  // namespace dance
