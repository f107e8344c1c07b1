// Walks through a list of timers once, while handlers may add and remove some. Removed timers are skipped, added ones are still
// visited in the same step. To make sure that the step ends, an added timer doesn't fire if its handler has already been called
// in this step, and the number of visits is limited.
#pragma once
#include "engine/binding/list.h"

namespace dance {

/// The base class of such timers. They also need a `handler()`.
struct Walked {
  enum { Added, Waiting, Visited } turn = Added;
};
enum class Due { NotYet, Now, ForTheLastTime };

/// `advance` moves a timer on and returns whether it is due. If `mayFire` is false, the timer has to wait for the next step.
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
    while (i && !visited(timers[i - 1])) --i;  // earlier timers may have been removed
  }
}

template <class Timer, class Match>
void removeFirst(std::vector<Shared<Timer>>& timers, const Match& match) {
  const auto it = std::ranges::find_if(timers, [&](auto& timer) { return timer && match(*timer); });
  if (it != timers.end()) timers.erase(it);
}

}  // namespace dance
