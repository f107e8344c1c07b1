// A web page over the interface, within margins from the screen's edges. There is no browser on this machine: the page shows
// its address, and a button that closes it.
//
//   view.load("https://example.org/rules", {20, 10, 20, 10});
//   view.loaded = [](WebView& page, bool good, const std::string& why) { if (good) page.show(true); };
#pragma once
#include <functional>

#include "engine/component.h"
#include "engine/math.h"

namespace dance {

class WebView : public Component {
  PLAIN_CLASS(WebView, Component)
 public:
  std::string url;
  Vector4 margins;  // top, left, bottom, right, in pixels

  std::function<void(WebView&, bool good, const std::string& why)> loaded;
  /// Returns whether the page may close. When this isn't set, it may.
  std::function<bool(WebView&)> closing;
  /// Returns the new margins when the screen has been turned.
  std::function<Vector4(WebView&, bool upright)> turned;

  /// Calls `loaded` in the next frame. The page stays hidden until `show`.
  void load(std::string address, Vector4 from);
  void show(bool on) { shown_ = on; }
  bool shown() const { return shown_; }
  /// Closes the page if `closing` allows it, as the page's button does.
  void close();

  void Update() override;
  void OnGUI() override;

 private:
  bool loading_ = false, shown_ = false;
  bool upright_ = false;  // whether the screen was upright when the margins were set
};

/// A page's address up to the end of its path. What follows is often private.
std::string pageName(std::string_view url);

}  // namespace dance
