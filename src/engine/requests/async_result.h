// What asynchronous operations hand to whoever started them.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class AsyncResult : public Object {
  PLAIN_CLASS(AsyncResult, Object)
 public:
  explicit AsyncResult(Any state) : AsyncState(std::move(state)) {}
  Any AsyncState;  // as it was given at the start
};

using AsyncCallback = Callback<void(Shared<AsyncResult>)>;

/// Why something failed, for scripts.
class Failure : public Object {
  PLAIN_CLASS(Failure, Object)
 public:
  explicit Failure(std::string message) : Message(std::move(message)) {}
  std::string Message;
  std::string ToString() const { return Message; }
};

}  // namespace dance
