// One step of a list of timers, whose entries come and go meanwhile: what is removed is skipped, what is
// added is still visited in the same step. So that a step always ends, an added entry does not fire when its
// handler already did in this step, and only so many are visited at all.
#pragma once
#include "engine/binding/list.h"

namespace dance {

/// What a timer is as well. It has a `handler()`.
struct Walked {
  enum { Added, Waiting, Visited } turn = Added;
};
enum class Due { NotYet, Now, ForTheLastTime };

/// `advance` moves a timer on and answers whether it is due; one that may not fire has to wait for the next
/// step.
template <class Timer, class Advance, class Fire>
void walkTimers(std::vector<Shared<Timer>>& timers, const Advance& advance, const Fire& fire) {
  constexpr std::size_t mostAdded = 1000;
  const auto visited = [](const Shared<Timer>& timer) { return !timer || timer->turn == Walked::Visited; };
  for (auto& timer : timers)
    if (timer) timer->turn = Walked::Waiting;
  std::vector<std::remove_cvref_t<decltype(timers[0]->handler())>> fired;
  std::size_t left = timers.size() + mostAdded;
  for (std::size_t i = 0; left && i < timers.size();) {
    const Shared<Timer> timer = timers[i];
    if (visited(timer)) {
      ++i;
      continue;
    }
    --left;
    const bool mayFire =
        timer->turn == Walked::Waiting || std::ranges::find(fired, timer->handler()) == fired.end();
    timer->turn = Walked::Visited;
    const Due due = advance(*timer, mayFire);
    if (due == Due::NotYet) continue;
    if (due == Due::ForTheLastTime) timers.erase(timers.begin() + std::ptrdiff_t(i));
    fired.push_back(timer->handler());
    fire(*timer);
    i = std::min(i, timers.size());
    while (i && !visited(timers[i - 1])) --i;  // some before it may have gone
  }
}

template <class Timer, class Match>
void removeFirst(std::vector<Shared<Timer>>& timers, const Match& match) {
  const auto it = std::ranges::find_if(timers, [&](auto& timer) { return timer && match(*timer); });
  if (it != timers.end()) timers.erase(it);
}

}  // namespace dance
