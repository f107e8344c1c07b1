/*
 * Copies an encoded structure without knowing which message it is: the types in the data itself
 * say what to read next. copy reads a value from one protocol and writes it to the other at once,
 * calling itself for the contents of lists, maps and structures. writtenAnew puts a memory buffer
 * at either end and starts it with the outermost structure.
 */
#include "echo.h"

#include "codec.h"

namespace server {

namespace {

void copy(TProtocol& from, TProtocol& to, TType type) {
  const TInputRecursionTracker depth(from);  // throws when values are nested too deeply
  // Copies a plain value; the first argument only gives its type.
  const auto value = [&](auto v, auto read, auto write) {
    (from.*read)(v);
    (to.*write)(v);
  };
  std::uint32_t count = 0;
  TType keys = T_STOP, values = T_STOP;
  switch (type) {
    // readBool is overloaded, so its address can't be passed to the lambda's auto parameter as the
    // others are.
    case T_BOOL: {
      bool v;
      from.readBool(v);
      to.writeBool(v);
      return;
    }
    case T_BYTE: return value(std::int8_t(), &TProtocol::readByte, &TProtocol::writeByte);
    case T_I16: return value(std::int16_t(), &TProtocol::readI16, &TProtocol::writeI16);
    case T_I32: return value(std::int32_t(), &TProtocol::readI32, &TProtocol::writeI32);
    case T_I64: return value(std::int64_t(), &TProtocol::readI64, &TProtocol::writeI64);
    case T_DOUBLE: return value(double(), &TProtocol::readDouble, &TProtocol::writeDouble);
    case T_STRING: return value(std::string(), &TProtocol::readBinary, &TProtocol::writeBinary);
    // The compact protocol encodes sets like lists, so the list calls serve both. The field's
    // header still says which it is.
    case T_LIST:
    case T_SET:
      from.readListBegin(values, count);
      to.writeListBegin(values, count);
      while (count--) copy(from, to, values);
      return;
    case T_MAP:
      from.readMapBegin(keys, values, count);
      to.writeMapBegin(keys, values, count);
      while (count--) {
        copy(from, to, keys);
        copy(from, to, values);
      }
      return;
    case T_STRUCT: {
      std::string name;
      std::int16_t id;
      from.readStructBegin(name);
      to.writeStructBegin("");
      while (from.readFieldBegin(name, type, id), type != T_STOP) {
        // The ID is passed on as it came, gaps included. For a bool the writer holds this header
        // back until writeBool, because the compact protocol puts the value into it.
        to.writeFieldBegin("", type, id);
        copy(from, to, type);
        to.writeFieldEnd();
      }
      to.writeFieldStop();
      to.writeStructEnd();
      from.readStructEnd();
      return;
    }
    default: throw std::runtime_error("a value of unknown type " + std::to_string(type));
  }
}

}  // namespace

std::string writtenAnew(std::string structure) {
  using apache::thrift::transport::TMemoryBuffer;
  auto reply = std::make_shared<TMemoryBuffer>();
  TCompactProtocol to(reply), from(std::make_shared<TMemoryBuffer>(reinterpret_cast<std::uint8_t*>(structure.data()),
                                                                   std::uint32_t(structure.size())));
  // Stops at the end of the outermost structure, so bytes behind it don't reach the reply.
  copy(from, to, T_STRUCT);
  return reply->getBufferAsString();
}

}  // namespace server
