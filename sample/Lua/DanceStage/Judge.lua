-- Judges how the notes of a song are played. All times are the music's, in seconds; a note is judged once.
local Judge = Class()

-- `name` is the number of the grade's text, and `tint` is that text's colour.
local grades = {
  {name = 3, within = 0.06, points = 100, color = Color(1, 0.86, 0.4), tint = '[ffdb66]'},
  {name = 4, within = 0.11, points = 70, color = Color(1, 0.55, 0.8), tint = '[ff8ccc]'},
  {name = 100, within = 0.16, points = 40, color = Color(0.55, 0.85, 1), tint = '[8cd9ff]'},
}
local missed = {name = 101, points = 0, tint = '[b3a8d9]'}
Judge.grades = {grades[1], grades[2], grades[3], missed}
local ranks = {{0.95, 'S'}, {0.85, 'A'}, {0.7, 'B'}, {0.5, 'C'}, {0, 'D'}}
local early = 0.15  -- a held note may be let go this long before its end
local slideTime = 0.5  -- from the touch to the end of the slide, at most

--- `judged` is called with each note and its grade as soon as the note is over.
function Judge:New(notes, judged)
  self.notes, self.judged = notes, judged
  self.next = 1  -- all notes before it are over
  self.counts, self.score, self.combo, self.longest = {}, 0, 0, 0
  for _, grade in ipairs(Judge.grades) do self.counts[grade] = 0 end
end

--- Called when a finger touches the note. Returns whether that counts: only near the note's time, not while the judge `rests`.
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

--- Called when the finger lets go. While the judge `rests` this doesn't count: the note is still held.
function Judge:Release(note, time)
  if self.rests or note.grade or not note.touched then return end
  self:Finish(note, note.kind == 'Hold' and time >= note.time + note.length - early and note.touched or missed)
end

--- Called when the finger has slid far enough in the note's direction.
function Judge:Slide(note)
  if note.touched and not note.grade and not self.rests then self:Finish(note, note.touched) end
end

--- Ends the notes whose time is over; at the end of the song, all that are left. One that is held until then counts as played.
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

--- Returns the letter for the whole dance.
function Judge:Rank()
  local part = #self.notes > 0 and self.score / (#self.notes * grades[1].points) or 0
  for _, rank in ipairs(ranks) do
    if part >= rank[1] then return rank[2] end
  end
end

return Judge
