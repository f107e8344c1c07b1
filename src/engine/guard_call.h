// Runs what must not stop its caller when it fails: the log tells of the failure, and where it happened.
#pragma once
#include "engine/log.h"

namespace dance {

template <class F>
void guardCall(const F& call, std::string_view where = {}) {
  try {
    call();
  } catch (const std::exception& failure) {
    engine_log::exception(failure, where);
  }
}

}  // namespace dance
