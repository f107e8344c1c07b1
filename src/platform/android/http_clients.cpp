// The host's HTTP clients. The caller gives each request a number, and a message with that number tells when it has finished.
#include "engine/requests/http_names.h"
#include "engine/requests/web_request.h"
#include "platform/android_host.h"

namespace dance::android_host {

namespace {

// Collects the settings in `call` until the start. `request` is null before that, and then stays
// for the questions about status and data until the client is removed.
struct HttpClient {
  // Limits the size to 64 << 20 = 67108864 bytes, which is 64 MiB.
  WebCall call{.url = {}, .sizeLimit = 64 << 20};
  Shared<WebRequest> request;
};
std::map<int, HttpClient> clients;

int idOf(const AnyList& arguments) { return arguments.at(0).as<int>(); }
HttpClient& clientOf(const AnyList& arguments) {
  const auto client = clients.find(idOf(arguments));
  if (client == clients.end()) throw std::runtime_error("no HTTP client " + std::to_string(idOf(arguments)));
  return client->second;
}
// The client's number is argument 0, so a method's own arguments begin at 1.
std::string textOf(const AnyList& arguments) { return arguments.at(1).as<std::string>(); }

// Serves both BeginGetResponse and BeginGetResponsePost. A second argument, when there is one, is
// the body.
Any start(const AnyList& arguments) {
  HttpClient& client = clientOf(arguments);
  if (arguments.size() > 1) client.call.body = arguments[1].as<Bytes>();
  // Captures the number as text and not the client, which may have been removed by the time the
  // request finishes. The message goes through the queue of `post`, so the receiver runs at the
  // next delivery and not inside this callback.
  client.call.finished = [id = std::to_string(idOf(arguments))](WebRequest&) {
    post("/CommonScript/ClientNetwork", "HttpCallback", id);
  };
  client.request = WebRequest::send(client.call);
  return {};
}
/// Returns the name of the server's status, or why the request failed.
Any statusOf(const AnyList& arguments) {
  const auto& request = clientOf(arguments).request;
  if (!request) return "";
  // Broken means that there is no status at all, or that the request failed in spite of a 200. A
  // 404 is a proper answer and returns its status name.
  const bool broken = !request->status() || (!request->succeeded() && request->status() == 200);
  return broken ? request->error() : nameOf(HttpStatusCode(request->status()));
}

/// Makes a Java method that sets a header or another part of the request.
template <class F>
Function sets(F part) {
  // The client is looked up before `part` runs, so even a setter that ignores its value throws for
  // an unknown number.
  return [part](const AnyList& arguments) -> Any {
    part(clientOf(arguments).call, arguments);
    return {};
  };
}
// Only the pointer is captured, so the name has to outlive the table, as a string literal does.
Function setsHeader(const char* name) {
  return sets([name](WebCall& call, auto& arguments) { call.setHeader(name, textOf(arguments)); });
}

const char managerName[] = "com.brova.nativesocket.MHttpClientMgr";
const JavaClass manager(managerName, {
    {"GetInstance", [](auto&) -> Any {
       static const auto instance = make<JavaObject>(managerName);
       return instance;
     }},
    {"AddMHttpClient", [](auto& arguments) -> Any {
       // Adding a number that is in use replaces its client with a fresh one, without the old
       // settings and request.
       clients[idOf(arguments)] = {};
       return {};
     }},
    {"RemoveMHttpClient", [](auto& arguments) -> Any {
       // Removing an unknown number does nothing.
       clients.erase(idOf(arguments));
       return {};
     }},
    {"SetUrl", sets([](WebCall& call, auto& arguments) { call.url = textOf(arguments); })},
    {"SetMethod", sets([](WebCall& call, auto& arguments) { call.method = textOf(arguments); })},
    {"SetTimeout", sets([](WebCall& call, auto& arguments) { call.wholeLimit = arguments.at(1).template as<float>(); })},
    {"SetContentType", setsHeader("Content-Type")},
    {"SetUserAgent", setsHeader("User-Agent")},
    {"SetContentLength", sets([](WebCall&, auto&) {})},  // the length follows from the body
    {"SetHeaders", sets([](WebCall& call, auto& arguments) {
       call.setHeader(headerField(textOf(arguments)), arguments.at(2).template as<std::string>());
     })},
    {"BeginGetResponse", start},
    {"BeginGetResponsePost", start},
    {"GetStatusCode", statusOf},
    {"EndGetData", [](auto& arguments) -> Any {
       // Empty until the request has been started.
       const auto& request = clientOf(arguments).request;
       return request ? Any(request->bytes()) : Any();
     }},
});

}  // namespace
}  // namespace dance::android_host
