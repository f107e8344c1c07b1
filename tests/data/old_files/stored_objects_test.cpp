/*
 * Builds a stored object file record by record, turns it back into a mail, and compares the mail's
 * serialized bytes with a list worked out by hand. The bytes of mails() go through
 * nrbf::readStored into StoredObjects, and lastMail() follows the links of the first object to the
 * mail. Damaged copies take the same path, and two inputs that grow far beyond their stored size
 * must be refused.
 */
#include "data/old_files/stored_objects.h"

#include "data/messages/client_thrift_serialize.h"
#include "data/messages/messages.h"
#include "mutate.h"
#include "script.h"
#include "stored_file.h"

namespace dance {
namespace {

using namespace stored;

/// Makes a list with one mail: mail 7 of kind SYSTEM_MAIL, read, with the parameters "a", "a".
Bytes mails() {
  File file;
  file(header, 1, -1, 1, 0, library, 2, "Assembly-CSharp, Version=0.0.0.0");
  file(systemObject, 1, "System.Collections.Generic.List`1[[MusicCodec.Mail]]", 3, "_items", "_size", "_version", ofClass,
       number, number, "MusicCodec.Mail[]", 2, isInt, isInt, reference, 3, 1, 1);
  file(array, 3, char(0), 1, 4, ofClass, "MusicCodec.Mail", 2, reference, 4, nulls, char(3));
  file(object, 4, "MusicCodec.Mail", 7, "_mailId", "_title", "_type", "_hasRead", "_sex", "_contentParams", "__isset",
       number, ofText, ofClass, number, number, ofSystem, ofClass, isLong, "MusicCodec.MailType", 2, isBool, isByte,
       "System.Collections.Generic.List`1[[System.String]]", "MusicCodec.Mail+Isset", 2, 2);
  file(std::int64_t(7), null, object, -5, "MusicCodec.MailType", 1, "value__", number, isInt, 2, 6, true, char(1), reference, 6);
  file(object, -7, "MusicCodec.Mail+Isset", 6, "mailId", "title", "type", "hasRead", "sex", "contentParams", number, number,
       number, number, number, number, isBool, isBool, isBool, isBool, isBool, isBool, 2, true, true, true, true, false, true);
  file(systemObject, 6, "System.Collections.Generic.List`1[[System.String]]", 3, "_items", "_size", "_version", ofTexts,
       number, number, isInt, isInt, reference, 8, 2, 0);
  // Four places hold text 9, a reference back to it and two nulls, so the size of 2 in list 6 is
  // what limits the parameters to "a", "a".
  file(texts, 8, 4, text, 9, "a", reference, 9, nulls, char(2), end);
  return file.bytes;
}

// Elements that are no links, such as nulls, are passed over. Each link is restored into the same
// mail, so with several the later ones go over the earlier, and with none the mail stays new.
Shared<MusicCodec::Mail> lastMail(const Bytes& bytes) {
  StoredObjects all(nrbf::readStored(bytes));
  auto mail = make<MusicCodec::Mail>();
  for (auto& each : all.items(nrbf::Link{0}))
    if (std::holds_alternative<nrbf::Link>(each)) all.restore(*mail, all.at(each));
  return mail;
}

TEST(StoredObjects, KeepTheirFieldsAndFlags) {
  // The bytes count from field 0: 0x45 is 4 on with an i32, 12 being 6 in zigzag form; 0x59 is
  // field 9, a list whose 0x28 means two texts; 0x16 is field 10, 14 standing for 7; 0x31 is field
  // 13, true.
  const auto mail = lastMail(mails());
  // Type 6, two parameters, id 7, read. The sex is left out because it has no flag, the title because it has no value.
  EXPECT_EQ(MusicCodec::ClientThriftSerialize::Serialize(mail), (Bytes{0x45, 12, 0x59, 0x28, 1, 'a', 1, 'a', 0x16, 14, 0x31, 0}));
  // The value is restored even though its flag is false.
  EXPECT_EQ(mail->get<"Sex">(), 1);
  EXPECT_THROW(nrbf::read(mails()), std::runtime_error) << "packs have no such records";
}

TEST(StoredObjects, SurviveDamage) {
  EXPECT_EQ(mutate::failure({mails()}, [](const Bytes& bytes) { lastMail(bytes); }), "");
  const nrbf::Node longMail("MusicCodec.Mail", {"_title"}, {std::string(1 << 20, 'a')});
  StoredObjects all({longMail});
  // One title is 1 MiB, so a single node would yield 100 MiB here. The refusal must come by the
  // hundredth restore at the latest, although each mail is new.
  EXPECT_THROW(for (int i = 0; i < 100; ++i) all.restore(*make<MusicCodec::Mail>(), longMail), std::runtime_error);
  nrbf::Node places;  // in a file, a million nulls take up few bytes
  places.values.resize(1'000'000);
  EXPECT_THROW(StoredObjects({places}).items(nrbf::Link{0}), std::runtime_error);
}

}  // namespace
}  // namespace dance
