// A text in the interface. In a scene file:
//
//   {"class": "UILabel", "font": "@/Fonts/Main:UIDynFont", "text": "Hello, [ff8000]you[-]", "fontSize": 24, "lineWidth": 300}
//
// Its letters come from a font that many labels share, so a label tells the font its size, spacing and gradient before each
// use. The object's scale is the size of the letters. See tags/markup.h for what a text can contain.
#pragma once
#include "ui/text/font/ui_font.h"
#include "ui/text/tags/ui_label_ext.h"

namespace dance {

class UILabel : public Widget {
  CLASS(UILabel, Widget)
 public:
  NESTED_ENUM(UILabel, Effect, None, Shadow, Outline, BlackShadow, WhiteOutline, OutlineAndShadow);
  NESTED_ENUM(UILabel, LabelDrawStyle, Normal, Twice);
  /// The colour styles, each of which is a row of the scene's style sheet (see global_ui_params.h).
  NESTED_ENUM(UILabel, LabelColorStyle, None, C001_White, C002_DeepGray, C003_DarkBlue, C004_WhiteShadow,
              C005_YellowInfo, C006_ItemName, C007_TabLv1Normal, C008_WhiteButton, C009_TabLv2Normal,
              C010_TabLv2Selected, C011_BlueButton, C012_CircleButton, C013_Number, C014_PurpleHighLight,
              C015_GreenHighLight, C016_BlueHighLight, C017_RedHighLight, C018_White2Gray,
              C019_PalePurpleTips, C020_BlueBackTitle, C021_WhiteBackInfo, C022_White2Purple, C023_White2Blue,
              C024_YellowHighLight, C025_Blue2BlueOutline, C026_Pink2PinkOutline,
              C027_LightBlue2LightBlueOutline, C028_White2Yellow, C029_Yellow, C030_BlackShadow,
              C031_White2BlueOutline, C032_Green2White, C033_White2Purple, C034_White2YellowOutline, C035,
              C036, C037, C038, C039, C040, Max);

  UILabel() { HOTFIX_NEW(); }
  /// All labels that are enabled and active.
  static const std::vector<UILabel*>& running() { return running_; }

#define VALUE(type, name, field, first, then) \
  type get_##name();                          \
  void set_##name(type value);
#include "ui/text/label/label_values.inc"
#undef VALUE

  /// The text that was last set, after the scripts' replacements. Setting nullopt leaves it as it is.
  std::u16string get_text();
  void set_text(std::optional<std::u16string> value);
  /// The same without asking the scripts for a message's text.
  const std::u16string& shownText() const { return mText; }
  /// The number of the label's message, from 1; 0 for none. It stays when set_text shows another text.
  int get_MsgId();
  void set_MsgId(int value);
  void ResetTxtByMsgId(bool bForceReset);

  UIFont* get_font();
  void set_font(UIFont* value);
  /// By how much the letters are shown smaller than the font size.
  float get_sizeScale();
  void set_sizeScale(float value);
  void RefreshLanguageUIFontScale();
  /// Returns the label's font, set up to measure `text` as the label would show it.
  UIFont& fontFor(const std::u16string& text);
  bool get_multiLine();
  void set_multiLine(bool value);
  LabelColorStyle get_ColorStyle();
  void set_ColorStyle(LabelColorStyle value);
  /// The style that the label had when it woke.
  LabelColorStyle get_DefaultColorStyle();
  void ApplyColorStyle();
  /// Applies the label's style before it wakes, because something else is going to colour it already.
  void takeOwnStyle();

  /// The text as it is drawn: wrapped, cut or masked.
  std::u16string get_processedText();
  int get_lineCount();
  /// The text's size: the first two in pixels of the font, the others in multiples of the letters' size.
  Vector2 get_realTextSize();
  Vector2 get_realTextSizeWithRightTextSpace();
  Vector2 get_textRelativeSize();
  Vector2 get_relativeSize() override;

  Shared<Material> get_material() override;
  void MarkAsChanged() override;
  void MakePositionPerfect();
  void MakePixelPerfect() override;
  /// Gives the font this label's spacing and gradient.
  void UpdateWidgetText();

  void CopyLabelSetting(UILabel* pLabel, bool bIncludeText, bool bIncludeFontSize, bool bIncludeLineSetting);
  void CopyTo(UILabel* Other);
  void CopyToWithOutText(UILabel* Other);

  void OnAwake() override;
  void OnStart() override;
  bool OnUpdate() override;
  void prepare() override;
  Matrix toPanel() override;
  void OnFill(Points verts, TexturePoints uvs, Colors cols) override;
  /// Grows when the text is drawn again or the label is disabled: the widgets inside a text are made for a single drawing.
  int fillings() const { return fillings_; }
  /// Called when the object for a picture or link inside the text has been made.
  void OnExtWidgetBuildCallBack(SceneObject* objWidget, ELabelExtWidgetType eType);
  /// Moves the text's pictures along: they are siblings of the label, so whoever moves the label has to call this.
  void takeAlong();
  void OnEnable() override;
  void OnDisable() override;

  bool AutoMove = false;     // a new text starts the label's marquee
  bool isEncodingN = false;  // keeps "\n" as two letters

 private:
  void takeOver(const UILabel& original, const CloneMap& map);
  // Called after a change, see label_values.inc.
  void nothing() {}
  void gradientChanged();
  void effectColorChanged();
  void encodingChanged();
  void lineCountChanged();
  void passwordChanged();
  void sizeChanged();

  /// Tells the font what differs between labels.
  void useFont();
  /// The size of its letters in pixels of the display. Objects above it that are scaled for a moment don't count.
  float shownSize() const;
  /// The size at which the font draws the letters: reduced if there are more than a display can show, and `unseen` while the
  /// label is out of view, once the font has run out of room.
  float drawnSize() const;
  /// Records whether the label has been in view since the font's texture was last cleared.
  void look();
  bool isAtItsSize(float scale) const;
  /// Moves the letters onto whole pixels of the display, for which they were drawn.
  void sharpen(Points verts, int start);
  void ProcessText();
  std::u16string wrapped(const std::u16string& text, float scale);
  /// Has the font make the characters of a text.
  void request(const std::u16string& text);
  /// Whether anything has changed since the text was last processed.
  bool pending();
  /// The values that ProcessText works with, and those of the last time.
  auto inputs() {
    return std::tie(mText, mMaxLineWidth, mEncoding, mMaxLineCount, mPassword, mShowLastChar, mEffectStyle, mEffectColor);
  }
  auto lastInputs() {
    return std::tie(mLastText, mLastWidth, mLastEncoding, mLastCount, mLastPass, mLastShow, mLastEffect, mLastColor);
  }
  /// Measures the processed text at the label's own size, whatever size the font is set to.
  template <class F>
  Vector2 measured(const F& measure);
  float pixelSize();
  /// A place less than a pixel away, where a text of this size lies on whole pixels.
  Vector3 snapped(Vector3 place, Vector2 size, float pixel, bool upright) const;
  void ApplyShadow(Points verts, TexturePoints uvs, Colors cols, int start, int end, float x, float y, bool bUseColor2);

#define VALUE(type, name, field, first, then) type field = first;
#include "ui/text/label/label_values.inc"
#undef VALUE
  Handle<UIFont> mFont;
  LabelColorStyle mColorStyle = LabelColorStyle::None, mDefaultColorStyle = LabelColorStyle::None;
  bool styled_ = false;  // whether it has got its own style, which happens once
  std::u16string mText, mTagText, mProcessedText;  // with replacements, as assigned, as drawn
  int mMsgId = 0;
  bool mInitedMsgId = false;
  bool isOwnText_ = false;  // the text was assigned, and isn't the message's
  float mSizeScale = 0;
  float mLineWidth = 0;    // from older scenes; becomes mMaxLineWidth
  bool mMultiline = true;  // likewise; becomes mMaxLineCount
  UILabelExt::SceneObjects mOldExtWidgets = make<List<Handle<SceneObject>>>();
  LabelExtWidgets mExtLabelWidgets = make<List<Shared<LabelExtWidget>>>();

  int fillings_ = 0;
  Vector3 filledAt_;  // where the label stood when its pictures got their places

  bool mShouldBeProcessed = true;
  Vector3 mLastScale{1, 1, 1}, mSize;
  float lastDrawnSize_ = 0;
  int letters_ = 0;    // how many letters the text has; in a long text, how many different ones
  int seenSheet_ = 0;  // the font's sheets() when the label was last in view
  std::u16string mLastText;
  int mLastWidth = 0, mLastCount = 0;
  bool mLastEncoding = true, mLastPass = false, mLastShow = false;
  Effect mLastEffect = Effect::None;
  Color mLastColor;

  inline static std::vector<UILabel*> running_;
};

}  // namespace dance
