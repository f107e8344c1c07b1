#include "game_server.h"

#include <thrift/protocol/TCompactProtocol.h>
#include <thrift/transport/TBufferTransports.h>

#include <chrono>
#include <iostream>
#include <thread>

#include "messages.h"
#include "sockets.h"

namespace server {

namespace {

using namespace apache::thrift::protocol;
using apache::thrift::transport::TMemoryBuffer;

constexpr std::size_t headerSize = 4;
constexpr std::size_t longestFrame = 32767;  // the client reads the length as a signed number

/// Reads one value and writes it anew.
void copy(TProtocol& from, TProtocol& to, TType type) {
  const auto value = [&](auto v, auto read, auto write) {
    (from.*read)(v);
    (to.*write)(v);
  };
  std::uint32_t count = 0;
  TType keys = T_STOP, values = T_STOP;
  switch (type) {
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

std::string frame(Message type, const std::string& payload) {
  const std::size_t size = headerSize + payload.size();
  if (size > longestFrame) throw std::runtime_error("the answer is too long for a frame");
  return std::string{char(size >> 8), char(size), '\0', char(type)} + payload;
}

/// A structure whose one field is written by the function.
template <class Write>
std::string structure(TType kind, const Write& write) {
  auto buffer = std::make_shared<TMemoryBuffer>();
  TCompactProtocol to(buffer);
  to.writeStructBegin("");
  to.writeFieldBegin("", kind, 1);
  write(to);
  to.writeFieldStop();
  to.writeStructEnd();
  return buffer->getBufferAsString();
}

std::string answer(int type, const std::string& payload) {
  auto request = std::make_shared<TMemoryBuffer>();
  request->write(reinterpret_cast<const std::uint8_t*>(payload.data()), std::uint32_t(payload.size()));
  TCompactProtocol from(request);
  if (type == Echo) {
    auto reply = std::make_shared<TMemoryBuffer>();
    TCompactProtocol to(reply);
    copy(from, to, T_STRUCT);
    return frame(EchoReply, reply->getBufferAsString());
  }

  std::string name;
  TType kind;
  std::int16_t id;
  from.readStructBegin(name);
  from.readFieldBegin(name, kind, id);
  if (type == Login && kind == T_STRING) {
    std::string player;
    from.readString(player);
    return frame(Welcome, structure(T_STRING, [&](TProtocol& to) { to.writeString("欢迎, " + player + "!"); }));
  }
  if (type == Flood && kind == T_I32) {
    std::int32_t count;
    from.readI32(count);
    std::string frames;
    for (std::int32_t i = 1; i <= count; ++i)
      frames += frame(Numbered, structure(T_I32, [&](TProtocol& to) { to.writeI32(i); }));
    return frames;
  }
  throw std::runtime_error("a message that nobody knows");
}

}  // namespace

void GameServer::serve(int connection) {
  std::string received;
  do {
    while (received.size() >= headerSize) {
      const std::size_t size = std::size_t(std::uint8_t(received[0]) << 8 | std::uint8_t(received[1]));
      const int type = std::uint8_t(received[2]) << 8 | std::uint8_t(received[3]);
      if (size < headerSize || received.size() < size) break;
      const std::string payload = received.substr(headerSize, size - headerSize);
      received.erase(0, size);
      const Fault fault = faults_.take("game");
      std::cout << "message " + std::to_string(type) + ' ' + nameOf(fault) + '\n' << std::flush;
      try {
        if (!sendBadly(connection, answer(type, payload), fault)) return;
      } catch (const std::exception& failure) {
        std::cout << std::string("closed: ") + failure.what() + '\n' << std::flush;
        return;
      }
    }
  } while (receiveMore(connection, received));
}

}  // namespace server
