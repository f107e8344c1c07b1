-- The tip below a list that can be pulled for more. Its sign turns while more is on its way.
UIDragPanelLoadTip = Class(Mono)

function UIDragPanelLoadTip:Awake() self.sign, self.turn = self.transform:Find 'Turning', 0 end

function UIDragPanelLoadTip:Update()
  if not self.sign.sceneObject.activeSelf then return end
  self.turn = (self.turn - 6) % 360
  self.sign.localEulerAngles = Vector3(0, 0, self.turn)
end
