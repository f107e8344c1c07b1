// Sound files: where their samples are, and what is reported about damaged ones.
#include <gtest/gtest.h>

#include <cmath>

#include "sound_files.h"

namespace dance {
namespace {

// Returns fewer than count samples if the sound ends first, so the size of the result also shows
// where the end is.
std::vector<StereoSample> read(const Sound& sound, std::int64_t from, std::size_t count) {
  const auto reader = sound.open();
  reader->seek(from);
  std::vector<StereoSample> samples(count);
  samples.resize(reader->read(samples));
  return samples;
}

TEST(SoundFile, WavOfEveryKindBecomesStereo) {
  const auto counted = countedSamples(5000);
  const Sound plain = readSound(wavFile(22050, counted));
  EXPECT_EQ(plain.rate, 22050);
  EXPECT_EQ(plain.length, 5000);
  const auto last = read(plain, 4990, 100);
  ASSERT_EQ(last.size(), 10u);
  EXPECT_EQ(last[0].left, 4990);
  EXPECT_EQ(last[0].right, -4990);

  // Samples of 8 bits are unsigned with silence at 128: 0 becomes (0 - 128) * 256 = -32768, and
  // 255 about 32,512. The one channel goes to both sides.
  const auto small = read(readSound(wavFile(8000, 1, 8, {0, 128, 255})), 0, 9);
  ASSERT_EQ(small.size(), 3u);
  EXPECT_EQ(small[0].left, -32768);
  EXPECT_EQ(small[1].right, 0);
  EXPECT_GT(small[2].right, 32000);
}

TEST(SoundFile, MpegIsExactToTheSample) {
  std::vector<StereoSample> wave(100'000);
  // The pitch rises, so neighbouring samples differ more and more: by 9000 * i / 2e6 * 2 / pi on
  // average, about 143 at 50,000 and 284 at 99,000. Only the late parts can show a shift of a
  // single sample.
  for (std::size_t i = 0; i < wave.size(); ++i) wave[i].left = wave[i].right = std::int16_t(9000 * std::sin(double(i * i) / 4e6));
  const Sound song = readSound(mpegFile(48000, wave));
  EXPECT_EQ(song.rate, 48000);
  EXPECT_EQ(song.length, 100'000);
  for (const int from : {0, 1, 50'000, 77'777, 99'000}) {
    const auto part = read(song, from, 1000);
    ASSERT_EQ(part.size(), 1000u);
    double off = 0;
    for (std::size_t i = 0; i < part.size(); ++i) off += std::abs(part[i].left - wave[std::size_t(from) + i].left);
    EXPECT_LT(off / 1000, 200) << "from " << from;  // one sample off would make about 280 at the end
  }
  EXPECT_EQ(read(song, 99'990, 100).size(), 10u);
}

TEST(SoundFile, DamagedOnesSayWhatIsWrong) {
  Bytes huge = wavFile(44100, countedSamples(50)), silent = wavFile(44100, {}), noMusic(5000, 'a');
  // This is the highest byte of the data size, which is little-endian and ends the usual header of
  // 44 bytes.
  huge[43] = 0x80;  // 2^31 bytes
  Bytes cut = mpegFile(44100, countedSamples(9000));
  cut.resize(3);
  const struct {
    Bytes file;
    const char* error;
  } cases[] = {{huge, "longer than the file"}, {silent, "WAV"}, {noMusic, "MPEG"}, {cut, "MPEG"}, {{}, "MPEG"}, {{'R', 'I', 'F', 'F'}, "WAV"}};
  // What does not begin with RIFF is taken for MPEG, even an empty file, so the error names that
  // format.
  for (auto& [file, error] : cases) {
    try {
      readSound(file);
      ADD_FAILURE() << "nothing was said of " << error;
    } catch (const std::runtime_error& failure) {
      EXPECT_NE(std::string(failure.what()).find(error), std::string::npos) << failure.what();
    }
  }
}

}  // namespace
}  // namespace dance
