// A developer's scene for trying the screen recorder, with a button for each thing that it can currently do.
#include "engine/drawing/gui.h"
#include "engine/scene_object.h"
#include "media/recorder/replay_kit.h"

namespace dance {

namespace {

// Start subscribes to the recorder's events, which are only written to the log, while OnGUI asks
// the recorder for its state in each call and keeps none here.
class SampleScript : public Component {
  CLASS(SampleScript, Component)
 public:
  SampleScript() { HOTFIX_NEW(); }
  void Start() override;
  // Turns by a fixed angle per call, with no scaling by frame time.
  void Update() override { HOTFIX(Update); get_transform()->Rotate({-0.75f, -0.75f, 0.75f}); }
  void OnGUI() override;
};

void SampleScript::Start() {
  HOTFIX(Start);
  using engine_log::info;
  // None of these handlers captures the component, so they don't depend on its life. Each run of
  // Start adds a further set.
  ReplayKit::add_OnStarted([] { info("Screen record is started!"); });
  ReplayKit::add_OnStartFailed([](const std::string& errorCode) {
    info("Record start failed with error code: " + errorCode);
    if (errorCode == "-5801") info("Error type: User declined the recording request.");
  });
  ReplayKit::add_OnStoped([] { info("Recording is stopped"); });
  ReplayKit::add_OnStopFailed([](const std::string& errorCode) { info("Screen record stop failed with code: " + errorCode); });
  ReplayKit::add_OnPreviewDidAppear([] { info("Preview is opened"); });
  ReplayKit::add_OnPreviewDidDisappear([](const Shared<Map>& activities) {
    info("Preview is closed");
    const auto names = activities->get_Keys();
    for (auto& name : names->items) {
      const std::string activity = activities->find(name).toText();
      info("Activity[" + name.toText() + "] = " + activity);
      // The identifier is compared with the map's value, not with its key.
      if (activity == "com.apple.UIKit.activity.SaveToCameraRoll") info("User saved video in gallery");
    }
  });
  ReplayKit::add_OnDiscard([] { info("Record discarding"); });
}

void SampleScript::OnGUI() {
  HOTFIX(OnGUI);
  needGui();
  if (!ReplayKit::IsAvailableReplayKit()) return;
  constexpr float top = 120, row = 120;
  const auto pressed = [](const char* name, float y) { return guiButton(name, {50, y, 200, 100}); };
  // Outside a recording StartRec is at 120, so the preview buttons go to 240 and 360. In a
  // recording with IsShowingUIButton true, neither StartRec nor StopRec is drawn, and they move up
  // to 120 and 240.
  float next = top + row;
  if (!ReplayKit::IsRecording()) {
    if (pressed("StartRec", top)) ReplayKit::StartRec();
  } else if (!ReplayKit::IsShowingUIButton()) {
    if (pressed("StopRec", next)) ReplayKit::StopRec();
  } else {
    next = top;
  }
  // The preview buttons don't depend on whether a recording is running.
  if (!ReplayKit::IsAvailablePreview()) return;
  if (pressed("ShowPreview", next)) ReplayKit::ShowPreview();
  if (pressed("DiscardRecord", next + row)) ReplayKit::DiscardRecord();
}

MEMBERS(SampleScript) { return {HIDDEN(Start), HIDDEN(Update), HIDDEN(OnGUI), HOST_CONSTRUCTOR}; }

}  // namespace
}  // namespace dance
