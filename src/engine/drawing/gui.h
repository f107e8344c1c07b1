// The immediate-mode GUI, Dear ImGui, for developer consoles, web pages and the like. Components draw with it in their OnGUI,
// and only there.
#pragma once

#include "engine/math.h"

namespace dance {

class Texture;

/// Lets all running components that have an OnGUI draw. Does nothing when there are none.
void drawGui();
/// Belongs in the first line of every OnGUI in a member list: it throws when a script or a message calls OnGUI at another time.
void needGui();
/// Only within an OnGUI. The place is in pixels from the upper left corner of the screen. The picture lies below all windows.
void drawGuiPicture(Texture& picture, const Rect& place);
/// Draws a button with no visible window: everything around it can still be touched. Returns whether it was pressed.
bool guiButton(const char* caption, const Rect& place);
/// These two draw above all windows. Long texts are wrapped at the width of their place.
void guiText(const char* text, const Rect& place);
void guiLine(Vector2 from, Vector2 to, const Color& color);
/// Whether a window of the GUI has the pointer, so that nothing behind it may react.
bool guiHoldsPointer();
/// Whether the player is typing into the GUI.
bool guiTakesText();

}  // namespace dance
