#include "engine/engine.h"
#include "engine/requests/fault_server.h"
#include "luahost/boot/lua_code_loader.h"
#include "script.h"

namespace dance {
namespace {

TEST(CodeUpdate, ShowsWhyItWaitsAndGoesOnByItself) {
  std::string list;
  for (int i = 0; i < 103; ++i) list += "pack" + std::to_string(i) + " 7\n";
  const FaultServer::Reply replies[] = {{.status = 500}, {.body = "<html></html>"}, {.body = list + "pack1 7\n"}, {.body = list}};
  std::atomic<std::size_t> asked = 0;
  FaultServer server([&](auto&) { return replies[std::min<std::size_t>(asked++, 3)]; });
  lua("Host.replace(Host.ConfigUpdate, 'GetLuaVersionFile', function() return '" + server.address + "/list' end)");

  auto& box = SceneObject::create("Box");
  auto &message = SceneObject::create("Message").add<Label>(), &code = SceneObject::create("Code").add<Label>();
  box.SetActive(false);
  auto* loader = LuaCodeLoader::GetInstance();
  message.startRoutine(loader->DownloadLuaVersionFile(&box, &message, &code));
  std::string shown;
  gameClock.timeScale = 10;
  framesUntil([&] {
    if (const std::string now = box.get_activeSelf() ? code.text : "-"; !shown.ends_with(now)) shown += now;
    return shown.ends_with("-") && shown.size() > 1;
  });
  gameClock.timeScale = 1;
  EXPECT_EQ(shown, "-错误码：105错误码：104-");
  EXPECT_EQ(message.text, "网络不稳定，请退出重试");
  EXPECT_EQ(asked, 4u) << "a page, and a list that names a pack twice, are no lists";
  EXPECT_EQ(loader->GetLuaAssetServerCRC("pack102"), 7u);
  Engine::clear();
  vm::close();
}

}  // namespace
}  // namespace dance
