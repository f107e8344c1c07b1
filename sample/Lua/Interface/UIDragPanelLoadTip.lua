-- Turns the waiting sign of the tip that appears when the player drags a list beyond its end, to load more.
UIDragPanelLoadTip = Class(Mono)

function UIDragPanelLoadTip:Awake() self.sign, self.turn = self.transform:Find 'Turning', 0 end

function UIDragPanelLoadTip:Update()
  if not self.sign.sceneObject.activeSelf then return end
  self.turn = (self.turn - 6) % 360
  self.sign.localEulerAngles = Vector3(0, 0, self.turn)
end
