/*
 * Reads HTTP requests from one connection in turn, and looks for each answer in the fixed
 * services, the accounts, the uploads and the folder, in that order. serve() cuts the requests out
 * of the received bytes; answer() gives what find() returns a status and a length, and spoils it
 * when a fault is due. Bytes that arrive early stay in `received` for the next request. As soon as
 * answer() returns false, serve() returns, which ends the connection.
 */
#include "http_server.h"

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <iterator>
#include <sstream>

#include "accounts.h"
#include "sockets.h"

namespace server {

namespace {

constexpr std::size_t largestHead = 64 << 10, largestBody = 4 << 20;
constexpr char errorPage[] = "<html><body><h1>The server is down for maintenance</h1></body></html>\n";

std::optional<std::string> readFile(const std::filesystem::path& file) {
  if (!std::filesystem::is_regular_file(file)) return std::nullopt;
  std::ifstream in(file, std::ios::binary);
  return std::string(std::istreambuf_iterator<char>(in), {});
}

/// An outside service that this server stands in for, with its fixed answer.
struct Service {
  std::string_view method, path, answer;
};
constexpr Service services[] = {
    {"POST", "/log", ""},  // takes reports of how far players get
    {"GET", "/geocode", R"({"status": 0, "result": {"addressComponent": {"province": "星海省", "city": "星海"}}})"}};

void replaceAll(std::string& text, const std::string& from, const std::string& to) {
  // Goes on behind the inserted text, so a `to` that contains `from` isn't replaced again without
  // end. `from` must not be empty.
  for (std::size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size()) text.replace(at, from.size(), to);
}

std::string headerValue(const std::string& request, const std::string& name) {
  const std::size_t at = request.find("\r\n" + name + ": ");
  if (at == request.npos) return {};
  // Skips the line break, the name, and the colon with its space: 8 characters for Host. The
  // request's first line is never taken for a header, as no line break stands before it.
  const std::size_t begin = at + name.size() + 4;
  return request.substr(begin, request.find("\r\n", begin) - begin);
}

}  // namespace

void HttpServer::serve(int connection) {
  if (isSilent(connection, firstWords)) return;
  std::string received;
  do {
    std::size_t end;
    while ((end = received.find("\r\n\r\n")) == received.npos)
      if (received.size() > largestHead || !receiveMore(connection, received)) return;
    Request request;
    request.head = received.substr(0, end + 2);
    received.erase(0, end + 4);
    // Without the header this is 0, and the request has no body.
    const std::size_t size = std::strtoul(headerValue(request.head, "Content-Length").c_str(), nullptr, 10);
    // The body stays unread, so the connection has to end: its bytes would be taken for the next
    // request.
    if (size > largestBody) {
      sendBadly(connection, "HTTP/1.1 413 Content Too Large\r\nContent-Length: 0\r\n\r\n", Fault::None);
      return;
    }
    // A client that sends "Expect" may hold its body back until it gets this.
    if (!headerValue(request.head, "Expect").empty()) sendBadly(connection, "HTTP/1.1 100 Continue\r\n\r\n", Fault::None);
    while (received.size() < size)
      if (!receiveMore(connection, received)) return;
    request.body = received.substr(0, size);
    received.erase(0, size);

    std::istringstream line(request.head);
    line >> request.method >> request.path;
    if (request.path.starts_with("http://")) request.path.erase(0, request.path.find('/', 7));  // a request to a proxy
    // For "/a?b=1" the mark is at 2, the query is "b=1" and the path becomes "/a". Without a mark
    // both limits fall on the end of the path, and the query is empty.
    const std::size_t question = std::min(request.path.find('?'), request.path.size());
    request.query = request.path.substr(std::min(question + 1, request.path.size()));
    request.path.resize(question);
    if (!answer(connection, request)) return;
  } while (true);
}

std::optional<std::string> HttpServer::find(const Request& request) {
  const auto& [method, path, query, head, body] = request;
  const auto outside = std::ranges::find_if(services, [&](auto& each) { return each.method == method && each.path == path; });
  if (outside != std::end(services)) return std::string(outside->answer);

  const std::string type = headerValue(head, "Content-Type");
  Fields fields = readFields(type.starts_with("application/x-www-form-urlencoded") ? query + '&' + body : query);
  if (auto made = accountService(world_, path, fields, gameServer_)) return made;
  if (method == "POST" && path.ends_with("/upload.do")) {
    FormFile file = readFormFile(type, body);
    file.name = provenName(world_, file.name);
    if (uploads_.take(file)) return "";
  }
  if (method != "GET") return std::nullopt;
  if (path.ends_with("/delete.do")) fields["file_name"] = provenName(world_, fieldOf(fields, "file_name"));
  if (auto file = uploads_.answer(path, fields)) return file;
  // The dot keeps the path relative: joined with an absolute path, root_ would be dropped.
  return path.find("..") == path.npos ? readFile(root_ / ('.' + path)) : std::nullopt;
}

bool HttpServer::answer(int connection, const Request& request) {
  const Fault fault = faults_.take(request.path);
  std::string status = "200 OK";
  std::optional<std::string> body;
  try {
    // Fault::Error leaves find() out, so the request changes nothing. With Fault::Page it is
    // carried out, and only its answer is replaced.
    if (fault != Fault::Error) body = find(request);
    if (fault == Fault::Error) status = "500 Internal Server Error";
    else if (!body) status = request.method == "GET" ? "404 Not Found" : "400 Bad Request";
  } catch (const std::exception& failure) {
    std::cerr << std::string(failure.what()) + '\n';
    status = "500 Internal Server Error";
  }
  if (!body || fault == Fault::Page) body = errorPage;
  if (request.path.starts_with("/versions_")) {
    replaceAll(*body, "{web server}", headerValue(request.head, "Host"));
    replaceAll(*body, "{game server}", gameServer_);
  }

  std::cout << request.method + ' ' + request.path + ' ' + status.substr(0, 3) + ' ' + nameOf(fault) + '\n' << std::flush;
  // Measured after the replacements, which change the size.
  std::string length = "\r\nContent-Length: " + std::to_string(body->size());
  if (fault == Fault::Cut) {  // without a length, the answer ends when the connection does
    length.clear();
    body->resize(body->size() / 2);
  }
  return sendBadly(connection, "HTTP/1.1 " + status + length + "\r\n\r\n" + *body, fault) &&
         fault != Fault::Cut;
}

}  // namespace server
