// Text fields: what players write into them, and what scripts are told. Letters are 9 pixels wide and 1 apart.
#include "engine/drawing/input.h"

#include "engine/physics/collider.h"
#include "engine/preferences.h"
#include "engine/system_facts.h"
#include "engine/text_entry/input_method.h"
#include "heard_log.h"
#include "luahost/time_mgr.h"
#include "script_side.h"
#include "scripted_keyboard.h"
#include "temp_folder.h"
#include "ui/input/ui_input_crtl.h"
#include "ui/input/ui_input_new.h"
#include "ui/input/ui_input_saved.h"
#include "widgets/events/event_camera.h"

namespace dance {
namespace {

struct Fields : ScriptSide {
  void SetUp() override {
    ScriptSide::SetUp();
    auto& eye = SceneObject::create("Eye");
    eye.add<Camera>().orthographic = true;
    eye.add<EventCamera>();
    // Writes the notice of a full field into the same record as the callbacks, so that their order
    // can be checked: a field with maxChars = 3 leaves "tip47137,2.0,3".
    lua("Host.replace(Host.MessageBox, 'CreateTipIdBox', function(_, id, time, n) say('tip' .. id .. ',' .. "
        "time .. ',' "
        ".. n) end)");
  }
  void TearDown() override {
    TimeMgr::get_Instance()->update(60);  // fields hide the navigation keys a second after a phone's keyboard was put away
    ScriptSide::TearDown();
    // These globals outlive a test: typed text, pressed keys or an open input method left here
    // would reach the next one. Tests that set no platform count on Android.
    systemFacts.platform = RunningPlatform::Android;
    input = {};
    inputMethod = {};
  }
  /// Builds a field `f` whose callbacks write down what they are told.
  template <class Field = UIInput>
  static Field& build() {
    auto& font = SceneObject::create("Font").add<UIFont>();
    font.get_bmFont()->set_charSize(10);
    font.get_bmFont()->set_texWidth(100);
    font.get_bmFont()->set_texHeight(100);
    // Each of these letters takes 9 + 1 = 10 units with the spacing set below, so a line of 50
    // holds five, the caret included. The u16string keeps the literal's closing zero out of the
    // loop.
    for (const char16_t c : std::u16string(u"abcdefghint0123456789?|* 舞蹈"))
      font.get_bmFont()->GetGlyph(c, true)->advance = 9;
    font.set_spacingX(1);
    auto& object = SceneObject::create("Field");
    auto& label = SceneObject::create("Label", &object).add<UILabel>();
    label.set_font(&font);
    // Text and colour are set before the field is added, because the field takes its hint from the
    // label: this text comes back as defaultText, and the grey whenever the hint is shown.
    label.set_text(u"hint");
    label.set_color({0.5f, 0.5f, 0.5f});
    label.set_maxLineCount(1);
    label.get_transform()->set_localScale({10, 10, 1});
    Field& field = object.add<Field>();
    setGlobal("f", &field);
    setGlobal("label", &label);
    lua("f.onTxtChanged = say f.caratChar = '|'"
        " f.onSubmit = function(text) say('submit:' .. text) end"
        " f.onFocus = function(on, text) say((on and 'in:' or 'out:') .. text) end");
    return field;
  }
  // Replaces what is waiting to be read, then runs the one frame in which the field takes it.
  static void type(std::string text) {
    input.typed = std::move(text);
    wait(1);
  }
};

TEST_F(Fields, TakeWhatIsTypedOnADesktop) {
  systemFacts.platform = RunningPlatform::Linux;
  // heard lists what the callbacks said, parted by spaces, so an empty text leaves two spaces in a
  // row. The limit counts UTF-16 units: "a😀" is 1 + 2 = 3 and exceeds 2. With CheckChinese, "ab舞蹈"
  // is 1 + 1 + 2 + 2 = 6 and exceeds 5, while "ab舞" with 4 still fits; a '?' counts as two there
  // as well. The long text is told before the shortened one. Whatever follows a return in the same
  // frame is dropped, and a return submits even in a label with several lines.
  const struct {
    const char *code, *typed, *heard, *shown;
  } cases[] = {
      {"", "ab", "in: a ab", "ab|"},
      {"", "a\bb\b\b", "in: a  b ", "|"},  // the last backspace finds nothing to remove
      {"", "\x01\t\x1B\xFF", "in: \uFFFD", "\uFFFD|"},
      {"", "ab\rcd", "in: a ab submit:ab out:ab", "ab"},
      {"label.multiLine = true", "a\nb", "in: a submit:a out:a", "a"},
      {"f.validator = function(text, c) return c == 97 and 98 or c == 99 and 0 or c end", "abc", "in: b bb",
       "bb|"},
      {"f.validator = function() error('broken') end", "a", "in: a", "a|"},
      {"f.maxChars = 3", "abcd", "in: a ab abc abcd abc tip47137,2.0,3", "abc|"},
      {"f.maxChars = 3", "abcd\r", "in: a ab abc abcd abc tip47137,2.0,3 submit:abc out:abc", "abc"},
      {"f.maxChars = 2", "a😀", "in: a a😀 a tip47137,2.0,2", "a|"},
      {"f.maxChars = 5 f.CheckChinese = true", "ab舞蹈", "in: a ab ab舞 ab舞蹈 tip47137,2.0,5", "ab舞|"},
      {"f.maxChars = 5 f.CheckChinese = true", "ab??", "in: a ab ab? ab?? tip47137,2.0,5", "ab?|"},
      {"f.onTxtChanged = function(t) say(t) if t == 'ab' then f.text = 'c' end end", "abd", "in: a ab cd",
       "cd|"},
      {"f.onTxtChanged = function(t) f.sceneObject:SetActive(false) end", "ab", "in: out:a", "ab"},
      {"f.onTxtChanged = function(t) say(t) GlobalFunction.DestroyObject(f.sceneObject, true, false) end",
       "abc", "in: a out:a", "ERROR"},
      {"f.label = nil", "ab", "a ab", "hint"},
      {"f.text = 'hint'", "a", "in:hint hinta", "hinta|"},  // it only looks like an empty field
      {"label.lineWidth = 50", "abcdefgh", "in: a ab abc abcd abcde abcdef abcdefg abcdefgh", "efgh|"},
  };
  for (auto& each : cases) {
    // One row destroys its field from a callback. The handle is empty afterwards, which tells that
    // there is no label left to read.
    const Handle<SceneObject> object = &build().owner();
    const std::string failure = lua(std::string(each.code) + " f.selected = true");
    type(each.typed);
    const std::string shown = object ? lua("return label.text") : "ERROR";
    EXPECT_EQ(failure + take() + " > " + shown, std::string(each.heard) + " > " + each.shown)
        << each.code << each.typed;
    SceneObject::destroyAtOnce(object);
    // Destroying a selected field can make it speak once more, and that must not count for the
    // next row.
    take();
  }
}

TEST_F(Fields, HaveCopiesWithTheSameTextAndHint) {
  auto& field = build();
  lua("f.text = 'ab'");
  setGlobal("copied", &field.owner().clone());
  // The label showed "ab" when the clone was made, so the clone has to get its hint from the
  // original field and not from the label's present text.
  EXPECT_EQ(lua("local c = copied:GetComponent(Host.UIInput) local text = c.text .. ' ' .. c.defaultText"
                " c.text = '' return text .. ' ' .. c.label.text"),
            "ab hint hint");
}

TEST_F(Fields, AreWrittenWithAPhonesKeyboard) {
  ScriptedKeyboard phone;
  build();
  // The keys and hideInput are set before the field is selected, since selecting it opens the
  // keyboard with these wishes.
  lua("f.onKeyboardShow = function(area) say('area' .. area.height) end f.type = 4 f.hideInput = true f.text "
      "= 'a' f.selected = true");
  EXPECT_EQ(phone.opened->text, u"a");
  EXPECT_EQ(phone.wishes.keys, 4);
  EXPECT_TRUE(phone.wishes.hideInput && !phone.wishes.secure);
  wait(1);
  EXPECT_EQ(take(), "in:a area0.0");
  phone.opened->area = {0, 0, 320, 90};
  phone.opened->text = u"abc";
  // The field has not read "abc" yet, so the new rules apply to it: 98 is 'b', a 0 from the
  // validator drops it, and "ac" remains.
  lua("f.validator = function(text, c) return c ~= 98 and c or 0 end f.maxChars = 3");
  wait(1);
  EXPECT_EQ(take(), "ac area90.0");
  EXPECT_EQ(phone.opened->text, u"ac") << "what the field refuses is gone there as well";
  wait(1);
  phone.opened->text = u"acdefg";
  // The second frame would show a field that repeats its notice because the phone still held the
  // long text.
  wait(2);
  EXPECT_EQ(take(), "acdefg acd tip47137,2.0,3") << "once";
  // Setting the text from a script is not told to onTxtChanged, and the phone's old "acd" must not
  // come back in the next frame.
  lua("f.text = ''");
  wait(1);
  EXPECT_EQ(take() + lua("return f.text"), "") << "a script may begin a new text";
  const auto left = phone.opened;
  phone.opened->text = u"d";
  // No frame runs between the typing and this line, so the field has to read the keyboard once
  // more while it lets go.
  lua("f.selected = false");
  EXPECT_EQ(take(), "d area0.0 out:d") << "what was typed last is not lost";
  EXPECT_FALSE(left->active);

  lua("f.selected = true");
  phone.opened->active = phone.opened->visible = false;  // the player puts the keyboard away
  wait(1);
  EXPECT_EQ(take(), "in:d area0.0 out:d area0.0 out:d");
  lua("f.selected = true");
  phone.opened->active = phone.opened->visible = false;
  // This alone turns putting the keyboard away into a submit: without it, the same steps above
  // gave "out:d" in that place.
  phone.opened->done = true;
  wait(1);
  EXPECT_EQ(take(), "in:d area0.0 submit:d area0.0 out:d");
  // The delay is one second, so 1.1 seconds outlast it for the two keyboards that the player put
  // away.
  TimeMgr::get_Instance()->update(1.1f);
  EXPECT_EQ(phone.hidden, 2);
}

TEST_F(Fields, TakeWhatIsTypedBeforeTheFrameThatSelectsThem) {
  for (const auto platform : {RunningPlatform::Android, RunningPlatform::Linux}) {
    systemFacts.platform = platform;
    auto& field = build().owner();
    field.add<BoxCollider>();
    // Puts the collider in front of the camera, in the middle of the screen, where the press below
    // lands.
    field.get_transform()->set_localPosition({0, 0, 10});
    const Vector2 place{float(systemFacts.screenWidth) / 2, float(systemFacts.screenHeight) / 2};
    wait(1);
    EXPECT_EQ(InputMethod::Field::seen, 1) << "the keys already make characters";
    input.press(-1, place);
    input.release(-1, place);
    // Press, release and "a" all come before the next frame, so the letter is there before the
    // field has been selected. It must not get lost.
    input.write("a");
    wait(1);
    input.write("b");
    wait(1);
    input.write("c");
    wait(2);
    EXPECT_EQ(lua("return f.text"), "abc");
    Engine::clear();
    EXPECT_EQ(InputMethod::Field::seen, 0);
    // Engine::clear took the camera away with the rest of the scene, and the next platform needs a
    // new one.
    SetUp();
  }
}

TEST_F(Fields, HaveADesktopsKeysForAPhonesKeyboard) {
  build();
  lua("f.selected = true");
  // One backspace takes the whole emoji, although it is two UTF-16 units, the control character is
  // dropped, and the line break becomes a space. The script hears only the text at the end of the
  // frame, "舞 b", and not each letter as on a desktop.
  type("舞😀\b\x02\nb");
  EXPECT_EQ(take() + lua("return label.text"), "in: 舞 b舞 b|");
  EXPECT_TRUE(inputMethod.on);
  type("c\rd");
  EXPECT_EQ(take(), "舞 bc submit:舞 bc out:舞 bc");
  lua("f.selected = true");
  input.keysPressed = {Input::Escape};
  // The "d" arrives in the same frame as Escape and is still kept: Escape ends the selection but
  // does not take back the text.
  type("d");
  EXPECT_EQ(take(), "in:舞 bc 舞 bcd out:舞 bcd out:舞 bcd");
  wait(1);
  EXPECT_FALSE(inputMethod.on);
}

TEST_F(Fields, GoOnToTheNext) {
  const char* asked[] = {"", "f.eventReceiver = other", "f.functionName = 'GoToNextFocusInput'"};
  // The last word is the name of the selected object. Next has no callbacks, so its own selection
  // is not heard and shows only there. Just the row that sets functionName submits before it moves
  // on.
  const char* answers[] = {"in: out: Next", "in: out: Next", "in: submit: out: Next"};
  for (int i = 0; i < 3; ++i) {
    build();
    auto& next = SceneObject::create("Next");
    setGlobal("next", &next.add<UIInput>());
    setGlobal("other", &SceneObject::create("Other"));
    lua("f.nextFocusInput = next f.returnKeyType = 4 " + std::string(asked[i]) + " f.selected = true");
    type("\r");
    const auto* selected = EventCamera::get_selectedObject();
    EXPECT_EQ(take() + " " + (selected ? selected->get_name() : "-"), answers[i]) << asked[i];
    Engine::clear();
    SetUp();
  }
}

TEST_F(Fields, HidePasswords) {
  // Listens from before the first password is set, so the checks at the end cover both platforms.
  const HeardLog log;
  for (const auto platform : {RunningPlatform::Android, RunningPlatform::Linux}) {
    systemFacts.platform = platform;
    build();
    const auto seen = [](const char* code) {
      lua(code);
      // Reads the processed text, where the stars stand in place of the letters. The hint is shown
      // as it is, also after the password has been emptied.
      return lua("return label.processedText");
    };
    EXPECT_EQ(seen("f.isPassword = true"), "hint");
    EXPECT_EQ(seen("f.text = 'abc'"), "***");
    EXPECT_EQ(seen("f.selected = true"), "***|");
    type("d");
    EXPECT_EQ(seen(""), "****|");
    EXPECT_EQ(seen("f.selected = false"), "****");
    EXPECT_EQ(seen("f.selected = true f.text = '' f.selected = false"), "hint");
    // A validator that fails lets the letters through. It is called while a password is being
    // written, so its error must reach the log without the text.
    lua("f.validator = function() error('broken') end f.selected = true");
    type("abcd");
    EXPECT_EQ(lua("return f.text"), "abcd");
    Engine::clear();
    SetUp();
  }
  EXPECT_TRUE(log.has("broken"));
  EXPECT_FALSE(log.has("abc"));
}

TEST_F(Fields, BearAMegabyte) {
  for (const auto platform : {RunningPlatform::Android, RunningPlatform::Linux})
    for (const char* kind : {"", "label.multiLine = true label.lineWidth = 100", "f.maxChars = 10",
                             "f.maxChars = 10 f.validator = function(text, c) return c end"}) {
      systemFacts.platform = platform;
      build();
      lua(std::string(kind) + " told = 0 f.onTxtChanged = function() told = told + 1 end f.selected = true");
      std::string text;
      while (text.size() < 1 << 20) text += "😀ab\n";
      // The text repeats a piece of 4 + 2 + 1 = 7 bytes, 149797 times, until it reaches 1048576
      // bytes.
      type(text);
      wait(10);
      // Lua's # counts bytes. The field keeps a beginning of bounded size, and fewer than three
      // calls in all these frames mean that the script is not handed an ever longer text for each
      // letter.
      EXPECT_EQ(lua("return #f.text > 5, #f.text < 70000, told < 3"), "true true true") << kind;
      Engine::clear();
      SetUp();
    }
}

TEST_F(Fields, BlinkAndComposeWhileTheyAreWritten) {
  systemFacts.platform = RunningPlatform::Linux;
  build();
  lua("f.selected = true");
  std::string seen;
  // Each frame adds one character: the caret for three frames, a space for four, then the caret
  // again. The space keeps the shown text as long as before.
  for (int i = 0; i < 8; ++i) wait(1), seen += lua("return label.text");
  EXPECT_EQ(seen, "|||    |");
  // Text still being composed is shown in the colour of written text, but f.text stays empty until
  // the field is left, which takes it over.
  inputMethod.composed = u"ni";
  wait(1);
  EXPECT_EQ(lua("return label.text, f.text, label.color.r"), "ni|  1.0");
  lua("f.selected = false");
  EXPECT_EQ(lua("return label.text, f.text"), "ni ni") << "as it was seen";
  lua("f.selected = true f.text = '' f.selected = false");
  wait(8);
  EXPECT_EQ(lua("return label.text, label.color.r"), "hint 0.5");
  EXPECT_FALSE(inputMethod.on);
}

TEST_F(Fields, TellTheInputMethodWhereTheirTextIs) {
  systemFacts.platform = RunningPlatform::Linux;
  build();
  lua("label.multiLine = true label.pivot = 0 f.selected = true");
  // A copy of the state for one line of text, to compare with after the text and the place have
  // changed.
  const InputMethod before = inputMethod;
  EXPECT_GT(before.height, 0) << "or its choices would cover the text";
  lua("f.text = 'a\\nb' f.transform.localPosition = Vector3(0, 1, 0)");
  wait(1);
  // "a\nb" has two lines, so the area is twice as high.
  EXPECT_NEAR(inputMethod.height, 2 * before.height, 1e-3);
  EXPECT_GT(inputMethod.place.y, before.place.y) << "the field has moved up";
}

TEST_F(Fields, ShowTheEndOfALongLine) {
  // Eight letters need 80 units and the line has 50. A label that stands on the left is turned to
  // the right and moved by those 50, so that the end of the text stays in view; a centred one is
  // left in its place.
  const std::pair<WidgetPivot, const char*> cases[] = {{WidgetPivot::Left, "Right 50.0"}, {WidgetPivot::Center, "Center 0.0"}};
  for (const auto& [pivot, stands] : cases) {
    auto& object = build().owner();
    // The field from build was made while the label still had its first pivot. A new one is added
    // after the pivot is set, and f must then name the new one.
    SceneObject::destroyAtOnce(object.component<UIInput>());
    object.child("Label")->component<UILabel>()->set_pivot(pivot);
    setGlobal("f", &object.add<UIInput>());
    lua("label.lineWidth = 50 f.selected = true");
    type("abcdefgh");
    EXPECT_EQ(lua("return label.pivot, label.transform.localPosition.x"), stands);
  }
}

TEST_F(Fields, KeepTheEndOfTheirTextInThePanel) {
  auto& field = build<UIInputNew>();
  auto& panel = field.owner().add<Panel>();
  panel.clipping = PanelClipping::SoftClip;
  panel.clipRange = {0, 0, 50, 20};
  lua("label.transform.localPosition = Vector3(4, 5, 6)");
  // Called again after the label was moved, so that the field takes (4, 5, 6) as the place for
  // short texts.
  field.Awake();
  const auto place = [](const char* text) {
    return lua("f.text = '" + std::string(text) +
               "' f:CalculatePosition() local p = label.transform.localPosition return p.x, p.y, p.z");
  };
  EXPECT_EQ(place("abc"), "4.0 5.0 6.0");
  // "abc" is 30 wide and fits into the panel's 50, so the label stays. These eight letters are 80
  // wide, 30 too many, and x becomes -30, while y and z are kept.
  EXPECT_EQ(place("abcdefgh"), "-30.0 5.0 6.0");
  setGlobal("panel", &panel);
  auto& parent = SceneObject::create("Parent", &field.owner());
  setGlobal("parent", &parent);
  lua("f:ClipText(10, parent, panel)");
  // The parent gets a panel of its own, narrower by the 10 asked for: 50 - 10 = 40, with the same
  // height.
  EXPECT_EQ(parent.component<Panel>()->clipRange, Vector4(20, 0, 40, 20));
  // Reverting removes that panel again, and nil for a parent or a panel is accepted.
  lua("f:RevertClipText(parent) f:RevertClipText(nil) f:ClipText(10, nil, nil)");
  wait(1);
  EXPECT_FALSE(parent.component<Panel>());
}

TEST_F(Fields, RememberTheirText) {
  const TempFolder folder;
  systemFacts.persistentPath = folder.path;
  // Has to follow the new path, so that the preferences are read from the empty folder.
  preferences::reload();
  // Plays one run of the game: the field restores its text in the first frame, the script changes
  // it, and quitting saves it. The result is what was restored, so each check below shows what the
  // run before it saved.
  const auto playOnce = [&](const std::string& code, const char* text) {
    build<UIInputSaved>();
    lua(code);
    // The key is set by the code above, before the frame that restores the text.
    wait(1);
    const std::string found = lua("return f.text .. '/' .. f.defaultText");
    lua("f.text = '" + std::string(text) + "'");
    SceneObject::find("/Field")->component<UIInputSaved>()->OnApplicationQuit();
    Engine::clear();
    return found;
  };
  EXPECT_EQ(playOnce("f.playerPrefsField = 'name'", "舞"), "/hint");
  EXPECT_EQ(playOnce("f.playerPrefsField = 'name'", ""), "舞/hint");
  EXPECT_EQ(playOnce("f.playerPrefsField = 'name'", "a"), "/hint");
  EXPECT_EQ(playOnce("", "b"), "/hint");
  // The text of a password field is not saved, even though it has a key.
  EXPECT_EQ(playOnce("f.playerPrefsField = 'password' f.isPassword = true", "secret"), "/hint");
  EXPECT_FALSE(preferences::has("password"));
  build<UIInputSaved>().playerPrefsField = "name";
  // No frame has run, so the field is still empty. Saving now would replace the "a" of the third
  // run.
  SceneObject::find("/Field")->component<UIInputSaved>()->OnApplicationQuit();
  EXPECT_EQ(preferences::text("name"), "a") << "it had not been restored yet";
}

TEST_F(Fields, Count) {
  build();
  auto& object = SceneObject::create("Counter");
  setGlobal("c", &object.add<UIInputCrtl>());
  setGlobal("plus", &SceneObject::create("Plus"));
  lua("c.m_Input = f c.m_objAdd = plus c.mMaxCounnt = 3 c.mUpdateCount = say");
  // The rows share one counter, so their order matters: Add starts from the 1 of the first row and
  // stops at the limit of 3, and Dec stops at 1. A press and its release count once. A text that
  // is no number counts as 0 but stays as written. At 2147483647, which is also the limit by then,
  // Add does not overflow, and 2.7 is cut to 2. Without a field, Add does nothing and the count is
  // 0.
  const struct {
    const char *code, *heard;
  } cases[] = {
      {"c:OnPressAdd(true, true) c:OnPressAdd(false, true)", "1 > 1"},
      {"c:Add() c:Add() c:Add()", "2 3 3 > 3"},
      {"c:Dec() c:Dec() c:Dec()", "2 1 1 > 1"},
      {"f.text = 'many' c:OnFocus(true, 'many') c:OnFocus(false, 'many')", "0 > many"},
      {"f.text = '-2147483648' c:OnPressAdd(true, false)", "1 > 1"},
      {"f.text = '2147483647' c.mMaxCounnt = 2147483647 c:Add()", "2147483647 > 2147483647"},
      {"c.InputCount = 2.7", "2 > 2"},
      {"c:SetBanInput(true) say(tostring(f.enabled)) say(tostring(plus.activeSelf)) c:SetBanInput(false)",
       "false false > 2"},
      {"c.m_Input = nil c.mUpdateCount = nil c:Add() say(c.InputCount)", "0 > 2"},
  };
  for (auto& each : cases) {
    // An error from the row's code is put in front of what was heard, so it fails the comparison
    // and shows in the message.
    const std::string failure = lua(each.code);
    EXPECT_EQ(failure + take() + " > " + lua("return f.text"), each.heard) << each.code;
  }
}

}  // namespace
}  // namespace dance
