/*
 * Runs a short Lua script that builds a new table of globals on each call. Names not found in it
 * are looked up in the game's globals unless they are hidden, and assignments stay in the new
 * table. The libraries are copied, because a chunk that assigned to `string` would otherwise
 * change the game's own table.
 */
#include "data/tables/chunk_fence.h"

#include "engine/binding/lua_host.h"

namespace dance {

namespace {

constexpr char fence[] = R"(
local game, type, getmetatable = _G, type, getmetatable
local hidden = {}
for name in ([[
  _G getfenv setfenv os io package debug Host
  require module load loadfile loadstring dofile
]]):gmatch '%S+' do hidden[name] = true end

local globals = {}
function globals.getmetatable(value)
  if type(value) ~= 'string' then return getmetatable(value) end  -- it leads to the game's own text functions
end
for _, name in ipairs {'string', 'table', 'math', 'utf8', 'coroutine', 'bit32'} do
  globals[name] = game[name] and {}
  for key, value in pairs(game[name] or {}) do globals[name][key] = value end
end
return setmetatable(globals, {
  __index = function(_, name) if not hidden[name] then return game[name] end end,
  __metatable = false,
})
)";

}  // namespace

LuaTableRef fencedGlobals() {
  return *LuaHost::Instance().RunChunk(fence, "fence").front().exactly<LuaTableRef>();
}

}  // namespace dance
