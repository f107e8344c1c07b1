/*
 * Reads pixels from the screen into one shared picture, so a caller that wants to keep a capture
 * has to copy it before the next.
 */
#include "media/pictures/screen_capture.h"

#include "engine/system_facts.h"

namespace dance {

Picture* ScreenCapture::Capture() {
  HOTFIX_STATIC(Capture);
  return Capture({0, 0, float(systemFacts.screenWidth), float(systemFacts.screenHeight)}, 0, 0);
}

Picture* ScreenCapture::Capture(Rect source, int destX, int destY) {
  HOTFIX_STATIC(Capture, source, destX, destY);
  const int width = saturate<int>(std::nearbyint(source.width)), height = saturate<int>(std::nearbyint(source.height));
  // The offset adds to the size: 100 wide at destX 20 needs 120. The sum is made in double and
  // saturated, so that it cannot overflow an int.
  const int across = saturate<int>(double(width) + destX), up = saturate<int>(double(height) + destY);
  if (!tex) tex = make<Picture>(across, up, PictureFormat::RGB24);
  if (tex->get_width() != across || tex->get_height() != up) tex->Resize(across, up);
  const Handle<RenderTarget> before = RenderTarget::get_active();
  // Null selects the screen; the former target is restored after the read.
  RenderTarget::set_active(nullptr);
  tex->ReadTarget(saturate<int>(source.x), saturate<int>(source.y), width, height, destX, destY);
  RenderTarget::set_active(before);
  tex->Apply(true);
  return tex;
}

MEMBERS(ScreenCapture) { return {OVERLOAD(Capture), OVERLOAD(Capture, Rect, int, int), HIDDEN_FIELD(tex), HOST_CONSTRUCTOR}; }

}  // namespace dance
