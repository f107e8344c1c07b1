// Sources of sound as scripts use them.
#include "engine/sound/audio_source.h"

#include <SDL.h>

#include <chrono>
#include <thread>

#include "engine/drawing/camera.h"
#include "engine/engine.h"
#include "engine/sound/audio_output.h"
#include "engine/sound/mixer.h"
#include "script.h"
#include "sound_files.h"

namespace dance {
namespace {

struct Sources : testing::Test {
  void SetUp() override {
    // Starts each test with a new Lua state, so no globals of an earlier one remain.
    vm::close();
    setGlobal("source", &SceneObject::create("source").add<AudioSource>());
    // 4000 samples at 1000 per second last 4 seconds; the short clip has 1000 at 2000 per second
    // and lasts half a second.
    setGlobal("long", make<AudioClip>(readWav(wavFile(1000, countedSamples(4000)))));
    setGlobal("short", make<AudioClip>(readWav(wavFile(2000, countedSamples(1000)))));
    // Rounds to whole milliseconds, so the texts can be compared exactly.
    lua("function where() return math.floor(source.time * 1000 + 0.5), source.isPlaying end");
  }
  void TearDown() override {
    Engine::runFrame(1);  // catches up with what a device has fetched ahead
    Engine::clear();
    vm::close();
  }
  // The frames run first and the script after them, so a row shows the state right after its
  // script, before any frame has passed. An eighth of a second is exact in binary and adds up
  // without error.
  static std::string after(int eighths, const std::string& script) {
    while (eighths--) Engine::runFrame(0.125);
    return lua(script + " return where()");
  }
};

TEST_F(Sources, PlayPauseAndGoOn) {
  // The rows build on each other. A change takes effect one frame late: after time = 2, three
  // eighths give 2250, not 2375. With pitch 2 set at 2500, the next three frames add 125 at the
  // old pitch and 2 * 250 at the new one, which makes 3125.
  const struct {
    int eighths;
    const char *script, *expected;
  } cases[] = {
      {0, "source:Play()", "0 false"},  // nothing to play
      {0, "source.clip = long source:Play()", "0 true"},
      {1, "", "0 true"},
      {4, "", "500 true"},
      {0, "source.time = 2", "2000 true"},
      {3, "", "2250 true"},
      {0, "source:Pause()", "2250 false"},
      {2, "source:Play()", "2250 true"},
      {3, "source.pitch = 2", "2500 true"},
      {3, "source.enabled = false", "3125 false"},  // a change is heard from the next frame on
      {8, "source.enabled = true", "3375 true"},
      {9, "", "4000 false"},  // the end
      {0, "source.pitch = 0 / 0 source.volume = 0 / 0 source:Play()", "0 true"},
      {3, "source.pitch = 1 source.volume = 1", "0 true"},
      {0, "source.time = 99", "4000 true"},
      {2, "source.time = -1", "0 false"},
      {0, "source.time = 0 / 0", "0 false"},
      {0, "source.loop = true source.clip = short source:Play() source.time = 0.25", "250 true"},
      {4, "", "125 true"},
      {0, "source.loop = false", "125 true"},
      {5, "", "500 false"},
      {0, "source:Play() source.clip = long", "0 false"},
      {1, "source:Play() source:Play()", "0 true"},
      {2, "source:Stop()", "0 false"},
      {0, "source:Play() source.clip = nil", "0 false"},
      {1, "", "0 false"},
  };
  for (auto& c : cases) EXPECT_EQ(after(c.eighths, c.script), c.expected) << c.eighths << " " << c.script;
  EXPECT_EQ(lua("return long.length, long.samples, short.frequency"), "4.0 4000 2000");
}

TEST_F(Sources, FadeAndAreHeardTogether) {
  EXPECT_EQ(lua("source:Fade(0, 1) return source.volume"), "1.0");
  after(4, "");
  // Half of the first fade has passed, so the second starts at 0.5. One eighth is half of its 0.25
  // seconds and leads to 0.75.
  EXPECT_EQ(lua("local v = source.volume source:Fade(1, 0.25) return v"), "0.5");
  after(1, "");
  EXPECT_EQ(lua("return source.volume"), "0.75");
  after(4, "source.volume = 0.5 source:PlayOnce(long) source:PlayOnce(short, 0.5) source:PlayOnce(nil)");
  std::array<MixedSample, 4410> heard;
  mixer.fill(heard, 0);
  // Output sample 4000 at 44100 per second falls on sample 90.7 of a clip with 1000 per second,
  // and on twice that in the short one. The source's volume of 0.5 applies to both, and the short
  // clip's own 0.5 makes its share 0.25.
  const float of1000 = 4000 / 44.1f;
  EXPECT_NEAR(heard[4000].left * 32768, of1000 * 0.5f + 2 * of1000 * 0.25f, 1);
  after(1, "source.volume = 1 source.clip = long source:Play() source.pan = 0 / 0");
  after(1, "");
  mixer.fill(heard, 0);
  EXPECT_GT(heard[4000].left, 0) << "a pan that is no number silences nothing";
}

TEST_F(Sources, AreHeardFromTheirPlace) {
  SceneObject::create("Camera").add<Camera>();
  SceneObject::find("/source")->get_transform()->set_position({4, 0, 0});
  std::array<MixedSample, 44100> heard;
  const auto loudness = [&](const std::string& blend) {
    // Starts the clip anew for each blend, so that all three are measured at the same place in it.
    after(1, "source:Stop() source.clip = long source.spatialBlend = " + blend + " source:Play()");
    after(1, "");
    mixer.fill(heard, 0);
    return glm::abs(glm::vec2(heard.back().left, heard.back().right)) * 32768.f;
  };
  const glm::vec2 everywhere = loudness("0"), there = loudness("1"), between = loudness("0.5");
  EXPECT_NEAR(everywhere.x, everywhere.y, 1);
  EXPECT_NEAR(there.x, 0, 2) << "it is to the right";
  EXPECT_NEAR(there.y, everywhere.y / 4, 2);
  // Half of the full loudness and half of a quarter of it: 0.5 + 0.125 = 0.625.
  EXPECT_NEAR(between.y, everywhere.y * 0.625f, 2);
}

// The driver "dummy" asks for sound from its own thread, as a real one does.
TEST_F(Sources, PlayOnTheDevicesThread) {
  SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
  AudioOutput output;
  output.look();
  ASSERT_TRUE(output.open());
  after(0, "source.clip = long source:Play()");
  const auto begin = std::chrono::steady_clock::now();
  std::string heard;
  for (int frame = 0; frame < 2000 && heard != "true"; ++frame) {
    AudioOutput::bufferLength = frame < 10 ? 512 : 1024;  // another length opens the device again
    output.look();
    Engine::runFrame(0.001);
    // Switches the volume between 0 and 1 in each frame, so that the source changes while the
    // device's thread is fetching sound.
    lua("source.volume = 1 - source.volume");
    heard = lua("return source.time > 0.2");
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_EQ(heard, "true");
  // A position of 0.2 seconds reached much sooner would mean that the time ran ahead of the sound.
  EXPECT_GT(std::chrono::steady_clock::now() - begin, std::chrono::milliseconds(150)) << "as long as it takes to hear it";
}

}  // namespace
}  // namespace dance
