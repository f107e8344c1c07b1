/*
 * Cleans a chat message, checks it and passes it to the players it is meant for. The returned Said
 * holds the cleaned text and carries a refusal if something was wrong. It reads and changes the
 * world's people, so the caller must hold World::mutex.
 */
#include <ctime>

#include "services.h"
#include "texts.h"

namespace server {

namespace {
enum Channel { Everybody, OwnGuild, Whisper };
constexpr std::size_t longest = 500;  // characters
constexpr std::size_t mostVoices = 20;
}

Said answer(World& world, Person& who, const Say& say) {
  const std::string voice = isPlainKey(say.voice) ? say.voice : "";
  Said said{say.channel, world.seen(who), say.to, harmless(say.text, longest), voice, std::time(nullptr)};
  // A text of 501 letters gives two different results here, one of 500 the same twice.
  if (harmless(say.text, longest + 1) != said.text) said.refusal = TextTooLong;
  else if (trimmed(said.text).empty() && said.voice.empty()) said.refusal = NothingSaid;
  else if (say.channel == OwnGuild && !who.guild) said.refusal = NoGuildYet;
  if (said.refusal) return said;
  // A client that got no answer sends a voice again. The others have heard it already.
  if (contains(who.voices, voice)) return said;

  // Only a whisper needs a listener. The other channels count as heard even when nobody else is
  // there.
  bool heard = say.channel != Whisper;
  for (auto& [id, other] : world.people) {
    const bool meant = say.channel == Everybody || (say.channel == OwnGuild && other.guild == who.guild) ||
                       (say.channel == Whisper && id == say.to);
    if (!meant || !other.out || id == who.id) continue;
    world.tell(other, said);
    heard = true;
  }
  if (!heard) said.refusal = PartnerAway;
  else if (!voice.empty()) who.voices.push_back(voice);
  // A call adds at most one voice, so dropping the oldest one is enough.
  if (who.voices.size() > mostVoices) who.voices.erase(who.voices.begin());
  return said;
}

}  // namespace server
