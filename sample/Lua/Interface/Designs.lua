-- The sizes that screens and tools are designed for. They need 1024 pixels from side to side, and the client's own design for
-- displays of 3:2 has fewer.
local Align = Host.UIAutoAlignRoot
Align.ManualWidths[0], Align.ManualHeights[0] = 1024, 683
