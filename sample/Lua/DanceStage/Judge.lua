-- Judges how the notes of a song are played. All times are the music's, in seconds; a note is judged once.
local Judge = Class()

-- `name` is the number of its text, and `tint` the colour that this is written in.
local grades = {
  {name = 3, within = 0.06, points = 100, color = Color(1, 0.86, 0.4), tint = '[ffdb66]'},
  {name = 4, within = 0.11, points = 70, color = Color(1, 0.55, 0.8), tint = '[ff8ccc]'},
  {name = 100, within = 0.16, points = 40, color = Color(0.55, 0.85, 1), tint = '[8cd9ff]'},
}
local missed = {name = 101, points = 0, tint = '[b3a8d9]'}
Judge.grades = {grades[1], grades[2], grades[3], missed}
local ranks = {{0.95, 'S'}, {0.85, 'A'}, {0.7, 'B'}, {0.5, 'C'}, {0, 'D'}}
local early = 0.15  -- a note that is held may be let go so much before its end
local slideTime = 0.5  -- for the finger's way, from the touch

--- `judged` hears of each note when it is over, with its grade.
function Judge:New(notes, judged)
  self.notes, self.judged = notes, judged
  self.next = 1  -- all before it are over
  self.counts, self.score, self.combo, self.longest = {}, 0, 0, 0
  for _, grade in ipairs(Judge.grades) do self.counts[grade] = 0 end
end

--- A finger came down on the note, and the answer is whether it plays it. Long before its time it doesn't, nor while the judge
--- `rests`.
function Judge:Press(note, time)
  if self.rests or note.grade or note.touched then return end
  for _, grade in ipairs(grades) do
    if math.abs(time - note.time) <= grade.within then
      note.touched, note.touchedAt = grade, time
      if note.kind == 'Tap' then self:Finish(note, grade) end
      return true
    end
  end
end

--- Who lets go while the judge `rests` has held the note.
function Judge:Release(note, time)
  if self.rests or note.grade or not note.touched then return end
  self:Finish(note, note.kind == 'Hold' and time >= note.time + note.length - early and note.touched or missed)
end

--- The finger has gone the note's way.
function Judge:Slide(note)
  if note.touched and not note.grade and not self.rests then self:Finish(note, note.touched) end
end

--- Ends the notes whose time is over. At the end of the song these are all: who still holds one has held it long enough.
function Judge:Advance(time)
  for i = self.next, #self.notes do
    local note = self.notes[i]
    if note.time > time then break end
    if note.grade then
      if i == self.next then self.next = i + 1 end
    elseif not note.touched then
      if time > note.time + grades[#grades].within then self:Finish(note, missed) end
    elseif note.kind == 'Hold' then
      if time >= note.time + note.length then self:Finish(note, note.touched) end
    elseif time > note.touchedAt + slideTime then
      self:Finish(note, missed)
    end
  end
end

function Judge:Finish(note, grade)
  note.grade = grade
  self.counts[grade] = self.counts[grade] + 1
  self.combo = grade == missed and 0 or self.combo + 1
  self.longest = math.max(self.longest, self.combo)
  self.score = self.score + grade.points
  self.judged(note, grade)
end

function Judge:IsOver() return self.next > #self.notes end

--- The letter for all of it.
function Judge:Rank()
  local part = #self.notes > 0 and self.score / (#self.notes * grades[1].points) or 0
  for _, rank in ipairs(ranks) do
    if part >= rank[1] then return rank[2] end
  end
end

return Judge
