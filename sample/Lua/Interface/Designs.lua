-- Screens and tools need a width of 1024 pixels, and the client's own design for 3:2 displays is narrower.
local Align = Host.UIAutoAlignRoot
Align.ManualWidths[0], Align.ManualHeights[0] = 1024, 683
