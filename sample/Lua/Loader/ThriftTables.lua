-- The client builds Lua tables with these functions: it numbers the tables, fills them by number, and fetches the first.
local tables

function InitThriftTableList() tables = {} end
function GetThriftTable(id) return tables[id] end
function ClearThriftTableList() tables = nil end

function CreateThriftTable(id) tables[id] = {} end
function CreateThriftList(id) tables[id] = {} end
function CreateThriftDictionary(id) tables[id] = {keys = {}} end

function SetThriftTableValue(id, key, value) tables[id][key] = value end
function AddThriftListValue(id, value) table.insert(tables[id], value) end
function AddThriftDictionaryValue(id, key, value)
  table.insert(tables[id].keys, key)
  tables[id][key] = value
end

function SetThriftTableValue_Table(id, key, value) SetThriftTableValue(id, key, tables[value]) end
function AddThriftListValue_Table(id, value) AddThriftListValue(id, tables[value]) end
function AddThriftDictionaryValue_Table(id, key, value) AddThriftDictionaryValue(id, key, tables[value]) end

ThriftReadWrite.StaticInit()
