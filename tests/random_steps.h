// Takes random steps with a part of the client, and checks that it keeps its promises whatever came before. In Lua:
//
//   model = {
//     make = function(pick) return state end,  -- pick{1, 2, 5} returns one of them
//     steps = {press = function(state, a, b) end},  -- a and b are whole numbers from 0 to 999
//     check = function(state) end,  -- lets everything come to rest, and returns a text if something is wrong
//     clear = function(state) end,
//   }
//   return explore(model, 1, 20)  -- "kept", or the steps that broke a promise in one of 20 rounds
//
// The test that uses this has to define frames(count, seconds), which runs frames.
#pragma once

namespace dance {

inline constexpr char randomSteps[] = R"(
local function pick(list) return list[math.random(#list)] end
function explore(model, seed, rounds)
  local names = {}
  for name in pairs(model.steps) do names[#names + 1] = name end
  table.sort(names)
  for round = 1, rounds do
    math.randomseed(seed * 100000 + round)
    local state, taken = model.make(pick), {}
    for _ = 1, math.random(8) do
      for _ = 1, math.random(3) do
        local name, a, b = pick(names), math.random(0, 999), math.random(0, 999)
        taken[#taken + 1] = ('%s(%d, %d)'):format(name, a, b)
        model.steps[name](state, a, b)
      end
      local gap = pick{0, 0, 0, 1, 1, 2, 3, 10, 60}
      if gap > 0 then
        taken[#taken + 1] = gap .. ' frames'
        frames(gap, 0.02)
      end
    end
    local wrong = model.check(state)
    if model.clear then model.clear(state) end
    if wrong then return ('seed %d, round %d: %s after %s'):format(seed, round, wrong, table.concat(taken, ', ')) end
  end
  return 'kept'
end)";

}  // namespace dance
