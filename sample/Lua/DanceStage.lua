-- The game's package: a stage, dancers, and songs to dance to.
DanceStage = {}

-- Each folder's scripts, in the order in which they are loaded: some need earlier ones.
local scripts = {
  {'Network', 'Collector', 'ClientNetwork', 'ClientLogin', 'Balances', 'SdkCallbackMessage'},
  {'Interface',
    'Designs', 'Shaders', 'MonoToScript', 'WidgetTemplateMgr', 'UILabelExtLua', 'DefaultFont', 'Controls', 'UIInputCrtl',
    'UIVoiceCtrl', 'SoundRecordButtonCtrl', 'UIDragPanelLoadTip', 'UIItemContent', 'EffectPlayer', 'Language', 'LogoRotation',
    'PlatformControl', 'NoviceNewModule', 'OptListCtrl', 'Screen', 'Shield', 'PanelListCtrl', 'Face', 'FriendInfoSummary',
    'GuildInfoSummary', 'NewFriendMsgCountTip'},
  {'Screens',
    'Tips', 'MessageBoxEvent', 'LogoLogic', 'Login', 'Lobby', 'Notices', 'Settings', 'Chat', 'Modes', 'Songs', 'ScoreBoard',
    'Result', 'Film', 'Prizes', 'Runway', 'Home', 'Shop', 'Friends', 'Guild',
    'Album', 'TakePhoto', 'FramePhoto'},
  {'DanceStage', 'StageCamera', 'Dancer', 'Fans', 'Touches', 'Notes', 'StageLights', 'LiveScreens', 'Scenery'},
  {'Show', 'StoredClip', 'StageShow', 'CameraAutoControl', 'CameraTrack', 'LightTrack', 'DancerTrack', 'BrovaTimelineMgr',
    'MovieController', 'FilmActions', 'MoveToTargetPosByTime', 'ShowScript'},
  {'Shop', 'Cart'},
  {'Home', 'PlayerTouchPadEvent', 'CameraFollow', 'DancePet', 'WallEye'},
  {'Social', 'People', 'Talks', 'SoundRecord', 'Photos'},
}

function DanceStage.Init()
  Host.SoundTools.Init()
  DanceStage.song = require 'Lua.DanceStage.Song'()
  DanceStage.song:Play()
  require 'Lua.Loader.Scripts'(scripts)
  GlobalValue.IsGameRunning = true
  require 'Lua.Tour'
  Screen.Open 'Logo'
end
