/*
 * Runs a text field: it takes characters from a desktop's keyboard or a phone's into mText, and
 * shows mText, the composed characters and a flashing caret in a label. OnSelect leads to
 * beginWriting and endWriting, and writing_ is true between them. Desktop characters come through
 * OnInput, while Update polls the phone's keyboard through followKeyboard. Both routes use add,
 * after which UpdateLabel applies the limit and fits the text to the label. DispatchMsg hands the
 * finished text over. Listeners run in the middle of these steps and may change the field, so
 * several steps test its state again afterwards.
 */
#include "ui/input/ui_input.h"

#include "engine/engine.h"
#include "engine/system_facts.h"
#include "engine/text_entry/whole_characters.h"
#include "foundation/log/client_log.h"
#include "foundation/text/format.h"
#include "luahost/message_box.h"
#include "luahost/time_mgr.h"
#include "widgets/events/event_camera.h"

namespace dance {

static constexpr int textTooLong = 47137;       // message id
static constexpr std::size_t typedAtOnce = 64;  // longer input was pasted, and counts as one change
static constexpr int mostUnits = 16384;  // the longest that a pasted text may become: more would hold up the game

// The values are type_identity_t so that the types come from the listener alone. alive() is tested
// for each call, because an earlier listener may have destroyed the field.
template <class... A>
void UIInput::tell(const Callback<void(A...)>& listener, const std::type_identity_t<A>&... values) {
  if (listener && alive()) guardCallback(*this, [&] { listener(values...); });
}
void UIInput::tellFocus(bool has) {
  tell(onFocus, has, mText);
  tell(focusWatch, has, mText);
}

// ---- the label

void UIInput::Awake() {
  HOTFIX(Awake);
  Init();
}
// Without a label shown_ stays empty, so set_text, set_defaultText and OnSelect try again later.
// If set_text("Bob") comes before Awake, it runs Init first and then shows "Bob"; Awake finds the
// same text in the label and keeps the hint.
void UIInput::Init() {
  HOTFIX(Init);
  if (!label) {
    const auto labels = owner().componentsBelow<UILabel>(true);
    if (labels.empty()) return;
    label = labels.front();
  }
  if (shown_ == label->get_text()) return;  // the field itself has put that text there, so it isn't the hint
  label->ApplyColorStyle();                 // the label may not have woken yet
  mDefaultText = label->get_text();
  mDefaultColor = label->get_color();
  // UpdateLabel moves the label and changes its pivot for long texts, and RestoreLabel needs these
  // values to undo that.
  mPivot = label->get_pivot();
  mPosition = label->get_transform()->get_localPosition().x;
  shown_ = mDefaultText;
  label->set_supportEncoding(false);
  label->set_ClipText(false);
}

void UIInput::show(const std::u16string& text) {
  label->set_text(text);
  // Read back from the label, so that later comparisons hold even if the label has altered the
  // text.
  shown_ = label->get_text();
}

void UIInput::RestoreLabel() {
  HOTFIX(RestoreLabel);
  if (!label) return;
  label->set_pivot(mPivot);
  Transform& at = *label->get_transform();
  const Vector3 place = at.get_localPosition();
  at.set_localPosition({mPosition, place.y, place.z});
}

// The limit comes first, so that it holds even without a label or font, and the text that is shown
// is already cut. What is built here is only for display: the composed characters and the caret
// don't enter mText.
void UIInput::UpdateLabel(bool bShowTipsMsg) {
  HOTFIX(UpdateLabel, bShowTipsMsg);
  CheckChinese ? CheckChineseChars(bShowTipsMsg) : CheckChars(bShowTipsMsg);
  if (!label || !label->get_font()) return;
  std::u16string text = mText;
  // Update compares this with the input method to notice when the label is out of date.
  composed_ = inputMethod.composed;
  // In the dark phase a space stands in for the caret.
  if (writing_) text += composed_ + (flashCarat ? caratChar : u" ");
  label->set_supportEncoding(false);

  Transform& at = *label->get_transform();
  const float scale = at.get_localScale().x, line = float(label->get_lineWidth());
  // The font measures in the label's own units: a line of 300 at scale 20 gives a width of 15. At
  // scale 0 the width is 0, which avoids the division.
  const float width = scale == 0 ? 0 : line / scale;
  UIFont& font = label->fontFor(text);
  if (label->get_multiLine()) {
    text = font.WrapText(text, width, 0, false, UIFont::SymbolStyle::None, false);
  } else {
    // If the tail is as long as the text, everything fits and the label goes back to its own
    // place. Otherwise only the end is shown, where the caret is.
    const std::u16string tail = font.GetEndOfLineThatFits(text, width, false, UIFont::SymbolStyle::None);
    if (tail.size() == text.size()) {
      RestoreLabel();
    } else {
      if (const int pivot = int(mPivot); pivot % 3 == 0) {  // left-aligned: align it to the right side of the field instead
        const Vector3 place = at.get_localPosition();
        // Counted from mPosition and not from the current place, so repeated calls don't push the
        // label further. With mPosition 10 and a line of 300, x is 310 each time, and pivot 3
        // becomes 5, the right side of the same row.
        at.set_localPosition({mPosition + line, place.y, place.z});
        label->set_pivot(WidgetPivot(pivot + 2));
      }
      text = tail;
    }
  }
  show(text);
  label->set_showLastPasswordChar(writing_);
}

// Never ends by itself: endWriting stops it through flashing_. The caret is on for 0.4 seconds and
// off for 0.4 seconds.
Shared<Routine> UIInput::flash() {
  for (;;) {
    co_await seconds(0.4f);
    RepeatingFlashCarat();
  }
}
void UIInput::RepeatingFlashCarat() {
  HOTFIX(RepeatingFlashCarat);
  if (!label) return;
  flashCarat = !flashCarat;
  UpdateLabel(true);
}

// ---- the text

std::u16string UIInput::get_text() {
  HOTFIX(get_text);
  return mText;
}
// Neither applies the limit nor calls onTxtChanged itself; the next UpdateLabel cuts a text that
// is too long.
void UIInput::set_text(std::u16string value) {
  HOTFIX(set_text, value);
  if (!shown_) Init();  // reads the hint from the label before the text replaces it there
  mText = std::move(value);
  // Otherwise readKeyboard would find a difference at the next Update and bring the old text back.
  if (mKeyboard) mKeyboard->text = mText;
  if (!label) return;
  const std::u16string& text = mText.empty() ? mDefaultText : mText;
  label->set_supportEncoding(false);
  // The hint of a password field stays readable, as the label hides characters only while writing
  // or when there is a text.
  if (isPassword) label->set_password(writing_ || !mText.empty());
  show(writing_ ? text + caratChar : text);
  label->set_showLastPasswordChar(writing_);
  label->set_color(writing_ || text != mDefaultText ? activeColor : mDefaultColor);
}

std::u16string UIInput::get_defaultText() {
  HOTFIX(get_defaultText);
  return mDefaultText;
}
void UIInput::set_defaultText(std::u16string value) {
  HOTFIX(set_defaultText, value);
  if (!shown_) Init();
  if (mDefaultText == value) return;
  // The label changes only if it is showing the old hint now. Otherwise the new one waits in
  // mDefaultText until the field is next shown empty.
  if (label && mText.empty() && label->get_text() == mDefaultText) show(value);
  mDefaultText = std::move(value);
}

// Doesn't split a surrogate pair: three letters and an emoji are five units, and a cut at four
// leaves the three letters. The phone's keyboard gets the cut text too, or readKeyboard would
// bring the rest back.
void UIInput::cut(std::size_t units) {
  mText.resize(wholeUnits(mText, units));
  if (mKeyboard) mKeyboard->text = mText;
}
void UIInput::tellLimit() { MessageBox::Instance->CreateTipIdBox(textTooLong, 2, {maxChars}); }
void UIInput::CheckChars(bool bShowTipsMsg) {
  HOTFIX(CheckChars, bShowTipsMsg);
  // The limit counts UTF-16 units. Testing for 0 and below first keeps a negative number from
  // becoming a huge unsigned one.
  if (maxChars <= 0 || mText.size() <= std::size_t(maxChars)) return;
  cut(std::size_t(maxChars));
  tell(onTxtChanged, mText);
  if (bShowTipsMsg) tellLimit();
}
void UIInput::CheckChineseChars(bool bShowTipsMsg) {
  HOTFIX(CheckChineseChars, bShowTipsMsg);
  if (maxChars <= 0) return;
  // The text is counted as if converted to ASCII, where all foreign characters become "?". So a real "?" counts twice as well.
  std::int64_t count = 0;
  // With maxChars 5, two letters and two Chinese characters count 1, 2, 4, 6, so the cut at index
  // 3 leaves the letters and one Chinese character. Both halves of a surrogate pair count, which
  // makes 4 for an emoji. A cut leaves at most i units, so the loop ends after it.
  for (std::size_t i = 0; i < mText.size(); ++i) {
    count += mText[i] > 0x7F || mText[i] == '?' ? 2 : 1;
    if (count <= maxChars) continue;
    cut(i);
    if (bShowTipsMsg) tellLimit();
  }
}

// With maxChars 20 and 5 units of text this is 84. The extra 64 let the text grow past the limit,
// so that UpdateLabel notices the excess and can tell the player.
std::size_t UIInput::capacity() const {
  const int most = maxChars > 0 ? std::min(maxChars, mostUnits) : mostUnits;
  return std::max(std::size_t(most), mText.size()) + typedAtOnce;
}
// The validator is asked about each UTF-16 unit, and sees mText without the units of this
// character taken so far. They are collected first, so a surrogate pair is added whole or not at
// all.
bool UIInput::add(std::u16string_view character) {
  std::u16string taken;
  for (char16_t unit : character) {
    if (validator) guardCallback(*this, [&] { unit = validator(mText, unit); });
    if (!unit) return false;
    taken += unit == '\r' ? u'\n' : unit;
  }
  // Tested after the validator, so a line break that the validator has produced is refused as
  // well.
  if (taken == u"\n" && !hasLines()) return false;
  mText += taken;
  return true;
}

/// Calls `step` with each character of a text, as long as it returns true.
template <class Step>
static void eachCharacter(std::u16string_view text, const Step& step) {
  while (!text.empty()) {
    // The result is 0 if the first unit is half of a surrogate pair; both halves then go to the
    // step together.
    const std::size_t units = wholeUnits(text, 1) ? 1 : 2;
    if (!step(text.substr(0, units))) return;
    text.remove_prefix(units);
  }
}
bool UIInput::hasLines() const { return label && label->get_multiLine(); }
static bool isBreak(char16_t unit) { return unit == '\r' || unit == '\n'; }

// If the camera of this layer has submit keys and neither is Return, Return doesn't end the text.
// Without a camera it does. In a label with several lines, Control and Return together make a line
// break instead.
bool UIInput::returnEnds() const {
  const EventCamera* eye = EventCamera::find(owner().get_layer());
  if (eye && eye->submitKey0 != Input::Return && eye->submitKey1 != Input::Return) return false;
  return !hasLines() || !(input.down(Input::LeftControl) || input.down(Input::RightControl));
}

// Typed input reports each change, and Return ends it, dropping whatever follows. In pasted input
// a line break is an ordinary character, and listeners hear once, at the end. A phone's text comes
// through readKeyboard instead.
void UIInput::OnInput(std::u16string input) {
  HOTFIX(OnInput, input);
  if (!running() || !get_selected() || systemFacts.onPhone()) return;
  const bool pasted = input.size() > typedAtOnce;
  const auto changed = [&] {
    owner().send("OnInputChanged", this);
    tell(onTxtChanged, mText);
  };
  const std::size_t room = capacity();
  bool ended = false;
  eachCharacter(input, [&](std::u16string_view character) {
    const char16_t first = character.front();
    if (isBreak(first) && !pasted && returnEnds()) {
      ended = true;
    } else if (first == '\b') {
      if (mText.empty()) return true;
      mText.resize(shortened(mText).size());
    } else if ((first < ' ' && !isBreak(first)) || !add(character)) {
      return true;
    }
    if (!pasted && !ended) changed();
    // A listener may have destroyed the field, so alive() is tested before mText is used again.
    return !ended && alive() && mText.size() < room;
  });
  if (pasted) changed();
  if (!alive()) return;
  UpdateLabel(true);
  if (!ended) return;
  // Must be set before DispatchMsg, which submits only if it is true. Deselecting comes last and
  // does nothing if DispatchMsg has already selected the next field.
  _isKeyboardDone = true;
  DispatchMsg();
  set_selected(false);
}

// ---- gaining and losing the selection

bool UIInput::get_selected() {
  HOTFIX(get_selected);
  return EventCamera::get_selectedObject() == get_sceneObject();
}
void UIInput::set_selected(bool value) {
  HOTFIX(set_selected, value);
  // Deselecting works only for the field that has the selection, so it can't take the selection
  // away from another one.
  if (value || EventCamera::get_selectedObject() == get_sceneObject())
    EventCamera::set_selectedObject(value ? get_sceneObject() : nullptr);
}
void UIInput::GoToNextFocusInput() {
  HOTFIX(GoToNextFocusInput);
  if (nextFocusInput) nextFocusInput->set_selected(true);
}

void UIInput::OnEnable() {
  HOTFIX(OnEnable);
  seen_.emplace();
  // The field may already be selected when it is enabled; beginWriting ignores a second call.
  if (get_selected()) OnSelect(true);
}
void UIInput::OnDisable() {
  HOTFIX(OnDisable);
  seen_.reset();
  // Called directly, because OnSelect does nothing while running() is false.
  endWriting();
}
void UIInput::OnSelect(bool isSelected) {
  HOTFIX(OnSelect, isSelected);
  if (!shown_) Init();  // the label may have been made after Awake
  if (!label || !running()) return;
  _isKeyboardDone = false;
  isSelected ? beginWriting() : endWriting();
}

void UIInput::beginWriting() {
  if (writing_) return;
  const Contact* touch = EventCamera::get_currentTouch();
  // Gives the selection back before writing_ is set, so the endWriting that may follow finds
  // nothing to undo.
  if (!ignoreDragDelta && touch && touch->dragStarted) return set_selected(false);
  writing_ = true;
  // Has to come before UpdateLabel, which overwrites the label. If the label was given the hint
  // from outside, the text becomes empty.
  if (const auto text = label->get_text(); text != shown_)  // the label's text was changed from outside
    mText = text == mDefaultText ? std::u16string() : text;
  label->set_color(activeColor);
  if (isPassword) label->set_password(true);
  systemFacts.onPhone() ? openKeyboard() : void(inputMethod.on = true);
  placeInputMethod();
  // openKeyboard has already stored the current area in m_rtOld, so without this flag an area that
  // stays the same would never be reported.
  isKeyboardShowMsgNeedSend = true;
  UpdateLabel(true);
  // UpdateLabel can call onTxtChanged, and that listener may have ended the writing. A routine
  // started then would have nothing to stop it.
  if (writing_) startRoutine(flashing_ = flash());
  tellFocus(true);
}

void UIInput::endWriting() {
  if (!writing_) return;
  // Takes the last changes while the keyboard is still held; below it is dropped.
  readKeyboard();
  // The player sees the characters that are still being composed in the field, so they become part of the text.
  if (const auto composed = std::exchange(inputMethod.composed, {}); !composed.empty()) read(mText + composed);
  // Reading the text calls listeners, which may have ended the writing already. The exchange lets
  // the rest run only once.
  if (!std::exchange(writing_, false)) return;
  if (mKeyboard) mKeyboard->active = false;
  mKeyboard = nullptr;
  isKeyboardShowMsgNeedSend = false;
  if (!systemFacts.onPhone()) inputMethod = {};
  stopRoutine(std::exchange(flashing_, nullptr));
  // An empty area says that no keyboard covers the screen any more.
  tell(onKeyboardShow, Rect());
  if (label) {
    const bool empty = mText.empty();
    if (empty) label->set_color(mDefaultColor);
    if (empty && isPassword) label->set_password(false);
    // The label gets the whole text again, not just the tail that was shown while writing, and
    // RestoreLabel undoes the shift made for that tail.
    show(empty ? mDefaultText : mText);
    label->set_showLastPasswordChar(false);
    RestoreLabel();
  }
  tellFocus(false);
}

// Works out where on the screen the label's text begins and how high it is, so that the input
// method can place its choices there. Without a camera or label the last place stays.
void UIInput::placeInputMethod() {
  const EventCamera* eye = EventCamera::find(owner().get_layer());
  if (!eye || !label) return;
  const Camera& camera = *eye->owner().component<Camera>();
  const auto corners = label->worldCorners();
  const Vector3 top = camera.WorldToScreen(corners[0]), bottom = camera.WorldToScreen(corners[2]);
  inputMethod.place = {top.x, top.y};
  inputMethod.height = top.y - bottom.y;
  // A panel may hide the start of a long text.
  const Panel* panel = label->owner().componentAbove<Panel>();
  if (!panel || panel->clipping == PanelClipping::None) return;
  const Vector4 shown = panel->clipRange;
  // The range holds a centre and a size: with centre 0 and width 300 the left edge is at -150. The
  // larger of the two screen positions wins, so the place isn't left of what the panel shows.
  const Vector3 edge = panel->get_transform()->TransformPoint({shown.x - shown.z / 2, shown.y, 0});
  inputMethod.place.x = std::max(top.x, camera.WorldToScreen(edge).x);
}

// ---- the keyboard of a phone

static std::string textOf(const Rect& area) {
  return formatText("(x:{0:F2}, y:{1:F2}, width:{2:F2}, height:{3:F2})", area.x, area.y, area.width, area.height);
}

void UIInput::openKeyboard() {
  // A password field uses key type 0, whatever its own type is.
  const int keys = isPassword ? 0 : int(type);
  mKeyboard = Keyboards::inUse->open(mText, {.keys = keys, .secure = isPassword, .hideInput = hideInputArea});
  m_rtOld = mKeyboard->area;
  ClientLog::Instance->LogEx("Old Area : " + textOf(m_rtOld));
}

void UIInput::readKeyboard() {
  // Passes a copy, since a validator that calls set_text would change the keyboard's text while
  // read goes through it.
  if (mKeyboard && mKeyboard->text != mText) read(std::u16string(mKeyboard->text));
}
// Builds the text anew, so the validator is asked again about characters it has already accepted.
// The room is measured before clearing, as it depends on the old length. The argument must not be
// mText itself, which is emptied first.
void UIInput::read(const std::u16string& text) {
  const std::size_t room = capacity();
  mText.clear();
  eachCharacter(text, [&](std::u16string_view character) {
    if (character.front() >= ' ' || isBreak(character.front())) add(character);
    return mText.size() < room;
  });
  tell(onTxtChanged, mText);
  UpdateLabel(true);
  if (mKeyboard) mKeyboard->text = mText;  // without the characters that were refused
}

void UIInput::Update() {
  HOTFIX(Update);
  if (mKeyboard) followKeyboard();
  // A change in the composed characters makes the caret visible at once, without waiting for the
  // next flash.
  if (writing_ && composed_ != inputMethod.composed) flashCarat = true, UpdateLabel(true);
  if (writing_ && flashCarat) placeInputMethod();  // always measured with the caret, or the choices would move as it flashes
}
// The text is read before the keyboard's state, so that a last change arriving together with the
// closing isn't lost. Listeners may end the writing during these calls, hence the second test of
// mKeyboard.
void UIInput::followKeyboard() {
  readKeyboard();
  followArea();
  if (!mKeyboard) return;
  if (mKeyboard->done) _isKeyboardDone = true;
  if (mKeyboard->active) {
    // An open keyboard hands the text over once and the flag is cleared, so the next Update
    // doesn't send it again. Writing goes on.
    if (!_isKeyboardDone) return;
    DispatchMsg();
    _isKeyboardDone = false;
    return;
  }
  mKeyboard = nullptr;
  tell(onKeyboardShow, Rect());
  // If the keyboard closed without being done, this only reports the lost focus and submits
  // nothing.
  DispatchMsg();
  set_selected(false);
  TimeMgr::get_Instance()->register_(1, 1, [](const Any&) { Keyboards::inUse->hideNavigation(); }, false);
}
void UIInput::followArea() {
  if (!mKeyboard || !mKeyboard->visible) return;
  const Rect area = mKeyboard->area;
  // The flag stays set until there is a listener, so one that is added late still gets the area.
  // Later reports need a change from m_rtOld.
  if (isKeyboardShowMsgNeedSend && onKeyboardShow) {
    isKeyboardShowMsgNeedSend = false;
    tell(onKeyboardShow, area);
  }
  if (area == m_rtOld) return;
  tell(onKeyboardShow, area);
  m_rtOld = area;
  ClientLog::Instance->LogEx("new Area : " + textOf(area));
}

#define PLAIN_PROPERTY(name, field)      \
  bool UIInput::get_##name() {           \
    HOTFIX(get_##name);                  \
    return field;                        \
  }                                      \
  void UIInput::set_##name(bool value) { \
    HOTFIX(set_##name, value);           \
    field = value;                       \
  }
// hideInput is read when the keyboard opens and ignoreDrag when writing begins, so a change during
// writing takes effect the next time.
PLAIN_PROPERTY(isKeyboardDone, _isKeyboardDone)
PLAIN_PROPERTY(hideInput, hideInputArea)
PLAIN_PROPERTY(ignoreDrag, ignoreDragDelta)
#undef PLAIN_PROPERTY

// ---- handing the text over

bool UIInput::isImplementSubmit(SceneObject* receiver) {
  HOTFIX(isImplementSubmit, receiver);
  // Looks for a member by name in each component of the receiver; a static one doesn't count.
  return receiver && !functionName.empty() &&
         std::ranges::any_of(receiver->components(), [&](auto* component) {
           const Member* handler = component->classInfo().find(functionName);
           return handler && !handler->isStatic;
         });
}

void UIInput::DispatchMsg() {
  HOTFIX(DispatchMsg);
  // Clears current on each way out, including the early returns below.
  struct Dispatch {
    explicit Dispatch(UIInput* field) { current = field; }
    ~Dispatch() { current = nullptr; }
  } const now(this);
  if (!eventReceiver) eventReceiver = get_sceneObject();
  if (!_isKeyboardDone) return tellFocus(false);
  const bool goesOn = returnKeyType == UIReturnKeyType::UIReturnKeyNext && nextFocusInput;
  // The next field takes over only if the receiver has no handler. With one, the text is submitted
  // and moving on is left to the script.
  if (goesOn && !isImplementSubmit(eventReceiver)) return GoToNextFocusInput();
  const std::u16string text = mText;  // a copy, as the script may begin a new text
  tell(onSubmit, text);
  // Tested again, as onSubmit may have removed the receiver. The name is copied because the
  // handler may change functionName while it runs.
  if (eventReceiver && !functionName.empty()) eventReceiver->send(std::string(functionName), toUtf8(text));
}

MEMBERS(UIInput) {
  return {FIELD(current), FIELD(label), FIELD(nextFocusInput), FIELD(maxChars), FIELD(CheckChinese), FIELD(caratChar),
          FIELD(validator), FIELD(returnKeyType), FIELD(type), FIELD(hideInputArea), FIELD(ignoreDragDelta), FIELD(isPassword),
          FIELD(activeColor), FIELD(eventReceiver), FIELD(functionName), FIELD(onSubmit), FIELD(onFocus), FIELD(onTxtChanged),
          FIELD(onKeyboardShow), PROPERTY(text), PROPERTY(defaultText), PROPERTY(selected), PROPERTY(isKeyboardDone),
          PROPERTY(hideInput), PROPERTY(ignoreDrag), METHOD(GoToNextFocusInput), HIDDEN(Awake), HIDDEN(OnEnable),
          HIDDEN(OnDisable), HIDDEN(Update), HIDDEN(Init), HIDDEN(RepeatingFlashCarat), HIDDEN(OnSelect), HIDDEN(OnInput),
          HIDDEN(UpdateLabel), HIDDEN(RestoreLabel), HIDDEN(CheckChars), HIDDEN(CheckChineseChars), HIDDEN(DispatchMsg),
          HIDDEN(isImplementSubmit), HIDDEN_FIELD(_isKeyboardDone), HIDDEN_FIELD(isKeyboardShowMsgNeedSend),
          HIDDEN_FIELD(m_rtOld), CARRIED_FIELD(mText), CARRIED_FIELD(mDefaultText), CARRIED_FIELD(mDefaultColor),
          CARRIED_FIELD(mPivot), CARRIED_FIELD(mPosition), CARRIED(shown_), HIDDEN_FIELD(mKeyboard), HIDDEN_FIELD(flashCarat), HOST_CONSTRUCTOR};
}

}  // namespace dance
