#include "shows/timeline/play/brova_playable_director.h"

#include "engine/binding/script_event.h"

namespace dance {

void BrovaPlayableDirector::add_finished(Finished handler) { HOTFIX(add_finished, handler); finished.add(std::move(handler)); }
void BrovaPlayableDirector::remove_finished(Finished handler) { HOTFIX(remove_finished, handler); finished.remove(handler); }

void BrovaPlayableDirector::Update() {
  HOTFIX(Update);
  PlayableDirector* const director = m_PlayableDirector;
  if (!director) return;
  // After a long frame, the timeline may have started again or be back at 0. Listeners still have to be told that it has ended.
  const bool wentPast = std::exchange(endings_, director->endings).value_or(director->endings) != director->endings;
  if (director->get_duration() == 0) return;
  const bool atEnd = director->get_time() >= director->get_duration() - ending;
  if ((atEnd || wentPast) && m_Enable && finished) {
    m_Enable = false;
    finished(director);
  }
  if (!atEnd) m_Enable = true;
}

MEMBERS(BrovaPlayableDirector) {
  return {FIELD(m_PlayableDirector), HIDDEN_FIELD(finished), HIDDEN_FIELD(m_Enable), EVENT(finished), HIDDEN(Update),
          HOST_CONSTRUCTOR};
}

}  // namespace dance
