-- The typeface of all texts that name no other. The fonts below wait for it.
DefaultFont = Class(Mono)

Host.WidgetTools.AddExtraFont('msyh', Host.Font.standard)  -- the logo's texts wake before it

function DefaultFont:Awake()
  self.object:GetComponent(Host.SaveDefaultFont).DefaultFont = Host.Font.standard
  for i = 0, self.transform.childCount - 1 do self.transform:GetChild(i).sceneObject:SetActive(true) end
end
