-- Spins the decoration around the logo.
LogoRotation = Class(Mono)

local step = Vector3(0, 0, -1.5)  -- degrees per frame

function LogoRotation:Update() self.transform:Rotate(step) end
