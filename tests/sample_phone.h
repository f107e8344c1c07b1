// The sample's phone, with the name of a test's player.
#pragma once
#include <fstream>

#include "packed_game.h"
#include "sound_files.h"

namespace dance {

/// Writes the phone's answers to a file in the folder, and returns its name. Whatever is recorded with it lasts two seconds.
inline std::string samplePhone(const std::string& folder, const std::string& player) {
  const auto sample = buildFolder().parent_path() / "sample";
  std::ifstream file(sample / "phone.json");
  std::string facts(std::istreambuf_iterator<char>(file), {});
  const auto replace = [&](const std::string& what, const std::string& by) { facts.replace(facts.find(what), what.size(), by); };
  replace("小雨", player);
  replace("portrait.jpg", sample / "portrait.jpg");
  replace("build/play/sounds/phone/voice.wav", folder + "/voice.wav");
  const Bytes voice = wavFile(8000, countedSamples(16'000));
  std::ofstream(folder + "/voice.wav", std::ios::binary).write(reinterpret_cast<const char*>(voice.data()), std::streamsize(voice.size()));
  std::ofstream(folder + "/phone.json") << facts;
  return folder + "/phone.json";
}

}  // namespace dance
