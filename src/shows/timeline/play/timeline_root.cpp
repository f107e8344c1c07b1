/*
 * In each frame, asks the behaviours to prepare the next five seconds, then resets their indexes
 * if the director's time fell, say from 8 to 0.5.
 */
#include "shows/timeline/play/timeline_root.h"

#include "shows/timeline/play/playable_director_ex.h"

namespace dance {

MEMBERS(TimelineRoot) { return {}; }

void TimelineRoot::PrepareFrame(Playable* playable, FrameData*) {
  PlayableDirector* const director = m_Director;
  if (!director) return;
  PlayableDirectorEx::Ex_OnCacheLoad(director, float(playable->time), ahead);
  const double now = director->get_time();
  if (now < last_) PlayableDirectorEx::Ex_OnResetIndex(director);
  last_ = now;
}

}  // namespace dance
