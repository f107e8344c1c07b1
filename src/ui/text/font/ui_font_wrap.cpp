// How wide texts are, and how they are broken into lines.
#include <cmath>

#include "foundation/switches/common_defines.h"
#include "ui/text/font/pen.h"

namespace dance {

namespace {

/// Breaks one text into lines.
class Wrapping {
 public:
  std::u16string out;
  int lines = 1;

  /// With 0 for `mostLines` there may be any number of lines. A few `clinging` marks may hang over the end of a line,
  /// so that the next one doesn't begin with them.
  Wrapping(UIFont& font, const std::u16string& text, Pen::Reads reads, int width, int mostLines,
           const std::u16string& clinging)
      : pen_(font, text, reads),
        text_(text),
        size_(int(text.size())),
        width_(width),
        mostLines_(mostLines),
        overhang_(2 * std::int64_t(font.get_charSize())),
        clinging_(clinging) {
    out.reserve(text.size() + 16);
  }

  /// Returns false when the text needs more lines than it may have.
  bool run() {
    while (pen_.next()) {
      const auto kind = pen_.piece.kind;
      if (kind == MarkupScanner::Style) continue;
      const bool isBreak = kind == MarkupScanner::LineBreak;
      if (isBreak ? lineBreak() : kind == MarkupScanner::Tag ? tag() : letter()) continue;
      take(pen_.begin());
      return isBreak && pen_.end() == size_;
    }
    take(size_);
    return true;
  }

 private:
  void take(int end) {
    if (end > taken_) out.append(text_, std::size_t(taken_), std::size_t(end - taken_)), taken_ = end;
  }
  bool isLast() const { return mostLines_ > 0 && lines >= mostLines_; }
  void startLine() {
    ++lines;
    room_ = width_;
    hasWord_ = false;
    pen_.startLine();
  }
  void breakLine() {
    if (out.size() > 1 && out.back() == ' ')
      out.back() = '\n';
    else
      out += '\n';
    startLine();
  }

  // Each of these takes a piece of one kind, and returns false if that would need one line too many.

  bool lineBreak() {
    if (isLast()) return false;
    take(pen_.end());
    startLine();
    return true;
  }

  bool tag() {
    const int end = pen_.end();
    if (!pen_.advance) {
      // The line break after a picture that filled its line isn't needed when only the picture's closing tag follows.
      const bool lone = end == size_ && pen_.begin() == taken_ && out.ends_with('\n');
      if (lone && text_.find(u"<LK:") == text_.npos) out.pop_back(), --lines;
      take(end);
    } else if (room_ >= pen_.advance) {
      room_ -= pen_.advance;
      take(end);
    } else if (isLast()) {
      return false;
    } else if (hasWord_) {
      take(end);
      breakLine();
      room_ -= pen_.advance;
    } else {
      const std::u16string_view closer = u"<->";
      const bool closes = std::u16string_view(text_).substr(std::size_t(end)).starts_with(closer);
      take(end + (closes ? int(closer.size()) : 0));
      pen_.startLine(taken_);
      if (taken_ < size_) breakLine();
    }
    return true;
  }

  /// Also handles emoticons.
  bool letter() {
    const int begin = pen_.begin(), end = pen_.end();
    const bool isLetter = pen_.piece.kind == MarkupScanner::Letter, space = isLetter && pen_.character == ' ';
    if (space && begin > taken_ && text_[std::size_t(begin - 1)] != ' ') {
      take(end);
      hasWord_ = true;
    }
    if (isLetter && !pen_.glyph) return true;
    const bool first = room_ == width_;
    room_ -= pen_.advance;
    const bool clings = isLetter && end == begin + 1 && clinging_.find(text_[std::size_t(begin)]) != clinging_.npos;
    if (room_ >= 0 || (clings && room_ >= -overhang_)) return true;
    if (isLast()) return false;
    if (hasWord_) {  // the word that doesn't fit goes to the next line
      while (taken_ < size_ && text_[std::size_t(taken_)] == ' ') ++taken_;
      breakLine();
      pen_.startLine(taken_);
      return true;
    }
    take(begin);
    if (first) return true;  // this single character is too wide for any line
    breakLine();
    if (space)
      taken_ = end;
    else
      room_ -= pen_.advance;
    return true;
  }

  Pen pen_;
  const std::u16string& text_;
  const int size_, width_, mostLines_;
  const std::int64_t overhang_;  // how far clinging marks may reach beyond the end of a line
  const std::u16string& clinging_;
  int taken_ = 0;               // how much of the text is in the output
  std::int64_t room_ = width_;  // what is left of the line
  bool hasWord_ = false;        // the line has a whole word
};

}  // namespace

/// Converts the maximum width of a line to pixels.
int UIFont::lineLimit(float maxWidth) { return saturate<int>(std::nearbyint(double(maxWidth) * get_size())); }

int UIFont::get_lineCount() {
  HOTFIX(get_lineCount);
  return mlineCount;
}

std::u16string UIFont::WrapText(const std::u16string& text, float maxWidth, int maxLineCount, bool encoding,
                                SymbolStyle symbolStyle, bool clip) {
  HOTFIX(WrapText, text, maxWidth, maxLineCount, encoding, symbolStyle, clip);
  if (mReplacement)
    return forward([&](UIFont& font) {
      auto wrapped = font.WrapText(text, maxWidth, maxLineCount, encoding, symbolStyle, clip);
      mlineCount = font.mlineCount;
      return wrapped;
    });
  const int limit = lineLimit(maxWidth);
  if (limit < 1) return text;
  Wrapping lines(*this, text, Pen::reads(encoding, symbolStyle), limit, maxLineCount, mPunctuationMark);
  const bool whole = lines.run();
  mlineCount = lines.lines;
  if (!whole && clip && !lines.out.empty() && lines.out.size() < text.size())
    endInEllipsis(lines.out, encoding, symbolStyle);
  if (!whole && encoding) closeTags(lines.out);
  return std::move(lines.out);
}

void UIFont::closeTags(std::u16string& text) {
  const LabelExtWidgets tags = make<List<Shared<LabelExtWidget>>>();
  MarkupScanner at(text, true);
  at.widgets = tags;
  at.points = make<List<Vector3>>();
  while (at.next()) continue;
  for (auto& tag : tags->items)
    if (tag->nLastIndex == LabelExtWidget::open) text += u"<->";
}

void UIFont::endInEllipsis(std::u16string& text, bool encoding, SymbolStyle symbolStyle) {
  const bool wide = CommonDefines::IsQuenbyVersion() || CommonDefines::IsDevVersion() || ExDefines::IsOurTestVersion();
  std::size_t last[3] = {text.npos, text.npos, text.npos};  // where the last pieces begin, the last one first
  bool picture = false;
  for (Pen pen(*this, text, Pen::reads(encoding, symbolStyle)); pen.next();) {
    if (pen.piece.kind == MarkupScanner::LineBreak) continue;
    const bool tag = pen.piece.kind == MarkupScanner::Tag;
    const bool ends = tag && !pen.advance && picture;  // a picture and its closing tag are one piece
    picture = tag && pen.advance;
    if (!ends) last[2] = last[1], last[1] = last[0], last[0] = std::size_t(pen.begin());
  }
  const std::size_t from = last[wide ? 2 : 0];
  if (from != text.npos) text.replace(from, text.npos, wide ? u"……" : u"...");
}

std::u16string UIFont::GetEndOfLineThatFits(const std::u16string& text, float maxWidth, bool encoding,
                                            SymbolStyle symbolStyle) {
  HOTFIX(GetEndOfLineThatFits, text, maxWidth, encoding, symbolStyle);
  if (mReplacement)
    return forward([&](UIFont& font) { return font.GetEndOfLineThatFits(text, maxWidth, encoding, symbolStyle); });
  const int limit = lineLimit(maxWidth);
  if (limit < 1) return text;
  std::vector<std::pair<int, std::int64_t>> pieces;
  const bool emoticons = Pen::reads(encoding, symbolStyle).emoticons;
  for (Pen pen(*this, text, {.emoticons = emoticons}); pen.next();)
    pieces.emplace_back(pen.begin(), pen.advance);
  std::size_t from = text.size();
  std::int64_t room = limit;
  for (auto piece = pieces.rbegin(); piece != pieces.rend() && room > 0; ++piece) {
    room -= piece->second;
    if (room >= 0) from = std::size_t(piece->first);
  }
  return text.substr(from);
}

Vector2 UIFont::measure(const std::u16string& text, int spacing, bool encoding, SymbolStyle symbolStyle) {
  if (mReplacement)
    return forward([&](UIFont& font) { return font.measure(text, spacing, encoding, symbolStyle); });
  const auto table = get_bmFont();
  if (text.empty() || !table || !table->get_isValid()) return {};
  std::int64_t widest = 0, width = 0, lines = 1;
  for (Pen pen(*this, text, Pen::reads(encoding, symbolStyle), spacing); pen.next();) {
    width += pen.advance;
    widest = std::max(widest, width);
    if (pen.piece.kind == MarkupScanner::LineBreak) width = 0, ++lines;
  }
  return {float(widest), float(lines) * (float(get_charSize()) + float(get_spacingY()))};
}

Vector2 UIFont::CalculatePixelSize(const std::u16string& text, bool encoding, SymbolStyle symbolStyle) {
  HOTFIX(CalculatePixelSize, text, encoding, symbolStyle);
  return measure(text, get_spacingX(), encoding, symbolStyle);
}
Vector2 UIFont::CalculatePixelSize(const std::u16string& text, int textSpace, bool encoding, SymbolStyle symbolStyle) {
  HOTFIX(CalculatePixelSize, text, textSpace, encoding, symbolStyle);
  return measure(text, textSpace, encoding, symbolStyle);
}
Vector2 UIFont::CalculatePrintedSize(const std::u16string& text, bool encoding, SymbolStyle symbolStyle) {
  HOTFIX(CalculatePrintedSize, text, encoding, symbolStyle);
  const Vector2 size = measure(text, get_spacingX(), encoding, symbolStyle);
  const float unit = float(std::max(get_charSize(), 1));
  return {size.x / unit, size.y / unit};
}

}  // namespace dance
