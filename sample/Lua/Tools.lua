-- The package of the makers' tools: scripts for the scenes that `client --scene` opens instead of the game. Such a scene has an
-- object "CommonScript" made from workshop.json, and its camera and panel below one made from root.json: see NotePaths.json.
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
