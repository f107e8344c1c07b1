-- Shows the notes of a song. Each appears a while before its time, and a ring closes around it until it should be touched.
-- Notes, and the flashes after them, come from pools that are filled before the dance. A pool of notes grows if it runs out.
Notes = Class(Mono)

local Judge = require 'Lua.DanceStage.Judge'
local texts = require 'Lua.Loader.DataLoader'
local choices = require 'Lua.Loader.Choices'
local modes = require 'Lua.DanceStage.Modes'
local kinds = {
  Tap = {count = 8, class = Host.DynHitEvent, color = Color(1, 0.4, 0.68)},
  Hold = {count = 4, class = Host.DynHoldEvent, color = Color(1, 0.74, 0.28)},
  Slide = {count = 4, class = Host.DynSliderChildEvent, color = Color(0.36, 0.72, 1)},
}
local hits = 6
local hitTime, popTime, fadeTime = 0.6, 0.16, 0.16  -- seconds
local size, far = 98, 2.7  -- the closed ring's width in pixels, and how many times as wide it begins
local designed = 1136  -- the width that charts are made for: on a narrower display the notes are closer together

--- Returns the note's place on the display, whose size may change during the song.
local function place(note, depth)
  return Vector3(note.x * math.min(1, Host.UIRoot.ScreenSize.x / designed), note.y, depth)
end
local function square(sprite, width) sprite.transform.localScale = Vector3(width, width, 1) end

function Notes:Awake()
  self.pools = {Hit = {}}
  for _ = 1, hits do self:Add 'Hit' end
  for name, kind in pairs(kinds) do
    self.pools[name] = {}
    for _ = 1, kind.count do self:Add(name) end
  end
  self.sound = self.object:GetComponent(Host.AudioSource)
end

--- Adds another object to a pool, with its sprites by name.
function Notes:Add(name)
  local object, kind = Host.WidgetTools.AddChild(self.object, self.transform:Find(name).sceneObject), kinds[name]
  local thing = {object = object, transform = object.transform}
  for _, part in ipairs {'Glow', 'Ring', 'Gem', 'Rim', 'Icon', 'Held', 'Flash', 'Star', 'Way/1', 'Way/2', 'Way/3'} do
    local child = object.transform:Find(part)
    thing[part] = child and child.sceneObject:GetComponent(Host.Sprite)
  end
  if kind then
    thing.touch = object:GetComponent(kind.class)
    thing.Gem.color, thing.Ring.color, thing.Glow.color = kind.color, kind.color, kind.color
  end
  table.insert(self.pools[name], thing)
  return thing
end

--- Begins with the first note. `judged` is called after each note, with the judge and the note's grade.
function Notes:Begin(chart, judged)
  self:Clear()
  local notes, isMirrored = {}, modes.chosen.isMirrored
  for i, note in ipairs(chart.notes) do
    local shown = {place = i, x = isMirrored and -note.x or note.x}
    if isMirrored and note.direction then shown.direction = -note.direction % 360 end
    notes[i] = setmetatable(shown, {__index = note})
  end
  self.judge = Judge(notes, function(note, grade)
    self:Hit(note, grade)
    judged(self.judge, grade)
  end)
  self.coming = 1
end

function Notes:Clear()
  self.judge = nil
  for _, pool in pairs(self.pools) do
    for _, thing in ipairs(pool) do self:Drop(thing) end
  end
end
function Notes:Drop(thing)
  thing.note = nil
  thing.object:SetActive(false)
end

--- Calls `visit` for every note on the screen, with the object that shows it and the note itself.
function Notes:Each(visit)
  for name in pairs(kinds) do
    for _, thing in ipairs(self.pools[name]) do
      if thing.note then visit(thing, thing.note) end
    end
  end
end

function Notes:Update()
  if not self.judge or DanceStage.song.paused then return end
  local time, ahead = DanceStage.song:Time(), 1.9 - 0.25 * (modes.chosen.speed or choices.noteSpeed)
  local notes = self.judge.notes
  while notes[self.coming] and notes[self.coming].time - ahead <= time do
    self:Show(notes[self.coming])
    self.coming = self.coming + 1
  end
  self.judge:Advance(time)
  self:Each(function(thing, note) self:Move(thing, note, time, ahead) end)
  for _, hit in ipairs(self.pools.Hit) do
    if hit.object.activeSelf then self:Spread(hit, (time - hit.began) / hitTime) end
  end
end

function Notes:Show(note)
  local thing
  for _, each in ipairs(self.pools[note.kind]) do thing = thing or not each.note and each end
  thing = thing or self:Add(note.kind)
  thing.note = note
  if note.kind == 'Slide' then thing.transform:Find 'Way'.localEulerAngles = Vector3(0, 0, note.direction) end
  thing.object:SetActive(true)
  thing.touch.luaClass:Show(note, self.judge)
end

function Notes:Move(thing, note, time, ahead)
  local left = note.time - time
  if note.grade or (left < -fadeTime and not note.touched) then return self:Drop(thing) end
  local pop = math.min(1, (ahead - left) / popTime)
  local seen = note.touched and 1 or math.min(pop, 1 + math.min(0, left) / fadeTime)
  thing.transform.localPosition = place(note, note.place / 5)  -- the next to be touched lies on top
  square(thing, 0.6 + 0.4 * pop)
  square(thing.Ring, size * (1 + (far - 1) * math.max(0, left / ahead)))
  thing.Ring.alpha = note.touched and 0 or 0.9 * seen * (modes.chosen.isBlind and math.max(0, 2 * left / ahead - 1) or 1)
  thing.Glow.alpha = (note.touched and 0.9 or 0.35) * seen
  for _, part in ipairs {'Gem', 'Rim', 'Icon'} do
    if thing[part] then thing[part].alpha = seen end
  end
  if thing.Held then thing.Held.fillAmount = note.touched and math.max(0, -left / note.length) or 0 end
  for i = 1, thing['Way/1'] and 3 or 0 do  -- a light runs the way that the finger has to go
    thing['Way/' .. i].alpha = seen * (0.35 + 0.6 * math.max(0, math.cos(time * 7 - i * 1.1)))
  end
end

--- Shows a flash where the note was, and the word for its grade.
function Notes:Hit(note, grade)
  self.lastHit = (self.lastHit or 0) % hits + 1
  local hit, isHit = self.pools.Hit[self.lastHit], grade.points > 0
  local word = hit.transform:Find 'Word'.sceneObject:GetComponent(Host.UILabel)
  hit.began, hit.word = DanceStage.song:Time(), word
  hit.transform.localPosition = place(note, -1)
  word.text = grade.tint .. texts:GetMessageTxt(grade.name)
  for _, part in ipairs {'Flash', 'Ring', 'Star'} do
    hit[part].sceneObject:SetActive(isHit)
    if isHit then hit[part].color = grade.color end
  end
  hit.object:SetActive(true)
  self:Spread(hit, 0)
  if isHit then self.sound:PlayOnce(self.sound.clip, choices.effects) end
end

function Notes:Spread(hit, part)
  if part >= 1 or part < 0 then return hit.object:SetActive(false) end
  local rest = (1 - part) ^ 2
  square(hit.Flash, 330 - 130 * rest)
  square(hit.Ring, 250 - 150 * rest)
  square(hit.Star, 150 * math.sin(math.min(1, part * 1.6) * math.pi))
  hit.Star.transform.localEulerAngles = Vector3(0, 0, 90 * part)
  hit.Flash.alpha, hit.Ring.alpha, hit.Star.alpha = rest, rest, 0.85 * rest
  hit.word.transform.localPosition = Vector3(0, 62 + 26 * (1 - rest), -1)
  hit.word.alpha = math.min(1, 3 * (1 - part))
end
