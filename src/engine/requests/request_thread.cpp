#include "engine/requests/request_thread.h"

#include <algorithm>
#include <chrono>

#include "engine/requests/url.h"
#include "engine/system_facts.h"

namespace dance {

using Time = std::chrono::steady_clock::time_point;
constexpr float slowest = 4000;  // bytes per second, on the slowest line that can still carry a photo

struct RequestThread::Online {
  std::shared_ptr<Transfer> transfer;
  CURLM* multi;
  CURL* easy = curl_easy_init();
  curl_slist* headers = nullptr;
  std::string failure;  // why the client itself refused the answer
  char detail[CURL_ERROR_SIZE] = "";
  std::size_t given = 0;  // how many bytes of an upload have been passed on
  curl_off_t moved = 0;  // bytes in both directions
  Time since = Time::clock::now();  // when that number last changed

  Online(std::shared_ptr<Transfer> t, CURLM* m) : transfer(std::move(t)), multi(m) {}
  ~Online() {
    curl_multi_remove_handle(multi, easy);
    curl_easy_cleanup(easy);
    curl_slist_free_all(headers);
  }

  template <class T>
  void set(CURLoption option, T value) {
    if (const auto result = curl_easy_setopt(easy, option, value)) throw std::runtime_error(curl_easy_strerror(result));
  }
  void start();
  void upload();
  /// Whether no byte has moved in either direction for too long. Until it is connected, `connectLimit` applies instead.
  bool stalled();
  void end(std::string failure);
  static std::size_t take(char* bytes, std::size_t, std::size_t count, void* self);
  static std::size_t give(char* bytes, std::size_t, std::size_t count, void* self);
};

/// Whether the text has a line break: the server would take what follows for a line of its own.
static bool breaks(const std::string& text) { return text.find_first_of(std::string_view("\r\n\0", 3)) != text.npos; }

void RequestThread::Online::start() {
  const WebCall& call = transfer->call;
  const std::string url = sendable(call.url);
  set(CURLOPT_URL, url.c_str());
  // Neither an address nor a redirect may lead to other services. Only an address may lead to a file, which begin() reads.
  const bool uploads = call.method == "PUT" && url.starts_with("ftp://");
  set(CURLOPT_PROTOCOLS_STR, uploads ? "ftp" : "http,https");
  set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
  set(CURLOPT_FOLLOWLOCATION, 1L);
  set(CURLOPT_MAXREDIRS, 20L);
  set(CURLOPT_NOSIGNAL, 1L);
  set(CURLOPT_QUICK_EXIT, 1L);  // a name server that does not answer holds up nobody else
  set(CURLOPT_ERRORBUFFER, detail);
  set(CURLOPT_CONNECTTIMEOUT_MS, long(call.connectLimit * 1000));
  // An idle connection may have died unnoticed when the phone changed networks. It is only reused for a few seconds, and never
  // for a request with a body.
  set(CURLOPT_MAXAGE_CONN, 5L);
  set(CURLOPT_FRESH_CONNECT, long(!call.body.empty()));
  set(CURLOPT_TIMEOUT_MS, long(call.wholeLimit * 1000));
  set(CURLOPT_FAILONERROR, long(!call.file.empty()));  // no error page in place of a file
  if (call.proxy) set(CURLOPT_PROXY, call.proxy->c_str());
  set(CURLOPT_WRITEFUNCTION, &take);
  set(CURLOPT_WRITEDATA, this);

  if (uploads) {
    upload();
  } else if (call.method == "HEAD") {
    set(CURLOPT_NOBODY, 1L);
  } else if (call.method != "GET" || !call.body.empty()) {
    set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(call.body.size()));
    set(CURLOPT_POSTFIELDS, call.body.empty() ? "" : asText(call.body).data());
    if (call.method != "POST") set(CURLOPT_CUSTOMREQUEST, call.method.c_str());
  }
  if (breaks(call.method)) throw std::invalid_argument("a method may not hold a line break");
  headers = curl_slist_append(headers, "Expect:");  // without this, a long body waits a second for the server's permission
  for (auto& [name, value] : call.headers) {
    if (breaks(name) || breaks(value)) throw std::invalid_argument("a header may not hold a line break");
    headers = curl_slist_append(headers, (name + (value.empty() ? ";" : ": " + value)).c_str());
  }
  set(CURLOPT_HTTPHEADER, headers);
  transfer->openFile();
  curl_multi_add_handle(multi, easy);
}

/// An upload by FTP, encrypted if the server offers it.
void RequestThread::Online::upload() {
  const WebCall& call = transfer->call;
  if (breaks(call.account) || breaks(call.password)) throw std::invalid_argument("a login may not hold a line break");
  set(CURLOPT_UPLOAD, 1L);
  set(CURLOPT_INFILESIZE_LARGE, curl_off_t(call.body.size()));
  set(CURLOPT_READFUNCTION, &give);
  set(CURLOPT_READDATA, this);
  set(CURLOPT_USERNAME, call.account.c_str());
  set(CURLOPT_PASSWORD, call.password.c_str());
  set(CURLOPT_USE_SSL, long(CURLUSESSL_TRY));
  // A later request may close a kept connection, and would take the server's goodbye for its own status.
  set(CURLOPT_FORBID_REUSE, 1L);
}

std::size_t RequestThread::Online::give(char* bytes, std::size_t, std::size_t count, void* self) {
  auto& online = *static_cast<Online*>(self);
  const Bytes& body = online.transfer->call.body;
  count = std::min(count, body.size() - online.given);
  std::copy_n(body.begin() + std::ptrdiff_t(online.given), count, bytes);
  online.given += count;
  return count;
}

std::size_t RequestThread::Online::take(char* bytes, std::size_t, std::size_t count, void* self) {
  auto& online = *static_cast<Online*>(self);
  try {
    curl_off_t total = 0;  // the answer's length, or -1 when the server doesn't say
    curl_easy_getinfo(online.easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &total);
    online.transfer->total = std::max<curl_off_t>(total, 0);
    online.transfer->take({bytes, count});
    return count;
  } catch (const std::exception& failure) {
    online.failure = failure.what();
    return CURL_WRITEFUNC_ERROR;
  }
}

bool RequestThread::Online::stalled() {
  curl_off_t connected = 0, up = 0, down = 0;
  curl_easy_getinfo(easy, CURLINFO_PRETRANSFER_TIME_T, &connected);
  curl_easy_getinfo(easy, CURLINFO_SIZE_UPLOAD_T, &up);
  curl_easy_getinfo(easy, CURLINFO_SIZE_DOWNLOAD_T, &down);
  transfer->sent = up;
  const Time now = Time::clock::now();
  if (!connected || std::exchange(moved, up + down) != up + down) since = now;
  // The system accepts a whole body at once, but a slow line needs much longer to carry it.
  const float limit = transfer->call.stallLimit, carried = down ? 0 : float(up) / slowest;
  return limit > 0 && std::chrono::duration<float>(now - since).count() > limit + carried;
}

void RequestThread::Online::end(std::string failure) {
  long status = 0;
  curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
  transfer->status = int(status);
  curl_off_t up = 0;
  curl_easy_getinfo(easy, CURLINFO_SIZE_UPLOAD_T, &up);
  transfer->sent = up;
  if (failure.empty() && (status < 200 || status > 299)) failure = "the server answered with status " + std::to_string(status);
  transfer->end(std::move(failure));
}

RequestThread::RequestThread() {
  curl_global_init(CURL_GLOBAL_DEFAULT);
  multi_ = curl_multi_init();
  curl_multi_setopt(multi_, CURLMOPT_MAX_HOST_CONNECTIONS, 512L);
  thread_ = std::thread([this, stored = systemFacts.persistentPath] {
    removeLostParts(stored);
    run();
  });
  running = this;
}

RequestThread::~RequestThread() {
  running = nullptr;
  {
    const std::lock_guard guard(lock_);
    ending_ = true;
  }
  curl_multi_wakeup(multi_);
  thread_.join();
  online_.clear();
  curl_multi_cleanup(multi_);
  curl_global_cleanup();
}

void RequestThread::start(std::shared_ptr<Transfer> transfer) {
  static RequestThread thread;
  {
    const std::lock_guard guard(thread.lock_);
    thread.fresh_.push_back(std::move(transfer));
  }
  wake();
}

void RequestThread::wake() {
  if (running) curl_multi_wakeup(running->multi_);
}

void RequestThread::run() {
  const auto cancelled = [](const auto& each) { return bool(each->transfer->cancelled); };
  for (;;) {
    std::vector<std::shared_ptr<Transfer>> fresh;
    {
      const std::lock_guard guard(lock_);
      if (ending_) return;
      fresh.swap(fresh_);
    }
    std::erase_if(online_, cancelled);
    std::erase_if(local_, [&](const Local& each) { return cancelled(&each); });
    for (auto& transfer : fresh) begin(std::move(transfer));
    int count = 0;
    curl_multi_perform(multi_, &count);
    while (const CURLMsg* message = curl_multi_info_read(multi_, &count))
      if (message->msg == CURLMSG_DONE) finish(message->easy_handle, message->data.result);
    std::erase_if(online_, [](auto& each) {
      if (!each->stalled()) return false;
      each->end("the server fell silent");
      return true;
    });
    if (local_.empty())
      curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
    else
      readLocal();
  }
}

void RequestThread::begin(std::shared_ptr<Transfer> transfer) {
  if (transfer->cancelled) return;
  if (LocalFile::names(transfer->call.url)) {
    local_.push_back({std::move(transfer), {}});
    return;
  }
  auto& online = *online_.emplace_back(std::make_unique<Online>(transfer, multi_));
  // That many idle connections are kept by default, too, but curl 8.22 never closes those above the default.
  curl_multi_setopt(multi_, CURLMOPT_MAXCONNECTS, long(4 * online_.size()));
  try {
    online.start();
  } catch (const std::exception& failure) {
    transfer->end(failure.what());
    online_.pop_back();
  }
}

void RequestThread::finish(CURL* easy, CURLcode result) {
  const auto at = std::ranges::find(online_, easy, [](auto& each) { return each->easy; });
  Online& online = **at;
  if (online.failure.empty() && result != CURLE_OK && result != CURLE_HTTP_RETURNED_ERROR)
    online.failure = *online.detail ? online.detail : curl_easy_strerror(result);
  online.end(online.failure);
  online_.erase(at);
}

/// Reads the next piece of the first file in the queue.
void RequestThread::readLocal() {
  auto& [transfer, file] = local_.front();
  try {
    if (!file.read) {
      file = LocalFile::open(transfer->call.url, package_);
      transfer->total = file.size;
      if (transfer->call.file.empty()) transfer->bytes.reserve(std::size_t(std::min(file.size, transfer->call.sizeLimit)));
      transfer->openFile();
    }
    static char piece[1 << 18];
    if (const auto count = file.read(piece, sizeof piece)) return transfer->take({piece, count});
    transfer->end();
  } catch (const std::exception& failure) {
    transfer->end(failure.what());
  }
  local_.erase(local_.begin());
  if (local_.empty()) package_ = {};
}

}  // namespace dance
