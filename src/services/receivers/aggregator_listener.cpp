// Receives the results of the channel aggregator's SDK, in the edition that has it, and passes them on to scripts. The SDK's
// side sends records and lists as JSON; scripts get them as JsonData, with these members:
//
//   a failure   msg
//   a login     userId, userName, token, openType, isGuest, msg
//   a payment   orderId, extra
#include "engine/log.h"
#include "foundation/text/json_data.h"
#include "luahost/script_class.h"
#include "platform/sdk/editions/aggregator_sdk.h"

namespace dance {

namespace {

/// Starts the SDK when the scene starts.
class AggregatorListener : public LuaBehaviour {
  CLASS(AggregatorListener, LuaBehaviour)
 public:
  void Start() override {
    HOTFIX(Start);
    Super::Start();
    engine_log::info("TessaryEventHandle  start...");
    aggregatorSdk.call("init");
    aggregatorSdk.call("setListener", {get_sceneObject()->get_name()});
  }
};
MemberList AggregatorListener::members() { return {METHOD(Start), BASE_CALL(Start)}; }

/// Logs a result before the script gets it: `told` returns the message to log, and may change the values for the script. Only
/// the results of sharing have names without an underscore.
using Told = std::function<std::string(AnyList& values)>;
ScriptHandler result(const char* name, const Told& told) {
  const bool shares = *name != '_';
  const char* function = shares ? name : name + 1;
  return on(name).calls(function).first([=](AnyList& values) {
    const std::string message = told(values);
    engine_log::info(std::string("title: Tessary ") + function + (shares ? "..." : "") + ", message: " + message);
  });
}
ScriptHandler result(const char* name) {
  return result(name, [](AnyList&) { return ""; });
}

/// Returns the record or list that the SDK's side has sent. A script may be waiting for the result, so it is called even if the
/// text can't be read: the plain text of a failure becomes its msg, anything else counts as empty. A text with braces is a
/// broken record, which may hold a token, so it isn't logged.
Any read(const std::string& text, std::string_view name, const char* empty) {
  Any none = JsonData::read(empty);
  if (text.empty()) return none;
  try {
    if (Any json = JsonData::read(text); json.object() && json.object()->classInfo().is(none.object()->classInfo()))
      return json;
  } catch (const std::invalid_argument&) {
  }
  if (name.ends_with("Failed") && text.find_first_of("{}") == text.npos)
    none.object<JsonData>()->set_Item("msg", text);
  else
    engine_log::error(std::string(name) + " came with a text that can't be read");
  return none;
}

/// Handles a result with a value. A value from the SDK's side is JSON text, which is read first.
ScriptHandler value(const char* name, const char* empty, const std::function<std::string(const Any&)>& told) {
  return result(name, [=](AnyList& values) {
    if (auto* text = values[0].exactly<std::string>()) values[0] = read(*text, name, empty);
    return told(values[0]);
  }).takes(Arg::Any);
}
/// Logs only those members of a record that anybody may see.
ScriptHandler record(const char* name, const std::vector<const char*>& members) {
  return value(name, "{}", [=](const Any& value) {
    const auto* record = value.object<JsonData>();
    std::string all;
    for (auto* member : members)
      all += (all.empty() ? "" : ", ") + std::string(member) + ": " + (record ? record->get_Item(member).toText() : "");
    return all;
  });
}
ScriptHandler list(const char* name) {
  return value(name, "[]", [](const Any& value) {
    const auto* products = value.object<List<Any>>();
    return "Count: " + std::to_string(products ? products->get_Count() : 0);
  });
}

const ScriptClass listener{
    .name = "TessaryEventHandle",
    .base = extends<AggregatorListener>(),
    .handlers = {result("_onInitSuccess"),
                 record("_onInitFailed", {"msg"}),
                 record("_onLoginSuccess", {"userId", "userName", "openType", "isGuest", "msg"}),
                 record("_onLoginFailed", {"msg"}),
                 result("_onLogoutSuccess"),
                 result("_onGameLogoutSuccess"),
                 result("_onSubsSkuCallback", [](AnyList& ids) {
                   return ids[1].toText() + ", " + ids[0].toText();  // the order's id first
                 }).takes(Arg::Text, Arg::Text),
                 record("_onPaySuccess", {"orderId", "extra"}),
                 record("_onPayCancel", {"orderId", "extra"}),
                 record("_onPayFailed", {"orderId", "extra"}),
                 list("_onQueryGoogleSkuResult"),
                 list("_onQueryAppleSkuResult"),
                 result("onShareSuccess", [](AnyList& values) { return values = {true}, "Success"; }),
                 result("onShareCancel", [](AnyList& values) { return values = {false}, "Cancel"; }),
                 result("onShareFailed", [](AnyList& values) { return values[0].toText(); }).takes(Arg::Text)}};

/// Does nothing, but the scripts of the aggregator's edition create one.
class TessaryGame : public Object {
  CLASS(TessaryGame, Object)
 public:
  TessaryGame() { HOTFIX_NEW(); }
};
MEMBERS(TessaryGame) { return {CONSTRUCTOR()}; }

}  // namespace
}  // namespace dance
