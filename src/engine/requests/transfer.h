// One request as both threads see it. The request thread fills it until `over` is set; from then on it belongs to the
// main thread.
#pragma once
#include <atomic>

#include "engine/part_file.h"
#include "engine/requests/web_request.h"

namespace dance {

struct Transfer {
  explicit Transfer(WebCall what) : call(std::move(what)) {}

  const WebCall call;  // without its callbacks, which may hold things that only the main thread may touch
  std::atomic<bool> cancelled = false, over = false;
  std::atomic<std::int64_t> received = 0, total = 0, sent = 0;

  int status = 0;
  std::string error;
  Bytes bytes;
  PartFile file;

  /// Opens the file that the answer goes into, if it does go into one.
  void openFile() {
    if (call.file.empty()) return;
    makeFolderFor(call.file);
    file.open(call.file);
  }
  /// Takes the next bytes of the answer; throws when they are too many or can not be written.
  void take(std::string_view more) {
    received += std::int64_t(more.size());
    if (received > call.sizeLimit)
      throw std::length_error("the answer is longer than " + std::to_string(call.sizeLimit) + " bytes");
    if (call.file.empty())
      bytes.insert(bytes.end(), more.begin(), more.end());
    else
      file.write(more);
  }
  void end(std::string failure = {}) {
    error = std::move(failure);
    if (!error.empty()) file.discard();
    over = true;
    over.notify_all();
  }
};

}  // namespace dance
