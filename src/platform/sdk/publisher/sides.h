// The ways to the publisher's SDK. The log says of each call that it goes out, and why it failed; no failure leaves them.
// Scripts can replace what carries the calls, kind by kind (see sides.cpp).
#pragma once
#include "platform/phone_calls.h"

namespace dance::publisher {

/// The SDK's facade and its manager, an object each.
extern const PhoneSide facade, manager;
/// Static methods of the facade's class and of the engine's plug-in.
extern const PhoneSide facadeClass, plugIn;

/// Calls that only say what has failed.
void sayFailure(const PhoneRequest& request, const std::string& why);
/// The same side, but the log also has the scripts' name of each call.
PhoneSide announcing(PhoneSide side);

}  // namespace dance::publisher
