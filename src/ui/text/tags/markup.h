// The markup of label texts: "[ff8000]" sets the colour and "[-]" brings the previous one back, "[u]" and "[/u]" underline,
// "<Sp:32:32:Faces:smile:><->" is a picture, "<LK:shop>here<->" a link (see tag_params.h). Wrapping, measuring, printing,
// stripping and cutting all walk over the text with this scanner:
//
//   for (MarkupScanner at(text, encoding); at.next();)
//     if (at.kind == MarkupScanner::Letter) width += advanceOf(text[at.position]);
//     else if (at.kind == MarkupScanner::Tag) width += at.width;
#pragma once
#include <functional>

#include "ui/text/tags/label_ext_widget.h"
#include "widgets/widget.h"

namespace dance {

struct Markup {
  CLASS(Markup, void)
 public:
  /// The length of the colour or underline mark at the position, 0 when there is none. If `colors` is given, its last entry is
  /// the current colour; `ignoreColor` tells whether that may have changed.
  static int ParseSymbol(const std::u16string& text, int index, Colors colors, Ref<bool> underline, Ref<bool> ignoreColor);
  /// The length of the tag at the position, 0 when there is none, and the size of its picture. If both lists are given, an
  /// opening tag adds a record to `widgets`, and a closing tag closes the nearest open one.
  static int ParseXml(const std::u16string& text, int index, LabelExtWidgets widgets, Points verts,
                      Out<int> xmlWidth, Out<int> xmlHeight);
  /// The text without its markup, and with line breaks where it says "\n".
  static std::optional<std::u16string> StripSymbols(std::optional<std::u16string> text);

  /// Whether there are six hexadecimal digits at the position, such as "FF8000".
  static bool IsColor(const std::u16string& text, int offset);
  static Color ParseColor(const std::u16string& text, int offset);
  static std::string EncodeColor(Color color);
};

/// Turns each "\n" that is written out, as a backslash and an n, into a line break.
std::u16string withLineBreaks(std::u16string_view text);

/// Walks over a text piece by piece.
class MarkupScanner {
 public:
  enum Kind : std::uint8_t {
    Letter,
    LineBreak,
    Style,  // colour or underline
    Tag,  // opens or closes a picture or link; `width` and `height` are the picture's, else 0
    Emoticon,  // a symbol that stands for a picture
  };
  /// The length of the emoticon symbol at a position, 0 when there is none.
  using Emoticons = std::function<int(int position)>;

  /// The text must outlive the scanner. Without `encoding` markup is plain letters.
  explicit MarkupScanner(const std::u16string& text, bool encoding, Emoticons emoticons = {})
      : text_(text), encoding_(encoding), emoticons_(std::move(emoticons)) {}

  /// Goes on to the next piece; false at the end.
  bool next() {
    position += length;
    width = height = 0;
    if (position >= int(text_.size())) return length = 0, false;
    const char16_t unit = text_[position];
    length = 1;
    if (unit == '\n') return kind = LineBreak, true;
    if (encoding_ && (unit == '[' || unit == '<') && readMark(unit)) return true;
    if (emoticons_ && unit >= ' ')
      if (const int symbol = emoticons_(position); symbol > 0) return kind = Emoticon, length = symbol, true;
    return kind = Letter, true;
  }
  /// Makes next() go on with the piece at that position.
  void goTo(int there) { position = there, length = 0; }

  Kind kind = Letter;
  int position = 0, length = 0;
  int width = 0, height = 0;

  // The result of the marks so far.
  bool underline = false;
  bool colorChanged = false;  // whether the last Style piece changed the colour
  Colors colors;              // stack of colours, current one last; null if the caller doesn't need colours

  // For printing: where the records of the tags go.
  LabelExtWidgets widgets;
  Points points;

 private:
  bool readMark(char16_t unit);

  const std::u16string& text_;
  const bool encoding_;
  const Emoticons emoticons_;
  std::optional<int> lastEnd_;  // where the last ">" of the text is, or -1
};

}  // namespace dance
