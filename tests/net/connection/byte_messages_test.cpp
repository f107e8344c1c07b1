/*
 * Checks the two layers that carry binary messages: a buffer that is filled, flipped, read and
 * compacted, and a message class that writes its fields behind a length and a type. The message is
 * encoded and decoded again from the same bytes, so both directions must agree on the order of
 * fields.
 */
#include "data/codec/codec_fixture.h"
#include "net/connection/base_message.h"
#include "net/connection/byte_buffer.h"

namespace dance {
namespace {

TEST(ByteBuffers, KeepWhatWasNotRead) {
  auto buffer = make<ByteBuffer>(4);
  const Bytes bytes{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12};
  buffer->Put(bytes);
  buffer->Flip();
  // Compacting moves unread bytes to the front, and here all 13 are unread.
  buffer->Compact();
  EXPECT_EQ(buffer->Remaining(), 13) << "nothing was read";
  auto taken = make<MemoryStream>();
  buffer->Get(taken, 10);
  buffer->Compact();
  EXPECT_EQ(buffer->Position(), 3);
  EXPECT_EQ(buffer->Length(), 3);
  buffer->Put({13}, 1);
  buffer->Flip();
  Bytes rest(9);
  EXPECT_EQ(buffer->Get(rest), 4);
  // Asked for nine bytes, Get delivers the four there are and leaves the rest untouched.
  EXPECT_EQ(rest, (Bytes{10, 11, 12, 13, 0, 0, 0, 0, 0}));
  buffer->Compact();
  EXPECT_EQ(buffer->Length(), 0);
  EXPECT_THROW(buffer->Put(bytes, 14), std::out_of_range);
  EXPECT_THROW(buffer->Get(taken, 1), std::out_of_range);
}

struct TestMessage : MusicCodec::BaseMessage {
  bool full = true;
  std::string text = "abc";
  std::string read;
  std::int16_t GetMsgType() const override { return 0x0102; }
  void WriteImpl() override {
    if (!full) return;
    // 0x1ff does not fit a byte; only its low part, 255, is written.
    WriteByte(0x1ff), WriteShort(-2), WriteInt(0x01020304), WriteLong(5), WriteDouble(1), WriteBoolean(true);
    WriteString(text), WriteString(""), WriteBytes({7, 8});
  }
  void ReadImpl() override {
    const auto note = [&](auto value) { read += std::to_string(value) + " "; };
    note(ReadByte()), note(ReadShort()), note(ReadInt()), note(ReadLong()), note(ReadDouble()), note(ReadBoolean());
    read += ReadString() + ".";
    read += ReadString() + ".";
    read += toHex(ReadBytes(2));
  }
};

TEST(ByteMessages, AreWrittenWithTheHighByteFirst) {
  TestMessage message;
  message.full = false;
  EXPECT_EQ(toHex(message.Encode()), "00 04 01 02");
  EXPECT_EQ(message.getMsgLength(), 4);
  message.full = true;
  Bytes bytes = message.Encode();
  // The length 0x25 is 37: four bytes of header and 33 of content. Each string has a two-byte
  // length before it.
  EXPECT_EQ(toHex(bytes), "00 25 01 02 FF FF FE 01 02 03 04 00 00 00 00 00 00 00 05 3F F0 00 00 00 00 00 00 01 "
                          "00 03 61 62 63 00 00 07 08");
  message.Decode(bytes);
  EXPECT_EQ(message.read, "255 -2 16909060 5 1.000000 1 abc..07 08");
  bytes.pop_back();
  EXPECT_THROW(message.Decode(bytes), std::exception);
  message.text.resize(40000);
  // 40000 would fit 16 bits without a sign, but is refused too.
  EXPECT_THROW(message.Encode(), std::length_error);
  message.text.resize(70000);
  EXPECT_THROW(message.Encode(), std::length_error);
}

}  // namespace
}  // namespace dance
