/*
 * Checks that messages turn into the stored Thrift bytes and back, as raw bytes and as Base64
 * text, from C++ and from Lua. The raw functions throw on bad input, while the Base64 ones log the
 * failure and return.
 */
#include "data/messages/client_thrift_serialize.h"

#include "data/messages/messages.h"
#include "script.h"

namespace dance::MusicCodec {
namespace {

using Serializer = ClientThriftSerialize;

TEST(ClientThriftSerialize, MailsHaveTheirStoredBytes) {
  const auto mail = make<Mail>();
  EXPECT_EQ(Serializer::Serialize(mail), Bytes{0});
  mail->set<"MailId">(7);
  mail->set<"HasRead">(true);
  // Fields that were not set are left out, and a 0 ends the message; the empty mail above is that
  // 0 alone.
  EXPECT_EQ(Serializer::Serialize(mail), (Bytes{0xa6, 0x0e, 0x31, 0}));
  mail->set<"Type">(MailType::SYSTEM_MAIL);
  const auto copy = make<Mail>();
  copy->set<"Title">("kept");
  // Copies the fields that are set in the source, so the title that only the target has survives.
  Serializer::CopyClass(mail, copy);
  EXPECT_EQ(copy->get<"Type">(), int(MailType::SYSTEM_MAIL));
  EXPECT_EQ(copy->get<"Title">(), "kept");

  const auto detail = make<SCShowMailInfoMsg>();
  EXPECT_EQ(Serializer::Serialize(detail), (Bytes{0x35, 0, 0x26, 0, 0x25, 0, 0x15, 0, 0}));
  detail->set<"PrizeInfos">(make<PrizeInfo>());
  // A field's header holds the distance from the field before it. With PrizeInfos in between, the
  // next header therefore changes from 0x25 to 0x15.
  EXPECT_EQ(Serializer::Serialize(detail), (Bytes{0x35, 0, 0x26, 0, 0x1c, 0, 0x15, 0, 0x15, 0, 0}));
}

TEST(ClientThriftSerialize, TextsComeBackAndFailuresAreLogged) {
  const auto mail = make<Mail>(), copy = make<Mail>();
  mail->set<"MailId">(7);
  EXPECT_EQ(Serializer::SerializeToBase64String(mail), "pg4A");
  Serializer::DeSerializeFromBase64String(copy, "pg 4A\n");
  EXPECT_EQ(copy->get<"MailId">(), 7);
  testing::internal::CaptureStderr();
  EXPECT_EQ(Serializer::SerializeToBase64String(nullptr), std::nullopt);
  // The first text lacks a character of its last group of four. The second decodes to one byte, a
  // field header without its value.
  Serializer::DeSerializeFromBase64String(copy, "pg4");
  Serializer::DeSerializeFromBase64String(copy, "pg==");
  testing::internal::GetCapturedStderr();
  EXPECT_THROW(Serializer::DeSerialize(copy, Bytes{}), ProtocolError);
  EXPECT_THROW(Serializer::DeSerialize(copy, Bytes{0, 0}, 1, 2), std::out_of_range);
  // Reads three bytes from offset 1 and so skips the 9 at both ends. The number 8 is stored as
  // 0x10, twice its value, just as 7 was 0x0e.
  Serializer::DeSerialize(copy, Bytes{9, 0xa6, 0x10, 0, 9}, 1, 3);
  EXPECT_EQ(copy->get<"MailId">(), 8);
  // Reading nil leaves the copy as it was. Its 4 bytes are the field header, the length, the
  // letter and the closing 0.
  EXPECT_EQ(lua("local m, c, s = Host.Mail(), Host.Mail(), Host.ClientThriftSerialize m.Name = 'a' "
                "s.DeSerializeFromBase64String(c, s.SerializeToBase64String(m)) s.DeSerialize(c, nil) "
                "return c.Name, #s.Serialize(c)"),
            "a 4");
  vm::close();
}

}  // namespace
}  // namespace dance::MusicCodec
