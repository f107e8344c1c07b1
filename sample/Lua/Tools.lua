-- The package of the makers' tools: what a scene needs that `client --scene` opens in place of the game. Such a scene has an
-- object "CommonScript" from workshop.json, and below a root.json its camera and its panel: see scenes/NotePaths.json.
Tools = {}

local scripts = {
  {'Interface',
    'Designs', 'Shaders', 'MonoToScript', 'WidgetTemplateMgr', 'UILabelExtLua', 'DefaultFont', 'Controls', 'Language'},
  {'Tools', 'Unsaved', 'NotePaths', 'DancePreview', 'BattleNotes', 'BattleDance', 'BattleEditor', 'Checks'},
}

function Tools.Init()
  Host.SoundTools.Init()
  require 'Lua.Loader.Scripts'(scripts)
end
