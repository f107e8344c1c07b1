/*
 * Puts a layer over bytesOfValue and valueOfBytes that turns exceptions into a log entry and an
 * empty result. Host code restores through the DeserData template and scripts through restoredAs,
 * and both end in restored. The message comparisons serialize both sides and leave the verdict to
 * CompareBytesArray.
 */
#include "data/messages/message_data.h"

#include "data/codec/thrift_read_write.h"
#include "data/messages/client_thrift_serialize.h"
#include "data/records/object_bytes.h"
#include "engine/binding/operation.h"
#include "foundation/global_function.h"
#include "foundation/log/client_log.h"

namespace dance {

MessageData::ByteList MessageData::SerData(Any obj) {
  HOTFIX_STATIC(SerData, obj);
  try {
    if (!obj) throw std::invalid_argument("there is no object");
    return make<List<std::uint8_t>>(bytesOfValue(obj));
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogError(failure.what());
    return nullptr;
  }
}

Any MessageData::restored(const ByteList& bytes) {
  try {
    return valueOfBytes(needed(bytes, "byte list").items);
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogError(failure.what());
    return {};
  }
}

/// Scripts may name the class that they expect, and get nil for any other.
Any MessageData::restoredAs(ByteList bytes, const ClassInfo* type) {
  const Any value = restored(bytes);
  const Object* object = value.object();
  const auto* copy = value.exactly<Any::ValueCopy>();  // a date or a time span
  // An object knows its class, and a ValueCopy carries one. Other values, such as numbers, have
  // none here, so they are returned only if no type was named.
  const ClassInfo* own = object ? &object->classInfo() : copy ? copy->type : nullptr;
  return !type || (own && own->is(*type)) ? value : Any();
}

bool MessageData::CompareLuaMsg(LuaTableRef t1, LuaTableRef t2, std::string className, int thriftType) {
  HOTFIX_STATIC(CompareLuaMsg, t1, t2, className, thriftType);
  const auto bytes = [&](const LuaTableRef& table) {
    return ThriftReadWrite::SerializeThrift(table, className, thriftType);
  };
  const auto b1 = bytes(t1), b2 = bytes(t2);
  // The warning matters because CompareBytesArray takes the missing bytes as equal, and the result
  // alone would look like a real match.
  if (t1 && !b1) ClientLog::Instance->LogWarning("CompareLuaMsg: no message class " + className);
  return CompareBytesArray(b1, b2);
}

bool MessageData::CompareMsg(Structure* m1, Structure* m2) {
  HOTFIX_STATIC(CompareMsg, m1, m2);
  using MusicCodec::ClientThriftSerialize;
  // Two nulls are equal, and a null never equals a message. This has to be settled first:
  // Serialize returns nothing for null, which CompareBytesArray would take as equal to any
  // message.
  if (!m1 || !m2) return m1 == m2;
  return CompareBytesArray(ClientThriftSerialize::Serialize(m1), ClientThriftSerialize::Serialize(m2));
}

bool MessageData::CompareBytesArray(ByteArray b1, ByteArray b2) {
  HOTFIX_STATIC(CompareBytesArray, b1, b2);
  return !b1 || !b2 || *b1 == *b2;
}

MemberList MessageData::members() {
  return {METHOD(SerData), OPERATION(DeserData, restoredAs), METHOD(CompareLuaMsg), METHOD(CompareMsg),
          METHOD(CompareBytesArray)};
}

// Its constructor runs during static initialization, so the functions are attached to
// GlobalFunction without a call from elsewhere.
static const Extension ofUtilities(classOf<GlobalFunction>(), MessageData::members);

}  // namespace dance
