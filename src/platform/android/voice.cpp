// The activity's recorder and player for voice messages. It records from this machine's microphone. Without one, it takes the
// file that the phone's description names:
//
//   {"com.brova.music.MainActivity": {"getRecordedVoice": "build/play/sounds/phone/voice.wav"}}
#include <optional>

#include "engine/engine.h"
#include "engine/part_file.h"
#include "engine/sound/microphone.h"
#include "engine/sound/mixer.h"
#include "foundation/bytes/open_file.h"
#include "platform/android_host.h"

namespace dance::android_host {

namespace {

constexpr char phoneActivity[] = "com.brova.music.MainActivity";

std::optional<Microphone> microphone;
struct Played {
  std::string file;
  std::shared_ptr<Voice> voice;
} played;

Any startRecord(const AnyList& arguments) {
  microphone.reset();
  try {
    microphone.emplace(arguments.at(0).as<int>(), arguments.at(1).as<int>());
  } catch (const std::exception&) {
    if (!methodsOf(phoneActivity).contains("getRecordedVoice")) throw;
  }
  return {};
}

Any stopRecord(const AnyList& arguments) {
  const auto& described = methodsOf(phoneActivity);
  const auto own = described.find("getRecordedVoice");
  if (!microphone && own == described.end()) throw std::runtime_error("nothing is being recorded");
  const Bytes file = microphone ? microphone->finish() : readFile(own->second({}).toText());
  microphone.reset();
  const std::string to = arguments.at(0).toText();
  makeFolderFor(to);
  replaceFile(to, file);
  return {};
}

Any startPlay(const AnyList& arguments) {
  played = {arguments.at(0).toText(), nullptr};
  const Sound sound = readSound(readFile(played.file));
  if (!sound.length) throw std::runtime_error("the voice is empty");
  played.voice = std::make_shared<Voice>(sound, 0);
  played.voice->volume = arguments.at(1).as<float>();
  mixer.add(played.voice);
  return {};
}
Any stopPlay(const AnyList&) {
  played = {};
  return {};
}

/// Reports the end of a voice. No call names a receiver for that, so it always goes to the scene object "SoundRecord".
void tellEnd() {
  if (!played.voice || played.voice.use_count() > 1) return;  // the mixer holds the voice until it has ended
  post("SoundRecord", "OnPlatformPlayFinish", std::exchange(played, {}).file);
}
const bool told = (Engine::at(Engine::Sound, tellEnd), true);

const JavaClass recorder(phoneActivity, {{"startRecord", startRecord},
                                         {"stopRecord", stopRecord},
                                         {"startPlay", startPlay},
                                         {"stopPlay", stopPlay}});

}  // namespace
}  // namespace dance::android_host
