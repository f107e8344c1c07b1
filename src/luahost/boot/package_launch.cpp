/*
 * Starts the script packages and then the game's main loop. Awake adds the module loader to the
 * script host and calls Init, which sets the handles, requires the packages and raises Inited;
 * that event runs GameLaunch, which adds the main loop component and starts the timeline. The
 * order matters: requiring a package needs the handles and the module loader, and the main loop
 * comes after the packages. Start then checks whether the main loop is ready.
 */
#include "luahost/boot/package_launch.h"

#include "engine/scene_object.h"
#include "foundation/bytes/my_aes.h"
#include "luahost/boot/lua_code_loader.h"
#include "luahost/boot/lua_track_configs.h"
#include "luahost/boot/signature_loader.h"
#include "luahost/boot/start_main_scene.h"
#include "luahost/log_consoles.h"
#include "luahost/lua_mgr.h"

namespace dance {

void BrovaPackageLaunch::Init(bool isFullPath) {
  InitPackageHandle();
  RequireLuaPackage(isFullPath);
  Inited();
}

void BrovaPackageLaunch::RequireLuaPackage(bool) {
  if (!m_LuaPackageConfig) return;
  // Walks a copy, since a package's Init may change the list during the loop. A package that
  // throws is logged, and the next ones still get their turn.
  for (const auto& package : std::vector(m_LuaPackageConfig->m_LuaPackages)) {
    try {
      m_CallLuaFuncHandle("", package->m_PackageLua, "Init");
    } catch (const std::exception& failure) {
      engine_log::error("RequireLuaPackage Error:" + std::string(failure.what()));
    }
  }
}

void MusicPackageLaunch::Awake() {
  HOTFIX(Awake);
  m_Instence = this;
  const auto decode = [](const Bytes& from, int length, Ref<Bytes> to, int step) {
    MyAes::get_Instance()->Decode(from, length, to, step);
  };
  // This has to come before Init, whose first chunk already requires a module. The lambda below
  // shares ownership of the loader, so it lives as long as the host keeps the lambda.
  const auto loader = std::make_shared<SignatureLoader>(PUBLIC_KEY, &LuaMgr::CustomLoader, decode,
                                                        LuaCodeLoader::LUA_DATA_ENCODE_STEP);
  LuaHost::Instance().AddModuleLoader([loader](std::string& path) { return loader->load_and_verify(path); });
  Init(true);
}

/// By now the main loop should be ready. If it is, players are in the game, whatever has failed since. If not, they go back to
/// the boot screen; developers stay here, where their console says why.
void MusicPackageLaunch::Start() {
  if (!LuaBehaviourMgr::get_Instance()->m_IsInit && !owner().component<LuaLogConsole>()) StartMainScene::giveUp();
}

void MusicPackageLaunch::InitPackageHandle() {
  HOTFIX(InitPackageHandle);
  // The callbacks below can outlive this object, one of them in a static member. Each therefore
  // tests the handle and does nothing once the object is gone.
  const Handle<MusicPackageLaunch> self = this;
  add_Inited([self] { if (self) self->GameLaunch(); });
  m_CallLuaFuncHandle = [self](std::string path, std::string name, std::string function) {
    if (self) self->CallLuaFunc(std::move(path), std::move(name), std::move(function));
  };
  LuaCodeLoader::serveModules();
  BrovaTimelineBridge::InitTimelineHandle = [self] { if (self) self->InitTimelineHandle(); };
  engine_log::info("InitPackageHandle----------");
}

void MusicPackageLaunch::RequireLuaPackage(bool isFullPath) {
  HOTFIX(RequireLuaPackage, isFullPath);
  // The common libraries are loaded before any package, and even when there is no package config.
  LuaHost::Instance().RunChunk("require 'Lua.PreLoadLibs'");
  // Unlike in BrovaPackageLaunch, an exception is not caught here: the first package that fails
  // ends the loop and leaves Init before Inited is raised, so no main loop is added.
  if (!m_LuaPackageConfig) return;
  for (const auto& package : std::vector(m_LuaPackageConfig->m_LuaPackages))
    m_CallLuaFuncHandle(package->getPath(isFullPath), package->m_PackageLua, "Init");
}

void MusicPackageLaunch::CallLuaFunc(std::string luaPath, std::string luaName, std::string luaFunc) {
  HOTFIX(CallLuaFunc, luaPath, luaName, luaFunc);
  const LuaTableRef globals = LuaHost::Instance().Globals();
  // With the path "X/" and the name "Foo" this requires "X/Lua/Foo"; with an empty path,
  // "Lua/Foo". The module must set a global table "Foo", because the return value of require is
  // not used.
  globals.Get<LuaFunctionRef>("require").Call({luaPath + "Lua/" + luaName});
  const auto package = globals.Get<LuaTableRef>(luaName);
  if (!package) throw std::runtime_error("the package " + luaName + " has no global table of its name");
  const auto member = package.Get<Any>(luaFunc);
  // A package without this function is accepted: a member that is missing or not a function is
  // passed over.
  if (auto* function = member.exactly<LuaFunctionRef>()) function->Call({luaPath});
}

void MusicPackageLaunch::InitTimelineHandle() {
  HOTFIX(InitTimelineHandle);
  // Both are set before LuaTrackConfigs::Init, which reads CurLuaTrackInfos, and before the steps,
  // which run last so that they find the track table filled.
  BrovaTimelineBridge::CurLuaTrackInfos = m_TrackInfos;
  BrovaTimelineBridge::CurProjectConfig = m_ProjectConfig;
  LuaTrackConfigs::get_Instance()->Init();
  for (auto* step : BrovaTimelineBridge::steps()) step();
  engine_log::info("InitTimelineHandle----------");
}

void MusicPackageLaunch::GameLaunch() {
  HOTFIX(GameLaunch);
  // The main loop is a class looked up by its name. An unknown name, or a class that is not a
  // Component, throws before anything is added and before the timeline starts.
  const ClassInfo* mainLoop = ClassRegistry::find(m_MainLoop);
  if (!mainLoop || !mainLoop->is(classOf<Component>()))
    throw std::runtime_error("there is no main loop \"" + m_MainLoop + "\"");
  owner().add(*mainLoop);
  BrovaTimelineBridge::InitTimeline();
}

MEMBERS(LuaPackageInfo) {
  return {FIELD(m_PackageName), FIELD(m_PackageLua), FIELD(m_PathType), METHOD(getPath), CONSTRUCTOR()};
}
MEMBERS(LuaPackageConfig) { return {FIELD(m_LuaPackages), CONSTRUCTOR()}; }
MEMBERS(BrovaPackageLaunch) {
  return {READONLY(Instance), EVENT(Inited), METHOD(Init), METHOD(InitPackageHandle), METHOD(RequireLuaPackage),
          FIELD(m_MainLoop), FIELD(m_LuaPackageConfig), HIDDEN_FIELD(m_CallLuaFuncHandle), HIDDEN_FIELD(m_Instence)};
}
MEMBERS(MusicPackageLaunch) {
  return {HIDDEN(Awake), METHOD(InitPackageHandle), METHOD(RequireLuaPackage), METHOD(CallLuaFunc), METHOD(InitTimelineHandle),
          METHOD(GameLaunch), BASE_CALL(RequireLuaPackage), FIELD(m_TrackInfos), FIELD(m_ProjectConfig),
          HIDDEN_FIELD(PUBLIC_KEY), HOST_CONSTRUCTOR};
}

}  // namespace dance
