-- Modules that all others can use without `require`.
require 'Lua.Common.Class'
require 'Lua.Common.Mono'
