/*
 * Runs UILabelExt against small Lua tables named UILabelExtLua and checks both what it answers and
 * how often the script was asked. The fixture closes the Lua state after each test, so no table or
 * counter reaches the next one.
 */
#include "ui/controls/text/tags/ui_label_ext.h"

#include "script.h"

namespace dance {
namespace {

struct UILabelExtTest : testing::Test {
  ~UILabelExtTest() override { vm::close(); }
};

TEST_F(UILabelExtTest, ScriptsReplaceWordsOneAfterAnother) {
  EXPECT_EQ(*UILabelExt::CheckTag(u"as it is"), u"as it is");
  lua(R"(UILabelExtLua = {CheckTag = function() checks = (checks or 0) + 1 end,
                          GetCheckTagData = function() return {['#a'] = '中', ['#b'] = '', [''] = 'c', [3] = 'd'} end})");
  // An empty replacement leaves '#b' alone, and the empty pattern and the number key 3 change
  // nothing.
  EXPECT_EQ(*UILabelExt::CheckTag(u"#a #b #a 3"), u"中 #b 中 3");
  EXPECT_EQ(UILabelExt::CheckTag(std::nullopt), std::nullopt);
  EXPECT_EQ(lua("return checks"), "1");
}

TEST_F(UILabelExtTest, EmotionsAreAskedForOnceAndCopied) {
  lua(R"(
    asked = ''
    UILabelExtLua = {SymbolToEmotionData = function(symbol, zero)
      asked = asked .. symbol .. zero
      if symbol ~= ':)' then return nil end
      local data = Host.UIAnimTextureWidget.AnimTexParam()
      data.szRes, data.nFrameRate, data.szUserData = 'smile', 12, 'mine'
      return data
    end})");
  const auto first = UILabelExt::SymbolToEmotionData(u":)");
  // Writing into one answer must not reach the next: the second still has 12.
  first->nFrameRate = 1;
  const auto second = UILabelExt::SymbolToEmotionData(u":)");
  EXPECT_EQ(second->szRes + std::to_string(second->nFrameRate) + second->szUserData, "smile12");
  EXPECT_FALSE(UILabelExt::SymbolToEmotionData(u":("));
  EXPECT_FALSE(UILabelExt::SymbolToEmotionData(u":("));
  // Even the nil answer for ':(' is remembered.
  EXPECT_EQ(lua("return asked"), ":)0:(0");
}

}  // namespace
}  // namespace dance
