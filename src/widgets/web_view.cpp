/*
 * Stands in for a browser page with a window that shows the address and a close button. load only
 * stores the request; the next Update reports through `loaded` whether the address is acceptable,
 * and OnGUI draws once show has been called. Update also asks `turned` for new margins when the
 * screen changes between upright and wide.
 */
#include "widgets/web_view.h"

#include <imgui.h>
#include <strings.h>

#include "engine/drawing/gui.h"
#include "engine/requests/url.h"
#include "engine/scene_object.h"
#include "engine/system_facts.h"

namespace dance {

namespace {
bool screenStands() { return systemFacts.screenHeight > systemFacts.screenWidth; }

/// Pages come from the web, never from the device.
bool onTheWeb(const std::string& url) {
  const auto begins = [&](std::string_view scheme) { return !strncasecmp(url.c_str(), scheme.data(), scheme.size()); };
  return (begins("http://") || begins("https://")) && wellFormed(url);
}
}  // namespace

std::string pageName(std::string_view url) { return masked(url.substr(0, url.find_first_of("?#;"))); }

void WebView::load(std::string address, Vector4 from) {
  url = std::move(address);
  margins = from;
  upright_ = screenStands();
  shown_ = false;
  loading_ = true;
}

void WebView::close() {
  // This destroys the whole object that holds the component, not just the view.
  if (!closing || closing(*this)) SceneObject::destroy(&owner());
}

void WebView::Update() {
  // Clearing the flag first lets `loaded` call load again, which is then answered in the next
  // frame.
  if (std::exchange(loading_, false) && loaded) {
    const bool good = onTheWeb(url);
    loaded(*this, good, good ? "" : "this is no address of the web");
  }
  if (upright_ == screenStands()) return;
  upright_ = !upright_;
  if (turned) margins = turned(*this, upright_);
}

void WebView::OnGUI() {
  needGui();
  if (!shown_) return;
  const auto& [top, left, bottom, right] = margins;
  const ImVec2 screen = ImGui::GetIO().DisplaySize;
  ImGui::SetNextWindowPos({left, top});
  // The size stays at 1 or more because ImGui takes 0 as a request to fit the window to its
  // content.
  ImGui::SetNextWindowSize({std::max(screen.x - left - right, 1.f), std::max(screen.y - top - bottom, 1.f)});
  ImGui::Begin("Web page", nullptr, ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoSavedSettings);
  const bool pressed = ImGui::Button("Close", {0, 48});
  // The address goes in as an argument, so a percent sign in it isn't read as a format.
  ImGui::TextWrapped("%s", pageName(url).c_str());
  ImGui::End();
  // Closing waits until after End, so that the window is complete before `closing` runs.
  if (pressed) close();
}

MEMBERS(WebView) { return {FIELD(url), FIELD(margins)}; }

}  // namespace dance
