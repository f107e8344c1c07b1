/*
 * Checks that MessageData and its script counterparts turn values into bytes and back, and that
 * messages are compared through their bytes. Round trips cover shared objects, a list that holds
 * itself, mixed values and dates. Input that can not be read gives null from DeserData, while
 * valueOfBytes beneath it may throw. The last test compares Lua tables, for which a message
 * definition has to be loaded first.
 */
#include "data/messages/message_data.h"

#include "data/codec/codec_fixture.h"
#include "data/messages/messages.h"
#include "data/records/object_bytes.h"
#include "foundation/bytes/nrbf.h"
#include "mutate.h"

namespace dance {
namespace {

using MusicCodec::ItemPrize, MusicCodec::Mail, MusicCodec::MailType, MusicCodec::PrizeInfo;

struct MessageDataTest : CodecTest {
  static Shared<PrizeInfo> prizes(int count) {
    const auto item = make<ItemPrize>();
    item->set<"Count">(count);
    const auto all = make<PrizeInfo>();
    // The same item goes in twice, so a test can see whether one object comes back or two copies.
    all->set<"ItemPrizes">(make<List<Any>>(AnyList{item, item}));
    return all;
  }
};

TEST_F(MessageDataTest, ObjectsComeBackFromTheirBytes) {
  const auto bytes = MessageData::SerData(prizes(7));
  const auto again = MessageData::DeserData<PrizeInfo>(bytes);
  ASSERT_TRUE(again);
  EXPECT_TRUE(MessageData::CompareMsg(again, prizes(7)));
  const auto items = again->get<"ItemPrizes">();
  EXPECT_EQ(items->get_Item(0).object(), items->get_Item(1).object()) << "one object in two places";

  const auto list = make<List<Any>>(AnyList{true, 2.5, "中", MailType(2), nullptr, std::int64_t(1) << 40, 3});
  // The list becomes its own eighth element, which a writer that simply followed references would
  // never finish.
  list->Add(list);
  const auto map = make<Map>();
  map->set_Item(1, list);
  map->set_Item("a", make<List<std::string>>(std::vector<std::string>{"b"}));
  const auto read = MessageData::DeserData<Map>(MessageData::SerData(map));
  const auto readList = read->get_Item(1).object<List<Any>>();
  // Stops before index 7: the list itself is compared by address below, since comparing it by
  // content would go round in circles.
  for (int i = 0; i < 7; ++i) EXPECT_EQ(readList->get_Item(i), list->get_Item(i)) << i;
  EXPECT_EQ(readList->get_Item(7).object(), readList) << "it holds itself";
  EXPECT_EQ(read->get_Item("a").object<List<Any>>()->get_Item(0), Any("b"));
  // Breaks the circles in which the two lists keep themselves alive.
  list->Clear();
  readList->Clear();

  // The helper back writes a value and reads it again, with a type as an optional further
  // argument. The text a comes back as its byte, 97.
  EXPECT_EQ(lua("local E, G = EngineEx, GlobalFunction "
                "local function back(value, ...) return G.DeserData(G.SerData(value), ...) end "
                "local truths, now = E.CreateBoolArray(2), E.DataTime_UtcNow() truths[1] = true "
                "return back(truths)[1], back(G.SerDataByString('a'))[0], back(now, Host.DateTime) == now, "
                "E.DataTime_Kind(back(now)), back(E.DataTime_TimeOfDay(now)) == E.DataTime_TimeOfDay(now)"),
            "true 97 true Utc true");
}

TEST_F(MessageDataTest, WhatCanNotBeReadIsNull) {
  EXPECT_FALSE(MessageData::DeserData<Mail>(MessageData::SerData(prizes(7)))) << "another type";
  EXPECT_FALSE(MessageData::DeserData<Mail>(make<List<std::uint8_t>>(Bytes{1, 2, 3})));
  EXPECT_FALSE(MessageData::DeserData<Mail>(nullptr));
  std::string other(asText(MessageData::SerData(5)->items));
  // The new type name is as long as the old one, so the lengths stored in the file stay right and
  // just the type is wrong.
  other.replace(other.find("List"), 4, "Mail");
  EXPECT_FALSE(MessageData::DeserData<Mail>(make<List<std::uint8_t>>(Bytes(other.begin(), other.end())))) << "made elsewhere";
  EXPECT_FALSE(MessageData::SerData(nullptr));
  EXPECT_EQ(lua("return GlobalFunction.SerData({})"), "nil") << "a table is no object";
  // Two List records link to the same record instead of having one each. Such sharing is refused,
  // not unfolded.
  const nrbf::Graph shared{{"List", {"value"}, {nrbf::Link{1}}}, {"", {}, {nrbf::Link{2}}}, {"List", {"value"}, {nrbf::Link{1}}}};
  EXPECT_THROW(valueOfBytes(nrbf::write(shared)), std::invalid_argument) << "few bytes could stand for a great many values";
  const auto sample = MessageData::SerData(prizes(7))->items;
  EXPECT_EQ(mutate::failure({sample}, [](const Bytes& bytes) { valueOfBytes(bytes); }), "");
}

TEST_F(MessageDataTest, MessagesAreComparedByTheirBytes) {
  EXPECT_FALSE(MessageData::CompareMsg(prizes(7), prizes(8)));
  // Null equals null but no message.
  EXPECT_FALSE(MessageData::CompareMsg(prizes(7), nullptr));
  EXPECT_TRUE(MessageData::CompareMsg(nullptr, nullptr));
  // The definition knows the field Id alone, so the extra x does not reach the bytes and the first
  // pair is equal. For N there is no definition, and the differing pair counts as equal.
  ThriftCodeSet::load(definitions({{"M", {{1, ThriftType::I32, "Id"}}}}), 2);
  lua("C = GlobalFunction.CompareLuaMsg");
  EXPECT_EQ(lua("return C({Id = 1, x = 1}, {Id = 1}, 'M', 2), C({Id = 1}, {Id = 2}, 'M', 2), C({Id = 1}, {Id "
                "= 2}, 'N', 2)"),
            "true false true");
  EXPECT_EQ(lua("C = GlobalFunction.CompareBytesArray return C('a', 'a'), C('a', 'ab'), C('a', nil)"),
            "true false true");
}

}  // namespace
}  // namespace dance
