-- Guards what a maker has changed and not saved. It takes another tap to give that up, more than a second after the first.
Unsaved = Class()

--- Called when the maker closes the window. Tools with something to save replace this function.
function Unsaved.MayClose() return true end

function Unsaved:Keep(state) self.kept, self.asked = state, nil end

--- Whether the maker may go on to something else. States are texts or numbers: equal ones are the same work.
function Unsaved:Lets(state)
  if state == self.kept or state == self.asked and os.time() > self.since + 1 then return true end
  if state ~= self.asked then self.asked, self.since = state, os.time() end
  return false
end
