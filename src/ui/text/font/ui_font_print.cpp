// Turns texts into rectangles of the font's texture. While a text is being printed, positions are in glyph pixels with y
// pointing down. In the lists they are in multiples of the character size, with y pointing up.
#include <cmath>

#include "foundation/log/client_log.h"
#include "ui/text/font/pen.h"
#include "ui/text/tags/ui_label_ext.h"

namespace dance {
namespace {

Color operator*(const Color& a, const Color& b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }

struct Area {
  double left, top, width, height;
};
Area areaOf(const Rect& r) { return {r.x, r.y, r.width, r.height}; }

/// Adds the letters and pictures of one text to the lists.
class Printer {
 public:
  // The printer keeps references into the three lists, so they must outlive it. The character size
  // and the texture's width and height are raised to at least 1 because they are divisors.
  Printer(UIFont& font, List<Vector3>& points, List<Vector2>& places, List<Color>& colors)
      : points_(points.items),
        places_(places.items),
        colors_(colors.items),
        dynamic_(font.isDynFont()),
        gradient_(font.gradient),
        gradientTop_(font.gradientTop),
        gradientBottom_(font.gradientBottom),
        scale_(1 / double(std::max(font.get_charSize(), 1))),
        sheet_(font.get_uvRect()),
        sheetWidth_(std::max(font.get_texWidth(), 1)),
        sheetHeight_(std::max(font.get_texHeight(), 1)) {}

  // Works out both ends of the gradient once per colour change, so that letters can use them
  // directly. The plain colour is kept too, for packed letters and for pictures, which get no
  // gradient.
  void setColor(const Color& color) {
    color_ = color;
    top_ = gradient_ ? gradientTop_ * color : color;
    bottom_ = gradient_ ? gradientBottom_ * color : color;
  }
  const Color& color() const { return color_; }

  void letter(const Area& at, const Area& texels, const BMGlyph& glyph) {
    add(at, texels, glyph.flipped);
    if (glyph.channel == 0 || glyph.channel == 15) return paint(top_, bottom_);
    // A packed texture has other characters in its other channels. The colour tells the shader which channel to show.
    Color mark = Color(0.49f, 0.49f, 0.49f, 0.49f) * color_;
    // The bonus is added after the text's colour is multiplied in. White text on channel 4 gets
    // red 0.49 + 0.51 = 1 and 0.49 elsewhere. Black text gets 0.51 against 0, so the marked part
    // stays above one half and the others below it.
    for (auto& [channel, part] : {std::pair(1, &mark.b), {2, &mark.g}, {4, &mark.r}, {8, &mark.a}})
      if (glyph.channel == channel) *part += 0.51f;
    paint(mark, mark);
  }
  void picture(const Area& at, const Area& texels, const Color& color) {
    add(at, texels, false);
    paint(color, color);
  }
  /// Leaves room for a picture that scripts add later: draws a texel from the sheet's last column, which shows nothing.
  void gap(const Area& at, int row, const Color& color) {
    picture(at, {double(sheetWidth_ - 1), double(row), 1, 1}, color);
  }
  int lastRow() const { return sheetHeight_ - 1; }

 private:
  /// The corners go clockwise from the top right.
  void add(const Area& at, const Area& texels, bool flipped) {
    // With a character size of 20, an area at left 10, top 5, 20 wide and 10 high becomes left
    // 0.5, right 1.5, top -0.25, bottom -0.75.
    const float left = float(at.left * scale_), right = float((at.left + at.width) * scale_),
                top = float(-at.top * scale_), bottom = float(-(at.top + at.height) * scale_);
    points_.insert(points_.end(), {{right, top}, {right, bottom}, {left, bottom}, {left, top}});
    // These are the sizes of one texel in texture coordinates. Texels are counted from the top of
    // the sheet but coordinates from its bottom, hence the subtraction below: in a full sheet 256
    // high, texel rows 0 to 64 run from 1 down to 0.75.
    const double u = sheet_.width / double(sheetWidth_), v = sheet_.height / double(sheetHeight_);
    const float l = float(sheet_.x + u * texels.left), r = float(sheet_.x + u * (texels.left + texels.width)),
                t = float(sheet_.y + sheet_.height - v * texels.top),
                b = float(sheet_.y + sheet_.height - v * (texels.top + texels.height));
    // A dynamic font's characters are upside down in the texture.
    if (!dynamic_)
      places_.insert(places_.end(), {{r, t}, {r, b}, {l, b}, {l, t}});
    else if (flipped)
      places_.insert(places_.end(), {{r, b}, {l, b}, {l, t}, {r, t}});
    else
      places_.insert(places_.end(), {{r, b}, {r, t}, {l, t}, {l, b}});
  }
  void paint(const Color& top, const Color& bottom) {
    // Follows the corner order of add(): top right, bottom right, bottom left, top left. Each
    // add() needs exactly one paint(), or the colours no longer match the points.
    colors_.insert(colors_.end(), {top, bottom, bottom, top});
  }

  std::vector<Vector3>& points_;
  std::vector<Vector2>& places_;
  std::vector<Color>& colors_;
  const bool dynamic_, gradient_;
  const Color gradientTop_, gradientBottom_;
  const double scale_;
  const Rect sheet_;
  const int sheetWidth_, sheetHeight_;
  Color color_, top_, bottom_;
};

}  // namespace

// Appends to the three lists without clearing them, so they must exist and may already hold other
// texts. The widgets may be null. During the loop x and y are where the current piece begins, and
// each finished line is moved into place by Align.
void UIFont::Print(const std::u16string& text, Color color, Points verts, TexturePoints uvs, Colors cols,
                   LabelExtWidgets widgets, bool encoding, SymbolStyle symbolStyle, Alignment alignment,
                   int lineWidth) {
  HOTFIX(Print, text, color, verts, uvs, cols, widgets, encoding, symbolStyle, alignment, lineWidth);
  if (mReplacement)
    return forward([&](UIFont& font) {
      font.Print(text, color, verts, uvs, cols, widgets, encoding, symbolStyle, alignment, lineWidth);
    });
  if (!mFont || !mFont->get_isValid())
    return ClientLog::Instance->LogError("Attempting to print using an invalid font!");
  if (text.empty()) return;

  Printer printer(*this, *verts, *uvs, *cols);
  // The pen gets this same list below. When a style piece reports a new colour, the list's last
  // entry is the one to print with.
  mColors->items = {color};
  printer.setColor(color);
  Pen pen(*this, text, Pen::reads(encoding, symbolStyle));
  pen.piece.colors = mColors;
  pen.piece.widgets = widgets;
  pen.piece.points = verts;

  const int size = get_charSize();
  const std::int64_t lineHeight = std::int64_t(size) + get_spacingY();
  const bool leavesGaps = useExtEmotionAtlas();
  const auto dash = GetGlyph('_', size);
  std::int64_t x = 0, y = 0;
  int line = verts->get_Count();       // the first vertex of the line
  std::optional<double> underlinedTo;  // how far the line is underlined by now
  // Centres a picture on the height of the characters. With size 20 and a picture 30 high it
  // starts 5 pixels above the line and ends 5 below.
  const auto centered = [&](int width, int height) {
    return Area{double(x), double(y) - (double(height) - size) / 2, double(width), double(height)};
  };
  // Continues from where the last underline ended, which closes the gaps between letters. If one
  // letter ends at 10 and the next covers 16 to 26, the second stroke runs from 10 to 26, so a
  // space between them is underlined as well.
  const auto underline = [&](const Area& of) {
    const double from = underlinedTo.value_or(of.left), to = of.left + of.width;
    if (!pen.piece.underline || !dash || to <= from) return;
    const auto [texels, shape] = dash->drawn();
    // Only a column one texel wide from the middle of the dash is stretched, so that its ends
    // aren't smeared along the line.
    const Area middle{std::floor(texels.x + texels.width / 2), texels.y, 1, texels.height};
    printer.letter({from, double(y) + shape.y, to - from, shape.height}, middle, *dash);
    underlinedTo = to;
  };
  const auto endLine = [&] { Align(verts, line, alignment, saturate<int>(double(x)), lineWidth); };

  for (; pen.next(); x += pen.advance) {
    const Color tint = symbolStyle == SymbolStyle::Colored ? printer.color() : Color(1, 1, 1);
    switch (pen.piece.kind) {
      case MarkupScanner::LineBreak:
        // The line must be aligned before its first vertex and its width are replaced by those of
        // the next one.
        endLine();
        line = verts->get_Count();
        x = 0;
        y += lineHeight;
        // Otherwise the new line's letters would lie before the old end point and get no underline
        // until they passed it.
        underlinedTo.reset();
        break;
      case MarkupScanner::Style:
        if (pen.piece.colorChanged && !mColors->items.empty()) printer.setColor(mColors->items.back());
        // Forgetting the end point keeps a later underlined part from being joined to this one
        // across the plain text between them.
        if (!pen.piece.underline) underlinedTo.reset();
        break;
      case MarkupScanner::Tag:
        if (pen.advance) printer.gap(centered(pen.piece.width, pen.piece.height), printer.lastRow(), tint);
        break;
      case MarkupScanner::Emoticon: {
        const auto symbol = pen.symbol;
        const Area at = centered(symbol->width, symbol->height);
        // Taken before the picture is added, so the widget gets the indices of its four vertices,
        // both ends included: 8 to 11 when the list held 8.
        const int first = verts->get_Count();
        if (leavesGaps)
          printer.gap(at, 1, tint);
        else
          printer.picture(at, {double(symbol->x), double(symbol->y), double(symbol->width), double(symbol->height)}, tint);
        if (widgets) {
          // This asks the scripts, and they may use the font for other texts meanwhile.
          const auto moving = forward([&](UIFont&) { return UILabelExt::SymbolToEmotionData(symbol->sequence); });
          widgets->Add(make<LabelExtWidget>(ELabelExtWidgetType::AnimTex, symbol->sequence, moving, first,
                                            verts->get_Count() - 1));
        }
        underline(at);
        break;
      }
      case MarkupScanner::Letter: {
        if (!pen.glyph || pen.character == ' ') break;
        const BMGlyph& glyph = *pen.glyph;
        const auto [texels, shape] = glyph.drawn();
        Area at{double(x) + pen.kerning + shape.x, double(y) + shape.y, shape.width, shape.height};
        // A flipped glyph lies on its side in the texture, so its width and height trade places
        // here, and add() turns the texture's corners to match.
        if (glyph.flipped) std::swap(at.width, at.height);
        printer.letter(at, areaOf(texels), glyph);
        underline(at);
        break;
      }
    }
  }
  // The last line has no line break after it that would align it.
  endLine();
}

// Moves every vertex from the offset to the end of the list, so it has to run before the next line
// is added. With a line width of 200, x at 150 and size 20, right alignment moves the line by 50 /
// 20 = 2.5, and centring by 25 / 20 = 1.25. A line that is too wide stays where it is.
void UIFont::Align(Points verts, int indexOffset, Alignment alignment, int x, int lineWidth) {
  HOTFIX(Align, verts, indexOffset, alignment, x, lineWidth);
  const int size = get_charSize();
  if (alignment == Alignment::Left || size < 1) return;
  const double free = double(lineWidth) - x, shift = std::nearbyint(alignment == Alignment::Right ? free : free / 2);
  if (shift <= 0) return;
  auto& points = verts->items;
  for (std::size_t i = std::size_t(std::max(indexOffset, 0)); i < points.size(); ++i)
    points[i].x += float(shift / size);
}

}  // namespace dance
