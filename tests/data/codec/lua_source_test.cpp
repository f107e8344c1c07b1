#include "data/codec/lua_source.h"

#include "data/codec/codec_fixture.h"
#include "temp_folder.h"

namespace dance {
namespace {

using enum ThriftType;

class LuaSourceTest : public CodecTest {
 protected:
  void SetUp() override {
    CodecTest::SetUp();
    ThriftCodeSet::load(definitions({{"Row",
                                      {{1, I32, "Id"},
                                       {2, Bool, "On"},
                                       {3, Double, "Real"},
                                       {4, String, "Text"},
                                       {5, List, "Rows", "Row", Stop, Struct},
                                       {6, Map, "Names", "", String, String},
                                       {7, Map, "Marks", "", I32, Double},
                                       {8, String, "Raw", "", Stop, Stop, true}}}}),
                        1);
  }
  /// Exports a row as a Lua module, and returns the module's text.
  std::string exported(const std::string& table, bool returnsClass = true) {
    setGlobal("file", folder / "row.lua");
    setGlobal("returnsClass", returnsClass);
    return lua("assert(ThriftReadWrite.EditorDeserializeThrift_Loader('Row', ThriftReadWrite.SerializeThrift(" + table +
               ", 'Row', 1), file, returnsClass)) return io.open(file):read('a')");
  }
  TempFolder folder;
};

TEST_F(LuaSourceTest, WritesStatements) {
  EXPECT_EQ(exported("{Id = 0, On = false, Real = 0.0, Text = 'x'}", false), "local a = {}\nfunction a:read()\nlocal v0\nv0 = Row:new{}\nv0.Text = 'x'\nreturn v0\nend\n");
  EXPECT_EQ(exported("{Id = 5, Rows = {{Real = 1.5}, {}}, Marks = {keys = {-3}, [-3] = 0.0}}"),
            R"(local a = {}
function a:read()
local v0,v1,v2
v0 = Row:new{}
v0.Id = 5
v1 = System.List(any)
v2 = Row:new{}
v2.Real = 1.5
v1:Add(v2)
v2 = Row:new{}
v1:Add(v2)
v0.Rows = v1
v1 = System.Dictionary(any,any)
v1:AddKeyValue(-3,0)
v0.Marks = v1
return v0
end
return a
)");
}

TEST_F(LuaSourceTest, TextsStayTexts) {
  const struct {
    const char *value, *written;
  } cases[] = {
      {R"(' a b ')", R"('a b')"},
      {R"('a\nb\\tc')", R"('a\nb\tc')"}, // in a text with a line break, a backslash stays single
      {R"('a\nb\\c')", R"('a\nb\\c')"},  // if Lua can read it
      {R"('a\nb\\9\\256\\x4G\\x41\\u{0041}')", R"('a\nb\9\\256\\x4G\x41\u{0041}')"},
      {R"('a\\b')", R"('a\\b')"},        // elsewhere it is doubled
      {R"('a\\nb')", R"('a\nb')"},       // a line break that was already spelled out
      {R"("it's")", R"('it"s')"},
      {R"('a\nb\\')", R"('a\nb\\')"},    // a last backslash does not take the closing quote
  };
  for (auto& c : cases)
    EXPECT_NE(exported("{Text = " + std::string(c.value) + "}").find("v0.Text = " + std::string(c.written) + "\n"), std::string::npos) << c.value;

  // Keys and raw bytes come back as they were, whatever they hold.
  exported(R"({Names = {keys = {'a"]) os.exit() --\n\\'}, ['a"]) os.exit() --\n\\'] = 'x'}, Raw = '\0\xFF"\\'})");
  EXPECT_EQ(lua(R"(
    any, System = 1, {List = function() return {Add = table.insert} end,
                      Dictionary = function() return {AddKeyValue = function(t, k, v) t[k] = v end} end}
    Row = {new = function(_, t) return t end}
    local row = dofile(file):read()
    return row.Names['a"]) os.exit() --\n\\'], row.Raw == '\0\xFF"\\')"),
            "x true");
}

}  // namespace
}  // namespace dance
