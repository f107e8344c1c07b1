// A screen of tools: web pages, the shop, the customer centre. Its script does the work; only the screenshot that players share
// is taken here.
#include "engine/drawing/picture_files.h"
#include "engine/drawing/window.h"
#include "engine/routine.h"
#include "engine/system_facts.h"
#include "foundation/bytes/file_io.h"
#include "luahost/script_class.h"

namespace dance {

ENUM(EOpenPlatformType, OpenPlatform_SinaWeibo, OpenPlatform_QQ, OpenPlatform_Weixin, OpenPlatform_Max);

namespace {

/// Writes the part of the rectangle that is on the screen, once the current frame has been drawn.
Shared<Routine> capture(std::string path, int x, int y, int width, int height) {
  co_await nextFrame();
  const auto screen = window::picture();
  const int left = std::max(x, 0), bottom = std::max(y, 0);
  const auto length = [](int from, std::int64_t end, int whole) {
    return int(std::clamp<std::int64_t>(end, 0, whole) - from);
  };
  width = length(left, std::int64_t(x) + width, screen->get_width());
  height = length(bottom, std::int64_t(y) + height, screen->get_height());
  if (width <= 0 || height <= 0) co_return;
  const auto part = make<Picture>(width, height, PictureFormat::RGB24);
  part->SetPixels(0, 0, width, height, screen->GetPixels(left, bottom, width, height));
  FileIO::get_Instance()->WriteToFile(path, encodePng(*part));
}

class ScreenPicture : public LuaBehaviour {
  CLASS(ScreenPicture, LuaBehaviour)
 public:
  /// Writes its part of the screen as a PNG file.
  Shared<Routine> getScreenTexture(std::string path) {
    HOTFIX(getScreenTexture, path);
    return capture(path, capx, capy, capwidth, capheight);
  }

 private:
  // In pixels.
  int capx = 0, capy = 0, capwidth = systemFacts.screenWidth, capheight = systemFacts.screenHeight;
};
MemberList ScreenPicture::members() {
  return {HIDDEN(getScreenTexture), HIDDEN_FIELD(capx), HIDDEN_FIELD(capy), HIDDEN_FIELD(capwidth),
          HIDDEN_FIELD(capheight)};
}

const ScriptClass tools{
    .name = "PlatformToolsUIEvent",
    .base = extends<ScreenPicture>(),
    .fields = {{"PlatformType", EOpenPlatformType::OpenPlatform_SinaWeibo},
               {"ShareId", 0},
               {"WebUrl", ""},
               {"WebUrlId", 0}},
    .handlers = {"OpenWebUrl", "OpenUrlWithoutUI", "CloseWebView", on("OpenRechargeUrl").takes(Arg::Any),
                 "OpenCustomCenter", hidden("OnRefresh"), hidden("QuitGame"),
                 on("CaptureScreen").takes(Arg::Text).passesNothing()}};

}  // namespace
}  // namespace dance
