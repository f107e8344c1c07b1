// A list of timers that is walked once per step while its entries come and go: what is removed is skipped, what is
// added is still visited in the same step. So that a step always ends, an added entry does not fire when its handler
// already did in this step, and only so many are visited at all.
#pragma once
#include <algorithm>
#include <vector>

namespace dance {

/// Entry has a `handler` and `bool gone`.
template <class Entry>
class WalkedList {
 public:
  static constexpr std::size_t mostAdded = 1000;

  void add(Entry entry) { entries_.push_back(std::move(entry)); }
  template <class Match>
  void remove(const Match& match, bool all) {
    for (auto& entry : entries_)
      if (!entry.gone && match(entry)) {
        entry.gone = true;
        if (!all) break;
      }
    if (!walking_) clean();
  }

  /// `advance` moves an entry on and answers whether it is due. `fire` gets a copy, and the entry may be gone by then.
  template <class Advance, class Fire>
  void walk(const Advance& advance, const Fire& fire) {
    const std::size_t old = entries_.size();
    const struct Walk {
      WalkedList& list;
      explicit Walk(WalkedList& l) : list(l) { ++list.walking_; }
      ~Walk() {
        if (!--list.walking_) list.clean();
      }
    } walk(*this);
    std::vector<decltype(Entry::handler)> fired;
    for (std::size_t i = 0; i < std::min(entries_.size(), old + mostAdded); ++i) {
      if (entries_[i].gone ||
          !advance(entries_[i], i < old || std::find(fired.begin(), fired.end(), entries_[i].handler) == fired.end()))
        continue;
      const Entry due = entries_[i];
      fired.push_back(due.handler);
      fire(due);
    }
  }

 private:
  void clean() {
    std::erase_if(entries_, [](const Entry& e) { return e.gone; });
  }
  std::vector<Entry> entries_;
  int walking_ = 0;
};

}  // namespace dance
