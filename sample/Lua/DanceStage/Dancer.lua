-- Dances to the song. The moves are states of an animator, whose clips are timed in beats. The song's chart, or a film, says
-- when each one comes.
Dancer = Class(Mono)
DancePlayer = Dancer  -- the client's name for a dancer's component

local each, Animators = require 'Lua.Common.Each', Host.AnimatorHelper
local moves = {  -- as charts and films number them
  'groove', 'wave', 'reach', 'clap', 'turn', 'kick', 'finale', 'idle', 'cheer', 'walk', 'throw', 'catch',
}

-- The outfits by name: the colours of clothes and hair.
local outfits = {
  Rose = {Color(1, 0.3, 0.6), Color(0.4, 0.25, 0.6)},
  Sky = {Color(0.3, 0.65, 1), Color(0.95, 0.6, 0.35)},
  Lemon = {Color(1, 0.8, 0.25), Color(0.3, 0.3, 0.4)},
  Mint = {Color(0.3, 0.9, 0.65), Color(0.75, 0.25, 0.3)},
  Plum = {Color(0.65, 0.35, 1), Color(0.95, 0.8, 0.5)},
}
local clothes = {'Hips/Shorts', 'Hips/Skirt', 'Hips/Chest/Collar', 'Hips/LeftLeg/Shin/Shoe', 'Hips/RightLeg/Shin/Shoe'}
local hair = {'Hips/Chest/Head/Hair'}
local swinging = {'Hips/Skirt', 'Hips/Chest/Head/Hair/Tails'}
local girls = {'Hips/Skirt', 'Hips/Chest/Head/Hair/Tails', 'Hips/Chest/Head/Hair/Left Bun', 'Hips/Chest/Head/Hair/Right Bun'}

function Dancer:Awake()
  self.animator = self.object:GetComponent(Host.Animator)
  for _, part in ipairs(swinging) do self:Hang(self.transform:Find(part)) end
  self:Wear(self.outfit or 'Rose')
end

--- Lets everything below `root` swing, and keeps it out of this dancer's body.
function Dancer:Hang(root)
  local chains = root.sceneObject:GetComponent(Host.Swaylen)
  chains.m_Root = root
  chains:InitColliderBones(self.transform)
end

function Dancer:Wear(outfit)
  self:Paint(clothes, outfits[outfit][1])
  self:Paint(hair, outfits[outfit][2])
end

function Dancer:LookLikeBoy(isBoy)
  for _, part in ipairs(girls) do self.transform:Find(part).sceneObject:SetActive(not isBoy) end
end

function Dancer:Paint(parts, color)
  for _, part in ipairs(parts) do
    local object = self.transform:Find(part).sceneObject
    for mesh in each(Host.WidgetTools.FindSelfAndChildComponentsRecursively(object, Host.MeshRenderer)) do
      mesh.material.color = color
    end
  end
end

--- One move blends into the next. Without a move she waits, or cheers when the song is over.
function Dancer:Update()
  if self.acts then return end
  local song = DanceStage.song
  local move = song:Move()
  self.animator.speed = song.pace
  Animators.SetBool1(self.animator, 'dances', move ~= nil)
  Animators.SetBool1(self.animator, 'cheers', song.ended)
  if move and move ~= self.move then
    Animators.CrossFadeInFixedTime5(self.animator, moves[move.id], move.blending, 0, song.beat % 4)
  end
  self.move = move
end

--- Makes the dancer do a move at two beats per second. From now on she follows these calls and no longer the song. With an
--- unknown `id` she goes on as before.
function Dancer:Act(id)
  self.acts = true
  if not moves[id] then return end
  self.animator.speed = 2
  Animators.SetBool1(self.animator, 'dances', true)
  Animators.SetBool1(self.animator, 'cheers', false)
  Animators.CrossFadeInFixedTime5(self.animator, moves[id], 0.2, 0, 0)
end
