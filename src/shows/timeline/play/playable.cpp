/*
 * Makes the nodes of a timeline's tree, connects clips to their mixer's inputs and looks up input
 * weights.
 */
#include "shows/timeline/play/playable_director.h"

namespace dance {

Shared<Playable> Playable::create(const Playable* graph, Shared<PlayableBehaviour> behaviour, int inputCount) {
  // Checked before the resize; a negative count gives no inputs.
  if (inputCount > mostInputs) throw std::out_of_range("a node with " + std::to_string(inputCount) + " inputs");
  auto made = make<Playable>();
  made->behaviour = std::move(behaviour);
  made->inputs.resize(std::size_t(std::max(inputCount, 0)));
  // Copied once, so the root needs its director before other nodes are made.
  if (graph) made->director = graph->director;
  return made;
}

float Playable::weightOf(int input) const {
  if (input < 0 || std::size_t(input) >= inputs.size())
    throw std::out_of_range("a node without input " + std::to_string(input));
  // `playing` lists only this frame's inputs, so a valid input that is absent weighs 0.
  const auto share = std::ranges::find(playing, input, &Share::input);
  return share == playing.end() ? 0 : share->weight;
}

bool Playable::connect(int input, Playable* source) {
  if (!source || source == this || input < 0 || std::size_t(input) >= inputs.size() || inputs[std::size_t(input)]) return false;
  inputs[std::size_t(input)] = source;
  return true;
}

MEMBERS(FrameData) { return {FIELD(frame), FIELD(deltaTime)}; }
MEMBERS(PlayableBehaviour) { return {}; }
MEMBERS(Playable) { return {}; }  // scripts go through TimelineLuaHelper

}  // namespace dance
