// Walks over a text as a font writes it, and says how far each piece moves the pen. Wrapping, measuring and printing all use
// it, so they agree on every width:
//
//   int width = 0;
//   for (Pen pen(font, text, {.markup = true}); pen.next();) width += pen.advance;
#pragma once
#include "ui/text/font/ui_font.h"
#include "ui/text/tags/markup.h"

namespace dance {

class Pen {
  UIFont& font_;
  const std::u16string& text_;
  const int spacing_, size_;
  int previous_ = 0;

 public:
  struct Reads {
    bool markup = false, emoticons = false;
  };
  /// Emoticons are only recognised in a text with markup.
  static Reads reads(bool encoding, UIFont::SymbolStyle symbols) {
    return {encoding, encoding && symbols != UIFont::SymbolStyle::None};
  }
  /// The font and the text must outlive the pen. `spacing` is added after each piece.
  Pen(UIFont& font, const std::u16string& text, Reads reads, int spacing);
  Pen(UIFont& font, const std::u16string& text, Reads reads) : Pen(font, text, reads, font.get_spacingX()) {}
  Pen(const Pen&) = delete;

  /// Goes on to the next piece; false at the end.
  bool next();
  /// Starts a new line with the next piece, or with the one at the given position.
  void startLine() { previous_ = 0; }
  void startLine(int at) { previous_ = 0, piece.goTo(at); }

  int begin() const { return piece.position; }
  int end() const { return piece.position + piece.length; }

  MarkupScanner piece;
  std::int64_t advance = 0;  // how far the piece moves the pen, with its kerning
  int character = 0;         // the code point of a letter, which may take two units of the text
  int kerning = 0;
  Shared<BMGlyph> glyph;    // null when the character shows nothing and has no width
  Shared<BMSymbol> symbol;  // the emoticon, when the piece is one

 private:
  MarkupScanner::Emoticons emoticons(bool read);
  void readLetter();
};

}  // namespace dance
