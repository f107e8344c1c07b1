-- A list with a row for each thing that it shows. The designer names its grid and the row to copy.
PanelListCtrl = Class(Mono)

function PanelListCtrl:New() self.rows = {} end

--- `fill` gets each row's object, and the item that it is for. `choice` is what the player has chosen to see: when it changes,
--- the list goes back to its top.
function PanelListCtrl:Show(all, fill, choice)
  local list, rows = self.component, self.rows
  for i = #rows + 1, #all do rows[i] = Host.WidgetTools.AddChild(list.mGrid.sceneObject, list.mCloneObj) end
  for i, row in ipairs(rows) do
    row:SetActive(i <= #all)
    if all[i] then fill(row, all[i]) end
  end
  list.mGrid:Reposition()
  if not list.mDragPanel then return end
  if choice ~= self.choice then list.mDragPanel:ResetPositionToInit() end
  self.choice = choice
  list.mDragPanel:ReCalculatedBound()
  list.mDragPanel:RestrictWithinBounds(true, false)
end

GuildMemberListCtrlNew = Class(PanelListCtrl)
