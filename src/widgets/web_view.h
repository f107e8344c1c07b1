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
  /// Whether the page may close. Without one it may.
  std::function<bool(WebView&)> closing;
  /// The margins when the screen was turned.
  std::function<Vector4(WebView&, bool upright)> turned;

  /// Tells how it went in the next frame. The page is hidden until it is shown.
  void load(std::string address, Vector4 from);
  void show(bool on) { shown_ = on; }
  bool shown() const { return shown_; }
  /// As the player does it.
  void close();

  void Update() override;
  void OnGUI() override;

 private:
  bool loading_ = false, shown_ = false;
  bool upright_ = false;  // the screen, when the margins were given
};

/// A page's address without what follows its path, which is often meant for nobody else.
std::string pageName(std::string_view url);

}  // namespace dance
