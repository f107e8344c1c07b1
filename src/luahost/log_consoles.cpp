/*
 * Collects log lines in memory and draws them in an ImGui window. Between OnEnable and OnDisable a
 * listener hands log lines to HandleLog, which appends them to `logs`; OnGUI draws that list with
 * a toolbar below it. The base console keeps whatever arrives, while LuaLogConsole filters for
 * script exceptions and opens itself when it keeps one. The toolbar, the keys and HandleLog work
 * on the same `visible`, `collapse` and `logs`, so a change made by one shows up when the window
 * is next drawn.
 */
#include "luahost/log_consoles.h"

#include <imgui.h>

#include <ranges>

#include "engine/drawing/gui.h"
#include "engine/system_facts.h"
#include "platform/device/device_facts.h"

namespace dance {

LogConsole::LogConsole()
    : windowRect{20, 120, float(systemFacts.screenWidth - 40), float(systemFacts.screenHeight - 140)} {
  HOTFIX_NEW();
}

void LogConsole::OnEnable() {
  HOTFIX(OnEnable);
  // HandleLog is virtual, so the listener reaches the override of a subclass. OnDisable has to
  // name the same method and object to take it off again.
  engine_log::messages().add(engine_log::Listener::to<&LogConsole::HandleLog>(this));
}

void LogConsole::OnDisable() {
  HOTFIX(OnDisable);
  engine_log::messages().remove(engine_log::Listener::to<&LogConsole::HandleLog>(this));
}

void LogConsole::Update() {
  HOTFIX(Update);
  const auto& [x, y, z] = input.acceleration;
  if (input.pressed(toggleKey)) visible = !visible;
  // Compares squares, which saves the root: a device at rest gives about 1, and the default limit
  // of 3 needs about 1.73 g.
  if (shakeToOpen && x * x + y * y + z * z > shakeAcceleration) visible = !visible;
}

void LogConsole::HandleLog(std::string message, std::string stackTrace, LogType type) {
  HOTFIX(HandleLog, message, stackTrace, type);
  const auto line = make<Log>();
  line->message = std::move(message);
  line->stackTrace = std::move(stackTrace);
  line->type = type;
  // The new line goes in first, then the oldest ones go until the limit holds: with 100, the 101st
  // line pushes out the first. A negative limit counts as 0, so the loop ends at an empty list.
  logs->Add(line);
  while (restrictLogCount && logs->get_Count() > std::max(maxLogs, 0)) logs->RemoveAt(0);
}

void LogConsole::OnGUI() {
  HOTFIX(OnGUI);
  if (!visible) return;
  needGui();
  // Applies just when the window appears, so the user can move and resize it while it is open.
  ImGui::SetNextWindowPos({windowRect.x, windowRect.y}, ImGuiCond_Appearing);
  ImGui::SetNextWindowSize({windowRect.width, windowRect.height}, ImGuiCond_Appearing);
  ImGui::PushStyleVar(ImGuiStyleVar_ScrollbarSize, 30);  // wide enough for fingers
  if (ImGui::Begin(title(), nullptr, ImGuiWindowFlags_NoCollapse)) {
    drawList();
    drawToolbar();
  }
  // Must be read before End, while this window is still the current one. The stored place is where
  // the window reopens.
  const ImVec2 place = ImGui::GetWindowPos(), size = ImGui::GetWindowSize();
  windowRect = {place.x, place.y, size.x, size.y};
  // ImGui wants End after Begin even if Begin returned false, so this is outside the condition.
  ImGui::End();
  ImGui::PopStyleVar();
}

void LogConsole::drawList() {
  const ImVec4 white{1, 1, 1, 1}, yellow{1, 0.92f, 0.016f, 1}, red{1, 0, 0, 1};
  constexpr float textSize = 40, toolbar = 40;
  // The negative height leaves 40 pixels free below the list for the toolbar.
  ImGui::BeginChild("lines", {0, -toolbar}, false, ImGuiWindowFlags_HorizontalScrollbar);
  ImGui::SetWindowFontScale(1);  // the window still has the scale of the last frame
  // A base font of 13 pixels gets a scale of about 3.08.
  ImGui::SetWindowFontScale(textSize / ImGui::GetFontSize());
  const std::string* above = nullptr;
  for (auto& line : std::views::reverse(logs->items)) {
    // Compares with the line drawn just before, so only neighbours collapse: A, A, B, A is shown
    // as A, B, A.
    if (!line || (collapse && above && *above == line->message)) continue;
    above = &line->message;
    const bool failure = line->type == LogType::Error || line->type == LogType::Exception;
    ImGui::PushStyleColor(ImGuiCol_Text, failure ? red : line->type == LogType::Warning ? yellow : white);
    ImGui::TextUnformatted(line->message.data(), line->message.data() + line->message.size());
    ImGui::PopStyleColor();
  }
  ImGui::EndChild();
}

// Stays on the same row afterwards, so a toolbar has to end with a widget that doesn't, as
// drawCollapse does.
bool LogConsole::button(const char* caption, const char* tip, float height) {
  const bool pressed = ImGui::Button(caption, {0, height});
  if (ImGui::IsItemHovered()) ImGui::SetTooltip("%s", tip);
  ImGui::SameLine();
  return pressed;
}

void LogConsole::drawCollapse() {
  ImGui::Checkbox("Collapse", &collapse);
  if (ImGui::IsItemHovered()) ImGui::SetTooltip("Hide repeated messages.");
}

void LogConsole::drawToolbar() {
  if (button("Clear", "Clear the contents of the console.")) logs->Clear();
  drawCollapse();
}

LuaLogConsole::LuaLogConsole() {
  // The base constructor has already run with its own defaults, and these values replace them.
  shakeToOpen = visible = false;
  restrictLogCount = collapse = true;
  maxLogs = 100;
  HOTFIX_NEW();
}

void LuaLogConsole::HandleLog(std::string message, std::string stackTrace, LogType type) {
  HOTFIX(HandleLog, message, stackTrace, type);
  const auto has = [&](std::string_view text) { return message.find(text) != message.npos; };
  // Passes on exceptions whose text has "LuaException", unless it also has one of the harmless
  // texts. Other lines are neither stored nor open the window.
  if (type != LogType::Exception || !has("LuaException")) return;
  for (auto harmless : harmlessScriptFailures)
    if (has(harmless)) return;
  visible = true;
  LogConsole::HandleLog(std::move(message), std::move(stackTrace), type);
}

void LuaLogConsole::drawToolbar() {
  constexpr float height = 30;
  if (button("Clear", "Clear the contents of the console.", height)) logs->Clear();
  if (button("Copy", "Copy to system clipboard.", height)) {
    std::string all;
    // Takes the messages without stack traces, the oldest first and with the repeats that the list
    // may be hiding.
    for (auto& line : logs->items) all += line->message;
    callPhone<DeviceFacts>("CopyTextToClipboard", {all});
  }
  if (button("Close", "Close the console.", height)) visible = false;
  drawCollapse();
}

MEMBERS(LogConsole::Log) { return {FIELD(message), FIELD(stackTrace), FIELD(type), CONSTRUCTOR()}; }
MEMBERS(LogConsole) {
  return {HIDDEN(OnEnable), HIDDEN(OnDisable), HIDDEN(Update), HIDDEN(OnGUI), HIDDEN(HandleLog), FIELD(toggleKey),
          FIELD(shakeToOpen), FIELD(shakeAcceleration), FIELD(restrictLogCount), FIELD(maxLogs), HIDDEN_FIELD(visible),
          HIDDEN_FIELD(collapse), HIDDEN_FIELD(windowRect), HIDDEN_FIELD(logs), HOST_CONSTRUCTOR};
}
MEMBERS(LuaLogConsole) { return {HIDDEN(HandleLog), BASE_CALL(HandleLog), HOST_CONSTRUCTOR}; }

}  // namespace dance
