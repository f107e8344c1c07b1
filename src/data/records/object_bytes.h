// Turns any value, with everything that it refers to, into bytes that describe themselves. It may consist of numbers, booleans,
// texts, dates, enumerations, lists, maps and structures.
#pragma once
#include <span>

#include "engine/binding/any.h"

namespace dance {

/// Other kinds of values throw.
Bytes bytesOfValue(const Any& value);
/// Values that referred to the same object share it again. Every list comes back as a List<Any>.
Any valueOfBytes(std::span<const std::uint8_t> bytes);

}  // namespace dance
