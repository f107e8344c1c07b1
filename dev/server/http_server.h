// A web server for one folder, on loopback.
#pragma once
#include <filesystem>
#include <string>

#include "fault.h"

namespace server {

class HttpServer {
 public:
  /// `gameServer` is the address that the version list gives for it.
  HttpServer(std::filesystem::path root, std::string gameServer, Faults& faults)
      : root_(std::move(root)), gameServer_(std::move(gameServer)), faults_(faults) {}

  /// Answers the requests of one connection until it ends.
  void serve(int connection);

 private:
  /// Answers whether the connection can take a further request.
  bool answer(int connection, const std::string& request);

  std::filesystem::path root_;
  std::string gameServer_;
  Faults& faults_;
};

}  // namespace server
