/*
 * Draws a text from a mesh of letters that is kept between frames and laid out again only when the
 * text, the font, its version or a layout setting differs from what laid_ remembers. Colour isn't
 * part of that comparison, since it is passed at submission.
 */
#include "engine/ui/label.h"

#include "engine/drawing/camera.h"

namespace dance {

int Label::queue() const { return sharedMaterial ? sharedMaterial->queue() : plain().queue(); }

void Label::draw(const Camera& camera) {
  const Shared<Font> used = font ? font : Font::get_standard();
  if (!used || text.empty()) return;
  if (const Laid wanted{text, used, used->version(), fontSize, width, alignment}; wanted != laid_) {
    used->lay(text, {.pixels = fontSize, .width = width, .alignment = alignment}, *letters_);
    laid_ = wanted;
    // The version is read again because laying may change it; the older number would force another
    // layout at the next draw.
    laid_.version = used->version();
  }
  submit(camera, get_transform()->worldMatrix(), *letters_, sharedMaterial ? *sharedMaterial : plain(),
         {color, &used->sheet()});
}

MEMBERS(Label) { return {FIELD(text), FIELD(font), FIELD(fontSize), FIELD(color), FIELD(width), FIELD(alignment)}; }

}  // namespace dance
