/*
 * Turns the text of a rule into a fault, a piece of a request and a count, then looks up requests
 * in the order in which the rules were added. take locks because it changes the counts; add
 * doesn't, so the rules have to be complete before other threads call take.
 */
#include "fault.h"

#include <algorithm>
#include <iterator>
#include <stdexcept>

namespace server {

namespace {
// In the order of the enum, since an index here is cast to a Fault and back.
constexpr const char* names[] = {"",      "refuse", "error", "page",  "cut",
                                 "short", "change", "stall", "split", "delay"};
}

std::string nameOf(Fault fault) { return names[int(fault)]; }

void Faults::add(const std::string& rule) {
  const std::size_t first = rule.find(':'), second = rule.find(':', first + 1);
  const auto name = std::find(std::begin(names) + 1, std::end(names), rule.substr(0, first));
  const std::string times = second == rule.npos ? "" : rule.substr(second + 1);
  if (first == rule.npos || name == std::end(names) || times.find_first_not_of("0123456789") != times.npos)
    throw std::runtime_error("no such fault: " + rule);
  // "cut:game 18:2" has its colons at 3 and 11, so the request is the 7 characters from 4. Without
  // a number the rest of the rule is the request, and -1 stands for no limit.
  rules_.push_back({Fault(name - names), rule.substr(first + 1, second - first - 1),
                    times.empty() ? -1 : std::stoi(times)});
}

Fault Faults::take(const std::string& request) {
  const std::lock_guard lock(mutex_);
  for (auto& rule : rules_)
    if (rule.times && request.find(rule.request) != request.npos) {
      // At 0 a rule is passed over, and a later one that matches gets its turn.
      if (rule.times > 0) --rule.times;
      return rule.fault;
    }
  return Fault::None;
}

}  // namespace server
