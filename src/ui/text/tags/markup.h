// The markup of label texts: "[ff8000]" and "[-]" change the colour and bring the one before back, "[u]" and "[/u]" underline,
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
  /// The length of a colour or underline mark at the position, 0 without one. Where `colors` is given, its last is the colour
  /// that holds; `ignoreColor` tells that it may have changed.
  static int ParseSymbol(const std::u16string& text, int index, Colors colors, Ref<bool> underline, Ref<bool> ignoreColor);
  /// The length of a tag at the position, 0 without one, and the size of its picture. Where both lists are given, a record of
  /// what the tag opens is added, and a closer closes the nearest open one.
  static int ParseXml(const std::u16string& text, int index, LabelExtWidgets widgets, Points verts,
                      Out<int> xmlWidth, Out<int> xmlHeight);
  /// The text without its markup, and with line breaks where it says "\n".
  static std::optional<std::u16string> StripSymbols(std::optional<std::u16string> text);

  /// Six hexadecimal digits: "FF8000".
  static bool IsColor(const std::u16string& text, int offset);
  static Color ParseColor(const std::u16string& text, int offset);
  static std::string EncodeColor(Color color);
};

/// Line breaks where a text says "\n" in two letters.
std::u16string withLineBreaks(std::u16string_view text);

/// Walks over a text piece by piece.
class MarkupScanner {
 public:
  enum Kind : std::uint8_t {
    Letter,
    LineBreak,
    Style,  // colour or underline
    Tag,  // opens or closes what stands inside the text; `width` and `height` are those of a picture, else 0
    Emoticon,  // a symbol that stands for a picture
  };
  /// The length of the emoticon symbol at a position, 0 without one.
  using Emoticons = std::function<int(int position)>;

  /// The text must outlive the scanner. Without `encoding` markup is plain letters.
  explicit MarkupScanner(const std::u16string& text, bool encoding, Emoticons emoticons = {})
      : text_(text), encoding_(encoding), emoticons_(std::move(emoticons)) {}

  /// To the next piece; false at the end.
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
  /// The next piece is the one at that position.
  void goTo(int there) { position = there, length = 0; }

  Kind kind = Letter;
  int position = 0, length = 0;
  int width = 0, height = 0;

  // What the marks so far have come to.
  bool underline = false;
  bool colorChanged = false;  // by the last Style
  Colors colors;              // the last one holds; only kept where there is a list

  // For printing: where the records of the tags go.
  LabelExtWidgets widgets;
  Points points;

 private:
  bool readMark(char16_t unit);

  const std::u16string& text_;
  const bool encoding_;
  const Emoticons emoticons_;
  std::optional<int> lastEnd_;  // of a tag, or -1
};

}  // namespace dance
