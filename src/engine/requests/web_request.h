// Everything the client fetches from a URL or sends to one. One thread carries out all requests; the main thread sees their
// results near the start of a frame:
//
//   const auto list = WebRequest::send({.url = address});
//   co_await until([&] { return list->done(); });
//   if (list->succeeded()) read(list->text());
//
// http and https follow redirects and check certificates. "ftp" is only for uploads: a PUT stores the body there. Local files
// are fetched in the same way: "file:///folder/name", or "jar:file:///PACKAGE!/assets/name" for a file in the installed
// package, which is a folder or a zip. Local paths are written as they are, without escapes.
#pragma once
#include <functional>

#include "engine/binding/class_table.h"

namespace dance {

class WebRequest;
struct Transfer;  // what the two threads share

/// What to send, and what to do with the answer.
struct WebCall {
  std::string url;
  std::string method = "GET";
  std::vector<std::pair<std::string, std::string>> headers = {};
  Bytes body = {};
  std::string account = {}, password = {};  // for uploads by FTP
  /// The answer goes into this file, which has ".part" behind its name until it is whole. Empty: into memory.
  std::string file = {};
  /// In real seconds; the last two may be 0 for no limit. A stall is a time without a single byte; a body gets extra time, as
  /// slow lines take long to carry it.
  float connectLimit = 15, stallLimit = 15, wholeLimit = 0;
  /// A longer answer is a failure.
  std::int64_t sizeLimit = 256 << 20;
  /// Without a value the system's settings apply; an empty one means a direct connection.
  std::optional<std::string> proxy = {};
  /// Called on the main thread: once a frame while bytes arrive, and once at the end. Never after cancel().
  std::function<void(WebRequest&)> progressed = {}, finished = {};

  /// Replaces an earlier header of that name.
  void setHeader(const std::string& name, std::string value);
};

class WebRequest : public Object {
  PLAIN_CLASS(WebRequest, Object)
 public:
  /// The request runs for as long as somebody holds it.
  [[nodiscard]] static Shared<WebRequest> send(WebCall call);
  explicit WebRequest(WebCall call);
  ~WebRequest() override;

  const std::string& url() const;
  bool done() const { return done_; }
  /// Done, and every byte has arrived. An answer with a status other than 2xx is a failure.
  bool succeeded() const { return done_ && error_.empty(); }
  const std::string& error() const { return error_; }
  /// The HTTP status of the answer; 0 when there was none.
  int status() const;
  /// 0 to 1; 0 while the size of the answer is not known.
  float progress() const;
  /// How much of the body has been sent, from 0 to 1; 1 when there is no body.
  float uploadProgress() const;
  std::int64_t received() const;
  std::int64_t total() const;  // 0 when the server did not say

  /// The answer, even if it came with a failure; empty until the request is done.
  const Bytes& bytes() const;
  /// Hands over the answer, which may be large, without a copy. From then on bytes() is empty.
  Bytes takeBytes();
  std::string_view text() const;

  /// Blocks the caller until the request is done, for the few that can't wait for a later frame. Give the call a `wholeLimit`.
  void wait();
  /// Ends the request at once, as a failure. A file that isn't complete yet is deleted.
  void cancel();

 private:
  friend struct Requests;
  void arrive();

  std::function<void(WebRequest&)> progressed_, finished_;
  std::shared_ptr<Transfer> transfer_;
  std::string error_;
  std::int64_t told_ = 0;  // bytes at the last call of `progressed`
  bool done_ = false;
};

}  // namespace dance
