// The ways to reach the publisher's SDK. Each call is logged. So is the reason when one fails; the caller gets no exception.
// Scripts can replace the few rows that carry these calls, one for each type of answer (see sides.cpp).
#pragma once
#include "platform/phone_calls.h"

namespace dance::publisher {

/// For methods of the SDK's facade object, and of its manager object.
extern const PhoneSide facade, manager;
/// For static methods of the facade's class, and of the engine's plug-in.
extern const PhoneSide facadeClass, plugIn;

/// Logs why a call has failed.
void sayFailure(const PhoneRequest& request, const std::string& why);
/// Returns the same side, except that it also logs each call by its name for scripts, without "quenby_".
PhoneSide announcing(PhoneSide side);

}  // namespace dance::publisher
