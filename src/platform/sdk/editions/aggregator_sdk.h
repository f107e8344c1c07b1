// The channel aggregator's SDK, in the edition that has it. Its failures reach the caller.
#pragma once
#include "platform/phone_calls.h"

namespace dance {

inline constexpr PhoneSide aggregatorSdk{.javaClass = ".TessarySdk", .object = "getInstance"};

}  // namespace dance
