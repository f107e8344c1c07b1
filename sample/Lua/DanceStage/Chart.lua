-- What a song has besides its music: sections, notes and the dancers' moves. Charts time them in milliseconds of the music.
local Chart = {}

local each = require 'Lua.Common.Each'
local tables = require 'Lua.Loader.Tables'
local kinds = {'Tap', 'Hold', 'Slide'}  -- the styles of notes, as charts number them
local none = {Count = 0}  -- for a list that a chart doesn't have

--- Sorts by time, since charts may have any order. Items of the same time keep theirs.
local function sort(list)
  local place = {}
  for i, item in ipairs(list) do place[item] = i end
  table.sort(list, function(a, b) return a.time < b.time or a.time == b.time and place[a] < place[b] end)
end

local function read(text)
  local charts = Host.DynInputDataArray()
  charts:ParseXML(text)
  local song = charts.vDynInputData and charts.vDynInputData[0]
  if not song or not song.vSection then error('a chart has a song Mu with sections Sc', 0) end
  local chart = {beatsPerMinute = song.vSection[0].nBPM, sections = {}, notes = {}, moves = {}}
  chart.length = math.floor(song.sMusicInfo.nTimeLenMS * chart.beatsPerMinute / 60000)  -- in beats
  local time = 0
  for section in each(song.vSection) do
    table.insert(chart.sections, {time = time, rests = section.eType == ESectionType.ESectionType_Rest})
    time = section.nEndTime / 1000
    for input in each(section.vInput or none) do
      local point = input.vInputPoint[0]
      table.insert(chart.notes, {
        time = input.nOffset / 1000, kind = kinds[input.eStyle.value],
        x = point.x, y = point.y, length = point.nTime, direction = point.nDirection,
      })
    end
  end
  for move in each(song.vDanceData or none) do
    table.insert(chart.moves, {time = move.nOffset / 1000, id = move.nId, blending = move.nBlendingTime / 1000})
  end
  sort(chart.notes)
  sort(chart.moves)
  return chart
end

--- Calls `arrived` with the chart of a song's music.
function Chart.Open(name, arrived)
  tables.Read(name .. '.xml', function(text) arrived(read(text)) end)
end

return Chart
