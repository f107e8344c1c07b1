/*
 * Checks decoding through the queue of the read threads. queue() hands in a message, and take()
 * polls until the oldest job is finished and returns its table as text. Results must match a
 * direct decode, keep the order of the queue, and arrive even for damaged input. The last test
 * runs a job from a script, without the queue.
 */
#include "data/codec/read_thread.h"

#include "data/codec/codec_fixture.h"

namespace dance {
namespace {

using enum ThriftType;

class ReadThreadTest : public CodecTest {
 protected:
  void SetUp() override {
    CodecTest::SetUp();
    ThriftCodeSet::load(definitions({{"M",
                                      {{1, I32, "Id"},
                                       {2, List, "Children", "M", Stop, Struct},
                                       {3, Map, "Names", "", String, String},
                                       {4, Struct, "Lost", "Nowhere"}}}}),
                        1);
  }
  // The read threads are cleared first, because the base class then closes the VM and drops the
  // schemas.
  void TearDown() override {
    ThriftReadWrite::ClearReadThread();
    CodecTest::TearDown();
  }
  static void queue(std::string_view hex, const char* type = "M") {
    auto asset = make<TextAsset>();
    asset->bytes = fromHex(hex);
    ThriftReadWrite::DeserializeThrift_Loader(type, asset, 1);
  }
  static std::string take() {
    LuaTableRef table;
    // Waits at least a second in all before it gives up, and stops at the first table that isn't
    // null.
    for (int i = 0; i < 10000 && !(table = ThriftReadWrite::GetFirstFinishDeserialize()); ++i) std::this_thread::sleep_for(std::chrono::microseconds(100));
    return show(table);
  }
};

TEST_F(ReadThreadTest, MakesTheCallsOfADirectDecode) {
  constexpr auto message = "15 0E 19 2C 15 02 00 1C 00 00 1B 01 88 01 61 01 62 1C 00 00";
  ThriftReadWrite::DeserializeThrift("M", asText(fromHex(message)), 1);
  // taken() also empties the list, so the later comparison sees just the calls of the queued
  // decode. In the message the second child sends field 1 as a struct, which doesn't fit Id, and
  // so ends up empty.
  const auto direct = lua("return taken()");
  ThriftReadWrite::InitReadThread();
  queue(message);
  EXPECT_EQ(take(), "{Children={{Id=1} {}} Id=7 Names={a=\"b\"}}");
  EXPECT_EQ(lua("return taken()"), direct);
}

TEST_F(ReadThreadTest, GivesResultsInTheOrderOfTheQueue) {
  // Twice i is the zigzag form of i. It stays one byte here, since 60 is below 128.
  for (int i = 1; i <= 30; ++i) queue("15 " + toHex(Bytes{std::uint8_t(2 * i)}) + " 00");  // queued before there are workers
  EXPECT_FALSE(ThriftReadWrite::GetFirstFinishDeserialize());
  ThriftReadWrite::InitReadThread();
  // Stopping and restarting with jobs still waiting must neither lose one nor change their order.
  ThriftReadWrite::ClearReadThread();
  ThriftReadWrite::InitReadThread();
  for (int i = 1; i <= 30; ++i) EXPECT_EQ(take(), "{Id=" + std::to_string(i) + "}");
  EXPECT_FALSE(ThriftReadWrite::GetFirstFinishDeserialize());
}

TEST_F(ReadThreadTest, AlwaysCompletesAJob) {
  ThriftReadWrite::InitReadThread();
  // Empty, cut off, and a list with a huge count. Each still yields an empty table, so a caller
  // that polls for its result isn't left waiting.
  for (const char* bytes : {"", "15", "19 F0 FF FF FF FF 07"}) {
    queue(bytes);
    EXPECT_EQ(take(), "{}") << bytes;
    EXPECT_EQ(lua("return taken()"), "Init false; Struct 1 M 1; Get 1; Clear");
  }
  queue("15 0E 00", "Nowhere");
  EXPECT_EQ(take(), "{}");
  EXPECT_EQ(lua("return taken()"), "Init false; Struct 1 Nowhere 1; Get 1; Clear");
}

TEST_F(ReadThreadTest, ScriptsDecodeByThemselves) {
  // The job is refused until it has a read thread. listVarValues follows the message, not the ids:
  // Names has the id 3 but stands at index 1.
  EXPECT_EQ(lua(R"(
    ThriftReadWrite.InitReadThread()
    local job = ThriftReadWrite.ThriftThreadInfo()
    job.szClassName, job.thriftType, job.szBuf = 'M', 1, '\x15\x0E\x2B\x01\x88\x01a\x01b\0'
    local before = ThriftReadWrite.DoDeserializeThread(job)
    job.readThread = Host.ThriftReadThread.GetInstance():FindIdleThread()
    local done = ThriftReadWrite.DoDeserializeThread(job)
    local id, names = job.readValue.listVarValues[0], job.readValue.listVarValues[1]
    local entry = names.objValue.listVarValues[0]
    return before, done, id.VarName, id.objValue, names.DataType, entry.objKey, entry.objValue, entry.KeyType)"),
            "false true Id 7 13 a b 11");
}

}  // namespace
}  // namespace dance
