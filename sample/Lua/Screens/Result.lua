-- The result of a dance: a letter for the whole of it, and how many notes got which grade.
Result = Class(Screen)

local Judge = require 'Lua.DanceStage.Judge'
local texts = require 'Lua.Loader.DataLoader'
local choices = require 'Lua.Loader.Choices'
local coinsFor = 0.05  -- coins for each point of the score
local longest, score = 104, 105
local colors = {
  S = Color(1, 0.8, 0.3), A = Color(1, 0.45, 0.72), B = Color(0.4, 0.7, 1), C = Color(0.4, 0.85, 0.7), D = Color(0.7, 0.66, 0.85),
}
local huge, usual, hidden = Vector3(3, 3, 1), Vector3(1, 1, 1), Vector3(0, 0, 1)

function Result:Awake()
  Screen.Awake(self)
  self.rank = self.transform:Find 'Right/Rank'
  MonoToScript.functions['Result.Next'] = function() self:ChangeTo(Film.Follows(Prizes.rank) and 'Film' or 'Prizes') end
  MonoToScript.functions['Result.Again'] = function() self:ChangeTo 'Show' end
end

function Result:OnEnable()
  Screen.OnEnable(self)
  choices.danced = true
  self:Write('Right/Song', DanceStage.song:Title(true), 392)
  local judge = self.judge
  for row, grade in ipairs(Judge.grades) do
    self:Count(row, grade.tint .. texts:GetMessageTxt(grade.name), judge.counts[grade])
  end
  self:Count(5, texts:GetMessageTxt(longest), judge.longest)
  self:Count(6, texts:GetMessageTxt(score), judge.score)
  Prizes.coins, Prizes.rank = math.floor(judge.score * coinsFor), judge:Rank()
  if Prizes.coins > 0 then Balances.Win(Prizes.coins) end
  self:ShowRank(Prizes.rank)
end

function Result:Count(row, caption, number)
  self:Get('Right/' .. row .. '/Caption', Host.UILabel).text = caption
  self:Get('Right/' .. row .. '/Number', Host.UIMoneySpin):MoneySpin(number)
end

--- Shows the letter, which falls into its ring.
function Result:ShowRank(rank)
  self:Get('Right/Rank/Letter', Host.UILabel).text = rank
  for _, part in ipairs {'Glow', 'Ring'} do self:Get('Right/Rank/' .. part, Host.Sprite).color = colors[rank] end
  Host.TweenScale.Begin(self.rank.sceneObject, 0.4, 0.5, huge, usual)
  self.rank.localScale = hidden  -- until the tween starts
end
