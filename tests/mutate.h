// Shows that a reader of outside bytes survives anything: 100,000 damaged inputs, the same ones in every run, on all cores.
// Each core has a process of its own, so readers need not be thread-safe.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/binding/marshal.h"

namespace dance::mutate {

constexpr unsigned inputs = 100'000;
constexpr std::size_t memoryCap = 256 << 20;  // for one process, beyond what it began with
constexpr int secondsCap = 2;                 // of processor time, for 64 inputs together

/// Makes the input with this number: one of the samples with some bytes changed, cut, doubled or exchanged.
Bytes damaged(const std::vector<Bytes>& samples, unsigned number);

/// Returns an empty text when the reader survives. Otherwise the text tells how the reader ended, at which input, and what it
/// wrote last. An exception is the right answer to a damaged input.
std::string failure(const std::vector<Bytes>& samples, const std::function<void(const Bytes&)>& reader);

/// The same for a single input, which is passed on undamaged.
std::string failureOn(const Bytes& input, const std::function<void(const Bytes&)>& reader);

inline Bytes bytesOf(std::string_view text) { return {text.begin(), text.end()}; }

}  // namespace dance::mutate
