/*
 * Plays scripts against a message box queue and compares what is shown and answered, in order. One
 * box is shown at a time and the others wait; an answer calls the box's callback and then brings
 * up the next. The view is replaced by a script that writes into the global heard, and the
 * callbacks write there too, so a single text holds the whole course of events.
 */
#include "luahost/message_box.h"

#include "engine/clock.h"
#include "script.h"

namespace dance {
namespace {

/// Notes what the view shows in brackets, and then the answers: "a+1" when box a is accepted, "a-1" when it is refused. The
/// number is the box's user data.
struct MessageBoxes : testing::Test {
  void SetUp() override {
    setGlobal("boxes", make<MessageBox>());
    // A box is noted as its text in brackets, with kind and count added when it costs something,
    // as in [bIB60]; [] means that the view was hidden. tip makes a box that can have a time limit
    // and has no user data, ask makes a question with 1 as its data.
    lua(R"(heard = ''
      function say(what) heard = heard .. what .. ' ' end
      function tell(name) return function(ok, param) say(name .. (ok and '+' or '-') .. tostring(param or '')) end end
      function check(ok, checked, param) say('check' .. tostring(checked) .. param) end
      Host.replace(Host.MessageBox, 'ShowMessageBoxUI', function(self, visible, kind, count, button)
        local cost = count > 0 and tostring(kind) .. count or ''
        say(visible and '[' .. self.m_CurMessageBox.strInfo .. cost .. ']' or '[]')
      end)
      function tip(text, seconds) return boxes:CreateMessageBox(text, tell(text), nil, nil, true, true, seconds or 0, nil) end
      function ask(text, type) return boxes:CreateMsgBox(text, tell(text), 1, type or Host.MessageBox.MessageBoxType.None) end
      Room = Host.MessageBox.MessageBoxType.Room_Action)");
  }
  void TearDown() override { vm::close(); }

  // A script error is put in front of what was heard, so it shows up in the comparison instead of
  // being lost.
  std::string play(const std::string& code) {
    lua("heard = ''");
    const std::string failed = lua(code);
    return failed + lua("return heard");
  }
};

TEST_F(MessageBoxes, ShowOneAfterTheOther) {
  // The cases share one queue, so each has to leave it empty, and the first one must stay first
  // because it expects the ids 1 and 2 of a new queue. ForceHideAll(true) drops the questions but
  // keeps the tips. RemoveMessageBoxByType refuses the waiting boxes, last one first, and leaves
  // the shown box to be answered: d and b are refused, then a is accepted.
  const struct {
    const char *code, *heard;
  } cases[] = {
      {"say(ask('a')) say(ask('b')) boxes:OK() boxes:Cancel() boxes:OK()", "[a] 1 2 a+1 [b] b-1 [] [] "},
      {"ask('a') boxes:CreateMoneyCostMsgBox('b', 'IB', 60, tell('b'), nil, nil, 2) boxes:OK() boxes:OK()",
       "[a] a+1 [bIB60] b+2 [] "},
      {"local a = ask('a') ask('b') local c = ask('c') boxes:CloseMessageBox_NoCallback(c) boxes:CloseMessageBox_NoCallback(99)"
       " boxes:CloseMessageBox_NoCallback(a) boxes:OK()",
       "[a] [b] b+1 [] "},
      {"ask('a') boxes:Hide() ask('b') boxes:CheckReloginMsgBox() boxes:CheckReloginMsgBox() boxes:OK()", "[a] [b] b+1 [] "},
      {"tip('t') boxes:Hide() boxes:Hide()", "[t] [] "},
      // A hidden box can still be answered.
      {"ask('a') boxes:ForceHideAll(false) boxes:OK() boxes:ForceHideAll(false)", "[a] [] a+1 [] "},
      {"ask('a') tip('t') ask('b') tip('u') boxes:ForceHideAll(true) boxes:OK() boxes:OK() boxes:OK()",
       "[a] [] [t] t+ [u] u+ [] "},
      {"boxes:CreateMsgBox('a', function() boxes:ForceHideAll(true) end, 1) tip('t') ask('b') boxes:OK() boxes:OK()", "[a] [] [t] t+ [] "},
      {"ask('a', Room) ask('b', Room) ask('c') boxes:CreateMsgBoxCheck('d', tell('d'), check, 3)"
       " boxes.m_listMessageBox[2].MsgBoxType = Room boxes:RemoveMessageBoxByType(Room, true) boxes:OK() boxes:OK()",
       "[a] checkfalse3 d-3 b-1 a+1 [c] c+1 [] "},
      {"say(boxes:CreateDebugMsgBox('a')) Host.replace(CommonDefines, 'IsDevVersion', function() return true end)"
       " boxes:CreateDebugMsgBox('b') boxes:OK()",
       "0 [b] [] "},
      {"boxes.CanShowBox = false say(ask('a')) boxes:CreateMoneyCostMsgBox('b', 0, 0) boxes:OK() boxes.CanShowBox = true", "0 [b] [] "},
  };
  for (auto& c : cases) EXPECT_EQ(play(c.code), c.heard) << c.code;
}

TEST_F(MessageBoxes, BearWhatTheirCallbacksDo) {
  // While a callback runs, its box still counts as the current one. Closing it or pressing OK from
  // inside must not use up the next box, so b is still shown and answered; an error in the
  // callback must not stop the queue either. In the last case b is removed while it is already
  // being answered, and its callback must not run twice.
  const struct {
    const char *code, *heard;
  } cases[] = {
      // A box that is added in a callback waits behind the one that is being answered.
      {"boxes:CreateMsgBox('a', function() ask('b') say('added') end, nil) boxes:OK() boxes:OK()", "[a] added [b] b+1 [] "},
      {"local id id = boxes:CreateMsgBox('a', function() boxes:CloseMessageBox_NoCallback(id) end, nil) ask('b') ask('c')"
       " boxes:OK() boxes:OK() boxes:OK()",
       "[a] [b] b+1 [c] c+1 [] "},
      {"boxes:CreateMsgBox('a', function() say('once') boxes:OK() end, nil) ask('b') boxes:OK() boxes:OK()",
       "[a] once [b] b+1 [] "},
      {"boxes:CreateMsgBox('a', function() error('broken') end, nil) ask('b') boxes:OK() boxes:OK()", "[a] [b] b+1 [] "},
      {"ask('a') boxes:CreateMsgBox('b', function() ask('c', Room) boxes:RemoveMessageBoxByType(Room, true) end, nil, Room)"
       " boxes:RemoveMessageBoxByType(Room, true) boxes:OK()",
       "[a] c-1 a+1 [] "},
  };
  for (auto& c : cases) EXPECT_EQ(play(c.code), c.heard) << c.code;
}

TEST_F(MessageBoxes, DeclineThemselvesAfterTheirTime) {
  // Each Update counts 0.75 s, so a limit of 1 s is passed at the second one.
  gameClock.delta = 0.75f;
  lua("tip('t', 1) ask('a') boxes:Update() boxes:Update()");
  EXPECT_EQ(lua("return heard"), "[t] ") << "not before Init";
  lua("package.preload['Lua.Loader.LuaClassMgr'] = function() LuaClassMgr = {GetDataLoader = function() return {"
      "  GetDefaultIniFloat = function(self, section, key, otherwise) return section .. key == 'sysinfo_tip_timelev2' and 4.5 end"
      "} end} end");
  EXPECT_EQ(lua("boxes:Init() return boxes.m_fSysTipLev2Time"), "4.5");
  // The tip's time goes on while it is hidden, and it is declined at 1.5 s. The question a has no
  // limit and stays open through the last Update.
  EXPECT_EQ(play("boxes:Update() boxes:ForceHideAll(false) boxes:Update() boxes:Update()"), "[] t- [a] ");
}

TEST_F(MessageBoxes, TakeMessageIdsWhoseTextsScriptsSupply) {
  lua("id = MESSAGE_ID.MESSAGEBOX_BTNOK_SURE");
  // The forms differ in whether the id is a number or an enum value, and in what follows the user
  // data: a box type, texts for the message, or nothing.
  const char* forms[] = {
      "CreateMessageIdBox(5, f, 1)", "CreateMessageIdBox(id, f, 1)", "CreateMessageIdBox(id, 5, true, f, 1)",
      "CreateMessageIdBox(id, f, 1, 'x')", "CreateMessageIdBox(id, f, 1, 5)", "CreateMessageIdBox(id, f, 1, Room, 'x')",
      "CreateMessageIdBoxOnlyOk(5, f, 1)", "CreateMessageIdBoxOnlyOk(id, f, 1, 'x', 2)",
      "CreateMessageIdWithFormatBoxOnlyOk(id, f, 'x')", "CreateMoneyCostMsgIdBox(id, 'IB', 5, f, 1, 'x')"};
  for (std::string form : forms) {
    EXPECT_EQ(lua("f = tell('f') return boxes:" + form + " == boxes.m_iMsgBoxCountId, boxes.m_CurMessageBox.MsgBoxType"),
              form.find("Room") == form.npos ? "true None" : "true Room_Action") << form;
    // Besides checking the callback, this answers the box so that the one from the next form
    // becomes the current box.
    EXPECT_TRUE(play("boxes:OK()").starts_with("f+")) << form;
  }
  // The replacement takes the extra arguments as varargs, and (...) keeps the first of them, the 7
  // that ends up in the text.
  lua("Host.replace(Host.MessageBox, 'CreateMessageIdBox', function(self, id, f, param, ...)"
      "  return self:CreateMsgBox('text' .. (...), f, param) end)");
  EXPECT_EQ(play("boxes:CreateMessageIdBox(id, f, 1, 7)"), "[text7] ");
  for (const char* tip : {"CreateTipIdBox(id, 2)", "CreateTipIdBox(5, 2, 'x')", "CreateTipBox('x', nil)", "CreateTipBox(id)"})
    EXPECT_EQ(lua(std::string("return boxes:") + tip), "");
}

}  // namespace
}  // namespace dance
