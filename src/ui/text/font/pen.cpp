/*
 * Splits a text into pieces and works out how far each one moves the pen. The scanner finds the
 * piece, then next() fills in glyph, kerning and advance for it. The scanner's callback leaves the
 * matched emoticon in a member, which next() reads right afterwards. The last letter is remembered
 * for kerning until a line break, control character or emoticon resets it.
 */
#include "ui/text/font/pen.h"

#include <unicode/utf16.h>

namespace dance {

Pen::Pen(UIFont& font, const std::u16string& text, Reads reads, int spacing)
    : font_(font),
      text_(text),
      spacing_(spacing),
      size_(font.get_charSize()),
      piece(text, reads.markup, emoticons(reads.emoticons)) {}

MarkupScanner::Emoticons Pen::emoticons(bool read) {
  if (!read) return {};
  const auto table = font_.get_bmFont();
  if (!table || !table->symbolCount()) return {};
  // The callback keeps a pointer to this pen, so a copied pen would write its symbol into the
  // first one.
  return [this, table](int position) {
    symbol = table->MatchSymbol(text_, position, int(text_.size()));
    return symbol ? symbol->get_length() : 0;
  };
}

bool Pen::next() {
  glyph = nullptr;
  advance = kerning = 0;
  if (!piece.next()) return false;
  switch (piece.kind) {
    case MarkupScanner::Letter:
      readLetter();
      break;
    case MarkupScanner::LineBreak:
      startLine();
      break;
    case MarkupScanner::Style:
      break;
    case MarkupScanner::Tag:
      if (piece.width && piece.height) advance = std::int64_t(spacing_) + piece.width;
      break;
    case MarkupScanner::Emoticon:
      advance = std::int64_t(spacing_) + symbol->width;
      startLine();
      break;
  }
  return true;
}

void Pen::readLetter() {
  int after = begin();
  UChar32 read;
  U16_NEXT(text_.data(), after, int(text_.size()), read);
  // U16_NEXT has moved `after` by one or two units, so a surrogate pair gets length 2.
  piece.length = after - begin();
  character = read;
  if (character < ' ') return startLine();
  glyph = font_.GetGlyph(character, size_);
  if (!glyph) return;
  if (previous_) kerning = glyph->GetKerning(previous_);
  // With spacing 1, a glyph advance of 10 and kerning -2, the pen moves by 9.
  advance = std::int64_t(spacing_) + glyph->advance + kerning;
  previous_ = character;
}

}  // namespace dance
