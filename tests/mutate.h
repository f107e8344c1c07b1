// Shows that a reader of outside bytes survives anything: 100,000 damaged inputs, the same ones in every run, on all
// cores. Each core has a process of its own, so readers need not be safe for threads.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/binding/marshal.h"

namespace dance::mutate {

constexpr unsigned inputs = 100'000;
constexpr std::size_t memoryCap = 256 << 20;  // of one process, beyond what it began with
constexpr int secondsCap = 2;                 // of processor time, for one input

/// The input of this number: one of the samples with some bytes changed, cut, doubled or exchanged.
Bytes damaged(const std::vector<Bytes>& samples, unsigned number);

/// Nothing when the reader survives. Else how it ended, at which input, and what it wrote last. An exception is the
/// right answer to a damaged input.
std::string failure(const std::vector<Bytes>& samples, const std::function<void(const Bytes&)>& reader);

/// The same for one input as it stands.
std::string failureOn(const Bytes& input, const std::function<void(const Bytes&)>& reader);

inline Bytes bytesOf(std::string_view text) { return {text.begin(), text.end()}; }

}  // namespace dance::mutate
