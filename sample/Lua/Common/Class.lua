-- Classes are tables that make an instance when they are called:
--
--   Dancer = Class(Mono)
--   function Dancer:New(name) self.name = name end
--   local dancer = Dancer('小雨')

local function create(class, ...)
  local instance = setmetatable({}, class)
  if class.New then class.New(instance, ...) end
  return instance
end

function Class(base)
  local class = {}
  class.__index = class
  return setmetatable(class, {__index = base, __call = create})
end
