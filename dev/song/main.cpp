// Turns the scores of a game into sound files, in a source folder for the packer. music/NAME.txt becomes music/NAME.mp3, and
// sounds/NAME.txt becomes scenes/NAME.wav, which scenes refer to. phone/NAME.txt becomes phone/NAME.wav, which stands for what
// a phone's microphone records. Files that are newer than their score and this program stay as they are.
#include <lame/lame.h>
#include <sys/stat.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>
#include <stdexcept>

#include "../made_files.h"
#include "../source_text.h"
#include "../whole_file.h"
#include "sounds.h"

namespace {

namespace fs = std::filesystem;
using Samples = std::vector<std::int16_t>;

// Encodes the samples as a single channel with a variable bit rate. The whole file is built in one
// buffer, which is cut to the used length at the end.
std::string mpeg(const Samples& samples) {
  const auto coder = lame_init();
  lame_set_num_channels(coder, 1);
  lame_set_in_samplerate(coder, song::rate);
  lame_set_out_samplerate(coder, song::rate);
  lame_set_VBR(coder, vbr_default);
  lame_init_params(coder);
  // LAME needs at most 1.25 bytes for a sample and 7200 more. For one second that is 62,325 bytes,
  // and this gives 108,200.
  std::string file(samples.size() * 2 + 20'000, 0);
  auto* const to = reinterpret_cast<unsigned char*>(file.data());
  const int most = int(file.size()), music = lame_encode_buffer(coder, samples.data(), nullptr, int(samples.size()), to, most);
  // A negative count means failure. It is passed on as -1, so that one check below covers both
  // calls, after the coder has been closed.
  const int rest = music < 0 ? -1 : lame_encode_flush(coder, to + music, most - music);
  // This overwrites the frame that LAME left free at the start, so it has to come after the flush,
  // when the length is known, and before the coder is closed.
  lame_get_lametag_frame(coder, to, file.size());  // puts the exact length into the file
  lame_close(coder);
  if (rest < 0) throw std::runtime_error("the music can't be encoded");
  file.resize(std::size_t(music + rest));
  return file;
}

std::string wav(const Samples& samples) {
  // Writes the lowest byte first, as WAV files need it: 44100 in four bytes is 44 AC 00 00.
  const auto number = [](std::size_t value, int size) {
    std::string bytes;
    for (; size--; value >>= 8) bytes += char(value);
    return bytes;
  };
  // The size in the RIFF header leaves out its own first 8 bytes but counts the other 36 of the
  // header. One second has 88,200 bytes of samples, so 88,236 stands there.
  const std::size_t size = samples.size() * 2;
  return "RIFF" + number(36 + size, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) + number(song::rate, 4) +
         number(song::rate * 2, 4) + number(2, 2) + number(16, 2) + "data" + number(size, 4) +
         std::string(reinterpret_cast<const char*>(samples.data()), size);
}

/// Returns when the file last changed, or was replaced by another, even by an older one.
fs::file_time_type changed(const fs::path& file) {
  // A copy can bring along an old modification time, but the status change time is set anew when a
  // file is put in place.
  struct stat about;
  if (stat(file.c_str(), &about)) throw std::runtime_error("it can't be read");
  const auto time = std::chrono::seconds(about.st_ctim.tv_sec) + std::chrono::nanoseconds(about.st_ctim.tv_nsec);
  return std::chrono::file_clock::from_sys(std::chrono::sys_time<std::chrono::nanoseconds>(time));
}

void playAll(const fs::path& scores, const fs::path& target, const std::string& ending, std::string (*code)(const Samples&),
             fs::file_time_type program, MadeFiles& made) {
  if (!fs::exists(scores)) return;
  fs::create_directories(target);
  for (auto& entry : fs::directory_iterator(scores)) {
    const fs::path score = entry.path(), file = target / score.stem().concat(ending);
    if (score.extension() != ".txt" || score.filename().string().starts_with('.')) continue;
    // Files that are up to date must be added as well, so this comes before the check that skips
    // them.
    made.add(file);
    // A finished recording in the game's own folder would have the same name as the result, such
    // as scenes/NAME.wav for sounds/NAME.txt.
    const fs::path recording = scores.parent_path() / target.filename() / file.filename();
    try {
      if (fs::exists(recording)) throw std::runtime_error("there is also " + recording.string() + ": keep only one of them");
      // Equal times count as outdated, so in doubt the file is made again.
      if (fs::exists(file) && fs::last_write_time(file) > std::max(program, changed(score))) continue;
      std::ostringstream text;
      text << std::ifstream(score).rdbuf();
      storeFile(file, code(song::play(song::readScore(sourceText(text.str())))));
    } catch (const std::exception& failure) {
      // Without this, an older result would remain beside a score that can't be played.
      fs::remove(file);
      throw std::runtime_error(score.string() + ", " + failure.what());
    }
  }
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 3) return std::cerr << "Usage: song GAME TARGET\n", 2;
  try {
    const fs::path game = arguments[1], target = arguments[2];
    // The link leads to the running program, so a new build makes all sound files outdated.
    const auto program = fs::last_write_time("/proc/self/exe");
    MadeFiles made(target);
    playAll(game / "music", target / "music", ".mp3", mpeg, program, made);
    playAll(game / "sounds", target / "scenes", ".wav", wav, program, made);
    playAll(game / "phone", target / "phone", ".wav", wav, program, made);
    // The first bad score ends the run by an exception, so this is only reached when all three
    // folders have been gone through.
    made.clearOthers();
  } catch (const std::exception& failure) {
    std::cerr << "song: " << failure.what() << '\n';
    return 1;
  }
}
