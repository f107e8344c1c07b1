// Tells scripts once in each round of a timeline that it is about to end.
#pragma once
#include "shows/timeline/play/playable_director.h"

namespace dance {

class BrovaPlayableDirector : public Component {
  CLASS(BrovaPlayableDirector, Component)
 public:
  BrovaPlayableDirector() { HOTFIX_NEW(); }
  Handle<PlayableDirector> m_PlayableDirector;

  using Finished = Callback<void(PlayableDirector*)>;
  void add_finished(Finished handler);
  void remove_finished(Finished handler);
  void Update() override;

 private:
  static constexpr double ending = 0.1f;  // seconds before the end
  Event<void(PlayableDirector*)> finished;
  bool m_Enable = true;
  std::optional<int> endings_;  // the director's `endings` in the last frame
};

}  // namespace dance
