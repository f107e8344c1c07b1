/*
 * Lets scripts create a stream, empty or over given bytes, and get what was written.
 */
#include "data/records/protocol.h"

namespace dance {

MEMBERS(TProtocol) { return {READONLY(Written), CONSTRUCTOR(), CONSTRUCTOR(Bytes)}; }

}  // namespace dance
