-- After a good dance two guests come with a ball. Players who know that already can skip it with the button.
Film = Class(Screen)

local good = {S = true, A = true}

function Film.Follows(rank) return Film.always or good[rank] end

function Film:Awake()
  Screen.Awake(self)
  MonoToScript.functions['Film.Next'] = function() self:ChangeTo 'Prizes' end
end

function Film:OnEnable()
  Screen.OnEnable(self)
  self.show = self.film:GetComponent(Host.MovieController).luaClass
  self.show:Begin(function() self:ChangeTo 'Prizes' end)
end

function Film:ChangeTo(name)
  if self.leaves then return end
  self.show:Stop()
  StageCamera.Show 'Beside'
  Screen.ChangeTo(self, name)
end
