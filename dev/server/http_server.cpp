#include "http_server.h"

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <iterator>
#include <optional>

#include "sockets.h"

namespace server {

namespace {

constexpr char errorPage[] = "<html><body><h1>The server is being looked after</h1></body></html>\n";

std::optional<std::string> readFile(const std::filesystem::path& file) {
  if (!std::filesystem::is_regular_file(file)) return std::nullopt;
  std::ifstream in(file, std::ios::binary);
  return std::string(std::istreambuf_iterator<char>(in), {});
}

/// What outside services answer, each as its own.
struct Service {
  std::string_view method, path, answer;
};
constexpr Service services[] = {
    {"POST", "/log", ""},  // the collector
    {"GET", "/geocode", R"({"status": 0, "result": {"addressComponent": {"province": "星海省", "city": "星海"}}})"}};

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

void HttpServer::serve(int connection) {
  std::string received;
  do {
    std::size_t end;
    while ((end = received.find("\r\n\r\n")) == received.npos)
      if (!receiveMore(connection, received)) return;
    const std::string request = received.substr(0, end + 2), length = headerValue(request, "Content-Length");
    received.erase(0, end + 4);
    const std::size_t sent = std::strtoul(length.c_str(), nullptr, 10);
    while (received.size() < sent)
      if (!receiveMore(connection, received)) return;
    received.erase(0, sent);
    if (!answer(connection, request)) return;
  } while (true);
}

bool HttpServer::answer(int connection, const std::string& request) {
  const std::size_t space = request.find(' ');
  const std::string method = request.substr(0, space);
  std::string path = request.substr(space + 1, request.find_first_of(" ?", space + 1) - space - 1);
  if (path.starts_with("http://")) path.erase(0, path.find('/', 7));  // asked as a proxy
  const Fault fault = faults_.take(path);

  std::string status = "200 OK";
  auto body = path.find("..") == path.npos ? readFile(root_ / path.substr(1)) : std::nullopt;
  const auto service = std::ranges::find_if(services, [&](auto& each) { return each.method == method && each.path == path; });
  if (service != std::end(services)) body = service->answer;
  else if (method != "GET") status = "405 Method Not Allowed";
  else if (!body) status = "404 Not Found";
  else if (fault == Fault::Error) status = "500 Internal Server Error";
  if (status != "200 OK" || fault == Fault::Page) body = errorPage;
  if (path.starts_with("/versions_")) {
    replaceAll(*body, "{web server}", headerValue(request, "Host"));
    replaceAll(*body, "{game server}", gameServer_);
  }

  std::cout << method + ' ' + path + ' ' + status.substr(0, 3) + ' ' + nameOf(fault) + '\n' << std::flush;
  std::string length = "\r\nContent-Length: " + std::to_string(body->size());
  if (fault == Fault::Cut) {  // its end is that of the connection
    length.clear();
    body->resize(body->size() / 2);
  }
  return sendBadly(connection, "HTTP/1.1 " + status + length + "\r\n\r\n" + *body, fault) &&
         fault != Fault::Cut;
}

}  // namespace server
