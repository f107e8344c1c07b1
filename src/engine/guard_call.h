// Runs code whose failure must not stop the caller. The failure goes into the log, with `where` it happened.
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
