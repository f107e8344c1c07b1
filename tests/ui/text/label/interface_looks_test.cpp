// Where labels get their looks from, and small labels that write their own text.
#include "engine/binding/lua_host.h"
#include "engine/clock.h"
#include "engine/engine.h"
#include "heard_log.h"
#include "script.h"
#include "ui/text/label/display_fps.h"
#include "ui/text/label/global_ui_params.h"
#include "ui/text/label/ui_date_label.h"

namespace dance {
namespace {

// Starts each test with a fresh Lua state that has the host's classes in it, and clears the scene
// before that state is closed.
struct Looks : testing::Test {
  void SetUp() override {
    vm::close();
    LuaHost::Instance();
  }
  void TearDown() override { Engine::clear(), vm::close(); }
};

TEST_F(Looks, ComeFromTheScenesStyleSheet) {
  SceneObject* at = nullptr;
  // Each object becomes the child of the one before, so `at` ends at the innermost, which carries
  // the sheet and is also the parent of the label.
  for (const char* name : {"UI Root (2D)", "UICamera", "Anchor", "UIRootPanel", "UISetting_UIPKG"})
    at = &SceneObject::create(name, at);
  setGlobal("sheet", &at->add<GlobalUIParams>());
  auto& label = SceneObject::create("Label", at).add<UILabel>();
  setGlobal("label", &label);
  // The snippets work on one label in turn. Style 17 sets the effect to Outline, and the styles 41
  // and 0 leave it so. Colours exist for 0 to 40, and an index outside gives an opaque one.
  const struct {
    const char *code, *answer;
  } cases[] = {
      {"sheet.LabelColor[17] = Color(1, 0, 0, 1) sheet.LabelEffect[17] = 2 sheet.LabelEffectDistance2[17] = "
       "Vector2(3, 4)"
       " label.ColorStyle = 17 return label.color.r, label.color.g, label.effectStyle, "
       "label.effectDistance2.y",
       "1.0 0.0 Outline 4.0"},
      {"label.ColorStyle = 41 return label.ColorStyle, label.effectStyle", "Max Outline"},
      {"label.ColorStyle = 0 return label.ColorStyle, label.effectStyle", "None Outline"},
      {"return sheet:GetLabelColor(0).a, sheet:GetLabelColor(41).a, sheet:GetLabelColor(-1).a",
       "0.0 1.0 1.0"},
      {"sheet.LabelFontSize = nil return sheet:GetLabelFontSize(3)", "0"},
      {"return sheet.BtnDisableEffectColor.r < 0.3, sheet.BtnSelectedEffect, sheet.ItemCountEffect02, "
       "sheet.ItemDecalBack",
       "true Outline Outline Common-ItemDBack"},
  };
  for (auto& each : cases) EXPECT_EQ(lua(each.code), each.answer) << each.code;

  // Created only now, so that it holds nothing but the lines of the two refreshes below.
  const HeardLog log;
  EXPECT_EQ(lua("sheet.LabelFontSize = {20, 21} sheet:Refresh() return #sheet.LabelFontSize, "
                "sheet.LabelFontSize[1]"),
            "41 21");
  // Nine more on top of 41 make 50, which Refresh cuts back to 41, just as it filled up the two
  // font sizes before.
  lua("for i = 1, 9 do sheet.LabelColor:Add(Color(1, 1, 1, 1)) end sheet:Refresh()");
  EXPECT_EQ(log.lines, "FontSize Refresh, From 2To 41\nLabelColor Refresh, From 50To 41\n");
}

TEST_F(Looks, FrameRateIsMeasuredInIntervals) {
  auto& object = SceneObject::create("Fps");
  object.add<DisplayFPS>();
  setGlobal("label", &object.add<UILabel>());
  const auto play = [](int frames, double seconds) {
    for (int i = 0; i < frames; ++i) Engine::runFrame(seconds);
  };
  // A sample that ends without a single frame must give 0 and not divide by zero.
  lua("F = Host.DisplayFPS F.BeginSampleAverageFPS() F.EndSampleAverageFPS()");
  EXPECT_EQ(lua("return F.SampleAverageFPS"), "0.0");
  lua("F.BeginSampleAverageFPS()");
  // Eight frames of 0.0625 s fill half a second, which makes 16 a second. The four frames of 0.125
  // s further down fill another half and make 8.
  play(8, 0.0625);
  EXPECT_EQ(lua("return F.GetRealTimeFPS()"), "16.0");
  gameClock.timeScale = 0;
  play(3, 0.125);
  gameClock.timeScale = 1;
  EXPECT_EQ(lua("return F.GetRealTimeFPS()"), "16.0") << "a game that stands still has none";
  lua("Host.replace(CommonDefines, 'IsDevVersion', function() return true end)");
  play(4, 0.125);
  EXPECT_TRUE(lua("return label.text").starts_with("[ff0000]8.00 FPS    ")) << lua("return label.text");
  // The average is twelve frames in one second of play. The three frames at a time scale of 0 are
  // left out, or it would be lower.
  EXPECT_EQ(lua("F.EndSampleAverageFPS() return F.GetRealTimeFPS(), F.SampleAverageFPS"), "8.0 12.0");
}

TEST_F(Looks, DatesArePlainNumbers) {
  const DateTime time(2026, 3, 7, 9, 5, 3);
  using enum EDateFormat;
  // Single digits get no leading zero, and the separator is used only by formats that also show
  // the time.
  EXPECT_EQ(UIDateLabel::textOf(time, Dot_Year_Month_Day, " "), "2026.3.7");
  EXPECT_EQ(UIDateLabel::textOf(time, Chinese_Year_Month_Day, " "), "2026年3月7日");
  EXPECT_EQ(UIDateLabel::textOf(time, Dot_Year_Month_Day_Hour_Minite_Second, " - "), "2026.3.7 - 9:5 3");

  auto& object = SceneObject::create("Date");
  auto& label = object.add<UILabel>();
  object.add<UIDateLabel>().Format = Dot_Year_Month_Day_Hour_Minite_Second;
  Engine::runFrame(0.016);
  // The label shows the current time, so only the separator can be checked.
  EXPECT_NE(label.shownText().find(u" - "), std::u16string::npos);
  object.component<UIDateLabel>()->Format = EDateFormat(7);
  object.component<UIDateLabel>()->Init();
  EXPECT_NE(label.shownText().find(u" - "), std::u16string::npos) << "there is no such format";
}

}  // namespace
}  // namespace dance
