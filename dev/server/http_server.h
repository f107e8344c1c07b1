// A web server for one folder, on loopback. It can be told to serve badly.
#pragma once
#include <filesystem>
#include <mutex>
#include <string>
#include <vector>

namespace server {

/// What happens to the next requests whose path holds a text.
struct Fault {
  enum Kind {
    None,
    Refuse,  // the connection is closed without an answer
    Error,   // status 500 with a page
    Page,    // status 200 with an error page in place of the file
    Short,   // half of the body, then the connection is closed
    Change,  // one byte of the body is another
    Stall,   // half of the body, then silence
  } kind = None;
  std::string path;
  int requests = 0;
};
/// "change:resource7:2" changes a byte in the next two answers to requests that name resource7. Without a number, in all.
Fault parseFault(const std::string& text);

class HttpServer {
 public:
  /// `gameServer` is the address that the version list gives for it.
  HttpServer(std::filesystem::path root, std::string gameServer, std::vector<Fault> faults)
      : root_(std::move(root)), gameServer_(std::move(gameServer)), faults_(std::move(faults)) {}

  /// Answers the requests of one connection until it ends.
  void serve(int connection);

 private:
  Fault::Kind takeFault(const std::string& path);
  /// Answers whether the connection can take a further request.
  bool answer(int connection, const std::string& request);

  std::filesystem::path root_;
  std::string gameServer_;
  std::mutex mutex_;
  std::vector<Fault> faults_;
};

}  // namespace server
