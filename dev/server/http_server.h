// A web server for one folder, for the services of accounts.h and uploads.h, and for what outside services answer.
#pragma once
#include <filesystem>
#include <string>

#include "uploads.h"
#include "world.h"

namespace server {

class HttpServer {
 public:
  /// `gameServer` is the address that the version list gives for it.
  HttpServer(std::filesystem::path root, std::string gameServer, World& world, Uploads& uploads, Faults& faults)
      : root_(std::move(root)), gameServer_(std::move(gameServer)), world_(world), uploads_(uploads), faults_(faults) {}

  /// Answers the requests of one connection until it ends.
  void serve(int connection);

 private:
  struct Request {
    std::string method, path, query, head, body;
  };
  /// Answers whether the connection can take a further request.
  bool answer(int connection, const Request& request);
  /// Nothing when there is no such thing.
  std::optional<std::string> find(const Request& request);

  std::filesystem::path root_;
  std::string gameServer_;
  World& world_;
  Uploads& uploads_;
  Faults& faults_;
};

}  // namespace server
