// The immediate-mode GUI of the developer consoles: Dear ImGui. Components draw with it in their OnGUI, and only there.
#pragma once

#include "engine/math.h"

namespace dance {

class Texture;

/// One pass over all running components that have an OnGUI. Nothing happens when there are none.
void drawGui();
/// First line of an OnGUI: fails when a script or a message calls it at another time.
void needGui();
/// Within an OnGUI, in pixels from the upper left corner of the screen. It lies below all windows.
void drawGuiPicture(Texture& picture, const Rect& place);
/// A button that stands by itself: what is around it can be touched.
bool guiButton(const char* caption, const Rect& place);
/// Above all windows. A text is broken where its place ends.
void guiText(const char* text, const Rect& place);
void guiLine(Vector2 from, Vector2 to, const Color& color);
/// Whether a console is under the pointer, and keeps it from what is behind.
bool guiHoldsPointer();
/// Whether the player writes into a console.
bool guiTakesText();

}  // namespace dance
