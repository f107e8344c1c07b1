// Where the client is seen. Once open, everything else happens inside Engine::runFrame: it reads the player's input
// (drawing/input.h), draws every running camera and the developer consoles, and shows the picture.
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

/// Answers whether players can see it. A test says `wanted` false.
bool open(int width, int height, bool wanted = true);
/// Asked when the player closes the window: work that isn't saved keeps it open.
inline std::function<bool()> mayClose = [] { return true; };

/// The last frame that was drawn.
Shared<Picture> picture();
/// The same as a PNG file; a file that can not be written is a failure.
void save(const std::string& file);

}  // namespace dance::window
