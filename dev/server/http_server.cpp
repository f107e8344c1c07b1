#include "http_server.h"

#include <fstream>
#include <iostream>
#include <iterator>
#include <optional>
#include <stdexcept>

#include "sockets.h"

namespace server {

namespace {

constexpr const char* faultNames[] = {"none", "refuse", "error", "page", "short", "change", "stall"};
constexpr char errorPage[] = "<html><body><h1>The server is being looked after</h1></body></html>\n";

std::optional<std::string> readFile(const std::filesystem::path& file) {
  if (!std::filesystem::is_regular_file(file)) return std::nullopt;
  std::ifstream in(file, std::ios::binary);
  return std::string(std::istreambuf_iterator<char>(in), {});
}

void replaceAll(std::string& text, const std::string& from, const std::string& to) {
  for (std::size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size()) text.replace(at, from.size(), to);
}

std::string headerValue(const std::string& request, const std::string& name) {
  const std::size_t at = request.find("\r\n" + name + ": ");
  if (at == request.npos) return {};
  const std::size_t begin = at + name.size() + 4;
  return request.substr(begin, request.find("\r\n", begin) - begin);
}

}  // namespace

Fault parseFault(const std::string& text) {
  const std::size_t first = text.find(':'), second = text.find(':', first + 1);
  Fault fault{Fault::None, text.substr(first + 1, second - first - 1), second == text.npos ? -1 : std::stoi(text.substr(second + 1))};
  for (int kind = Fault::Refuse; kind <= Fault::Stall; ++kind)
    if (text.substr(0, first) == faultNames[kind]) fault.kind = Fault::Kind(kind);
  if (first == text.npos || fault.kind == Fault::None) throw std::runtime_error("no such fault: " + text);
  return fault;
}

Fault::Kind HttpServer::takeFault(const std::string& path) {
  const std::lock_guard lock(mutex_);
  for (auto& fault : faults_)
    if (fault.requests && path.find(fault.path) != path.npos) {
      if (fault.requests > 0) --fault.requests;
      return fault.kind;
    }
  return Fault::None;
}

void HttpServer::serve(int connection) {
  std::string received;
  do {
    std::size_t end;
    while ((end = received.find("\r\n\r\n")) == received.npos)
      if (!receiveMore(connection, received)) return;
    const std::string request = received.substr(0, end + 2);
    received.erase(0, end + 4);
    if (!answer(connection, request)) return;
  } while (true);
}

bool HttpServer::answer(int connection, const std::string& request) {
  const std::size_t space = request.find(' ');
  const std::string method = request.substr(0, space);
  const std::string path = request.substr(space + 1, request.find_first_of(" ?", space + 1) - space - 1);
  const Fault::Kind fault = takeFault(path);

  std::string status = "200 OK";
  auto body = path.find("..") == path.npos ? readFile(root_ / path.substr(1)) : std::nullopt;
  if (method != "GET") status = "405 Method Not Allowed";
  else if (!body) status = "404 Not Found";
  else if (fault == Fault::Error) status = "500 Internal Server Error";
  if (status != "200 OK" || fault == Fault::Page) body = errorPage;
  if (path.starts_with("/versions_")) {
    replaceAll(*body, "{web server}", headerValue(request, "Host"));
    replaceAll(*body, "{game server}", gameServer_);
  }
  if (fault == Fault::Change && !body->empty()) (*body)[body->size() / 2] ^= 1;

  std::cout << method + ' ' + path + ' ' + status.substr(0, 3) + (fault ? std::string(" ") + faultNames[fault] : "") + '\n' << std::flush;
  if (fault == Fault::Refuse) return false;
  const bool half = fault == Fault::Short || fault == Fault::Stall;
  const std::string head = "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body->size()) + "\r\n\r\n";
  if (!sendAll(connection, head + body->substr(0, half ? body->size() / 2 : body->size()))) return false;
  if (fault == Fault::Stall) {
    std::string ignored;
    while (receiveMore(connection, ignored)) {}
  }
  return !half;
}

}  // namespace server
