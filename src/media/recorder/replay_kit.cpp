/*
 * Passes the scripts' requests to the iPhone's recorder and turns its answers into events. With
 * the plug-in, Start calls hearPlugin, and from then on a message goes from _msg_push through
 * MsgCallbackManager to the callback stored under its key, which raises an event such as
 * OnStarted. The engine's way uses no messages: StopRec starts a routine on the component that
 * started last, and that routine raises OnStoped itself. The defaults, the callbacks and the
 * preview flag are static, so components share them.
 */
#include "media/recorder/replay_kit.h"

#include "engine/binding/script_event.h"
#include "engine/drawing/picture_files.h"
#include "engine/scene_object.h"
#include "engine/system_facts.h"
#include "foundation/log/client_log.h"
#include "foundation/text/json_data.h"
#include "foundation/text/string_format.h"

namespace dance {

namespace {

bool onIPhone() { return systemFacts.platform == RunningPlatform::IPhone; }
// IsUseEngineApi is read at each call, so a change takes effect at once, but the messages are only
// connected in Start.
bool byPlugin() { return onIPhone() && !ReplayKit::IsUseEngineApi; }

// ---- the plug-in's messages

bool succeeded(std::string_view type) { return type == "ResponseTypeSuccess"; }

/// Returns the texts in a message. An unreadable one has none, but still counts, since the event that it reports has happened.
JsonData::Members textsIn(const std::string& message) {
  try {
    const Any json = JsonData::read(message);
    // A value of another kind falls through to the same log and empty result as text that throws.
    // The items are copied out, as `json` ends here.
    if (const auto* object = json.object<JsonData>()) return object->items;
  } catch (const std::exception&) {
  }
  engine_log::error("the screen recorder sent a message that can not be read: " + message);
  return {};
}

/// Logs the texts of a failure's message, and returns its error code.
std::string logFailure(std::string_view before, const std::string& message) {
  // Stays empty when the message has no errorCode or can't be read, and the failure event is then
  // raised with an empty code. With an errorCode of "7" and one more text, two lines are logged
  // and "7" is returned.
  std::string code;
  for (auto& [name, value] : textsIn(message)) {
    engine_log::error(std::string(before) + value.toText());
    if (name == "errorCode") code = value.toText();
  }
  return code;
}

}  // namespace

void ReplayKit::hearPlugin() {
  // Must come first, since RegisterMsgCallback ignores everything while there is no map. It also
  // empties an existing map, so callbacks that scripts registered are lost when another component
  // starts with the plug-in.
  dictMessageCallbacks.emplace();
  if (onIPhone()) {
    msg_dll_callback = &_msg_push;
    _set_msg_callback(msg_dll_callback);
  }
  RegisterMsgCallback("OnKeyStarted", [](const std::string& type, const std::string& message) {
    if (succeeded(type)) return OnStarted();
    OnStartFailed(logFailure("Error in StartRecDelegate: ", message));
  });
  RegisterMsgCallback("OnKeyStoped", [](const std::string& type, const std::string& message) {
    if (succeeded(type)) return OnStoped();
    engine_log::error("Error in StopRecDelegate");
    OnStopFailed(logFailure("error: ", message));
  });
  // A failure to open the preview is only logged; no event tells the listeners.
  RegisterMsgCallback("OnKeyPreviewOpened", [](const std::string& type, const std::string& message) {
    if (succeeded(type)) return OnPreviewDidAppear();
    engine_log::error("Error in ShowPreviewDidAppearDelegate: " + message);
  });
  RegisterMsgCallback("OnKeyPreviewClosed", [](const std::string& type, const std::string& message) {
    // A failed close raises no event. After a successful one the listeners get a map in any case,
    // empty when the message has no texts.
    if (!succeeded(type)) return;
    const auto activities = make<Map>();
    if (!message.empty())
      for (auto& [name, value] : textsIn(message)) activities->items[name] = value.toText();
    OnPreviewDidDisappear(activities);
  });
  RegisterMsgCallback("OnKeyDiscard", [](const std::string& type, const std::string&) {
    if (succeeded(type)) OnDiscard();
  });
}

// A script that takes a key such as "OnKeyStoped" replaces the handler from hearPlugin, and with
// it the events which that one raises.
void ReplayKit::RegisterMsgCallback(std::string key, delegMessageCallback callback) {
  HOTFIX_STATIC(RegisterMsgCallback, key, callback);
  if (dictMessageCallbacks) dictMessageCallbacks->insert_or_assign(std::move(key), std::move(callback));
}
void ReplayKit::_msg_push(std::string callbackKey, std::string type, std::string message) {
  HOTFIX_STATIC(_msg_push, callbackKey, type, message);
  ClientLog::Instance->Log(
      StringFormat::Format("_msg_push >>>>>>>>>     callbackKey:{0}  type:{1}  message:{2}", {callbackKey, type, message}));
  MsgCallbackManager(callbackKey, type, message);
}
void ReplayKit::MsgCallbackManager(std::string callbackKey, std::string type, std::string message) {
  HOTFIX_STATIC(MsgCallbackManager, callbackKey, type, message);
  if (!dictMessageCallbacks) return;
  const auto at = dictMessageCallbacks->find(callbackKey);
  if (at == dictMessageCallbacks->end()) return;
  if (const auto callback = at->second) callback(type, message);  // a copy, since the call may replace it
}

// ---- the component

void ReplayKit::Start() {
  HOTFIX(Start);
  // The defaults and mReplayKit are set before the return, as the engine's way uses them in
  // StopRec and stopping(). The button below needs the preview default too.
  staticDefaultWithMicrophone = withMicrophone;
  staticDefaultShowPreviewAfterStop = showPreviewAfterStop;
  mReplayKit = this;
  if (IsUseEngineApi) return;
  if (showStopButton && stopButtonTexture) {
    const Bytes png = encodePng(*stopButtonTexture);
    SetOverUIButton(png, int(png.size()), stopButtonX, stopButtonY, staticDefaultShowPreviewAfterStop);
  }
  hearPlugin();
}

// Listeners of OnStoped run before the preview is asked for. The default is read after the wait,
// so a component that starts within that second can still change it.
Shared<Routine> ReplayKit::stopping() {
  co_await seconds(1);
  OnStoped();
  if (staticDefaultShowPreviewAfterStop) ShowPreview();
}

// ---- what the scripts ask for

bool ReplayKit::IsAvailableReplayKit() {
  HOTFIX_STATIC(IsAvailableReplayKit);
  return byPlugin() && _IsAvailableReplayKit();
}
// Asks by platform alone, so on an iPhone the plug-in's function is called in the engine's way
// too, unlike in the two other queries.
bool ReplayKit::IsAvailablePreview() {
  HOTFIX_STATIC(IsAvailablePreview);
  return onIPhone() && _IsAvailablePreview();
}
bool ReplayKit::IsRecording() {
  HOTFIX_STATIC(IsRecording);
  return byPlugin() && _IsRecording();
}

void ReplayKit::StartRec() {
  HOTFIX_STATIC(StartRec);
  if (byPlugin()) _StartRec(staticDefaultWithMicrophone);
}
// Doesn't look at IsUseEngineApi: on an iPhone with the engine's way, StartRec(true) reaches
// _StartRec, while StartRec() does nothing.
void ReplayKit::StartRec(bool withMic) {
  HOTFIX_STATIC(StartRec, withMic);
  if (onIPhone()) _StartRec(withMic);
}
// In the engine's way this needs a component that has started, since the wait runs as a routine on
// it.
void ReplayKit::StopRec() {
  HOTFIX_STATIC(StopRec);
  if (byPlugin())
    _StopRec(staticDefaultShowPreviewAfterStop);
  else if (onIPhone() && mReplayKit)
    mReplayKit->EngineStopRecording();
}
void ReplayKit::StopRec(bool showPreview) {
  HOTFIX_STATIC(StopRec, showPreview);
  if (onIPhone()) _StopRec(showPreview);
}

void ReplayKit::ShowPreview() {
  HOTFIX_STATIC(ShowPreview);
  // The plug-in reports its preview through messages. For the engine's there is only the flag,
  // which CheckPreviewClose clears later.
  if (byPlugin())
    _ShowPreview();
  else if (onIPhone())
    isOpenPreview = true;
}
void ReplayKit::DiscardRecord() {
  HOTFIX_STATIC(DiscardRecord);
  if (byPlugin()) _DiscardRecord();
}
void ReplayKit::CheckPreviewClose() {
  HOTFIX_STATIC(CheckPreviewClose);
  // The flag is cleared before the call, so a further check does nothing, even one made from
  // within DiscardRecord.
  if (std::exchange(isOpenPreview, false)) DiscardRecord();
}

// Also shows the button, even if it was hidden before. A caller that only wants to change the
// picture has to hide it again.
void ReplayKit::SetOverUIButton(Bytes data, int dataSize, float x, float y, bool showPreview) {
  HOTFIX_STATIC(SetOverUIButton, data, dataSize, x, y, showPreview);
  if (onIPhone()) _SetOverUIButton(std::move(data), dataSize, x, y, showPreview);
  SetShowOverUIButton(true);
}
void ReplayKit::SetShowOverUIButton(bool flag) {
  HOTFIX_STATIC(SetShowOverUIButton, flag);
  if (onIPhone()) _SetShowOverUIButton(flag);
}
void ReplayKit::UpdateUIButtonXY(float x, float y) {
  HOTFIX_STATIC(UpdateUIButtonXY, x, y);
  if (onIPhone()) _UpdateUIButtonXY(x, y);
}
bool ReplayKit::IsShowingUIButton() {
  HOTFIX_STATIC(IsShowingUIButton);
  return onIPhone() && _IsShowingUIButton();
}

// The events are listed twice, since TOLD declares a public add and remove pair and a private
// field for each. StartRec and StopRec need their parameter types to tell the overloads apart.
MEMBERS(ReplayKit) {
  return {FIELD(IsUseEngineApi), FIELD(withMicrophone), FIELD(showPreviewAfterStop), FIELD(showStopButton),
          FIELD(stopButtonTexture), FIELD(stopButtonX), FIELD(stopButtonY), METHOD(IsAvailableReplayKit),
          METHOD(IsAvailablePreview), METHOD(IsRecording), OVERLOAD(StartRec), OVERLOAD(StartRec, bool), OVERLOAD(StopRec),
          OVERLOAD(StopRec, bool), METHOD(ShowPreview), METHOD(DiscardRecord), METHOD(CheckPreviewClose), METHOD(lastError),
          METHOD(SetOverUIButton), METHOD(SetShowOverUIButton), METHOD(UpdateUIButtonXY), METHOD(IsShowingUIButton),
          METHOD(RegisterMsgCallback), METHOD(EngineStopRecording), METHOD(IEStopRecording), EVENT(OnStarted),
          EVENT(OnStartFailed), EVENT(OnStoped), EVENT(OnStopFailed), EVENT(OnPreviewDidAppear), EVENT(OnPreviewDidDisappear),
          EVENT(OnDiscard), HIDDEN_FIELD(OnStarted), HIDDEN_FIELD(OnStartFailed), HIDDEN_FIELD(OnStoped),
          HIDDEN_FIELD(OnStopFailed), HIDDEN_FIELD(OnPreviewDidAppear), HIDDEN_FIELD(OnPreviewDidDisappear),
          HIDDEN_FIELD(OnDiscard), HIDDEN(_IsAvailableReplayKit), HIDDEN(_IsAvailablePreview), HIDDEN(_IsRecording),
          HIDDEN(_SetOverUIButton), HIDDEN(_SetShowOverUIButton), HIDDEN(_UpdateUIButtonXY), HIDDEN(_IsShowingUIButton),
          HIDDEN(_StartRec), HIDDEN(_StopRec), HIDDEN(_ShowPreview), HIDDEN(_DiscardRecord), HIDDEN(_set_msg_callback),
          HIDDEN(_msg_push), HIDDEN(MsgCallbackManager), HIDDEN(Start), HIDDEN_FIELD(msg_dll_callback),
          HIDDEN_FIELD(staticDefaultWithMicrophone), HIDDEN_FIELD(staticDefaultShowPreviewAfterStop), HIDDEN_FIELD(mReplayKit),
          HIDDEN_FIELD(isOpenPreview), HOST_CONSTRUCTOR};
}
MEMBERS(MonoPInvokeCallbackAttribute) { return {CONSTRUCTOR(Any)}; }

}  // namespace dance
