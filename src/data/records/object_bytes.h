// Any value with all that it refers to, as bytes that tell what they hold: numbers, truth values, texts, dates,
// enumerations, lists, maps and structures.
#pragma once
#include <span>

#include "engine/binding/any.h"

namespace dance {

/// Other kinds of values throw.
Bytes bytesOfValue(const Any& value);
/// An object that was in several places is one object again. Lists come back as lists of values of any kind.
Any valueOfBytes(std::span<const std::uint8_t> bytes);

}  // namespace dance
