-- Spins what stands around the logo.
LogoRotation = Class(Mono)

local step = Vector3(0, 0, -1.5)  -- degrees in a frame

function LogoRotation:Update() self.transform:Rotate(step) end
