/*
 * Turns a label's text and settings into points, texture coordinates and colours for drawing.
 * MarkAsChanged only notes that work is due; ProcessText then wraps and measures the text when a
 * size or the wrapped text is requested, at the latest in OnFill. The font object holds the
 * settings of whichever label used it last, so useFont has to run before measuring or printing.
 * OnFill prints the letters, rounds them to pixels, puts shadows behind them and rebuilds the
 * widgets inside the text, which takeAlong later moves with the label.
 */
#include "ui/text/label/ui_label.h"

#include <bitset>

#include "engine/engine.h"
#include "foundation/text/culture.h"
#include "ui/layout/root/ui_root.h"
#include "ui/lists/recycled/auto_scroll_script.h"
#include "ui/text/label/global_ui_params.h"
#include "ui/text/label/widget_start.h"
#include "ui/tools/global_script_instance_mgr.h"
#include "widgets/pixels.h"

namespace dance {

namespace {

constexpr float endless = 100000;      // no line is wider than this
constexpr float largestLetters = 256;  // letters aren't drawn any larger for the display
constexpr std::size_t longestText = 100'000;  // letters and markup, more than a display shows at once
constexpr std::size_t longestAccented = 10'000;  // longer texts aren't composed: thousands of accents on one letter take long
constexpr float largestText = GlyphSheet::largest * GlyphSheet::largest / 4;  // in pixels, more than most phones have

template <class T>
bool differ(const T& a, const T& b) {
  return !(a == b);
}
// Vectors less than 0.00001 apart count as equal, so rounding noise doesn't cause new work. The
// negated comparison makes a vector with NaN count as different.
bool differ(const Vector2& a, const Vector2& b) {
  const glm::vec2 way = glm::vec2(a) - glm::vec2(b);
  return !(glm::dot(way, way) < 1e-10f);
}

// Counts UTF-16 units for the estimate in drawnSize. Up to 64 units the length itself is good
// enough, even if letters repeat: 64 times "a" gives 64, but 65 times "a" gives 1.
int differentLetters(const std::u16string& text) {
  constexpr std::size_t few = 64;
  if (text.size() <= few) return int(text.size());
  std::bitset<0x10000> seen;
  for (const char16_t unit : text) seen.set(unit);
  return int(seen.count());
}

// The value is clamped first, because converting a float outside the range of int is undefined
// behaviour.
int nearest(float v) { return int(std::nearbyint(std::clamp(v, -1e9f, 1e9f))); }

}  // namespace

// ---- its settings

#define VALUE(type, name, field, first, then)        \
  auto UILabel::get_##name()->type {                 \
    HOTFIX(get_##name);                              \
    return field;                                    \
  }                                                  \
  void UILabel::set_##name(type value) {             \
    HOTFIX(set_##name, value);                       \
    if (differ(field, value)) field = value, then(); \
  }
#include "ui/text/label/label_values.inc"
#undef VALUE

// The gradient's colours can't be seen while the gradient is off, so a change to them needs no new
// drawing then.
void UILabel::gradientChanged() {
  if (mApplyGradient) MarkAsChanged();
}
void UILabel::effectColorChanged() {
  if (mEffectStyle != Effect::None) MarkAsChanged();
}
// Markup and password exclude each other: stars must not be read as markup, so whichever is
// changed last wins.
void UILabel::encodingChanged() {
  if (mEncoding) mPassword = false;
  MarkAsChanged();
}
// Zero means any number of lines, and negative counts become zero.
void UILabel::lineCountChanged() {
  mMaxLineCount = std::max(mMaxLineCount, 0);
  if (mMaxLineCount == 1) mPassword = false;
  MarkAsChanged();
}
void UILabel::passwordChanged() {
  mMaxLineCount = 1;
  mEncoding = false;
  MarkAsChanged();
}
void UILabel::sizeChanged() {
  RefreshLanguageUIFontScale();
  MarkAsChanged();
}

// This is a view of mMaxLineCount and has no field of its own: 1 is a single line, while 0 and
// counts above 1 are multi-line.
bool UILabel::get_multiLine() {
  HOTFIX(get_multiLine);
  return mMaxLineCount != 1;
}
void UILabel::set_multiLine(bool value) {
  HOTFIX(set_multiLine, value);
  // Without this check, setting true on a label limited to 3 lines would remove its limit.
  if (get_multiLine() == value) return;
  mMaxLineCount = value ? 0 : 1;
  if (value) mPassword = false;
  MarkAsChanged();
}

float UILabel::get_sizeScale() {
  HOTFIX(get_sizeScale);
  return mSizeScale;
}
void UILabel::set_sizeScale(float value) {
  HOTFIX(set_sizeScale, value);
  mSizeScale = value;
  sizeChanged();
}
// The size of a dynamic font's letters is the scale of the object: a font size of 24 and a size
// scale of 2 give a scale of 22. The size scale is subtracted, not multiplied. Depth keeps its
// scale.
void UILabel::RefreshLanguageUIFontScale() {
  HOTFIX(RefreshLanguageUIFontScale);
  if (!mFont || !mFont->isDynFont()) return;
  const float size = float(mFontSize) - mSizeScale;
  get_transform()->set_localScale({size, size, get_transform()->get_localScale().z});
}

UIFont* UILabel::get_font() {
  HOTFIX(get_font);
  return mFont;
}
void UILabel::set_font(UIFont* value) {
  HOTFIX(set_font, value);
  if (mFont.get() == value) return;
  mFont = value;
  // The material belongs to the font, so it has to change with it. Removing the font removes the
  // material too.
  set_material(value ? value->get_material() : nullptr);
  MarkAsChanged();
}
Shared<Material> UILabel::get_material() {
  HOTFIX(get_material);
  if (!mMat && mFont) set_material(mFont->get_material());
  return mMat;
}

// The label must have a font, as it is used here without a check. The returned font has this
// label's settings and has been asked for the letters of `text`.
UIFont& UILabel::fontFor(const std::u16string& text) {
  useFont();
  request(text);
  return *mFont;
}

UILabel::LabelColorStyle UILabel::get_DefaultColorStyle() {
  HOTFIX(get_DefaultColorStyle);
  return mDefaultColorStyle;
}
UILabel::LabelColorStyle UILabel::get_ColorStyle() {
  HOTFIX(get_ColorStyle);
  return mColorStyle;
}
void UILabel::set_ColorStyle(LabelColorStyle value) {
  HOTFIX(set_ColorStyle, value);
  mColorStyle = value;
  ApplyColorStyle();
}
// Copies one row of the style sheet into the label's own settings. None, numbers outside the
// styles and a missing sheet leave the label as it is, so colours set by hand survive them.
void UILabel::ApplyColorStyle() {
  HOTFIX(ApplyColorStyle);
  const int style = int(mColorStyle);
  if (style <= int(LabelColorStyle::None) || style >= int(LabelColorStyle::Max)) return;
  GlobalUIParams* const sheet = GlobalScriptInstanceMgr::Instance->get_UISetting();
  if (!sheet) return;
  set_applyGradient(sheet->GetLabelGradient(style));
  set_color(sheet->GetLabelColor(style));
  set_gradientTop(sheet->GetLabelColorTop(style));
  set_gradientBottom(sheet->GetLabelColorBottom(style));
  set_effectStyle(sheet->GetLabelEffect(style));
  set_effectColor(sheet->GetLabelEffectColor(style));
  set_effectDistance(sheet->GetLabelEffectDistance(style));
  set_effectColor2(sheet->GetLabelEffectColor2(style));
  set_effectDistance2(sheet->GetLabelEffectDistance2(style));
}

// Applies the style before the label wakes. styled_ becomes true only if a sheet was there, and
// OnAwake then doesn't apply the style again over colours that were set in the meantime.
void UILabel::takeOwnStyle() {
  if (styled_) return;
  styled_ = GlobalScriptInstanceMgr::Instance->get_UISetting();  // if there is no style sheet yet, waking applies the style
  ApplyColorStyle();
}

#define COPY(name) to.set_##name(from.get_##name())

void UILabel::CopyLabelSetting(UILabel* pLabel, bool bIncludeText, bool bIncludeFontSize,
                               bool bIncludeLineSetting) {
  HOTFIX(CopyLabelSetting, pLabel, bIncludeText, bIncludeFontSize, bIncludeLineSetting);
  if (!pLabel) return;
  UILabel &from = *pLabel, &to = *this;
  if (bIncludeText) COPY(text);
  if (bIncludeFontSize) COPY(fontSize);
  if (bIncludeLineSetting) COPY(maxLineCount), COPY(lineWidth);
  COPY(color), COPY(spacingX), COPY(spacingY), COPY(fontStyle);
  COPY(applyGradient), COPY(gradientTop), COPY(gradientBottom);
  COPY(effectStyle), COPY(effectDistance), COPY(effectDistance2), COPY(effectColor), COPY(effectColor2);
}
void UILabel::CopyTo(UILabel* Other) {
  HOTFIX(CopyTo, Other);
  if (!Other) return;
  UILabel &from = *this, &to = *Other;
  // The number goes first, because setting it also fetches the message's text. In the other order
  // that message would replace a text which the source was given by hand.
  COPY(MsgId), COPY(text);
  CopyToWithOutText(Other);
}
void UILabel::CopyToWithOutText(UILabel* Other) {
  HOTFIX(CopyToWithOutText, Other);
  if (!Other) return;
  UILabel &from = *this, &to = *Other;
  COPY(multiLine), COPY(lineWidth), COPY(spacingX), COPY(spacingY);
  COPY(gradientTop), COPY(gradientBottom), COPY(effectDistance), COPY(effectDistance2), COPY(applyGradient);
  COPY(fontSize), COPY(fontStyle), COPY(symbolStyle);
  COPY(effectColor), COPY(effectColor2), COPY(effectStyle);
  // A change of the password setting sets the line count to 1, so the source's count has to be
  // copied after it.
  COPY(password), COPY(maxLineCount), COPY(font);
}
#undef COPY

// ---- the text

std::u16string UILabel::get_text() {
  HOTFIX(get_text);
  // The first reading fetches the message if no text has been set. Later readings keep what is
  // there.
  ResetTxtByMsgId(false);
  return mText;
}
void UILabel::set_text(std::optional<std::u16string> value) {
  HOTFIX(set_text, value);
  // Even a null value marks the text as the label's own, so that a message won't be fetched over
  // it later. The text itself stays unchanged.
  mInitedMsgId = isOwnText_ = true;
  if (!value) return;
  mShouldBeProcessed = true;
  // mTagText is the text as it was given and mText is what CheckTag made of it. A text equal to
  // either needs no second check and doesn't start the scrolling again.
  if (*value == mText || *value == mTagText) return ProcessText();
  mTagText = *value;
  mText = *value;  // stays like this if the scripts fail
  guardCallback(*this, [&] { mText = UILabelExt::CheckTag(std::move(value)).value_or(std::u16string()); });
  ProcessText();
  // Only a new text gets here. A label without a scrolling component is given one.
  if (!AutoMove) return;
  auto* marquee = owner().component<AutoScrollScript>();
  (marquee ? marquee : &owner().add<AutoScrollScript>())->MoveNow = true;
}

int UILabel::get_MsgId() {
  HOTFIX(get_MsgId);
  return mMsgId;
}
void UILabel::set_MsgId(int value) {
  HOTFIX(set_MsgId, value);
  mMsgId = value;
  ResetTxtByMsgId(true);
}
void UILabel::ResetTxtByMsgId(bool bForceReset) {
  HOTFIX(ResetTxtByMsgId, bForceReset);
  if (mInitedMsgId && !bForceReset) return;
  // Set before the text is fetched, and also for labels without a message, so that get_text
  // doesn't try again each time.
  mInitedMsgId = true;
  if (mMsgId < 1) return;
  set_text(WidgetStart::GetMsgTxt(mMsgId));
  // set_text has just marked the text as the label's own, so this has to come after it. takeOver
  // relies on the difference.
  isOwnText_ = false;
}

// ---- how it is drawn

void UILabel::MarkAsChanged() {
  HOTFIX(MarkAsChanged);
  mShouldBeProcessed = true;
  Widget::MarkAsChanged();
}
// Comparing the inputs can also find a change for which MarkAsChanged wasn't called.
bool UILabel::pending() { return mShouldBeProcessed || inputs() != lastInputs(); }

void UILabel::UpdateWidgetText() {
  HOTFIX(UpdateWidgetText);
  if (!mFont) return;
  mFont->gradient = mApplyGradient;
  mFont->gradientTop = mGradientTop;
  mFont->gradientBottom = mGradientBottom;
  mFont->set_spacingX(mSpacingX);
  mFont->set_spacingY(mSpacingY);
}

// Loads this label's settings into the font. The caller must have checked that there is a font.
// drawnSize reads letters_, so after a change of text that count has to be renewed first.
void UILabel::useFont() {
  mFont->set_fontBuildSize(mFontSize);
  mFont->fontBuildStyle = mFontStyle;
  mFont->shownSize = drawnSize();
  UpdateWidgetText();
}

// The height of the letters in pixels of the display, from 1 to 256. Font size 30, size scale 0
// and 1.5 pixels per unit give 45. The order of the arguments matters: with NaN, std::min returns
// its first argument, so the result is 256.
float UILabel::shownSize() const {
  const float size = (float(mFontSize) - mSizeScale) * UIRoot::pixelsPerUnit();
  return std::max(1.f, std::min(largestLetters, size));  // a valid size even when scripts have set NaN
}
// Until the label has been in view with the font's current sheet, it asks for UIFont::unseen
// instead of a real size. Later the size is halved until all different letters fit into
// largestText as squares. Each halving needs a quarter of the room: 100 letters of size 64 take
// 409600 pixels, and 102400 at size 32.
float UILabel::drawnSize() const {
  if (mFont->sheets() != seenSheet_) return UIFont::unseen;
  float size = shownSize();
  while (float(letters_) * size * size > largestText) size /= 2;
  return size;
}
// Remembers the sheet only while the panel shows the label. That changes the result of drawnSize,
// which OnUpdate and get_processedText compare with lastDrawnSize_.
void UILabel::look() {
  if (const int sheet = mFont->sheets(); sheet != seenSheet_ && get_panel()->IsVisible(this)) seenSheet_ = sheet;
}
// Whether the scale is the one that RefreshLanguageUIFontScale sets. Only then does a rounded
// point land on a whole pixel.
bool UILabel::isAtItsSize(float scale) const { return std::abs(scale - (float(mFontSize) - mSizeScale)) < 0.01f; }

void UILabel::ProcessText() {
  HOTFIX(ProcessText);
  if (!mFont) return;
  // The base class's method is called directly, because the label's own would set
  // mShouldBeProcessed again.
  Widget::MarkAsChanged();
  mShouldBeProcessed = false;  // before the rest: a font that makes room for new characters marks all labels again
  lastInputs() = inputs();
  mLastScale = get_transform()->get_localScale();
  // Counted before drawnSize, which uses it.
  letters_ = differentLetters(mText);
  lastDrawnSize_ = drawnSize();
  useFont();

  std::u16string text = isEncodingN ? mText : withLineBreaks(mText);
  if (text.size() > longestText) text.resize(longestText);
  if (text.size() <= longestAccented) text = culture::composed(text);
  // Wrapping measures the letters, so the font must have them before. The wrapped text is
  // requested as well, since that is what gets printed.
  request(text);
  mProcessedText = wrapped(text, mLastScale.x);
  request(mProcessedText);

  const Vector2 size = mProcessedText.empty()
                           ? Vector2(1, 1)
                           : mFont->CalculatePrintedSize(mProcessedText, mEncoding, mSymbols);
  // Sizes are counted in letter heights. With a line width of 200 and a scale of 20, even a short
  // text is at least 10 wide. At a scale of 1 or less the minimum is 1, and the height is never
  // below 1 either.
  const float least = mLastScale.x > 1 ? float(mMaxLineWidth) / mLastScale.x : 1;
  mSize = {std::max(size.x, least), std::max(size.y, 1.f)};
}

// Only dynamic fonts have to build their letters. Markup is taken out first, as its characters
// aren't drawn. The star is always included, because a password's letters are replaced with it
// only after the first request.
void UILabel::request(const std::u16string& text) {
  if (!mFont->isDynFont()) return;
  const auto letters = mEncoding ? Markup::StripSymbols(text).value_or(std::u16string()) : text;
  mFont->RebuildFontTexture(letters + u"*.", mFontSize, mFontStyle);
}

std::u16string UILabel::wrapped(const std::u16string& text, float scale) {
  // A password stays on one line without a width limit, and markup in it is plain text.
  if (mPassword) {
    std::u16string line = mFont->WrapText(text, endless, 1, false, UIFont::SymbolStyle::None, clipText);
    std::size_t hidden = line.size();
    if (mShowLastChar && hidden) {
      // A character outside the basic plane takes two units, a high surrogate and then a low one.
      // If the last character is such a pair, both stay visible, since half a pair isn't a
      // character.
      const auto isHalf = [&](std::size_t at, char16_t which) { return (line[at] & 0xFC00) == which; };
      const bool pair = hidden > 1 && isHalf(hidden - 1, 0xDC00) && isHalf(hidden - 2, 0xD800);
      hidden -= pair ? 2 : 1;
    }
    // One star replaces each unit: "abc" becomes "**c" if the last letter is shown, otherwise
    // "***".
    return line.replace(0, hidden, hidden, u'*');
  }
  // A width below 1 means no limit, and a scale of 0 would divide by zero. The width is turned
  // into letter heights: 200 at a scale of 20 allows 10.
  const bool breaks = mMaxLineWidth >= 1 && scale != 0;
  if (!breaks && mMaxLineCount < 1) return text;
  return mFont->WrapText(text, breaks ? float(mMaxLineWidth) / scale : endless, mMaxLineCount, mEncoding,
                         mSymbols, clipText);
}

// Repeats the work for a changed input, a changed scale, which alters the room in a line, or a
// changed drawing size. Otherwise the stored text is returned.
std::u16string UILabel::get_processedText() {
  HOTFIX(get_processedText);
  if (pending() || get_transform()->get_localScale() != mLastScale || (mFont && drawnSize() != lastDrawnSize_))
    ProcessText();
  return mProcessedText;
}
// Counts line breaks, so "a" gives 1 and "a\nb" gives 2. An empty text or a missing font also
// counts as one line.
int UILabel::get_lineCount() {
  HOTFIX(get_lineCount);
  const std::u16string text =
      mFont ? get_processedText() : std::u16string();  // the font's own count may be another label's
  return 1 + int(std::ranges::count(text, u'\n'));
}

// The size in letter heights; multiplied by the object's scale it gives local units. Without a
// font it is 1 by 1, so callers don't have to deal with zero.
Vector2 UILabel::get_relativeSize() {
  HOTFIX(get_relativeSize);
  if (!mFont) return {1, 1};
  if (pending()) ProcessText();
  return {mSize.x, mSize.y};
}

// Runs `measure` with this label's settings in the font, then puts the font's earlier build size
// back. The other settings stay in the font. The pending work comes first, because the callers'
// functions read mProcessedText.
template <class F>
Vector2 UILabel::measured(const F& measure) {
  if (!mFont) return {1, 1};
  const int before = mFont->get_fontBuildSize();
  useFont();
  if (pending()) ProcessText();
  const Vector2 size = mProcessedText.empty() ? Vector2(1, 1) : measure(*mFont);
  mFont->set_fontBuildSize(before);
  return size;
}
Vector2 UILabel::get_realTextSize() {
  HOTFIX(get_realTextSize);
  return measured([&](UIFont& font) { return font.CalculatePixelSize(mProcessedText, mEncoding, mSymbols); });
}
Vector2 UILabel::get_realTextSizeWithRightTextSpace() {
  HOTFIX(get_realTextSizeWithRightTextSpace);
  return measured(
      [&](UIFont& font) { return font.CalculatePixelSize(mProcessedText, mSpacingX, mEncoding, mSymbols); });
}
Vector2 UILabel::get_textRelativeSize() {
  HOTFIX(get_textRelativeSize);
  return measured(
      [&](UIFont& font) { return font.CalculatePrintedSize(mProcessedText, mEncoding, mSymbols); });
}

// ---- on whole pixels

float UILabel::pixelSize() {
  // A missing atlas or a size that isn't positive gives 1, because snapped divides by the result.
  const Atlas* atlas = mFont->get_atlas();
  return atlas && atlas->pixelSize > 0 ? atlas->pixelSize : 1;
}
Vector3 UILabel::snapped(Vector3 place, Vector2 size, float pixel, bool upright) const {
  const Vector2 pivot = get_pivotOffset();
  // With pixels of size 1, a centred text 7 wide at x 10.6 goes to 10 and then to 10.5, so that
  // both its edges lie between pixels. With a width of 8 it stays at 10. Turned text gets no half
  // pixel.
  float x = std::floor(place.x / pixel), y = std::ceil(place.y / pixel);
  // A centred text with an odd size has its middle inside a pixel, not between two.
  if (upright && pivot.x == -0.5f && nearest(size.x / pixel) % 2) x += 0.5f;
  if (upright && pivot.y == 0.5f && nearest(size.y / pixel) % 2) y -= 0.5f;
  return {x * pixel, y * pixel, std::nearbyint(place.z)};
}

void UILabel::MakePositionPerfect() {
  HOTFIX(MakePositionPerfect);
  if (!mFont) return;
  Transform& at = *get_transform();
  useFont();
  const float pixel = pixelSize(), size = float(mFont->get_size());
  const Vector3 scale = at.get_localScale();
  // Only text at exactly the font's size is moved. At another scale its edges wouldn't meet the
  // pixels anyway.
  if (std::nearbyint(scale.x / pixel) != size || std::nearbyint(scale.y / pixel) != size) return;
  if (at.get_localRotation() != Quaternion()) return;
  const Vector2 part = get_relativeSize();
  const Vector3 place = snapped(at.get_localPosition(), {part.x * scale.x, part.y * scale.x}, pixel, true);
  if (place != at.get_localPosition()) at.set_localPosition(place);
}
// Unlike MakePositionPerfect, this forces the scale to the font's size instead of requiring it, so
// the new scale, not the present one, is used for the size. Turned labels are moved too, but
// without the half pixel.
void UILabel::MakePixelPerfect() {
  HOTFIX(MakePixelPerfect);
  if (!mFont) return Widget::MakePixelPerfect();
  Transform& at = *get_transform();
  useFont();
  const float pixel = pixelSize(), scale = pixel * float(mFont->get_size());
  const Vector2 part = get_relativeSize();
  at.set_localPosition(snapped(at.get_localPosition(), {part.x * scale, part.y * scale}, pixel,
                               at.get_localRotation() == Quaternion()));
  at.set_localScale({scale, scale, 1});
}

// ---- filling

void UILabel::OnAwake() {
  HOTFIX(OnAwake);
  // Setting the designed text once more is then recognised as no change.
  mTagText = mText;
  // Kept because later changes of the style overwrite mColorStyle.
  mDefaultColorStyle = mColorStyle;
  UpdateWidgetText();
  // Replaces the designed text with the message, unless a text was set before waking.
  ResetTxtByMsgId(false);
  if (!std::exchange(styled_, true)) ApplyColorStyle();
}
void UILabel::OnStart() {
  HOTFIX(OnStart);
  // Turns the designed width and the single-line setting into mMaxLineWidth and mMaxLineCount. The
  // old fields are reset in the same step, so running this again can't overwrite limits that were
  // set later.
  if (mLineWidth > 0) mMaxLineWidth = nearest(std::exchange(mLineWidth, 0.f));
  if (!std::exchange(mMultiline, true)) mMaxLineCount = 1;
}
void UILabel::OnEnable() {
  // running_ holds the enabled labels. OnDisable has to take this one out again.
  running_.push_back(this);
  Widget::OnEnable();
}
void UILabel::OnDisable() {
  Widget::OnDisable();
  std::erase(running_, this);
  // The text's pictures are siblings of the label and would stay without it. The next filling makes new ones.
  ++fillings_;
  for (auto& object : std::exchange(mOldExtWidgets->items, {}))
    if (object) object->SetActive(false), SceneObject::destroy(object);
}

/// Whether the text has to be wrapped again, because the label's new scale changes how many letters fit into a line, or drawn
/// again, because its letters now need another size.
bool UILabel::OnUpdate() {
  if (!mFont) return false;
  // Has to come before the comparison: a label that has just come into view gets its real drawing
  // size here and is then drawn again.
  look();
  return (mMaxLineWidth >= 1 && get_transform()->get_localScale() != mLastScale) || drawnSize() != lastDrawnSize_;
}

// Processes the text twice if needed. The first pass gives the label a size, look uses it to see
// whether the label is in view, and the second pass works only if that changed the drawing size.
void UILabel::prepare() {
  if (!mFont) return;
  get_processedText();  // the text's size decides whether the label is in view
  look();
  get_processedText();
}

void UILabel::OnFill(Points verts, TexturePoints uvs, Colors cols) {
  HOTFIX(OnFill, verts, uvs, cols);
  if (!mFont) return;
  // Moves the label before anything is printed, so that filledAt_ below holds the corrected place.
  MakePositionPerfect();
  prepare();
  const std::u16string text = mProcessedText;
  const float width = get_relativeSize().x;
  ++fillings_;
  mExtLabelWidgets->Clear();
  useFont();

  using enum UIFont::Alignment;
  const float pivot = get_pivotOffset().x;
  const auto alignment = pivot == 0 ? Left : pivot == -1 ? Right : Center;
  // Left-aligned text needs no width. For the others it is turned from letter heights into font
  // units: 10 at a font size of 20 gives 200.
  const int lineWidth = alignment == Left ? 0 : nearest(width * float(mFont->get_size()));
  // The lists may already hold other points. Those before `start` must stay untouched.
  int start = verts->get_Count();
  for (int i = 0; i <= int(mDrawStyle == LabelDrawStyle::Twice); ++i)
    mFont->Print(text, mColor, verts, uvs, cols, mExtLabelWidgets, mEncoding, mSymbols, alignment, lineWidth);

  // Comes before the effects, so that the shadows are copies of the rounded letters.
  if (mFont->isDynFont() && isAtItsSize(get_transform()->get_localScale().x)) sharpen(verts, start);

  if (mEffectStyle != Effect::None) {
    const Vector3 scale = get_transform()->get_localScale();
    if (scale.x == 0 || scale.y == 0) return;
    int end = verts->get_Count();
    // After each shadow the letters are the newest points, so the range moves on to them. With 16
    // points from 0 to 16, the first shadow keeps 0 to 16 and the letters move to 16 to 32. An
    // outline makes four copies and ends with 80 points.
    const auto shadow = [&](float x, float y, bool second = false) {
      ApplyShadow(verts, uvs, cols, start, end, x, y, second);
      start = std::exchange(end, verts->get_Count());
    };
    const Vector2 d = mEffectDistance;
    // The shadow in the second colour is made first and therefore lies behind the outline.
    if (mEffectStyle == Effect::OutlineAndShadow) shadow(mEffectDistance2.x, -mEffectDistance2.y, true);
    shadow(d.x, -d.y);
    if (mEffectStyle != Effect::Shadow && mEffectStyle != Effect::BlackShadow)
      shadow(-d.x, d.y), shadow(d.x, d.y), shadow(-d.x, -d.y);
  }
  filledAt_ = get_transform()->get_localPosition();
  // An empty list takes the place of the old one before the rebuilding, so that
  // OnExtWidgetBuildCallBack collects only the widgets of this filling.
  const auto old = std::exchange(mOldExtWidgets, make<List<Handle<SceneObject>>>());
  UILabelExt::RebuildExtWigets(this, old, mExtLabelWidgets, verts);
}

// Rounds the printed points to pixels of the display. They are counted in letter heights, so they
// are multiplied by the shown size, shifted by the pivot, rounded and turned back. With 40 pixels
// and no shift, 0.26 is at 10.4, and rounding to 10 makes it 0.25.
void UILabel::sharpen(Points verts, int start) {
  const Vector2 pivot = get_pivotOffset(), part = get_relativeSize();
  const float shown = shownSize(), right = pivot.x * part.x * shown, up = pivot.y * part.y * shown;
  for (auto& point : std::span(verts->items).subspan(std::size_t(start))) {
    point.x = (nearestPixel(point.x * shown + right) - right) / shown;
    point.y = (nearestPixel(point.y * shown + up) - up) / shown;
  }
}
Matrix UILabel::toPanel() {
  Matrix way = Widget::toPanel();
  if (!isAtItsSize(way.values[0][0])) return way;  // turned, or scaled for a moment
  const float pixels = UIRoot::pixelsPerUnit();
  // sharpen rounds the points relative to the label, so the label's own place has to be on a whole
  // pixel as well. The last row of the matrix holds that place.
  for (const int axis : {0, 1}) way.values[3][axis] = nearestPixel(way.values[3][axis] * pixels) / pixels;
  return way;
}

void UILabel::ApplyShadow(Points verts, TexturePoints uvs, Colors cols, int start, int end, float x, float y,
                          bool bUseColor2) {
  HOTFIX(ApplyShadow, verts, uvs, cols, start, end, x, y, bUseColor2);
  Color shade = bUseColor2 ? mEffectColor2 : mEffectColor;
  // A faded label fades its shadow too: 0.5 for the shadow and 0.8 for the text give 0.4.
  shade.a *= mColor.a;
  // The shadow takes the old places of the letters, which move to the end of the lists. So it is drawn first.
  const auto repeat = [=](auto& list) {
    list.reserve(list.size() + std::size_t(end - start));
    for (int i = start; i < end; ++i) list.push_back(list[std::size_t(i)]);
  };
  repeat(verts->items), repeat(uvs->items), repeat(cols->items);
  for (int i = start; i < end; ++i) {
    auto& point = verts->items[std::size_t(i)];
    point.x += x, point.y += y;
    cols->items[std::size_t(i)] = shade;
  }
}

void UILabel::OnExtWidgetBuildCallBack(SceneObject* objWidget, ELabelExtWidgetType eType) {
  HOTFIX(OnExtWidgetBuildCallBack, objWidget, eType);
  // Each widget is listed once. The list decides what is moved with the label, copied with it and
  // removed when it is disabled.
  if (objWidget && !mOldExtWidgets->Contains(objWidget)) mOldExtWidgets->Add(objWidget);
}
void UILabel::takeAlong() {
  // The distance since the last filling or the last call. Storing the new place at once keeps the
  // same step from being added twice: a move from 100 to 130 shifts the widgets by 30 one time.
  const glm::vec3 now = get_transform()->get_localPosition(), way = now - glm::vec3(std::exchange(filledAt_, now));
  if (way == glm::vec3(0)) return;
  // Local positions can be shifted by the same distance only if the widget has the same parent as
  // the label.
  for (auto& object : mOldExtWidgets->items)
    if (object && object->parent() == owner().parent())
      object->get_transform()->set_localPosition(glm::vec3(object->get_transform()->get_localPosition()) + way);
}

/// A copy takes over the copies of the widgets in its text, as it has to remove them later. It requests its message again,
/// unless the original shows another text.
void UILabel::takeOver(const UILabel& original, const CloneMap& map) {
  mInitedMsgId = isOwnText_ = original.isOwnText_;
  for (const auto& object : original.mOldExtWidgets->items) {
    Handle<SceneObject> copy = object;
    map.turn(copy);
    // An unchanged handle still means the original's widget. If it were listed here, disabling the
    // copy would destroy a widget of the original.
    if (copy != object) mOldExtWidgets->items.push_back(copy);
  }
}

MEMBERS(UILabel) {
  // The label has its own getter for the material but uses the base class's setter, so the two are
  // put together by hand.
  Member material = READONLY(material);
  material.set = &thunks::call<&Widget::set_material>;
  return {material,
#define VALUE(type, name, field, first, then) PROPERTY(name), DESIGNED_FIELD(field),
#include "ui/text/label/label_values.inc"
#undef VALUE
          PROPERTY(text),
          PROPERTY(MsgId),
          PROPERTY(font),
          PROPERTY(sizeScale),
          PROPERTY(multiLine),
          PROPERTY(ColorStyle),
          READONLY(DefaultColorStyle),
          READONLY(lineCount),
          READONLY(processedText),
          READONLY(relativeSize),
          READONLY(realTextSize),
          READONLY(realTextSizeWithRightTextSpace),
          READONLY(textRelativeSize),
          FIELD(AutoMove),
          FIELD(isEncodingN),
          METHOD(ResetTxtByMsgId),
          METHOD(MarkAsChanged),
          METHOD(ApplyColorStyle),
          METHOD(CopyLabelSetting),
          METHOD(CopyTo),
          METHOD(CopyToWithOutText),
          METHOD(MakePositionPerfect),
          METHOD(MakePixelPerfect),
          METHOD(OnFill),
          METHOD(OnExtWidgetBuildCallBack),
          METHOD(UpdateWidgetText),
          METHOD(RefreshLanguageUIFontScale),
          HIDDEN(OnAwake),
          HIDDEN(OnStart),
          HIDDEN(ProcessText),
          HIDDEN(ApplyShadow),
          BASE_CALL(get_material),
          BASE_CALL(get_relativeSize),
          BASE_CALL(MarkAsChanged),
          BASE_CALL(MakePixelPerfect),
          BASE_CALL(OnAwake),
          BASE_CALL(OnStart),
          DESIGNED_FIELD(mFont),
          DESIGNED_FIELD(mColorStyle),
          DESIGNED_FIELD(mText),
          DESIGNED_FIELD(mMsgId),
          DESIGNED_FIELD(mSizeScale),
          DESIGNED_FIELD(mLineWidth),
          DESIGNED_FIELD(mMultiline),
          HIDDEN_FIELD(mDefaultColorStyle),
          HIDDEN_FIELD(mOldExtWidgets),
          CLONED(takeOver),
          HIDDEN_FIELD(mExtLabelWidgets),
          HIDDEN_FIELD(mShouldBeProcessed),
          HIDDEN_FIELD(mProcessedText),
          HIDDEN_FIELD(mTagText),
          HIDDEN_FIELD(mInitedMsgId),
          HIDDEN_FIELD(mLastScale),
          HIDDEN_FIELD(mLastText),
          HIDDEN_FIELD(mLastWidth),
          HIDDEN_FIELD(mLastEncoding),
          HIDDEN_FIELD(mLastCount),
          HIDDEN_FIELD(mLastPass),
          HIDDEN_FIELD(mLastShow),
          HIDDEN_FIELD(mLastEffect),
          HIDDEN_FIELD(mLastColor),
          HIDDEN_FIELD(mSize),
          HOST_CONSTRUCTOR};
}

}  // namespace dance
