// A web server for one folder and for the services of accounts.h and uploads.h. It stands in for outside services, too.
#pragma once
#include <filesystem>
#include <string>

#include "uploads.h"
#include "world.h"

namespace server {

class HttpServer {
 public:
  /// `gameServer` is the game server's address, which clients are told.
  HttpServer(std::filesystem::path root, std::string gameServer, World& world, Uploads& uploads, Faults& faults)
      : root_(std::move(root)), gameServer_(std::move(gameServer)), world_(world), uploads_(uploads), faults_(faults) {}

  /// Answers the requests of one connection until it ends.
  void serve(int connection);

 private:
  struct Request {
    std::string method, path, query, head, body;
  };
  /// Returns whether the connection can take another request.
  bool answer(int connection, const Request& request);
  /// Returns the body of the answer, or nothing when the request can't be answered.
  std::optional<std::string> find(const Request& request);

  std::filesystem::path root_;
  std::string gameServer_;
  World& world_;
  Uploads& uploads_;
  Faults& faults_;
};

}  // namespace server
