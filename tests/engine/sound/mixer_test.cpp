// What is heard, and how far the sounds have got.
#include "engine/sound/mixer.h"

#include <gtest/gtest.h>

#include <random>

#include "sound_files.h"

namespace dance {
namespace {

// Sample n of such a sound is n on the left and -n on the right, so what is heard tells where the
// voice is.
std::shared_ptr<Voice> voiceOf(int samples, double from = 0, int rate = Mixer::rate) {
  return std::make_shared<Voice>(readWav(wavFile(rate, countedSamples(samples))), from);
}

TEST(Mixer, SoundsAddUp) {
  Mixer mixer;
  std::vector<MixedSample> heard(100);
  const auto hear = [&] {
    mixer.fill(heard, 0);
    std::string all;
    for (const int i : {0, 1, 50, 99}) all += std::to_string(std::lround(heard[std::size_t(i)].left * 32768)) + " ";
    return all;
  };
  // The gain rises over these 100 frames: 900 * 0.01 = 9, 901 * 0.02 = 18, 950 * 0.51 = 484 and
  // 999 * 1 = 999.
  const auto one = voiceOf(10'000, 900);
  mixer.add(one);
  EXPECT_EQ(hear(), "9 18 484 999 ") << "in the middle it begins softly";
  EXPECT_EQ(hear(), "1000 1001 1050 1099 ");
  EXPECT_EQ(std::lround(heard[50].right * 32768), -1050);
  one->pitch = 2;
  // The first voice now gives 1100, 1102, 1200 and 1298. The loop of 60 samples adds 0, 1, 50 and
  // 99 - 60 = 39, at full strength at once since it begins at sample 0.
  auto other = voiceOf(60);
  other->loop = true;
  mixer.add(other);
  EXPECT_EQ(hear(), "1100 1103 1250 1337 ");
  other = nullptr;
  EXPECT_EQ(hear(), "1340 1342 1415 1498 ") << "it goes softly";
  one->volume = 0;  // it fades out
  EXPECT_EQ(hear(), "1485 1472 784 0 ");
  EXPECT_EQ(hear(), "0 0 0 0 ");
  EXPECT_EQ(one.use_count(), 2);
  // Silence does not end a voice. It still moves on, and 10 fills of 100 frames at 10 samples each
  // take it past its end at 10,000, where the mixer lets go of it.
  one->pitch = 10;
  for (int i = 0; i < 10; ++i) hear();
  EXPECT_EQ(one.use_count(), 1) << "it is over";

  // Added up they would reach 2 * 20,199 / 32,768, about 1.23.
  const std::shared_ptr<Voice> loud[] = {voiceOf(32'000, 20'000), voiceOf(32'000, 20'000)};
  for (auto& voice : loud) mixer.add(voice);
  hear(), hear();
  EXPECT_GT(heard[99].left, 0.95f);
  EXPECT_LT(heard[99].left, 1) << "what is louder would be cut off";
}

// The device asks for sound up to 20 ms late each time, and its clock is a little faster than the system's.
TEST(SoundClock, IsSmoothForADay) {
  SoundClock clock;
  std::minstd_rand chance;
  constexpr double buffer = 2048. / 44100, speed = 1.0002;
  double last = -1, least = 1, most = -1;
  // Over a day the two clocks drift 86,400 * 0.0002, about 17 seconds, apart, so a fixed offset
  // between them would not do.
  for (double heard = 0; heard < 24 * 3600; heard += buffer) {
    const double asked = heard / speed + std::uniform_real_distribution(0., 0.02)(chance);
    clock.request(asked, heard);
    const double frame = asked + 0.001, at = clock.at(frame);
    ASSERT_GE(clock.at(heard / speed + 0.02), last) << heard;
    last = clock.at(heard / speed + 0.02);
    if (heard < 60) continue;
    least = std::min(least, at - frame * speed);
    most = std::max(most, at - frame * speed);
  }
  EXPECT_LT(most - least, 0.002);
  EXPECT_LT(std::abs(most), 0.005);
}

TEST(SoundClock, IsRightASecondAfterADropout) {
  SoundClock clock;
  constexpr double buffer = 1024. / 44100, dropout = 0.05;
  double heard = 0;
  for (; heard < 60; heard += buffer) clock.request(heard, heard);
  // From here each request comes 50 ms late for the same sound, and the clock has about 43
  // requests to take up the whole shift.
  for (; heard < 61; heard += buffer) clock.request(heard + dropout, heard);
  EXPECT_NEAR(clock.at(heard + dropout), heard, 0.001);
}

// The first output disappears after 2 seconds, and after 4 there is another one.
TEST(Mixer, MusicGoesOnWithoutADevice) {
  constexpr double frame = 1 / 60., buffer = 1024. / Mixer::rate, begin = 1e6;
  Mixer mixer;
  std::array<MixedSample, 1024> heard;
  const auto song = voiceOf(48'000 * 7, 0, 48'000);
  mixer.add(song);
  double next = 0, last = 0;
  for (double now = 0; now < 6; now += frame) {
    for (; next <= now; next += buffer)
      if (next < 2 || next > 4) mixer.fill(heard, begin + next);
    mixer.enterFrame(begin + now, frame);
    const double place = mixer.placeOf(*song) / 48'000;
    EXPECT_GE(place, last);
    EXPECT_NEAR(place, now, 0.025);
    last = place;
  }
  EXPECT_GT(std::abs(heard[0].left), 0) << "the new output hears it";
}

TEST(Mixer, SoundsSleepWhileThePhoneIsAway) {
  Mixer mixer;
  const auto song = voiceOf(30'000, 0, 1000);
  mixer.add(song);
  // Nothing calls fill here, so the frames alone move the song: 1 + 2 seconds at 1000 samples each
  // make 3000, and the 3600 are dropped whole.
  for (const double passed : {1, 2, 3600}) mixer.enterFrame(1e6, passed);
  EXPECT_NEAR(mixer.placeOf(*song), 3'000, 1) << "a slow frame is heard, and an hour would be a leap";
}

}  // namespace
}  // namespace dance
