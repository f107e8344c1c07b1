#include "luahost/boot/start_main_scene.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/binding/vm.h"
#include "engine/engine.h"
#include "engine/requests/fault_server.h"
#include "engine/scene_file.h"
#include "foundation/bytes/open_file.h"
#include "luahost/boot/package_launch.h"

namespace dance {
namespace {

TEST(StartMainScene, TellsThatTheGameCanNotBegin) {
  const auto resources = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../../resources";
  const int source = addAssetSource([&](const std::string& name) -> std::optional<Bytes> {
    if (!isFile(resources / name)) return std::nullopt;
    return readFile(resources / name);
  });
  SceneObject::create("Launcher").add<MusicPackageLaunch>();  // without any script
  EXPECT_TRUE(framesUntil([] {
    const auto boot = StartMainScene::s_Instance;
    return boot && boot->UpdateErrorTipBox->get_activeInHierarchy() && !boot->UpdateMsgText->text.empty();
  })) << "players would stand before a dead picture";
  removeAssetSource(source);
  Engine::clear();
  vm::close();
}

}  // namespace
}  // namespace dance
