// A component for a developer's scene, with buttons that try the crash kit.
#include <imgui.h>

#include <cstdlib>

#include "engine/drawing/gui.h"
#include "engine/drawing/input.h"
#include "engine/engine.h"
#include "engine/log.h"
#include "engine/system_facts.h"
#include "foundation/publisher_settings.h"
#include "platform/reports/crash_handler.h"

namespace dance {

namespace {

// Awake fetches the crash handler that the buttons use, so it has to run before OnGUI. OnGUI draws
// the buttons and hands the name of the pressed one to run.
class FerrowTest : public Component {
  CLASS(FerrowTest, Component)
 public:
  FerrowTest() { HOTFIX_NEW(); }
  Any myGUISkin;  // unused: the GUI has only one look here

  // Static, so the lambdas that pass it on capture nothing and don't depend on this component's
  // life.
  static void CrashCallback();
  void InitParams();

  void Awake() override;
  void OnGUI() override;
  void Update() override;

 private:
  void run(std::string_view button);
  Shared<CrashHandler> handler_;
};

Shared<MinorFile> inlineFile(const char* name, const char* text) { return make<MinorFile>(name, "", text); }

void FerrowTest::Awake() {
  HOTFIX(Awake);
  engine_log::info("=======crashHandleInit===========");
  handler_ = CrashHandler::GetInstance();
}

void FerrowTest::InitParams() {
  HOTFIX(InitParams);
  handler_->init();
  // The order is init, then the parameters, then the callback. The table holds views, so the loop
  // copies each value into a string of its own.
  const std::pair<const char*, std::string_view> parameters[] = {
      {"project", "g0"},         {"engine_version", "1.2.9"},
      {"res_version", "1.2.10"}, {"appkey", build_settings::crashTestAppKey},
      {"channel", "quenby"},     {"urs", "tester"},
      {"server_name", "test"},   {"uid", "123456"},
      {"username", "tester"},    {"error_type", "ENG_ERROR"}};
  for (auto& [name, value] : parameters) handler_->SetParam(name, std::string(value));
  handler_->SetCrashCallback([] { CrashCallback(); });
}

void FerrowTest::CrashCallback() {
  HOTFIX_STATIC(CrashCallback);
  engine_log::info("crash!!!!!!!");
  // Asks for the handler again, since a static method has no handler_.
  CrashHandler::GetInstance()->AddFile({inlineFile("test-crash.log", "crash log"), inlineFile("stack.log", "crash stack")});
}

// Takes a button's caption, so these names must match the list in OnGUI letter for letter. An
// empty name, which a frame without a press passes, matches none of them.
void FerrowTest::run(std::string_view button) {
  if (button == "InitParams") InitParams();
  if (button == "StartFerrow") handler_->StartFerrow();
  // abort raises SIGABRT and doesn't return, so no later line or destructor runs.
  if (button == "CreateCrash") std::abort();
  if (button == "PostFiles")
    handler_->PostFile(
        inlineFile("test.log", "my test log"),
        {inlineFile("minortest-Key.log", "minor log 1"), inlineFile("minortest-value.log", "minor log 2")},
        "SCRIPT_WARN");
  if (button == "SetCrashCallback") handler_->SetCrashCallback([] { CrashCallback(); });
}

void FerrowTest::OnGUI() {
  HOTFIX(OnGUI);
  needGui();
  // On a screen 2100 wide, left is 21, width 600 and height 200. The gap between the buttons is
  // left as well.
  const float left = float(systemFacts.screenWidth / 100), width = float(systemFacts.screenWidth) / 3.5f, height = width / 3;
  ImGui::SetNextWindowPos({left, 100});
  ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, {0, 0});
  ImGui::PushStyleVar(ImGuiStyleVar_ItemSpacing, {0, left});
  ImGui::Begin(
      "FerrowTest", nullptr,
      ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoBackground | ImGuiWindowFlags_AlwaysAutoResize);
  const char* pressed = "";
  // The captions are literals, so pressed can keep a pointer to one after the loop.
  for (auto* button : {"InitParams", "StartFerrow", "CreateCrash", "PostFiles", "SetCrashCallback"})
    if (ImGui::Button(button, {width, height})) pressed = button;
  ImGui::End();
  ImGui::PopStyleVar(2);
  run(pressed);  // at the end, so that a failure leaves no window open
}

void FerrowTest::Update() {
  HOTFIX(Update);
  if (input.pressed(Input::Escape) || input.pressed(Input::Home)) Engine::quit();
}

MEMBERS(FerrowTest) {
  return {FIELD(myGUISkin), METHOD(CrashCallback), METHOD(InitParams), HIDDEN(Awake), HIDDEN(OnGUI),
          HIDDEN(Update), HOST_CONSTRUCTOR};
}

}  // namespace
}  // namespace dance
