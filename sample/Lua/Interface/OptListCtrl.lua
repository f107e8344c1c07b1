-- A list in pages. The designer has placed the rows of one page, and their scripts show what they are given.
OptListCtrl = Class(Mono)

function OptListCtrl:Show(all)
  self.all = all
  self:MoveToTop()
end

function OptListCtrl:MoveToTop() self:Turn(0) end
--- After the last page comes the first.
function OptListCtrl:MoveNextPage() self:Turn((self.page + 1) % self.pages) end

function OptListCtrl:Turn(page)
  local rows = self.transform:Find 'Rows'
  self.page, self.pages = page, math.max(1, math.ceil(#self.all / rows.childCount))
  for i = 0, rows.childCount - 1 do
    local row, option = rows:GetChild(i).sceneObject, self.all[page * rows.childCount + i + 1]
    row:SetActive(option ~= nil)
    if option then row:GetComponent(Host.LuaBehaviour).luaClass:Show(option) end
  end
  self:Get('Page', Host.UILabel).text = page + 1 .. ' / ' .. self.pages
end
