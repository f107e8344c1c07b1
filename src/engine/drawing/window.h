// The window that shows the client. Once it is open, everything else happens inside Engine::runFrame: that reads the player's
// input (drawing/input.h), draws every running camera and the GUI, and shows the picture.
//
//   window::open(1280, 720);
//   while (!Engine::quitting()) Engine::runFrame(pace());   // closing the window quits
//   window::save("play.png");
//
// Without a display it draws the same pictures offscreen. The window lives until the process ends.
#pragma once
#include <functional>
#include <string>

#include "engine/drawing/texture.h"

namespace dance::window {

/// Returns whether players can see it. Tests set `wanted` to false.
bool open(int width, int height, bool wanted = true);
/// Called when the player closes the window. Returning false keeps it open, as for unsaved work.
inline std::function<bool()> mayClose = [] { return true; };

/// The last frame that was drawn.
Shared<Picture> picture();
/// Saves it as a PNG file. Throws when the file can't be written.
void save(const std::string& file);

}  // namespace dance::window
