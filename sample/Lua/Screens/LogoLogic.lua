-- Shows the logo until everything that the lobby needs has been loaded. Whoever has loaded a part of it says so:
--
--   LogoLogic.Loaded()
LogoLogic = Class(Mono)

local logo = Host.LogoLogic
local parts = 2  -- what has to be loaded: the first song, and the player himself

function LogoLogic.Loaded() logo.AddLoadedCount(1) end

function LogoLogic:Awake()
  self.back = self.transform:Find 'Back'
  self.percent = self.transform:Find('Progress/Percent').sceneObject:GetComponent(Host.UILabel)
  local bar = self.transform:Find('Progress/Bar').sceneObject:GetComponent(Host.UIFilledSprite_MoveProgress)
  Host.EventMgr.Instance:RegisterEvent(EEventType.DownloadProgress, function(progress)
    bar.FillAmountUpdateCallBack = function(_, amount) self:Show(amount) end
    bar.TargetFilled = progress
  end)
  logo.InitLoadCount(parts)
end

function LogoLogic:Start()
  require('Lua.Loader.Tables').Open('Song', function(songs, numbers)
    DanceStage.song:Choose(songs(numbers[1] or error('the game needs a song', 0)), LogoLogic.Loaded)
  end)
end

--- Makes the picture cover the display, whatever the aspect ratio.
function LogoLogic:Update()
  local size = Host.UIRoot.ScreenSize
  local height = math.max(size.y, size.x * 9 / 16)
  self.back.localScale = Vector3(height * 16 / 9, height, 1)
end

function LogoLogic:Show(amount)
  self.percent.text = string.format('%.0f%%', amount * 100)
  if amount < 1 then return end
  Screen.Open(ClientLogin.FirstScreen())
  local fade = self.object:GetComponent(Host.UIAnimation)
  fade:SetTweenerFinishFunc(function() self.component:OnMyLogoTweenerFinished2(fade) end)
  fade:Play(true)
end
