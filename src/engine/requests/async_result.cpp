/*
 * Supplies the member lists through which scripts reach AsyncResult and Failure.
 */
#include "engine/requests/async_result.h"

namespace dance {

MEMBERS(AsyncResult) { return {FIELD(AsyncState)}; }
MEMBERS(Failure) { return {FIELD(Message), METHOD(ToString)}; }

}  // namespace dance
