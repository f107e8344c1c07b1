/*
 * Posts messages by name to a regional receiver and checks that its script gets them, and that a
 * failing handler is logged.
 */
#include "engine/engine.h"
#include "heard_log.h"
#include "luahost/lua_mgr.h"
#include "platform/android_host.h"
#include "script.h"

namespace dance {
namespace {

TEST(RegionalReceiver, HandsResultsOver) {
  const HeardLog log;
  LuaBehaviourMgr::get_Instance()->m_IsInit = true;
  lua("heard = '' VietnamChannelCallback = function() return {"
      " PurchaseProductHandler = function(self, text) heard = heard .. text end,"
      " SdkInitializeHandler = function(self, text) error('broken') end} end");
  SceneObject::create("Region").add(*ClassRegistry::find("VietnamChannelCallback"));
  // The failing handler comes first and the script has none for LogoutHandler, so "bought"
  // arriving last shows that neither stops the messages after it.
  for (auto* handler : {"SdkInitializeHandler", "LogoutHandler", "PurchaseProductHandler"})
    android_host::post("Region", handler, "bought");
  Engine::runFrame(0.01);
  EXPECT_EQ(lua("return heard"), "bought");
  EXPECT_TRUE(log.has("SdkInitializeHandler calls the script") && log.has("broken")) << log.lines;
  Engine::clear();
  vm::close();
}

}  // namespace
}  // namespace dance
