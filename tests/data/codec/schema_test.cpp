/*
 * Checks how definition files become class descriptions. Each test loads bytes into set 1, and
 * fields() turns a class back into a short text to compare. Loading adds to what is there: classes
 * are replaced by name and the others stay. Sets are static, so they are cleared before and after
 * each test.
 */
#include "data/codec/schema.h"

#include "data/codec/codec_fixture.h"

namespace dance {
namespace {

using enum ThriftType;

class SchemaTest : public testing::Test {
 protected:
  void SetUp() override { ThriftCodeSet::clear(); }
  void TearDown() override { ThriftCodeSet::clear(); }
  /// Describes a class's fields, as in "Id:8 Ids:15<0,11>b".
  static std::string fields(const char* name) {
    const auto set = ThriftCodeSet::of(1);
    const auto* type = set ? set->find(name) : nullptr;
    if (!type) return "none";
    std::string out;
    for (auto& v : type->listIdVars) {
      out += (out.empty() ? "" : " ") + v.VarName + ":" + std::to_string(int(v.DataType));
      if (v.ValueType != Stop) out += "<" + std::to_string(int(v.KeyType)) + "," + std::to_string(int(v.ValueType)) + ">";
      out += v.IsBinary ? "b" : "";
      out += v.varClass ? "(" + v.varClass->name + ")" : "";
    }
    return out;
  }
};

TEST_F(SchemaTest, ReadsDefinitions) {
  // In 8F the top bit marks the field as binary and 0F is the type, 15. The 01 after Ids announces
  // the inner types 00 and 0B, shown as <0,11>.
  EXPECT_TRUE(ThriftCodeSet::load(fromHex("23 24 26 2A 01 41 01 00 08 02 49 64 00 00 02 00 8F 03 49 64 73 00 01 00 0B 00 00 00"), 1));
  EXPECT_EQ(fields("A"), "Id:8 Ids:15<0,11>b");
  EXPECT_EQ(fields("B"), "none");
  EXPECT_FALSE(ThriftCodeSet::load(fromHex("23 24 26 2B 01 41"), 1));

  EXPECT_TRUE(ThriftCodeSet::load(definitions({{"B",
                                                {{3, I32, "List<Prize> prizeList "},
                                                 {3, I64, "again"},
                                                 {1, Struct, "next", "B"},
                                                 {2, List, "odd>", "A", Stop, Struct}}}}),
                                  1));
  EXPECT_EQ(fields("A"), "Id:8 Ids:15<0,11>b") << "other classes stay";
  // Fields keep the order of the file, and the second field with id 3 is dropped. Names with a '>'
  // are changed, so "odd>" becomes "Odd>", while "next" stays.
  EXPECT_EQ(fields("B"), "PrizeList:8 next:12(B) Odd>:15<0,12>(A)");

  ThriftCodeSet::load(definitions({{"A", {{1, Bool, "Fresh"}}}}), 1);
  EXPECT_EQ(fields("A"), "Fresh:2");
  EXPECT_EQ(fields("B"), "PrizeList:8 next:12(B) Odd>:15<0,12>(A)");
  const auto set = ThriftCodeSet::of(1);
  EXPECT_EQ(set->find("B")->listIdVars[2].varClass, set->find("A")) << "references turn to the new class";
}

TEST_F(SchemaTest, KeepsWhatStandsBeforeTheDamage) {
  Bytes content = definitions({{"A", {{1, I32, "Id"}}}, {"B", {{1, I32, "Id"}, {2, I32, "Rest"}}}});
  // Takes away both end marks, four zero bytes, and the last letter of Rest. Its length byte still
  // says 4, so that field is dropped and Id before it stays.
  content.resize(content.size() - 5);
  ThriftCodeSet::load(content, 1);
  EXPECT_EQ(fields("A"), "Id:8");
  EXPECT_EQ(fields("B"), "Id:8");
}

}  // namespace
}  // namespace dance
