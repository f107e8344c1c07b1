// The thread that carries every request: those over the network side by side, local files one after another between
// them.
#pragma once
#include <curl/curl.h>

#include <mutex>
#include <thread>

#include "engine/requests/local_file.h"
#include "engine/requests/transfer.h"

namespace dance {

class RequestThread {
 public:
  static void start(std::shared_ptr<Transfer> transfer);
  /// After a transfer was cancelled.
  static void wake();

 private:
  struct Online;
  struct Local {
    std::shared_ptr<Transfer> transfer;
    LocalFile file;
  };

  RequestThread();
  ~RequestThread();
  void run();
  void begin(std::shared_ptr<Transfer> transfer);
  void finish(CURL* easy, CURLcode result);
  void readLocal();

  inline static RequestThread* running = nullptr;

  std::mutex lock_;
  std::vector<std::shared_ptr<Transfer>> fresh_;
  bool ending_ = false;

  CURLM* multi_;
  std::vector<std::unique_ptr<Online>> online_;
  std::vector<Local> local_;
  OpenPackage package_;
  std::thread thread_;
};

}  // namespace dance
