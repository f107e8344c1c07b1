/*
 * Recognises markup at a given position and reports how many characters it takes up, 0 meaning
 * that the character there is a plain letter. MarkupScanner::next() hands each "[" or "<" to
 * readMark(), which asks ParseSymbol or ParseXml and steps over what they read. The colour stack
 * and the widget records carry state from one mark to the next, so a text has to be read from
 * front to back. Measuring can leave out the lists and still gets lengths and sizes.
 */
#include "ui/text/tags/markup.h"

#include <cmath>

#include "foundation/text/number_text.h"
#include "foundation/text/replace.h"
#include "ui/text/tags/tag_params.h"

namespace dance {
namespace {

constexpr int colorDigits = 6;

/// The value of a hexadecimal digit, -1 for anything else.
constexpr int digitAt(std::u16string_view text, std::size_t at) {
  if (at >= text.size()) return -1;
  // Setting bit 0x20 turns "F" (0x46) into "f" (0x66), so one range covers both cases.
  const char16_t c = text[at], small = c | 0x20;
  return c >= '0' && c <= '9' ? c - '0' : small >= 'a' && small <= 'f' ? small - 'a' + 10 : -1;
}

// A position outside the text gives an empty view, so the callers find no mark there and need no
// check of their own.
std::u16string_view from(const std::u16string& text, int index) {
  return index < 0 || std::size_t(index) >= text.size() ? std::u16string_view() : std::u16string_view(text).substr(index);
}

/// Closes the nearest tag that is still open; others may have been closed inside it. The last record remembers how far back
/// that was, so that the next closing tag can skip what lies between.
void closeNearest(const std::vector<Shared<LabelExtWidget>>& widgets, int vertices) {
  const int last = int(widgets.size()) - 1;
  // Take a picture inside a link, as records 1 and 0. The first close ends record 1. The second
  // steps from 1 to 0, ends the link and sets closedBefore of record 1 to 1. A third then jumps
  // from 1 straight to -1 and closes nothing.
  int at = last;
  while (at >= 0 && !(widgets[at] && widgets[at]->nLastIndex == LabelExtWidget::open))
    at -= 1 + (widgets[at] ? widgets[at]->closedBefore : 0);
  // The last index is inclusive. With no vertices, 0 - 1 would equal `open` and the record would
  // be closed again later, hence the separate value.
  if (at >= 0) widgets[at]->nLastIndex = vertices ? vertices - 1 : LabelExtWidget::nothing;
  if (at < last && widgets[last]) widgets[last]->closedBefore = last - std::max(at, 0);
}

}  // namespace

int Markup::ParseSymbol(const std::u16string& text, int index, Colors colors, Ref<bool> underline, Ref<bool> ignoreColor) {
  HOTFIX_STATIC(ParseSymbol, text, index, colors, underline, ignoreColor);
  ignoreColor.value = false;
  const auto rest = from(text, index);
  if (rest.starts_with(u"[-]")) {
    // The bottom colour stays, so a surplus "[-]" falls back on it instead of emptying the stack.
    if (colors && colors->items.size() > 1) colors->items.pop_back();
    ignoreColor.value = true;
    return 3;
  }
  if (rest.starts_with(u"[u]")) return underline.value = true, 3;
  if (rest.starts_with(u"[/u]")) return underline.value = false, 4;
  // A colour mark is eight characters: bracket, six digits, bracket. The size is tested first
  // because the next tests index into the view.
  if (rest.size() < colorDigits + 2 || rest[0] != '[' || rest[colorDigits + 1] != ']' || !IsColor(text, index + 1))
    return 0;
  if (colors) {
    Color color = ParseColor(text, index + 1);
    // The mark has no digits for alpha, so the new colour takes over that of the current one and a
    // faded text stays faded.
    if (!colors->items.empty()) color.a = colors->items.back().a;
    colors->items.push_back(color);
  }
  ignoreColor.value = true;
  return colorDigits + 2;
}

int Markup::ParseXml(const std::u16string& text, int index, LabelExtWidgets widgets, Points verts,
                     Out<int> xmlWidth, Out<int> xmlHeight) {
  HOTFIX_STATIC(ParseXml, text, index, widgets, verts, xmlWidth, xmlHeight);
  const auto rest = from(text, index);
  const int vertices = verts ? verts->get_Count() : 0;
  if (rest.size() < 3 || rest[0] != '<') return 0;
  if (rest.starts_with(u"<->")) {
    if (widgets && verts) closeNearest(widgets->items, vertices);
    return 3;
  }
  // The first ">" ends the tag, so no field can contain one.
  const auto end = rest.find('>');
  if (end == rest.npos) return 0;
  const std::string body = toUtf8(rest.substr(1, end - 1));
  for (auto& kind : tagKinds()) {
    // The second test also accepts the beginning of a flag: "<S>" stops at the voice kind, which
    // has no parser, and so adds no record.
    if (!body.starts_with(kind.flag) && !kind.flag.starts_with(body)) continue;
    if (const auto param = kind.parse ? kind.parse(body) : nullptr) {
      const Vector3 room = param->room();
      xmlWidth.value = int(room.x);
      xmlHeight.value = int(room.y);
      if (widgets && verts)
        widgets->Add(make<LabelExtWidget>(kind.type, u"", param, vertices, LabelExtWidget::open));
    }
    break;
  }
  // An unknown or incomplete tag such as "<b>" is swallowed too, without room or record.
  return int(end) + 1;
}

std::optional<std::u16string> Markup::StripSymbols(std::optional<std::u16string> text) {
  HOTFIX_STATIC(StripSymbols, text);
  if (!text) return text;
  // Converted before the scan, because the scanner only refers to its text and its positions count
  // in this copy.
  const std::u16string lines = withLineBreaks(*text);
  std::u16string plain;
  plain.reserve(lines.size());
  for (MarkupScanner at(lines, true); at.next();)
    if (at.kind != MarkupScanner::Style && at.kind != MarkupScanner::Tag)
      plain.append(lines, at.position, at.length);
  return plain;
}

bool Markup::IsColor(const std::u16string& text, int offset) {
  HOTFIX_STATIC(IsColor, text, offset);
  const auto digits = from(text, offset);
  // Past the end digitAt gives -1, so a text that is too short fails here as well.
  for (int i = 0; i < colorDigits; ++i)
    if (digitAt(digits, i) < 0) return false;
  return true;
}

Color Markup::ParseColor(const std::u16string& text, int offset) {
  HOTFIX_STATIC(ParseColor, text, offset);
  const auto digits = from(text, offset);
  const auto channel = [&](int at) {
    // In "FF8000" green is 8 * 16 + 0 = 128, which gives 128 / 255, about 0.5. Unreadable digits
    // count as 0.
    return float(std::max(digitAt(digits, at), 0) * 16 + std::max(digitAt(digits, at + 1), 0)) / 255;
  };
  return {channel(0), channel(2), channel(4)};
}

std::string Markup::EncodeColor(Color color) {
  HOTFIX_STATIC(EncodeColor, color);
  int value = 0;
  // Red ends up in the highest byte: (1, 0.5, 0) becomes 255, 128, 0 and so "FF8000". Saturating
  // keeps a channel above 1 from spilling into its neighbour.
  for (const float channel : {color.r, color.g, color.b})
    value = value << 8 | saturate<std::uint8_t>(std::round(channel * 255));
  return Number(value).toText("X6");
}

MemberList Markup::members() {
  return {METHOD(ParseSymbol), METHOD(ParseXml),   METHOD(StripSymbols),
          METHOD(IsColor),     METHOD(ParseColor), METHOD(EncodeColor)};
}

std::u16string withLineBreaks(std::u16string_view text) { return replaced(text, u"\\n", u"\n"); }

bool MarkupScanner::readMark(char16_t unit) {
  if (unit == '<') {
    // Without any ">" rfind gives npos, which becomes -1 here, so every "<" is then a letter.
    if (!lastEnd_) lastEnd_ = int(text_.rfind(u'>'));
    if (position > *lastEnd_) return false;  // no tag ends from here on: looked up once, not for each "<"
  }
  const int read = unit == '[' ? Markup::ParseSymbol(text_, position, colors, underline, colorChanged)
                               : Markup::ParseXml(text_, position, widgets, points, width, height);
  if (read <= 0) return false;
  // Capped at the rest of the text, so that position + length never passes its end.
  length = std::min(read, int(text_.size()) - position);
  kind = unit == '[' ? Style : Tag;
  return true;
}

}  // namespace dance
