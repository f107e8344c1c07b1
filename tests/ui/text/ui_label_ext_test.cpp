/*
 * Checks how UILabelExt hands text, emotion symbols and inline tags to script tables, and what it
 * makes of their answers. Each test has tables such as UILabelExtLua or WidgetTemplateMgr in the
 * script machine, calls the C++ side and reads back what the scripts wrote down. For inline
 * widgets, fill does the part of a font: it scans the markup, collects tags and quads and passes
 * both to RebuildExtWigets.
 */
#include "ui/text/tags/ui_label_ext.h"

#include "engine/engine.h"
#include "heard_log.h"
#include "script.h"
#include "ui/text/label/ui_label.h"

namespace dance {
namespace {

struct UILabelExtTest : testing::Test {
  ~UILabelExtTest() override { vm::close(); }
};

TEST_F(UILabelExtTest, ScriptsReplaceWordsOneAfterAnother) {
  EXPECT_EQ(*UILabelExt::CheckTag(u"as it is"), u"as it is");
  lua(R"(UILabelExtLua = {CheckTag = function() checks = (checks or 0) + 1 end,
                          GetCheckTagData = function() return {['#a'] = '中', ['#b'] = '', [''] = 'c', [3] = 'd'} end})");
  EXPECT_EQ(*UILabelExt::CheckTag(u"#a #b #a 3"), u"中 #b 中 3");
  EXPECT_EQ(UILabelExt::CheckTag(std::nullopt), std::nullopt);
  // Only the second text reached the script's CheckTag: the first came before the table existed,
  // and nullopt goes back without asking.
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
  // If both callers shared one object, this 1 would show up in the second answer, which still has
  // 12.
  first->nFrameRate = 1;
  const auto second = UILabelExt::SymbolToEmotionData(u":)");
  EXPECT_EQ(second->szRes + std::to_string(second->nFrameRate) + second->szUserData, "smile12");
  EXPECT_FALSE(UILabelExt::SymbolToEmotionData(u":("));
  // A nil answer is remembered too, or asked would hold :(0 twice.
  EXPECT_FALSE(UILabelExt::SymbolToEmotionData(u":("));
  EXPECT_EQ(lua("return asked"), ":)0:(0");
}

struct InlineWidgetsTest : UILabelExtTest {
  SceneObject& parent = SceneObject::create("Chat");
  UILabel& label = SceneObject::create("Line", &parent).add<UILabel>();
  SceneObject& picture = SceneObject::create("Picture");

  InlineWidgetsTest() {
    label.get_transform()->set_localPosition({100, 50, 7});
    label.get_transform()->set_localScale({20, 20, 1});
    label.set_pivot(WidgetPivot::TopLeft);
    setGlobal("label", &label);
    setGlobal("picture", &picture);
    lua(R"(
      seen = ''
      local function make(what) return function(factory, param, made)
        local at = param.vPos or param.center
        seen = seen .. string.format('%s %d %g,%g,%g in %s; ', what, param.nWidgetIndex, at.x, at.y, at.z, param.objParent.name)
        done = made
      end end
      local factory = {CreateNewSprite = make('sprite'), CreateNewLink = make('link'), CreateNewSpeaker = make('voice')}
      WidgetTemplateMgr = {getInstance = function() return factory end})");
  }
  // The scene goes first; after that the base destructor closes the script machine.
  ~InlineWidgetsTest() override { Engine::clear(); }

  /// Fills the label as a font does, with a quad of 1 by 1 for each letter and picture.
  void fill(const std::u16string& text, UILabelExt::SceneObjects old = nullptr) {
    MarkupScanner at(text, true);
    at.widgets = make<List<Shared<LabelExtWidget>>>();
    at.points = make<List<Vector3>>();
    // x moves on only with a quad, so quad n spans n to n + 1 and tags without room leave no gap.
    for (float x = 0; at.next();)
      if (at.kind == MarkupScanner::Letter || at.width) {
        at.points->items.insert(at.points->items.end(), {{x + 1, 0}, {x + 1, -1}, {x, -1}, {x, 0}});
        ++x;
      }
    UILabelExt::RebuildExtWigets(&label, old, at.widgets, at.points);
  }
};

TEST_F(InlineWidgetsTest, FactoriesGetTheirPlaces) {
  fill(u"ab<Sp:20:20:F:s:><-><LK:x>cd<-><LK:empty><-><Tex:9:9:no factory:><->");
  // The sprite is the third quad, with its middle at 2.5,-0.5; times the label's scale of 20 and
  // added to 100,50 that is 150,40 in the parent. The link spans c and d, from 3 to 5, and its
  // middle 4 stays in the label's own units. The empty link and the tag without a factory function
  // call nothing.
  EXPECT_EQ(lua("return seen"), "sprite 0 150,40,4 in Chat; link 1 4,-0.5,-8 in Line; ");
  UILabelExt::RebuildExtWigets(
      &label, nullptr,
      make<List<Shared<LabelExtWidget>>>(std::vector<Shared<LabelExtWidget>>{
          make<LabelExtWidget>(ELabelExtWidgetType::Voice, u"a_b_c_1_1_4.50", Any(), 0, 3)}),
      make<List<Vector3>>(std::vector<Vector3>{{2, 0}, {2, -1}, {0, -1}, {0, 0}}));
  EXPECT_EQ(lua("return seen:match('voice.*')"), "voice 0 119,40,-3 in Chat; ");
}

TEST_F(InlineWidgetsTest, WhatComesTooLateGoes) {
  fill(u"<LK:x>a<->");
  lua("done(picture, 4)");
  EXPECT_TRUE(picture.alive()) << "the label has it now";
  // A Handle can still be asked after its object is gone, as a reference could not.
  const Handle<SceneObject> late = &SceneObject::create("Late");
  setGlobal("late", late);
  fill(u"<LK:x>a<->");
  label.set_enabled(false);
  lua("done(late, 4)");
  EXPECT_FALSE(late);
}

TEST_F(InlineWidgetsTest, AnOpenTagIsSaidOnceForAText) {
  HeardLog log;
  for (int frame = 0; frame < 3; ++frame) fill(u"<LK:x>a");
  EXPECT_EQ(log.lines, "Label Ext Widget Match Error, Label Name = Line  Text = \n");
  EXPECT_EQ(lua("return seen"), "");
}

}  // namespace
}  // namespace dance
