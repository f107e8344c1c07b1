-- What every other module may use without asking for it.
require 'Lua.Common.Class'
require 'Lua.Common.Mono'
