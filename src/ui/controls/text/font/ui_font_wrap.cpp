// How wide texts are, and how they are broken into lines.
#include <cmath>

#include "foundation/switches/common_defines.h"
#include "ui/controls/text/font/pen.h"

namespace dance {

/// In pixels.
int UIFont::lineLimit(float maxWidth) { return saturate<int>(std::round(double(maxWidth) * get_size())); }

int UIFont::get_lineCount() {
  HOTFIX(get_lineCount);
  // A WrapText call with a width below one pixel returns early and leaves the earlier count here.
  return mlineCount;
}

std::u16string UIFont::WrapText(const std::u16string& text, float maxWidth, int maxLineCount, bool encoding,
                                SymbolStyle symbolStyle, bool clip) {
  HOTFIX(WrapText, text, maxWidth, maxLineCount, encoding, symbolStyle, clip);
  if (mReplacement)
    return forward([&](UIFont& font) {
      auto wrapped = font.WrapText(text, maxWidth, maxLineCount, encoding, symbolStyle, clip);
      // The other font did the counting, so its result is copied for get_lineCount of this one.
      mlineCount = font.mlineCount;
      return wrapped;
    });
  // The width is given in font sizes: 10 at size 24 makes 240 pixels.
  const int limit = lineLimit(maxWidth), size = int(text.size());
  if (limit < 1) return text;

  std::u16string out;
  out.reserve(text.size() + 16);
  // What lies between this and the pen has been measured but not copied, so a line break can still
  // be put before it.
  int taken = 0;              // of the text, by the output
  std::int64_t room = limit;  // on the line
  bool hasWord = false;       // a whole one stands on the line
  bool cut = false;
  mlineCount = 1;
  Pen pen(*this, text, Pen::reads(encoding, symbolStyle));
  const auto take = [&](int end) {
    if (end > taken) out.append(text, std::size_t(taken), std::size_t(end - taken)), taken = end;
  };
  const auto startLine = [&] {
    ++mlineCount;
    room = limit;
    hasWord = false;
    pen.startLine();
  };
  const auto breakLine = [&] {
    // The space at the end of a line becomes the break, so "ab " turns into "ab" and a break. A
    // lone space is kept.
    if (out.size() > 1 && out.back() == ' ')
      out.back() = '\n';
    else
      out += '\n';
    startLine();
  };
  // A maxLineCount of 0 or less means no limit.
  const auto isLast = [&] { return maxLineCount > 0 && mlineCount >= maxLineCount; };
  const auto stop = [&](bool leavesText) {
    // The line is filled up to the piece that didn't fit, even in the middle of a word.
    take(pen.begin());
    cut = leavesText;
  };

  while (true) {
    if (!pen.next()) {
      take(size);
      break;
    }
    const int begin = pen.begin();
    int end = pen.end();
    // Styles take no room. They are copied later, together with the text around them.
    if (pen.piece.kind == MarkupScanner::Style) continue;

    if (pen.piece.kind == MarkupScanner::LineBreak) {
      if (isLast()) {
        // A break at the very end of the text leaves nothing out, so it doesn't count as a cut.
        stop(end < size);
        break;
      }
      // The break is part of the text and is copied with it, so startLine() is called directly and
      // no second break is added.
      take(end);
      startLine();
      continue;
    }

    if (pen.piece.kind == MarkupScanner::Tag) {
      if (!pen.advance) {
        // The break after a picture that ended its line isn't needed when only the picture's end follows.
        const bool lone = end == size && begin == taken && out.ends_with('\n');
        if (lone && text.find(u"<LK:") == text.npos) out.pop_back(), --mlineCount;
        take(end);
      } else if (room >= pen.advance) {
        room -= pen.advance;
        take(end);
      } else if (isLast()) {
        stop(true);
        break;
      } else if (hasWord) {
        take(end);
        breakLine();
        room -= pen.advance;
      } else {
        // A picture too wide for the room left stays on this line if no word stands there. Its end
        // marker is taken along so that the break can't separate them.
        const std::u16string_view closer = u"<->";
        if (text.compare(std::size_t(end), closer.size(), closer) == 0) end += int(closer.size());
        take(end);
        pen.startLine(end);
        if (end < size) breakLine();
      }
      continue;
    }

    const bool letter = pen.piece.kind == MarkupScanner::Letter;
    const bool space = letter && pen.character == ' ';
    // The first space after a word completes it, and both are copied. This happens before the room
    // is tested, so a word followed by a space that doesn't fit still stays on its line.
    if (space && begin > taken && text[std::size_t(begin - 1)] != ' ') {
      take(end);
      hasWord = true;
    }
    // Characters without a glyph take no room. The test comes after the one for spaces, so a space
    // without a glyph still ends a word.
    if (letter && !pen.glyph) continue;
    const bool first = room == limit;
    room -= pen.advance;
    // These marks may stick out over the edge rather than begin a line. The room is then negative,
    // so the next ordinary letter breaks the line.
    if (room >= 0 || (letter && mPunctuationMark.find(char16_t(pen.character)) != mPunctuationMark.npos))
      continue;
    if (isLast()) {
      stop(true);
      break;
    }
    // With letters 10 wide, a space 5 wide and a limit of 30, "ab cd" has 5 left when "c" arrives.
    // "ab " has been copied; its space becomes the break, and the pen goes back to "c" to measure
    // the word again on the new line.
    if (hasWord) {  // the word goes to the next line
      while (taken < size && text[std::size_t(taken)] == ' ') ++taken;
      breakLine();
      pen.startLine(taken);
      continue;
    }
    take(begin);
    // A break here would only leave an empty line before it.
    if (first) continue;  // too wide for any line
    // Read before breakLine(), which also restarts the pen.
    const std::int64_t advance = pen.advance;
    breakLine();
    if (space)
      taken = end;
    else
      room -= advance;
  }

  if (cut && clip && !out.empty() && out.size() < text.size()) endInEllipsis(out, encoding, symbolStyle);
  return out;
}

void UIFont::endInEllipsis(std::u16string& text, bool encoding, SymbolStyle symbolStyle) {
  const bool wide =
      CommonDefines::IsQuenbyVersion() || CommonDefines::IsDevVersion() || ExDefines::IsOurTestVersion();
  std::size_t last[3] = {text.npos, text.npos, text.npos};  // where the last pieces begin, the last one first
  bool picture = false;
  for (Pen pen(*this, text, Pen::reads(encoding, symbolStyle)); pen.next();) {
    if (pen.piece.kind == MarkupScanner::LineBreak) continue;
    const bool tag = pen.piece.kind == MarkupScanner::Tag;
    const bool ends = tag && !pen.advance && picture;  // a picture and its end are one
    picture = tag && pen.advance;
    if (!ends) last[2] = last[1], last[1] = last[0], last[0] = std::size_t(pen.begin());
  }
  // For "abcd" the pieces begin at 3, 2 and 1, counted from the end. The short form gives
  // "abc...", the wide one cuts at 1 and gives "a……". With fewer than three pieces the wide form
  // leaves the text unchanged.
  const std::size_t from = last[wide ? 2 : 0];
  if (from != text.npos) text.replace(from, text.npos, wide ? u"……" : u"...");
}

std::u16string UIFont::GetEndOfLineThatFits(const std::u16string& text, float maxWidth, bool encoding,
                                            SymbolStyle symbolStyle) {
  HOTFIX(GetEndOfLineThatFits, text, maxWidth, encoding, symbolStyle);
  if (mReplacement)
    return forward(
        [&](UIFont& font) { return font.GetEndOfLineThatFits(text, maxWidth, encoding, symbolStyle); });
  const int limit = lineLimit(maxWidth);
  if (limit < 1) return text;
  std::vector<std::pair<int, std::int64_t>> pieces;
  const bool emoticons = Pen::reads(encoding, symbolStyle).emoticons;
  for (Pen pen(*this, text, {.emoticons = emoticons}); pen.next();)
    pieces.emplace_back(pen.begin(), pen.advance);
  std::size_t from = text.size();
  std::int64_t room = limit;
  // With three pieces 10 wide and a limit of 25, the last two fit and the third brings the room to
  // -5, so the text from the second piece on is returned. A piece that fills the room exactly is
  // kept.
  for (auto piece = pieces.rbegin(); piece != pieces.rend() && room > 0; ++piece) {
    room -= piece->second;
    if (room >= 0) from = std::size_t(piece->first);
  }
  return text.substr(from);
}

Vector2 UIFont::measure(const std::u16string& text, int spacing, bool encoding, SymbolStyle symbolStyle) {
  const auto table = get_bmFont();
  // Empty text has no height either, though the line count below starts at 1.
  if (text.empty() || !table || !table->get_isValid()) return {};
  std::int64_t widest = 0, width = 0, lines = 1;
  for (Pen pen(*this, text, Pen::reads(encoding, symbolStyle), spacing); pen.next();) {
    width += pen.advance;
    widest = std::max(widest, width);
    if (pen.piece.kind == MarkupScanner::LineBreak) width = 0, ++lines;
  }
  // Each break adds a line, even at the end of the text. With a size of 24 and a spacing of 2, two
  // lines are 52 high.
  return {float(widest), float(lines) * (float(get_charSize()) + float(get_spacingY()))};
}

Vector2 UIFont::CalculatePixelSize(const std::u16string& text, bool encoding, SymbolStyle symbolStyle) {
  HOTFIX(CalculatePixelSize, text, encoding, symbolStyle);
  return measure(text, get_spacingX(), encoding, symbolStyle);
}
Vector2 UIFont::CalculatePixelSize(const std::u16string& text, int textSpace, bool encoding,
                                   SymbolStyle symbolStyle) {
  HOTFIX(CalculatePixelSize, text, textSpace, encoding, symbolStyle);
  return measure(text, textSpace, encoding, symbolStyle);
}
Vector2 UIFont::CalculatePrintedSize(const std::u16string& text, bool encoding, SymbolStyle symbolStyle) {
  HOTFIX(CalculatePrintedSize, text, encoding, symbolStyle);
  const Vector2 size = measure(text, get_spacingX(), encoding, symbolStyle);
  // At least 1, so that a font size of 0 doesn't divide by zero. At size 24, 48 by 24 pixels
  // become 2 by 1.
  const float unit = float(std::max(get_charSize(), 1));
  return {size.x / unit, size.y / unit};
}

}  // namespace dance
