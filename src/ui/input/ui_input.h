// A field that the player writes into. It stands on an object with a collider, above the label that shows its text; what that
// says at first is the hint of the empty field. In a scene file:
//
//   {"class": "BoxCollider", "size": [300, 40, 0]},
//   {"class": "UIInput", "maxChars": 20, "caratChar": "|", "eventReceiver": "@/Chat", "functionName": "OnSend"}
//
// Selected, it opens the keyboard of a phone, or takes the keys of a desktop. The return key ends the text: then the receiver
// gets it, or the next field takes over.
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
  /// Answers what a character becomes; 0 keeps it out.
  using Validator = Callback<char16_t(std::u16string currentText, char16_t nextChar)>;
  using OnSubmit = Callback<void(std::u16string inputString)>;
  using OnFocus = Callback<void(bool bIsSelect, std::u16string input)>;
  using OnTxtChange = Callback<void(std::u16string inputValue)>;
  using OnKeyboardShow = Callback<void(Rect rcKeyboardArea)>;

  UIInput() { HOTFIX_NEW(); }
  /// The one whose text is being handed over.
  inline static Handle<UIInput> current;

  Handle<UILabel> label;
  Handle<UIInput> nextFocusInput;
  int maxChars = 0;           // any number for 0
  bool CheckChinese = false;  // characters beyond ASCII count twice
  std::u16string caratChar;
  Validator validator;
  UIReturnKeyType returnKeyType = UIReturnKeyType::UIReturnKeyDone;
  KeyboardType type = KeyboardType::Default;
  bool hideInputArea = false;   // the keyboard doesn't repeat the text
  bool ignoreDragDelta = true;  // also a touch that has become a drag selects it
  bool isPassword = false;
  Color activeColor{1, 1, 1};  // of all but the hint
  Handle<SceneObject> eventReceiver;
  std::string functionName = "OnSubmit";
  OnSubmit onSubmit;
  OnFocus onFocus;
  OnTxtChange onTxtChanged;
  OnKeyboardShow onKeyboardShow;
  OnFocus focusWatch;  // for what stands beside the field: onFocus belongs to the scripts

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
  /// Reads hint and looks from the label.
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
  /// Takes another text, as far as it is wanted here.
  void read(const std::u16string& text);
  void followKeyboard();
  void followArea();
  bool hasLines() const;
  bool returnEnds() const;
  /// No more than that is taken before the limit is applied.
  std::size_t capacity() const;
  /// Adds a character as far as it is wanted here, and answers whether it is.
  bool add(std::u16string_view character);
  void cut(std::size_t units);
  void tellLimit();
  void show(const std::u16string& text);
  Shared<Routine> flash();
  /// A script that fails is logged, and the field goes on.
  template <class... A>
  void tell(const Callback<void(A...)>& listener, const std::type_identity_t<A>&... values);
  void tellFocus(bool has);

  bool _isKeyboardDone = false;
  bool isKeyboardShowMsgNeedSend = false;
  Rect m_rtOld;  // what the keyboard covered last
  std::u16string mText, mDefaultText;
  Color mDefaultColor{1, 1, 1};
  WidgetPivot mPivot = WidgetPivot::Left;
  float mPosition = 0;
  Shared<ScreenKeyboard> mKeyboard;
  bool flashCarat = true;

  std::optional<InputMethod::Field> seen_;
  bool writing_ = false;
  std::optional<std::u16string> shown_;  // what it has put into the label
  std::u16string composed_;              // by the input method, as shown
  Shared<Routine> flashing_;
};

}  // namespace dance
