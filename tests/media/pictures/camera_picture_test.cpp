/*
 * Plays a camera picture from a scene that a fake phone hands over as a PNG file. The fixture
 * writes the file and makes the camera class answer with its path; the tests then open a
 * CameraPicture, run engine frames and watch its bytes. Later the file and then the method itself
 * are taken away, to see how a playing picture stops and how opening one fails.
 */
#include "media/pictures/camera_picture.h"

#include <gtest/gtest.h>

#include "engine/drawing/picture_files.h"
#include "engine/engine.h"
#include "foundation/bytes/open_file.h"
#include "heard_log.h"
#include "platform/android/fake_host.h"
#include "temp_folder.h"

namespace dance {
namespace {

struct CameraPictures : testing::Test {
  void SetUp() override {
    const auto scene = make<Picture>(40, 20);
    // Red grows with x and green with y, so each pixel tells its place and a turned copy can be
    // told from an upright one.
    for (int x = 0; x < 40; ++x)
      for (int y = 0; y < 20; ++y) scene->SetPixel(x, y, {float(x) / 40, float(y) / 20, 0, 1});
    replaceFile(folder / "scene.png", encodePng(*scene));
    host.answer(camera, "getScene", folder / "scene.png");
  }
  static constexpr char camera[] = "com.brova.engine.Camera";
  const TempFolder folder;
  FakeHost host;
  HeardLog log;
};

TEST_F(CameraPictures, ChangeWhileTheyPlay) {
  // The scene is 40 by 20, and each side is cut to it separately: 30 fits, while 100 becomes 20.
  const auto seen = CameraPicture::open(30, 100, 25);
  EXPECT_EQ(seen->get_width(), 30);
  EXPECT_EQ(seen->get_height(), 20);
  const auto changes = [&] {
    const Bytes before = seen->bytes();
    for (int i = 0; i < 10; ++i) Engine::runFrame(0.1);
    return seen->bytes() != before;
  };
  EXPECT_FALSE(changes());
  seen->Play();
  EXPECT_TRUE(changes());
  seen->Pause();
  EXPECT_FALSE(changes());
  const auto upright = seen->shot(false), turned = seen->shot(true);
  EXPECT_EQ(upright->bytes(), seen->bytes());
  // A turned shot is rotated by half a turn: (x, y) comes from (29 - x, 19 - y), so (3, 15) comes
  // from (26, 4).
  EXPECT_EQ(turned->GetPixel(0, 0), upright->GetPixel(29, 19));
  EXPECT_EQ(turned->GetPixel(3, 15), upright->GetPixel(26, 4));
}

TEST_F(CameraPictures, StopWhenTheCameraGoes) {
  const auto seen = CameraPicture::open(30, 20, 25);
  seen->Play();
  host.answer(camera, "getScene", folder / "none.png");
  for (int i = 0; i < 3; ++i) Engine::runFrame(0.1);
  EXPECT_FALSE(seen->get_playing());
  // Three frames miss the file, but the first miss stops the playing, so one line is logged and
  // not three.
  EXPECT_EQ(std::ranges::count(log.lines, '\n'), 1) << log.lines;
  android_host::classes()[camera].erase("getScene");
  EXPECT_FALSE(CameraPicture::open(30, 20, 25));
  EXPECT_TRUE(log.has("this phone has no camera"));
}

}  // namespace
}  // namespace dance
