/*
 * Places a test order with one signed web request and turns the answer into a Payment. The values
 * go into two texts, an encoded form that is sent and a plain query that is signed together with
 * the time and the path. A build without a service and a failed request are told in error_msg,
 * whereas an answer without a proper order id throws, so callers have to deal with both.
 */
#include "platform/sdk/orders/order_apply.h"

#include <openssl/hmac.h>

#include <chrono>

#include "engine/requests/url.h"
#include "engine/requests/web_request.h"
#include "foundation/build_settings.h"
#include "foundation/text/base64.h"
#include "foundation/text/json_data.h"

namespace dance {

namespace {
constexpr float patience = 10;
std::string pathOf(const std::string& game) { return "/vantle_sandbox/games/" + game + "/orders"; }
}  // namespace

std::string OrderApply::GameId{build_settings::sandboxGameId}, OrderApply::ApiKey{build_settings::sandboxApiKey};
// Statics of one file are set up from top to bottom, so GameId has to stay above this line, which
// reads it. The path starts with a slash that substr drops, so the host in the build settings has
// to end with one.
std::string OrderApply::ApplyOrderUrl =
    build_settings::sandboxOrderHost.empty() ? "" : std::string(build_settings::sandboxOrderHost) + pathOf(GameId).substr(1);

Shared<Payment> OrderApply::apply(std::string uid, std::string goods_name, std::string price) {
  HOTFIX_STATIC(apply, uid, goods_name, price);
  auto payment = make<Payment>();
  if (ApplyOrderUrl.empty() || ApiKey.empty()) {
    payment->error_msg = "this build has no payment service for test orders";
    return payment;
  }
  std::string form, query;  // the query's values stay unencoded, for the signature
  for (auto& [name, value] : {std::pair("uid", &uid), std::pair("&goods_name", &goods_name), std::pair("&price", &price)}) {
    form += std::string(name) + "=" + formValue(*value);
    query += std::string(name) + "=" + *value;
  }
  // Taken once, as the header has to carry the very second that was signed.
  const std::string time = std::to_string(CurrentTimestamp());
  // Four lines are signed: the method, the time, the query and the path with its leading slash.
  // For uid 7, goods "gem box" and price 6 the query is "uid=7&goods_name=gem box&price=6", with
  // the blank as it is, while the form has it encoded.
  const Bytes signature = HmacSha1Sign(ApiKey, "POST\n" + time + "\n" + query + "\n" + pathOf(GameId));
  const auto body = asBytes(form);
  const auto request = WebRequest::send({.url = ApplyOrderUrl,
                                         .method = "POST",
                                         .headers = {{"Content-Type", "application/x-www-form-urlencoded; charset=utf-8"},
                                                     {"Authorization", "VANTLE :" + toBase64(asText(signature))},
                                                     {"X-Vantle-Timestamp", time}},
                                         .body = {body.begin(), body.end()},
                                         .wholeLimit = patience});
  request->wait();
  if (!request->succeeded()) {
    payment->error_msg = request->error();
    return payment;
  }
  const Any reply = JsonData::read(request->text());
  const Any order = present(reply.object<JsonData>()).at("order"), id = present(order.object<JsonData>()).at("id");
  // A number is refused too, although toText could turn it into a text.
  if (!id.exactly<std::string>()) throw std::invalid_argument("the order's id is no text");
  payment->success = true;
  payment->order_id = id.toText();
  return payment;
}

Bytes OrderApply::HmacSha1Sign(std::string key, std::string input) {
  HOTFIX_STATIC(HmacSha1Sign, key, input);
  // Room for the longest digest that OpenSSL makes. SHA-1 fills 20 bytes, and the rest is cut off
  // below so that it does not get into the signature's Base64 text.
  Bytes digest(EVP_MAX_MD_SIZE);
  unsigned size = 0;
  if (!HMAC(EVP_sha1(), key.data(), int(key.size()), asBytes(input).data(), input.size(), digest.data(), &size))
    throw std::runtime_error("the order can not be signed");
  digest.resize(size);
  return digest;
}

std::int64_t OrderApply::CurrentTimestamp() {
  HOTFIX_STATIC(CurrentTimestamp);
  using namespace std::chrono;
  return system_clock::to_time_t(system_clock::now());
}

MEMBERS_AS(Payment, "Pavis.Payment") { return {FIELD(success), FIELD(order_id), FIELD(error_msg), CONSTRUCTOR()}; }

MEMBERS_AS(OrderApply, "Pavis.OrderApply") {
  return {METHOD(apply), HIDDEN(HmacSha1Sign), HIDDEN(CurrentTimestamp), HIDDEN_FIELD(GameId), HIDDEN_FIELD(ApiKey),
          HIDDEN_FIELD(ApplyOrderUrl), HOST_CONSTRUCTOR};
}

}  // namespace dance
