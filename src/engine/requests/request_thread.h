// The thread for all requests. Those over the network run side by side; in between, local files are read one after another.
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
  /// Call this after cancelling a transfer.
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
