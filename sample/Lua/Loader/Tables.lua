-- The data tables of the installed package.
require 'Lua.Loader.ThriftTables'

local Tables = {}
local Files = Host.LuaWWWMgr.Instance
local asked, opened = 0, {}
local bytes, tableSet = 3, 1  -- the client's numbers for a download of bytes, and for the schemas of tables

-- Calls `arrived` with the file's bytes, some frames later.
function Tables.Read(name, arrived)
  asked = asked + 1
  local file = asked
  Files:CreateWWW(file, Host.AssetPath.GetInstance():GetAssetInstallWWWPath(name, EAssetType.ASSET_TXTDATA), bytes)
  local function look()
    if Files:IsDone(file) == 0 then return Host.MainLoopScript.AddNextFrameCallHandler(look, nil, 1, false) end
    local content, isGood, problem = Files:Bytes(file), false, 'there is no such file'
    if content then isGood, problem = xpcall(arrived, debug.traceback, content) end
    Files:DelWWW(file)
    if not isGood then Host.ClientLog.Instance:LogError(name .. ': ' .. problem) end  -- an uncaught error would repeat `look`
  end
  look()
end

-- Returns the numbers of a pack's rows, sorted. Installed packages have no list of them; txt_data_formatter.h shows where they
-- are in the pack.
local function numbers(pack)
  local found, groups, _, _, at = {}, ('<I4I4I4I4'):unpack(pack)
  at = at + 1
  for _ = 1, groups do
    local _, count, rows, after = ('<I4BI4'):unpack(pack, at)
    for i = 0, count - 1 do table.insert(found, (('<I4'):unpack(pack, rows + 1 + 12 * i))) end
    at = after
  end
  table.sort(found)
  return found
end

-- Calls `arrived` with a function that returns a row by its number, and with a list of all numbers, which may have gaps.
function Tables.Open(name, arrived)
  if opened[name] then return arrived(table.unpack(opened[name])) end
  Tables.Read('loaderdefines.def', function(schema)
    ThriftReadWrite.AddThriftDefFile(schema, tableSet)
    Tables.Read(name, function(pack)
      local id = Host.ClientDataLoader.LoadTxtFormatterData(name, pack)
      opened[name] = {function(row) return Host.ClientDataLoader.GetFormatTxtLuaData(id, row) end, numbers(pack)}
      arrived(table.unpack(opened[name]))
    end)
  end)
end

return Tables
