-- A number goes on changing while its plus or minus is held.
UIInputCrtl = Class(Mono)

local pause = 3  -- how many steps it is held before that begins

function UIInputCrtl:Awake()
  local number, held = self.component, 0
  number:Run('hold', function()
    held = number.m_bPress and held + 1 or 0
    if held > pause then number:Press(true) end
  end, 0, number.DEFAULT, true)
end
