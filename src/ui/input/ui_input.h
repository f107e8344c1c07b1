// A field that the player writes into. It stands on an object with a collider, above the label that shows its text. What the
// label says at first is the hint of the empty field. In a scene file:
//
//   {"class": "BoxCollider", "size": [300, 40, 0]},
//   {"class": "UIInput", "maxChars": 20, "caratChar": "|", "eventReceiver": "@/Chat", "functionName": "OnSend"}
//
// When the field is selected, it opens a phone's keyboard, or takes what is typed on a desktop. The return key ends the text:
// it is sent to the receiver, or the next field takes over.
#pragma once
#include "engine/routine.h"
#include "engine/text_entry/input_method.h"
#include "engine/text_entry/screen_keyboard.h"
#include "ui/text/label/ui_label.h"

namespace dance {

class UIInput : public Component {
  CLASS(UIInput, Component)
 public:
  NESTED_ENUM(UIInput, KeyboardType, Default, ASCIICapable, NumbersAndPunctuation, URL, NumberPad, PhonePad,
              NamePhonePad, EmailAddress);
  NESTED_ENUM(UIInput, UIReturnKeyType, UIReturnKeyDefault, UIReturnKeyGo, UIReturnKeyGoogle, UIReturnKeyJoin,
              UIReturnKeyNext, UIReturnKeyRoute, UIReturnKeySearch, UIReturnKeySend, UIReturnKeyYahoo,
              UIReturnKeyDone, UIReturnKeyEmergencyCall);
  /// Returns what a character becomes, or 0 to keep it out.
  using Validator = Callback<char16_t(std::u16string currentText, char16_t nextChar)>;
  using OnSubmit = Callback<void(std::u16string inputString)>;
  using OnFocus = Callback<void(bool bIsSelect, std::u16string input)>;
  using OnTxtChange = Callback<void(std::u16string inputValue)>;
  using OnKeyboardShow = Callback<void(Rect rcKeyboardArea)>;

  UIInput() { HOTFIX_NEW(); }
  /// The field whose text is being sent to its receiver, or null.
  inline static Handle<UIInput> current;

  Handle<UILabel> label;
  Handle<UIInput> nextFocusInput;
  int maxChars = 0;           // 0: any number
  bool CheckChinese = false;  // characters beyond ASCII count twice
  std::u16string caratChar;
  Validator validator;
  UIReturnKeyType returnKeyType = UIReturnKeyType::UIReturnKeyDone;
  KeyboardType type = KeyboardType::Default;
  bool hideInputArea = false;   // the keyboard doesn't repeat the text
  bool ignoreDragDelta = true;  // even a touch that has become a drag selects it
  bool isPassword = false;
  Color activeColor{1, 1, 1};  // of the text; the hint keeps the colour of the label
  Handle<SceneObject> eventReceiver;
  std::string functionName = "OnSubmit";
  OnSubmit onSubmit;
  OnFocus onFocus;
  OnTxtChange onTxtChanged;
  OnKeyboardShow onKeyboardShow;
  OnFocus focusWatch;  // for C++ code, as onFocus belongs to the scripts

  std::u16string get_text();
  void set_text(std::u16string value);
  /// The hint of the empty field.
  std::u16string get_defaultText();
  void set_defaultText(std::u16string value);
  bool get_selected();
  void set_selected(bool value);
  /// Whether the return key has ended the text.
  bool get_isKeyboardDone();
  void set_isKeyboardDone(bool value);
  bool get_hideInput();
  void set_hideInput(bool value);
  bool get_ignoreDrag();
  void set_ignoreDrag(bool value);
  void GoToNextFocusInput();

  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;
  void Update() override;

 protected:
  /// Reads the hint and its look from the label.
  void Init();
  virtual void RepeatingFlashCarat();

 private:
  void OnSelect(bool isSelected);
  void OnInput(std::u16string input);
  void UpdateLabel(bool bShowTipsMsg);
  void RestoreLabel();
  void CheckChars(bool bShowTipsMsg);
  void CheckChineseChars(bool bShowTipsMsg);
  void DispatchMsg();
  bool isImplementSubmit(SceneObject* receiver);

  void beginWriting();
  void endWriting();
  void openKeyboard();
  void placeInputMethod();
  void readKeyboard();
  /// Replaces the text, and leaves out characters that aren't allowed here.
  void read(const std::u16string& text);
  void followKeyboard();
  void followArea();
  bool hasLines() const;
  bool returnEnds() const;
  /// How long the text may get while characters are added. The actual limit is applied afterwards.
  std::size_t capacity() const;
  /// Adds a character if it is allowed here, and returns whether it was.
  bool add(std::u16string_view character);
  void cut(std::size_t units);
  void tellLimit();
  void show(const std::u16string& text);
  Shared<Routine> flash();
  /// Calls a listener. If the script fails, that is logged, and the field goes on.
  template <class... A>
  void tell(const Callback<void(A...)>& listener, const std::type_identity_t<A>&... values);
  void tellFocus(bool has);

  bool _isKeyboardDone = false;
  bool isKeyboardShowMsgNeedSend = false;
  Rect m_rtOld;  // the area that the keyboard covered when listeners were last told
  std::u16string mText, mDefaultText;
  Color mDefaultColor{1, 1, 1};
  WidgetPivot mPivot = WidgetPivot::Left;
  float mPosition = 0;
  Shared<ScreenKeyboard> mKeyboard;
  bool flashCarat = true;

  std::optional<InputMethod::Field> seen_;
  bool writing_ = false;
  std::optional<std::u16string> shown_;  // the text that the field has put into the label
  std::u16string composed_;              // what the input method had composed at the last UpdateLabel
  Shared<Routine> flashing_;
};

}  // namespace dance
