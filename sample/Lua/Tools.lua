-- The package of the makers' tools: scripts for the scenes that `client --scene` opens instead of the game. Such a scene has an
-- object "CommonScript" from workshop.json, and its camera and its panel below a root.json: see scenes/NotePaths.json.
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
