#include "luahost/boot/start_main_scene.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/binding/vm.h"
#include "engine/engine.h"
#include "engine/scene_file.h"
#include "foundation/bytes/open_file.h"
#include "luahost/boot/package_launch.h"
#include "luahost/lua_mgr.h"
#include "script.h"

namespace dance {
namespace {

TEST(StartMainScene, TellsThatTheGameCanNotBegin) {
  const auto resources = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../../resources";
  const int source = addAssetSource([&](const std::string& name) -> std::optional<Bytes> {
    if (!isFile(resources / name)) return std::nullopt;
    return readFile(resources / name);
  });
  const std::pair<const char*, bool> mainLoops[] = {
      {"MainLoopScript = {}", true},
      {"error('a mistake')", false},
      {"MainLoopScript = {Awake = function() error('a mistake') end}", false},
      {nullptr, false},  // no scripts at all
  };
  for (auto& [script, begins] : mainLoops) {
    LuaBehaviourMgr::get_Instance()->m_IsInit = false;
    if (script)
      lua(R"(package.preload['Lua.PreLoadLibs'] = function()
          launcher.m_MainLoop = 'MainLoopScript'
          launcher:add_Inited(function() error('what follows the launch fails') end)
        end
        package.preload['Lua.MainLoop.MainLoopScript'] = function() )" + std::string(script) + " end");
    auto& object = SceneObject::create("Launcher");
    object.SetActive(false);
    setGlobal("launcher", &object.add<MusicPackageLaunch>());
    object.SetActive(true);
    for (int i = 0; i < 3; ++i) Engine::runFrame(0.02);
    const auto boot = StartMainScene::s_Instance;
    const bool out = boot && boot->UpdateErrorTipBox->get_activeInHierarchy() && !boot->UpdateMsgText->text.empty();
    EXPECT_EQ(out, !begins) << (script ? script : "no script") << ": players would stand before a dead picture, or lose a game that runs";
    Engine::clear();
    vm::close();
  }
  removeAssetSource(source);
}

}  // namespace
}  // namespace dance
