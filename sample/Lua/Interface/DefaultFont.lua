-- The typeface of all texts that name no other. The fonts below this object are activated once it is set.
DefaultFont = Class(Mono)

Host.WidgetTools.AddExtraFont('msyh', Host.Font.standard)  -- the logo's texts wake before this component

function DefaultFont:Awake()
  self.object:GetComponent(Host.SaveDefaultFont).DefaultFont = Host.Font.standard
  for i = 0, self.transform.childCount - 1 do self.transform:GetChild(i).sceneObject:SetActive(true) end
end
