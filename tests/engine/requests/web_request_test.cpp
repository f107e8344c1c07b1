/*
 * Sends real requests through WebRequest to servers that run inside the test and to file and jar
 * addresses, then checks what comes back. A FaultServer is given a function from request to reply,
 * which can cut, stall or mislabel its answer on purpose. The usual path is to fill a WebCall,
 * send it, run frames until the request is done, and compare its text, error, status and progress
 * with what is expected. Calls that name a file are also judged by what lies in the test's own
 * temporary folder. Removing lost parts and masking addresses are checked without a request.
 */
#include "engine/requests/web_request.h"

#include <openssl/ssl.h>

#include <filesystem>
#include <fstream>
#include <set>

#include "engine/part_file.h"
#include "engine/requests/fault_server.h"
#include "engine/requests/form.h"
#include "engine/requests/url.h"
#include "script.h"
#include "temp_folder.h"
#include "zipped.h"

namespace dance {
namespace {

namespace fs = std::filesystem;

// Gives "none" for a file that can't be opened, so that a missing file is told apart from an empty
// one.
std::string contents(const fs::path& path) {
  std::ifstream in(path, std::ios::binary);
  return in ? std::string(std::istreambuf_iterator<char>(in), {}) : "none";
}

class WebRequests : public testing::Test {
 protected:
  // Requests advance while frames run, so this runs frames until the request is done. If it never
  // is, the expectation fails, but the test goes on with the unfinished request.
  static Shared<WebRequest> finish(WebCall call) {
    auto request = WebRequest::send(std::move(call));
    EXPECT_TRUE(framesUntil([&] { return request->done(); }));
    return request;
  }
  // Must stay above folder: members are initialized in the order of their declaration, and folder
  // copies this one's path.
  const TempFolder temporary;
  const fs::path folder = temporary.path;
};

TEST_F(WebRequests, SendWhatTheyAreGiven) {
  FaultServer server([](const FaultServer::Request& r) -> FaultServer::Reply {
    // The new place is given without a host, so the request has to complete it from the address it
    // came from.
    if (r.target == "/moved") return {.status = 302, .headers = "Location: /there\r\n"};
    return {.body = r.method + " " + r.target + " " + r.body};
  });
  // The space and the UTF-8 bytes of the path are escaped, while the %20 that is already there
  // must not become %2520. The space at the end comes from the handler, which puts one before the
  // empty body.
  EXPECT_EQ(finish({.url = server.address + "/a b/\xE6\xAD\x8C?x=%20"})->text(), "GET /a%20b/%E6%AD%8C?x=%20 ");
  EXPECT_EQ(finish({.url = server.address + "/moved"})->text(), "GET /there ");
  // The zero in the middle shows that the body goes by its length. For the same reason the
  // expected text has its length written out: 8 characters of "POST /p " and 3 of the body make
  // 11.
  const Bytes body{'x', 0, 'y'};
  const auto posted = finish(
      {.url = server.address + "/p", .method = "POST", .headers = {{"Cookie", "c=1"}, {"X-None", ""}}, .body = body});
  EXPECT_EQ(posted->text(), std::string_view("POST /p x\0y", 11));
  EXPECT_EQ(posted->progress(), 1);
  // A header with an empty value is still sent, with nothing after its colon.
  EXPECT_NE(server.requests().back().headers.find("Cookie: c=1\r\nX-None:\r\n"), std::string::npos);
  EXPECT_EQ(finish({.url = server.address, .method = "POST"})->text(), "POST / ");
  const auto count = server.requests().size();
  // A line break in a value would start a header of its own. Such a call must fail before it
  // reaches the server, so the count of requests stays the same.
  EXPECT_FALSE(finish({.url = server.address, .headers = {{"A", "b\r\nHost: other"}}})->succeeded());
  EXPECT_EQ(server.requests().size(), count);
}

TEST_F(WebRequests, CarryAFileInAForm) {
  FaultServer server([](const FaultServer::Request& r) -> FaultServer::Reply { return {.body = r.headers + "\n" + r.body}; });
  WebCall call{.url = server.address};
  // The content holds "----form0", which would end the part early if it were the boundary, so
  // "----form1" is expected instead. The quote and the line break in the file name become
  // %22%0D%0A, or they would end the name and its header line.
  setForm(call, {.field = "Sound", .fileName = "a\"\r\nb.wav", .type = "audio/wav", .content = {'-', '-', '-', '-', 'f', 'o', 'r', 'm', '0', 0}});
  const auto sent = finish(std::move(call));
  // The length is given because the content ends with a zero byte, at which a plain literal would
  // be cut off.
  const std::string_view want(
      "------form1\r\nContent-Disposition: form-data; name=\"Sound\"; filename=\"a%22%0D%0Ab.wav\"\r\nContent-Type: audio/wav\r\n\r\n"
      "----form0\0\r\n------form1--\r\n", 141);
  // Only the end is compared, as the handler puts the request's headers before the body.
  EXPECT_TRUE(sent->text().ends_with(want)) << sent->text();
  EXPECT_NE(sent->text().find("Content-Type: multipart/form-data; boundary=----form1\r\n"), std::string_view::npos);
  EXPECT_EQ(sent->uploadProgress(), 1);
}

TEST_F(WebRequests, TellEveryFailure) {
  FaultServer server([](const FaultServer::Request& r) -> FaultServer::Reply {
    if (r.target == "/gone") return {.body = "a page", .status = 404};
    if (r.target == "/cut") return {.body = "0123456789", .sent = 5};
    // The second chunk announces 5 bytes, but only 2 follow. There is no Content-Length that could
    // show the loss.
    if (r.target == "/chunks")
      return {.body = "5\r\n01234\r\n5\r\n01", .headers = "Transfer-Encoding: chunked\r\n", .sized = false};
    if (r.target == "/silent") return {.body = "0123456789", .sent = 5, .silent = true};
    if (r.target == "/file") return {.status = 302, .headers = "Location: file:///etc/passwd\r\n"};
    return {.body = std::string(2000, 'x'), .sized = r.target != "/endless"};
  });
  const struct {
    const char* what;
    WebCall call;
    // An empty string is found in every message, so these cases only ask that there is some
    // message.
    const char* error;  // a part of the expected message
    // Stays 0 where no HTTP answer arrived. A failure after the headers keeps the status that came
    // with them, even 200.
    int status;
  } cases[] = {
      {"no page", {.url = "/gone"}, "status 404", 404},
      {"half an answer", {.url = "/cut"}, "", 200},
      {"half a chunk", {.url = "/chunks"}, "", 200},
      {"a stall", {.url = "/silent", .stallLimit = 0.1f}, "silent", 200},
      {"too slow", {.url = "/silent", .wholeLimit = 0.2f}, "timed out", 200},
      {"led to a file", {.url = "/file"}, "", 302},
      {"too long", {.url = "/long", .sizeLimit = 1000}, "longer than 1000 bytes", 200},
      {"too long without a length", {.url = "/endless", .sizeLimit = 1000}, "longer than 1000 bytes", 200},
      {"no server", {.url = "http://127.0.0.1:1/"}, "", 0},
      {"no scheme we know", {.url = "gopher://127.0.0.1/"}, "", 0},
      {"no address", {.url = ""}, "", 0},
      {"no file", {.url = "file:///no/such/file"}, "No such file", 0},
  };
  const fs::path file = folder / "answer";
  // Each case runs twice, once into memory and once into a file, and must fail in the same way.
  for (const auto& c : cases)
    for (const bool toFile : {false, true}) {
      WebCall call = c.call;
      // Only paths get the server's address in front. The other addresses, the empty one among
      // them, are sent as they stand.
      if (call.url.starts_with('/')) call.url = server.address + call.url;
      if (toFile) call.file = file;
      // Written anew for each run: a failed request must leave the earlier file untouched and no
      // part beside it.
      std::ofstream(file) << "old";
      const auto request = finish(call);
      EXPECT_FALSE(request->succeeded()) << c.what;
      EXPECT_FALSE(request->error().empty()) << c.what;
      EXPECT_NE(request->error().find(c.error), std::string::npos) << c.what << ": " << request->error();
      EXPECT_EQ(request->status(), c.status) << c.what;
      EXPECT_EQ(contents(file), "old") << c.what;
      EXPECT_FALSE(fs::exists(folder / "answer.part")) << c.what;
    }
  EXPECT_EQ(finish({.url = server.address + "/gone"})->text(), "a page") << "the page tells why";
}

TEST_F(WebRequests, WaitLongerWhileASlowLineMayCarryTheirBody) {
  FaultServer server([](const FaultServer::Request& r) -> FaultServer::Reply {
    // This is 15 times the stall limit of 0.1 seconds used below, so only a longer allowance lets
    // the request through.
    if (r.target == "/slow") std::this_thread::sleep_for(std::chrono::milliseconds(1500));
    return {.body = "0123456789", .sent = r.target == "/silent" ? 5u : 10u, .silent = r.target == "/silent"};
  });
  const Bytes body(40'000, 'x');
  const auto send = [&](const char* target, const Bytes& sent) {
    return finish({.url = server.address + target, .method = "POST", .body = sent, .stallLimit = 0.1f})->error();
  };
  // With 40,000 bytes to send, the silence may mean that the body is still on its way, so the
  // request waits. With a single byte the same pause counts as a stall.
  EXPECT_EQ(send("/slow", body), "");
  EXPECT_EQ(send("/slow", {'x'}), "the server fell silent");
  EXPECT_EQ(send("/silent", body), "the server fell silent") << "the answer has begun: the body is there";
}

TEST_F(WebRequests, TrustNoBodyToAConnectionThatMayBeDead) {
  FaultServer server([](const FaultServer::Request&) -> FaultServer::Reply { return {.body = "x"}; });
  // The two empty bodies may share a connection. The third request has something to lose if a kept
  // connection turns out to be closed, so it must open a new one.
  for (const Bytes& body : {Bytes(), Bytes(), Bytes{'x'}}) finish({.url = server.address, .method = "POST", .body = body});
  const auto sent = server.requests();
  EXPECT_EQ(sent[1].connection, sent[0].connection);
  EXPECT_NE(sent[2].connection, sent[1].connection);
}

TEST_F(WebRequests, RefuseACertificateThatNobodyVouchesFor) {
  EVP_PKEY* const key = EVP_EC_gen("P-256");
  X509* const own = X509_new();
  // Valid from a minute ago until an hour from now, so that the dates are no reason to refuse it.
  X509_gmtime_adj(X509_getm_notBefore(own), -60);
  X509_gmtime_adj(X509_getm_notAfter(own), 3600);
  const auto* host = reinterpret_cast<const unsigned char*>("127.0.0.1");
  X509_NAME_add_entry_by_txt(X509_get_subject_name(own), "CN", MBSTRING_ASC, host, -1, -1, 0);
  // Issuer and subject are the same and the certificate is signed with its own key, so no known
  // authority stands behind it.
  X509_set_issuer_name(own, X509_get_subject_name(own));
  X509_set_pubkey(own, key);
  // The signature covers the fields above, so it has to come after all of them.
  X509_sign(own, key, EVP_sha256());
  SSL_CTX* const context = SSL_CTX_new(TLS_server_method());
  SSL_CTX_use_certificate(context, own);
  SSL_CTX_use_PrivateKey(context, key);

  const int listener = ::socket(AF_INET, SOCK_STREAM, 0);
  // Port 0 lets the system choose a free one. getsockname then writes the chosen port back into
  // this variable, from which the address of the request is made.
  sockaddr_in at{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
  socklen_t size = sizeof at;
  ASSERT_EQ(::bind(listener, reinterpret_cast<sockaddr*>(&at), size) | ::listen(listener, 1), 0);
  ::getsockname(listener, reinterpret_cast<sockaddr*>(&at), &size);
  // Serves a single connection with blocking calls, beside the frames that finish() runs. The join
  // below returns once that connection has ended.
  std::thread server([&] {
    const int peer = ::accept(listener, nullptr, nullptr);
    SSL* const secure = SSL_new(context);
    SSL_set_fd(secure, peer);
    if (SSL_accept(secure) == 1) {
      // A complete, valid answer: if the client accepted the certificate, the request would
      // succeed and the test would notice.
      constexpr std::string_view reply = "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nhi";
      SSL_write(secure, reply.data(), int(reply.size()));
    }
    SSL_free(secure);
    ::close(peer);
  });
  const auto request = finish({.url = "https://127.0.0.1:" + std::to_string(ntohs(at.sin_port)) + "/"});
  server.join();
  EXPECT_FALSE(request->succeeded());
  EXPECT_NE(request->error().find("certificate"), std::string::npos) << request->error();
  ::close(listener);
  // The context holds its own references to certificate and key, so the test still has to free the
  // ones it made.
  SSL_CTX_free(context);
  X509_free(own);
  EVP_PKEY_free(key);
}

TEST_F(WebRequests, FillFilesThatAppearWhole) {
  std::atomic<bool> held = true;
  FaultServer server([&](const FaultServer::Request& r) -> FaultServer::Reply {
    // Sends 40 of the 100 announced bytes and then keeps the connection open, which holds the
    // request in the middle of its file.
    if (r.target == "/held") return {.body = std::string(100, 'h'), .sent = 40, .silent = true};
    return {.body = r.target};
  });
  const fs::path file = folder / "song.bytes", part = folder / "song.bytes.part";
  std::ofstream(file) << "old";
  // The handlers below refer to this and to the flag after it, so both are declared before the
  // request and outlive it.
  std::vector<std::int64_t> steps;
  bool finished = false;
  auto first = WebRequest::send({.url = server.address + "/held", .file = file,
                                 .progressed = [&](WebRequest& r) {
                                   steps.push_back(r.received());
                                   // The step is recorded before the throw, so the list goes on
                                   // growing although each call of the handler fails.
                                   throw std::runtime_error("a handler fails");
                                 },
                                 .finished = [&](WebRequest&) { finished = true; }});
  ASSERT_TRUE(framesUntil([&] { return !steps.empty() && steps.back() == 40; }));
  EXPECT_FLOAT_EQ(first->progress(), 0.4f);
  ::send(server.requests().back().connection, "more", 4, MSG_NOSIGNAL);
  // The four bytes of "more", written straight to the server's connection, take the count from 40
  // to 44.
  EXPECT_TRUE(framesUntil([&] { return steps.back() == 44; })) << "a handler that has failed is told of the rest";
  // Until the body is complete, the bytes gather in the .part file and the old content stays
  // readable under the real name.
  EXPECT_EQ(contents(file), "old");
  EXPECT_TRUE(fs::exists(part));
  EXPECT_FALSE(finish({.url = server.address + "/two", .file = file})->succeeded()) << "two can not fill one file";

  // Takes effect at once, without another frame, and gives up the part, so that the next request
  // can fill the same file.
  first->cancel();
  EXPECT_TRUE(first->done());
  EXPECT_EQ(first->error(), "cancelled");
  EXPECT_TRUE(finish({.url = server.address + "/next", .file = file})->succeeded());
  EXPECT_EQ(contents(file), "/next");
  EXPECT_FALSE(fs::exists(part));
  EXPECT_FALSE(finished) << "a cancelled request calls nobody";

  // A folder already has the wanted name, so the finished part can't be moved there. The request
  // then fails although the whole body arrived.
  fs::create_directory(folder / "taken");
  const auto refused = finish({.url = server.address + "/next", .file = folder / "taken"});
  EXPECT_FALSE(refused->succeeded());
  EXPECT_FALSE(fs::exists(folder / "taken.part")) << "a file that can't get its name goes away";

  first = WebRequest::send({.url = server.address + "/held", .file = file});
  ASSERT_TRUE(framesUntil([&] { return first->received() == 40; }));
  first = nullptr;  // dropping the request ends it as well
  // The part may outlive the request by some frames, so its removal is waited for.
  EXPECT_TRUE(framesUntil([&] { return !fs::exists(part); }));
}

TEST_F(WebRequests, LeaveNoPartsBehind) {
  fs::create_directories(folder / "music");
  for (auto* name : {"lost.part", "music/lost.bytes.part", "music/whole.bytes", "part"}) std::ofstream(folder / name) << "x";
  // An open PartFile keeps its part in use, so removeLostParts has to spare running.part although
  // its name looks like a lost one. The plain "part" stays as well, since it has no such ending.
  PartFile running;
  running.open(folder / "music/running");
  removeLostParts(folder);
  std::set<std::string> left;
  for (auto& each : fs::recursive_directory_iterator(folder)) left.insert(each.path().filename());
  EXPECT_EQ(left, (std::set<std::string>{"music", "whole.bytes", "running.part", "part"}));
  removeLostParts("");
}

TEST_F(WebRequests, ReadThePackage) {
  const fs::path plain = folder / "plain", packed = folder / "base.apk";
  const std::string large(3 << 20, 'L');
  fs::create_directories(plain / "assets");
  std::ofstream(plain / "assets/a.bytes") << "in a folder";
  // Lies beside the folder that stands in for the package, where "../secret" would lead. Reading
  // it through a file address shows that it exists, so a failed jar address was refused and not
  // merely mistaken.
  std::ofstream(folder / "secret") << "outside";
  const Bytes zip = zipped({{"assets/a.bytes", "in a zip"}, {"assets/large", large}});
  std::ofstream(packed, std::ios::binary).write(asText(zip).data(), std::streamsize(zip.size()));

  // The part before the "!" may be a folder as well as a zip, and both are read with the same form
  // of address.
  EXPECT_EQ(finish({.url = "jar:file://" + plain.string() + "!/assets/a.bytes"})->text(), "in a folder");
  EXPECT_EQ(finish({.url = "jar:file://" + packed.string() + "!/assets/a.bytes"})->text(), "in a zip");
  EXPECT_EQ(finish({.url = "jar:file://" + packed.string() + "!/assets/large"})->text(), large);
  EXPECT_EQ(finish({.url = "file://" + (folder / "secret").string()})->text(), "outside");
  // Paths that climb out of the package, a doubled slash, a missing entry, a folder, and an
  // address with no entry at all.
  for (auto* name : {"!/../secret", "!/assets/../../secret", "!//etc/passwd", "!/assets/none", "!/assets", ""})
    for (auto& package : {plain, packed}) {
      const auto request = finish({.url = "jar:file://" + package.string() + name});
      EXPECT_FALSE(request->succeeded()) << package << name << " " << request->text();
    }
}

// Values are hidden by the name of their parameter, in the query and after the "#", whatever the
// case of its letters. Similar names such as talk or osversion keep theirs, and so does token=1
// inside a path. A name and password before the host are hidden too, but a later @ in the path is
// left alone.
TEST(Urls, AreLoggedWithoutSecrets) {
  const struct {
    const char *url, *want;
  } cases[] = {
      {"http://h/reg?acc&password=a%20b&repassword=c&user_agree=1", "http://h/reg?acc&password=***&repassword=***&user_agree=1"},
      {"https://h/x?Access_Token=1&n=2&appkey=3#sign=4", "https://h/x?Access_Token=***&n=2&appkey=***#sign=***"},
      {"ftp://me:word@h/a@b?n=1", "ftp://***@h/a@b?n=1"},
      {"http://h/geo?ak=1&talk=2&location=31.2,121.5", "http://h/geo?ak=***&talk=2&location=***"},
      {"http://h/x?deviceId=1&mac=2&idfa=3&openUDID=4&osversion=5", "http://h/x?deviceId=***&mac=***&idfa=***&openUDID=***&osversion=5"},
      {"http://h/x?session=1&sauth=2&ticket=3&pass=4&orderId=5", "http://h/x?session=***&sauth=***&ticket=***&pass=***&orderId=5"},
      {"http://h/token=1/key", "http://h/token=1/key"},
      {"", ""},
  };
  for (auto& c : cases) EXPECT_EQ(masked(c.url), c.want);
}

}  // namespace
}  // namespace dance
