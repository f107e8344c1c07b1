-- The screen on which makers draw the paths of sliding notes. A button is named by what it has the editor do, and what the log
-- says of it stands below. A tap into the drawing fills in area and height.
NotePaths = Class(Mono)

local buttons = {
  'AddType', 'DeleteType', 'AddPoint', 'DeletePoint', 'SavePath', 'DeletePath', 'Reset',
  'Save', 'Export', 'DeleteNodeExport', 'OneKeyExport', 'TestExport2048',
}
local tells = {Save = true, Export = true, DeleteNodeExport = true, OneKeyExport = true, TestExport2048 = true}

function NotePaths:Awake()
  Controls.Choices(self.object)
  for i = 1, 8 do self:Get('Beats/' .. i .. '/Text', Host.UILabel).text = tostring(i) end
  for _, height in ipairs {'0%', '50%', '100%'} do self:Get(height, Host.UILabel).text = height end
  self:Listen(self:Get('News', Host.UILabel))
end

function NotePaths:Listen(news)
  local editor, pressed, faults = self.object:GetComponent(Host.MusicNoteEditorSpace.MusicNoteEditor), nil, ''
  for _, step in ipairs(buttons) do
    MonoToScript.functions['NotePaths.' .. step] = function()
      news.text, pressed, faults = '', step, ''
      editor[step](editor)
      pressed = nil
    end
  end
  MonoToScript.functions['NotePaths.Draw'] = function()
    local at = editor.drawParent:InverseTransformPoint(Host.EventCamera.lastHit)
    local area = at.x < 50 and editor.area1 or editor.area2
    area.isChecked = true
    editor.inputField.text = tostring(math.max(0, math.min(100, 5 * math.floor(at.y / 25 + 0.5))))
    MonoToScript.functions['NotePaths.AddPoint']()
  end
  -- A file is named without its folders. What went wrong stays below the last line.
  Host.replace(Host.LuaLogConsole, 'HandleLog', function(_, line, _, type)
    local wanted = tells[pressed] or type ~= Host.LogType.Log and (pressed or line:find '/ResData/')
    if not wanted then return end
    line = line:gsub('/%S*/', '') .. '\n'
    news.text = line .. faults
    if pressed and type ~= Host.LogType.Log then faults = faults .. line end
  end)
end
