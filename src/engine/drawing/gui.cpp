/*
 * Runs one frame of the immediate-mode GUI and offers the drawing calls for it. drawGui passes on
 * the input, opens a frame, lets the engine call the OnGUI components and then renders what they
 * have issued onto the screen. The drawing functions work only inside that frame, which needGui
 * checks. guiHoldsPointer and guiTakesText tell other code when the GUI claims the pointer or the
 * keyboard.
 */
#include "engine/drawing/gui.h"

#include <backends/imgui_impl_opengl3.h>
#include <imgui_internal.h>

#include "engine/drawing/input.h"
#include "engine/drawing/texture.h"
#include "engine/engine.h"
#include "engine/system_facts.h"

namespace dance {

namespace {

constexpr std::pair<ImGuiKey, int> keys[] = {{ImGuiKey_Backspace, Input::Backspace}, {ImGuiKey_Enter, Input::Return},
                                             {ImGuiKey_Escape, Input::Escape},       {ImGuiKey_UpArrow, Input::Up},
                                             {ImGuiKey_DownArrow, Input::Down},      {ImGuiKey_LeftArrow, Input::Left},
                                             {ImGuiKey_RightArrow, Input::Right},    {ImGuiKey_Home, Input::Home}};

void start() {
  ImGui::CreateContext();
  auto& io = ImGui::GetIO();
  // Keeps ImGui from saving window positions to a file.
  io.IniFilename = nullptr;
  constexpr auto font = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";
  // ImGui asserts when a font file can't be opened, so this is tried first. Without the file ImGui
  // uses its built-in font.
  if (FILE* there = std::fopen(font, "rb")) {
    std::fclose(there);
    io.Fonts->AddFontFromFileTTF(font, 18, nullptr, io.Fonts->GetGlyphRangesChineseSimplifiedCommon());
  }
#if IMGUI_VERSION_NUM >= 19123
  io.ConfigErrorRecoveryEnableAssert = io.ConfigErrorRecoveryEnableTooltip = false;
#endif
  ImGui_ImplOpenGL3_Init("#version 300 es");
}

void passInput() {
  auto& io = ImGui::GetIO();
  io.DisplaySize = {float(systemFacts.screenWidth), float(systemFacts.screenHeight)};
  // ImGui requires that time passes between frames, so a delta of 0 is raised.
  io.DeltaTime = std::max(gameClock.unscaledDelta, 0.0001f);
  // ImGui counts from the top: on a screen 720 pixels high, a pointer at y = 700 is passed on as
  // 20.
  io.MousePos = {input.pointer.x, io.DisplaySize.y - input.pointer.y};
  io.MouseDown[0] = !input.touches.empty();
  io.MouseWheel = input.wheel;
  io.AddInputCharactersUTF8(input.typed.c_str());
  for (auto& [key, ours] : keys) {
#if IMGUI_VERSION_NUM < 18700
    io.KeysDown[io.KeyMap[key] = key] = input.down(ours);
#else
    io.AddKeyEvent(key, input.down(ours));
#endif
  }
}

}  // namespace

void needGui() {
  if (!ImGui::GetCurrentContext() || !ImGui::GetCurrentContext()->WithinFrameScope)
    throw std::logic_error("OnGUI is for the engine to call");
}

void drawGuiPicture(Texture& picture, const Rect& place) {
  // Binding the texture and asking the driver for the current binding yields the name that ImGui
  // needs.
  picture.bind(true);
  GLint name;
  glGetIntegerv(GL_TEXTURE_BINDING_2D, &name);
  // The v coordinates run from 1 to 0 because textures here have their lowest row first, while
  // ImGui places from the top.
  ImGui::GetBackgroundDrawList()->AddImage(ImTextureID(std::intptr_t(name)), {place.x, place.y},
                                           {place.x + place.width, place.y + place.height}, {0, 1}, {1, 0});
}

bool guiButton(const char* caption, const Rect& place) {
  ImGui::SetNextWindowPos({place.x, place.y});
  ImGui::SetNextWindowSize({place.width, place.height});
  ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, {0, 0});
  ImGui::PushStyleVar(ImGuiStyleVar_WindowMinSize, {1, 1});
  // ImGui recognises windows by name from frame to frame. The position keeps buttons apart; two at
  // the same place would share a window.
  const std::string window = "button at " + std::to_string(place.x) + " " + std::to_string(place.y);
  ImGui::Begin(window.c_str(), nullptr,
               ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoBackground | ImGuiWindowFlags_NoMove);
  ImGui::SetWindowFontScale(1);  // the window still has the scale of the last frame
  const float width = ImGui::CalcTextSize(caption, nullptr, true).x;
  // With 100 pixels of room and a caption 188 wide, the scale is 94 / 188 = 0.5. Below 0.1 it
  // shrinks no further.
  ImGui::SetWindowFontScale(std::clamp((place.width - 6) / width, 0.1f, 1.f));  // long captions are smaller
  const bool pressed = ImGui::Button(caption, {place.width, place.height});
  ImGui::End();
  ImGui::PopStyleVar(2);
  return pressed;
}

void guiText(const char* text, const Rect& place) {
  ImGui::GetForegroundDrawList()->AddText(nullptr, 0, {place.x, place.y}, IM_COL32_WHITE, text, nullptr, place.width);
}
void guiLine(Vector2 from, Vector2 to, const Color& color) {
  ImGui::GetForegroundDrawList()->AddLine({from.x, from.y}, {to.x, to.y}, ImColor(color.r, color.g, color.b, color.a));
}

bool guiHoldsPointer() {
  // When no component draws a GUI, ImGui still holds the windows of its last frame, which must not
  // catch the pointer.
  if (!Engine::count(Component::Guis) || !ImGui::GetCurrentContext()) return false;
  // The GUI itself only knows where the pointer was in the last frame, but a finger may come down anywhere.
  const auto& gui = *ImGui::GetCurrentContext();
  const ImVec2 pointer{input.pointer.x, float(systemFacts.screenHeight) - input.pointer.y};
  // A pressed element keeps the pointer even when it is dragged out of its window.
  return gui.ActiveId || std::ranges::any_of(gui.Windows, [&](const ImGuiWindow* window) {
           return window->Active && !window->Hidden && window->Rect().Contains(pointer);
         });
}
bool guiTakesText() { return Engine::count(Component::Guis) && ImGui::GetCurrentContext() && ImGui::GetIO().WantTextInput; }

void drawGui() {
  if (!Engine::count(Component::Guis)) return;
  // ImGui is set up once, in the first frame that has a component with OnGUI.
  static const bool started = (start(), true);
  (void)started;
  passInput();
  ImGui_ImplOpenGL3_NewFrame();
  ImGui::NewFrame();
  Engine::walk(Component::Guis);
#if IMGUI_VERSION_NUM < 19123
  ImGui::ErrorCheckEndFrameRecover(nullptr);  // a component that failed may have left its window open
#endif
  ImGui::Render();
  // Set after the OnGUI calls, as these may have chosen another target.
  RenderTarget::set_active(nullptr);
  ImGui_ImplOpenGL3_RenderDrawData(ImGui::GetDrawData());
}

}  // namespace dance
