-- Plays the shows. A show is a timeline; the files beside this one say what its tracks do.
BrovaTimelineMgr = Class()

local Timelines = Host.TimelineLuaHelper

function BrovaTimelineMgr.GetInstance()
  BrovaTimelineMgr.instance = BrovaTimelineMgr.instance or BrovaTimelineMgr()
  return BrovaTimelineMgr.instance
end

function BrovaTimelineMgr:New() self.stored = {} end

--- Plays the show over and over, as fast as the song. Returns a function that ends it.
function BrovaTimelineMgr:Play(director, song)
  local show = self.stored[director] or director.playableAsset
  self.stored[director] = show
  local play = Timelines.GeDefaultTimelineAssetPlayInfo()
  play.szName, play.cacheKey = show.name, show.name
  play.tlAssetClone = show:Clone()
  play.tlAssetClone:Ex_OnInit()
  Timelines.Director_SetPlayInfo(director, play)
  Timelines.PlayLua1(director, play, true, song.tempo, 0)

  local function follow() self:Follow(director, song) end
  Host.EventMgr.Instance:RegisterEvent(EEventType.UpdateMusicPos, follow)
  return function()
    Host.EventMgr.Instance:UnRegisterEvent(EEventType.UpdateMusicPos, follow)
    Timelines.UnLoadTimeline(director, true)
    play.tlAssetClone:Ex_OnDestroy()
  end
end

--- A show runs on the game's time, which falls behind when a phone is too slow. The song doesn't, so the show catches up.
function BrovaTimelineMgr:Follow(director, song)
  local time = math.max(song.beat, 0) * song:BeatTime() % director.duration
  if math.abs(time - director.time) > 0.1 then Timelines.Director_SetTimeLua(director, time) end
end

--- Called when a show has ended. The stored timeline is kept for the next time.
function BrovaTimelineMgr:UnLoadTimelineAsset(name) end
