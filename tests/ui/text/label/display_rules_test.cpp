/*
 * Calls the text and number rules that scripts find in GlobalFunction, through Lua and not
 * directly, so that the binding is checked along with the results. One table holds pairs of a Lua
 * snippet and the text its return values give. The snippets share a single Lua state and label, so
 * what one of them sets or replaces is still there for those after it.
 */
#include "ui/text/label/display_rules.h"

#include "engine/binding/lua_host.h"
#include "engine/engine.h"
#include "foundation/state/global_value.h"
#include "script.h"

namespace dance {
namespace {

TEST(DisplayRules, AreMembersOfTheScriptsUtilities) {
  vm::close();
  LuaHost::Instance();
  setGlobal("label", &SceneObject::create("Name").add<UILabel>());
  // Format is replaced by a function that writes the message id and then its arguments, so an
  // answer shows which message was chosen without needing the real texts.
  lua("G = GlobalFunction red = '[r]{0}[-]' blue = '[b]{0}[-]'"
      " Host.replace(Host.StringFormat, 'Format', function(id, ...) return tostring(id) .. ' ' .. "
      "table.concat({...}, ',') end)"
      " GlobalValue.RecvServerTime = 1609459200" /* 2021 begins */);
  // End times read as two digits each for year, month, day, hour and minute. Counted from the
  // start of 2021, 2101020600 is one day and six hours away and gives 1 day, while 2101010500
  // gives 5 hours. Taking 1 << 32 away changes nothing, as only the low 32 bits count, and a month
  // of 13 raises an error. A score is coloured only above its limit: 6 with a limit of 5, but not
  // 5.
  const struct {
    const char *code, *answer;
  } cases[] = {
      {"return G.GetMoneyDisplayMsgId(0), G.GetMoneyDisplayMsgId(NumberType.COUPON), "
       "G.GetMoneyDisplayMsgId(5)",
       "COURSE_IB COURSE_COUPON NONE"},
      {"return G.GetPredicateString(1) .. G.GetPredicateString(2)", "Prefect"},
      {"return G.CheckColorText(0, red), G.CheckColorText(5, red)", "0 [r]5[-]"},
      {"return G.CheckScoreText(5, 5, red), G.CheckScoreText(6, 5, red)", "5 [r]6[-]"},
      {"return G.CheckScoreText('a+b-', '+x', '-', red, nil)", "a[r]+[-]b-"},
      {"return G.CheckScoreText('a++', '+', '+', '', blue), G.CheckScoreText(nil, 'a', 'b', red, red)",
       "a++ nil"},
      {"return G.CheckScoreEndText(120, '0', red), G.CheckScoreEndText(0, '0', red), G.CheckScoreEndText(12, "
       "'0', red)",
       "12[r]0[-] 0 12"},
      {"return G.CheckHeadEndText('ab', red, blue), G.CheckHeadEndText('中', red, blue), "
       "G.CheckHeadEndText(nil, red, blue)",
       "[r]a[-][b]b[-] 中 nil"},
      {"return G.CheckHeadEndText('a-\xF0\x9F\x98\x80', red, blue)", "[r]a[-]-[b]\xF0\x9F\x98\x80[-]"},
      {"return (pcall(G.CheckColorText, 5, '{0'))", "false"},
      {"return G.GetMaskBits(5, 58) == 31 << 58, G.GetMaskBits(64, 3), G.GetMaskBits(63, 1) == "
       "math.maxinteger - 1",
       "true 0 true"},
      {"return G.GetCharLocalHostId(0x7FFF << 48), G.GetHeight8BitByLong(-1 << 32)", "32023 -1"},
      {"return G.GetRideIndex(3, 3), G.GetRideIndex(4, 3), G.GetRideIndex(0, 2), G.GetRideIndex(2, 0)",
       "2 5 2 2"},
      {"return G.CompareWithToday('2001-01-01 10:00'), G.CompareWithToday('9000-01-01'), "
       "G.CompareWithToday('never')",
       "false true false"},
      {"return G.GetItemRemainTimeInfo(1, 2, 2101020600)", "FASHIONCENTER_TIMEHAVE 1"},
      {"return G.GetItemRemainTimeInfo(1, 2, 2101010500)", "FASHIONCENTER_TIMEHAVEHOUR 5"},
      {"return G.GetItemRemainTimeInfo(1, 2, 2201010500)", "FASHIONCENTER_TIMEHAVE 365"},
      {"return G.GetItemRemainTimeInfo(1, 2, 2201010500 - (1 << 32))", "FASHIONCENTER_TIMEHAVE 365"},
      {"return (pcall(G.GetItemRemainTimeInfo, 1, 2, 2113010500))", "false"},
      {"G.SetUILabelValue(label, 'x') G.SetUILabelValue(label, nil) G.SetUILabelValue(nil, 'x') return "
       "#label.text",
       "0"},
      {"Host.replace(G, 'GetHostTageStr', function(id) return 'S' .. id .. ' ' end)"
       " G.SetMergedGameServerLabel(7, label, 'Ann') return label.text",
       "S7 Ann"},
      {"G.SetUILabelStyle(label, false) local s = label.ColorStyle G.SetUILabelStyle(label, true) return s, "
       "label.ColorStyle",
       "C017_RedHighLight None"},
  };
  for (auto& each : cases) EXPECT_EQ(lua(each.code), each.answer) << each.code;
  Engine::clear();
  vm::close();
}

}  // namespace
}  // namespace dance
