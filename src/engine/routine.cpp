#include "engine/routine.h"

namespace dance {

bool Routine::MoveNext() {
  if (steps_.done()) return false;
  inner_ = nullptr;
  steps_.resume();
  auto& promise = steps_.promise();
  if (promise.failure) std::rethrow_exception(std::exchange(promise.failure, nullptr));
  inner_ = std::move(promise.inner);
  return !steps_.done();
}

bool Routine::step() {
  if (inner_ && inner_->step()) return true;
  auto& over = steps_.promise().wait.over;
  if (!inner_ && over && !over()) return true;
  return MoveNext();
}

MEMBERS(Routine) { return {METHOD(MoveNext), READONLY(Current)}; }

}  // namespace dance
