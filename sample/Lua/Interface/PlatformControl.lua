-- Tells everybody when the player leaves the game for a while, and when he is back.
PlatformControl = Class(Mono)

function PlatformControl:OnApplicationPause(paused)
  Host.EventMgr.Instance:FireEvent(EEventType.AppPause, paused)
end
