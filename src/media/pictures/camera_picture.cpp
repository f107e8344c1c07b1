/*
 * Polls the Android camera for pictures and copies each one into a texture. Opening takes a first
 * picture at once, so that a missing camera shows up there as an exception. After that, step,
 * which is registered with the engine, takes another for each playing camera that is due.
 */
#include "media/pictures/camera_picture.h"

#include <algorithm>

#include "engine/engine.h"
#include "platform/android_host.h"

namespace dance {

namespace {
Any askCamera(const char* method, const AnyList& arguments = {}) {
  return android_host::call(android_host::cameraName, method, arguments);
}
std::vector<CameraPicture*> cameras;
}  // namespace

Shared<CameraPicture> CameraPicture::open(int width, int height, int rate) {
  const auto camera = make<CameraPicture>(width, height, rate);
  try {
    camera->look();
    camera->device_ = askCamera("getName").toText();
    return camera;
  } catch (const std::exception& failure) {
    engine_log::exception(failure, "camera");
    return nullptr;
  }
}

CameraPicture::CameraPicture(int width, int height, int rate) : wantedWidth_(width), wantedHeight_(height), rate_(rate) {
  cameras.push_back(this);
}
CameraPicture::~CameraPicture() { std::erase(cameras, this); }

void CameraPicture::look() {
  // The next time is set before the camera is asked, so the interval runs from the start of this
  // look. A rate of 25 gives 0.04 s; 0 or less counts as 1 a second.
  next_ = gameClock.realTime + 1. / std::max(rate_, 1);
  const Any seen = askCamera("look", {wantedWidth_, wantedHeight_});
  const Picture& picture = present(seen.object<Picture>());
  Resize(picture.get_width(), picture.get_height(), PictureFormat::RGB24, picture.bytes());
  Apply();
  turn_ = askCamera("getTurn").as<int>();
  mirrored_ = askCamera("getMirrored").as<bool>();
}

void CameraPicture::step() {
  for (CameraPicture* camera : cameras)
    if (camera->playing_ && gameClock.realTime >= camera->next_) try {
        camera->look();
      } catch (const std::exception& failure) {
        engine_log::exception(failure, "camera");
        // Without the pause a broken camera would fail and log again in every period. Play makes
        // it try again.
        camera->Pause();
      }
}

Shared<Picture> CameraPicture::shot(bool turned) const {
  Bytes pixels = bytes();
  if (turned) {
    std::ranges::reverse(pixels);
    // A pixel has 4 bytes. The first reverse turns 1234 5678 into 8765 4321, and this one restores
    // the order inside each pixel: 5678 1234.
    for (auto p = pixels.begin(); p != pixels.end(); p += 4) std::reverse(p, p + 4);
  }
  const auto picture = make<Picture>();
  picture->Resize(get_width(), get_height(), PictureFormat::RGB24, std::move(pixels));
  picture->Apply();
  return picture;
}

MEMBERS(CameraPicture) {
  return {METHOD(Play), METHOD(Pause), READONLY(playing), READONLY(device), READONLY(turn), READONLY(mirrored), METHOD(shot)};
}

static const bool stepped = (Engine::at(Engine::HostNews, &CameraPicture::step), true);

}  // namespace dance
