-- The screen on which makers draw the paths of sliding notes. A button is named after the function of the editor that it calls,
-- and what the log says about that is shown below. A tap on the drawing fills in area and height, and adds the point.
NotePaths = Class(Mono)

local Editor = Host.MusicNoteEditorSpace.MusicNoteEditor
local texts = require 'Lua.Loader.DataLoader'
local buttons = {
  'AddType', 'DeleteType', 'AddPoint', 'DeletePoint', 'SavePath', 'DeletePath', 'Reset',
  'Save', 'Export', 'DeleteNodeExport', 'OneKeyExport', 'TestExport2048',
}
local changes = {AddType = true, DeleteType = true, SavePath = true, DeletePath = true}
local tells = {Save = true, Export = true, DeleteNodeExport = true, OneKeyExport = true, TestExport2048 = true}

function NotePaths:Awake()
  Controls.Choices(self.object)
  for i = 1, 8 do self:Get('Beats/' .. i .. '/Text', Host.UILabel).text = tostring(i) end
  for _, height in ipairs {'0%', '50%', '100%'} do self:Get(height, Host.UILabel).text = height end
  Host.replace(Editor, {})  -- replaces nothing, but gives access to the path that is being drawn
  self.editor, self.unsaved, self.work = self.object:GetComponent(Editor), Unsaved(), 0
  self.unsaved:Keep(0)
  Unsaved.MayClose = function() return self:MayClose() end
  self.news = self:Get('News', Host.UILabel)
  self:Listen(self.news)
  Host.MainLoopScript.AddUpdateHandler(EUpdatePriority.Realtime, function() self:Step() end)
end

--- Renames the editor's types or paths in the maker's language: their own names are Chinese.
local function name(copy, text)
  local rows = copy.transform.parent
  for i = 1, rows.childCount - 1 do
    rows:GetChild(i):Find('Text').sceneObject:GetComponent(Host.UILabel).text = texts:GetMessageTxt(text):format(i - 1)
  end
end

--- Hides the drawing while the chosen type has no path, because it would still be that of another type.
function NotePaths:Step()
  self:Get('TopLeft', Host.UISelfAlign):DoUpdateAlign()  -- the window may have been resized
  local type = self.editor.currentTypeNode
  local drawn = self.editor.CurrAddpathNode or type and type.paths.Count > 0
  self.editor.drawParent.sceneObject:SetActive(drawn and true or false)
  name(self.editor.typeToggleCopy, 325)
  name(self.editor.pathToggleCopy, 326)
end

--- Whether there is a new path that isn't in its type yet.
function NotePaths:Draws()
  local path = self.editor.CurrAddpathNode
  return path and path.points.Count > 0
end

--- A path that is being drawn counts as unsaved work until it has been added to its type.
function NotePaths:MayClose()
  local path = self:Draws() and self.editor.CurrAddpathNode.points.Count
  local may = self.unsaved:Lets(path and self.work .. ' ' .. path or self.work)
  if not may then self.news.text = texts:GetMessageTxt(356) end
  return may
end

--- Returns the number of the text that says why a step would do nothing, or lose what was done.
function NotePaths:Against(step)
  local editor, height = self.editor, self.editor.inputField.text
  local type, hasPoints = editor.currentTypeNode, self:Draws()
  if not editor.dynInputDataArrayNode and step ~= 'Reset' then return 322 end
  if step == 'AddPoint' and not (height:find '^%d+$' and tonumber(height) <= 100) then return 319 end
  if (step == 'SavePath' or step == 'DeletePoint') and not hasPoints then return 320 end
  if not type and (step:find 'Path$' or step == 'DeleteType') then return 321 end
  if step == 'DeletePath' and type.paths.Count == 0 then return 323 end
  if step == 'Reset' and not self.unsaved:Lets(self.work) then return 356 end
end

function NotePaths:Listen(news)
  local editor, pressed, faults = self.editor, nil, ''
  for _, step in ipairs(buttons) do
    MonoToScript.functions['NotePaths.' .. step] = function()
      local against = self:Against(step)
      news.text = against and texts:GetMessageTxt(against) or ''
      if against then return end
      pressed, faults = step, ''
      editor[step](editor)
      pressed = nil
      if changes[step] then self.work = self.work + 1 end
      if step == 'Reset' and faults == '' or step == 'Save' and news.text:find 'is saved' then self.unsaved:Keep(self.work) end
      if step == 'Save' and self:Draws() then news.text = texts:GetMessageTxt(324) .. '\n' .. news.text end
    end
  end
  MonoToScript.functions['NotePaths.Draw'] = function()
    local at = editor.drawParent:InverseTransformPoint(Host.EventCamera.lastHit)
    local area = at.x < 50 and editor.area1 or editor.area2
    area.isChecked = true
    editor.inputField.text = tostring(math.max(0, math.min(100, 5 * math.floor(at.y / 25 + 0.5))))
    MonoToScript.functions['NotePaths.AddPoint']()
  end
  -- Files are named without their folders. Errors stay visible below the latest line.
  Host.replace(Host.LuaLogConsole, 'HandleLog', function(_, line, _, type)
    local wanted = tells[pressed] or type ~= Host.LogType.Log and (pressed or line:find '/ResData/')
    if not wanted then return end
    line = line:gsub('/%S*/', '') .. '\n'
    news.text = line .. faults
    if pressed and type ~= Host.LogType.Log then faults = faults .. line end
  end)
end
