// Records the screen, which only iPhones can do. Elsewhere every query returns false, and nothing happens.
//
//   ReplayKit::IsUseEngineApi = false;  // before a ReplayKit component starts
//   ReplayKit::add_OnStoped([] { ReplayKit::ShowPreview(); });
//   if (ReplayKit::IsAvailableReplayKit()) ReplayKit::StartRec(true);
//
// There are two ways to the phone's recorder. A plug-in does everything, and reports with messages, each under a key. The
// engine's own way, which is the default, only stops a recording and shows its preview.
#pragma once
#include "engine/binding/map.h"
#include "engine/drawing/texture.h"
#include "engine/routine.h"

namespace dance {

class ReplayKit : public Component {
  CLASS(ReplayKit, Component)
 public:
  using msgDllCallback = Callback<void(std::string callbackKey, std::string type, std::string message)>;
  using delegMessageCallback = Callback<void(std::string type, std::string message)>;
  ReplayKit() { HOTFIX_NEW(); }

  inline static bool IsUseEngineApi = true;

  // The first two are the defaults of StartRec and StopRec. The component that started last sets them.
  bool withMicrophone = false;
  bool showPreviewAfterStop = false;
  bool showStopButton = false;  // the button floats above the game
  Shared<Picture> stopButtonTexture;
  float stopButtonX = 0, stopButtonY = 0;

  static bool IsAvailableReplayKit();
  /// Whether there is a recording to be shown.
  static bool IsAvailablePreview();
  static bool IsRecording();
  static void StartRec();
  static void StartRec(bool withMic);
  static void StopRec();
  static void StopRec(bool showPreview);
  static void ShowPreview();
  static void DiscardRecord();
  /// Called for clicks on the game's buttons. If the engine's preview was open, calls DiscardRecord and takes it as closed.
  static void CheckPreviewClose();
  static std::string lastError() { HOTFIX_STATIC(lastError); return ""; }

  // The stop button. Its picture is a PNG file.
  static void SetOverUIButton(Bytes data, int dataSize, float x, float y, bool showPreview);
  static void SetShowOverUIButton(bool flag);
  static void UpdateUIButtonXY(float x, float y);
  static bool IsShowingUIButton();

  /// The callback gets the plug-in's messages with this key, and replaces the previous one. Does nothing until a component has
  /// started with the plug-in.
  static void RegisterMsgCallback(std::string key, delegMessageCallback callback);

  void EngineStopRecording() { HOTFIX(EngineStopRecording); startRoutine(IEStopRecording()); }
  Shared<Routine> IEStopRecording() { HOTFIX(IEStopRecording); return stopping(); }

  void Start() override;

#define TOLD(event, ...)                                                                                                    \
 private:                                                                                                                   \
  inline static Event<void(__VA_ARGS__)> event;                                                                             \
                                                                                                                            \
 public:                                                                                                                    \
  static void add_##event(Callback<void(__VA_ARGS__)> value) { HOTFIX_STATIC(add_##event, value); event.add(value); }       \
  static void remove_##event(Callback<void(__VA_ARGS__)> value) { HOTFIX_STATIC(remove_##event, value); event.remove(value); }
  TOLD(OnStarted)
  TOLD(OnStartFailed, std::string errorCode)
  TOLD(OnStoped)
  TOLD(OnStopFailed, std::string errorCode)
  TOLD(OnPreviewDidAppear)
  TOLD(OnPreviewDidDisappear, Shared<Map> activities)  // what the player has done with the recording
  TOLD(OnDiscard)
#undef TOLD

  // The functions of the plug-in, which this edition doesn't have. Scripts can replace them.
  static bool _IsAvailableReplayKit() { HOTFIX_STATIC(_IsAvailableReplayKit); return false; }
  static bool _IsAvailablePreview() { HOTFIX_STATIC(_IsAvailablePreview); return false; }
  static bool _IsRecording() { HOTFIX_STATIC(_IsRecording); return false; }
  static void _SetOverUIButton(Bytes data, int dataSize, float x, float y, bool showPreview) {
    HOTFIX_STATIC(_SetOverUIButton, data, dataSize, x, y, showPreview);
  }
  static void _SetShowOverUIButton(bool flag) { HOTFIX_STATIC(_SetShowOverUIButton, flag); }
  static void _UpdateUIButtonXY(float x, float y) { HOTFIX_STATIC(_UpdateUIButtonXY, x, y); }
  static bool _IsShowingUIButton() { HOTFIX_STATIC(_IsShowingUIButton); return false; }
  static void _StartRec(bool withMic) { HOTFIX_STATIC(_StartRec, withMic); }
  static void _StopRec(bool showPreview) { HOTFIX_STATIC(_StopRec, showPreview); }
  static void _ShowPreview() { HOTFIX_STATIC(_ShowPreview); }
  static void _DiscardRecord() { HOTFIX_STATIC(_DiscardRecord); }
  static void _set_msg_callback(msgDllCallback callback) { HOTFIX_STATIC(_set_msg_callback, callback); }

  /// The plug-in calls this.
  static void _msg_push(std::string callbackKey, std::string type, std::string message);
  static void MsgCallbackManager(std::string callbackKey, std::string type, std::string message);

 private:
  static void hearPlugin();
  Shared<Routine> stopping();

  inline static std::optional<std::map<std::string, delegMessageCallback>> dictMessageCallbacks;
  inline static msgDllCallback msg_dll_callback;
  inline static bool staticDefaultWithMicrophone = false, staticDefaultShowPreviewAfterStop = false;
  inline static Handle<ReplayKit> mReplayKit;  // started last
  inline static bool isOpenPreview = false;
};

/// Has no effect, but scripts may create one. `type` is the type of a callback.
class MonoPInvokeCallbackAttribute : public Object {
  CLASS(MonoPInvokeCallbackAttribute, Object)
 public:
  explicit MonoPInvokeCallbackAttribute(Any t) : type(std::move(t)) { HOTFIX_NEW(type); }

 private:
  Any type;
};

}  // namespace dance
