// The launcher of the main scene: from here on the client runs scripts.
#pragma once
#include "engine/component.h"
#include "foundation/build_settings.h"
#include "luahost/boot/timeline_bridge.h"

namespace dance {

class LuaPackageInfo : public Record {
  PLAIN_CLASS(LuaPackageInfo, Record)
 public:
  NESTED_ENUM(LuaPackageInfo, PackagePathType, Library, Packages, Assets)
  std::string m_PackageName, m_PackageLua;  // the second names the module under Lua/ and its global table
  PackagePathType m_PathType = PackagePathType::Library;
  /// The folder before "Lua/". It is empty, since the module loaders find every package by its module's name.
  std::string getPath(bool) { return {}; }
};

class LuaPackageConfig : public Record {
  PLAIN_CLASS(LuaPackageConfig, Record)
 public:
  std::vector<Shared<LuaPackageInfo>> m_LuaPackages;
};

class BrovaPackageLaunch : public Component {
  PLAIN_CLASS(BrovaPackageLaunch, Component)
 public:
  using Action = Callback<void()>;
  using CallLuaFunc = Callback<void(std::string luaPath, std::string luaName, std::string luaFunc)>;

  static BrovaPackageLaunch* get_Instance() { return m_Instence; }
  void add_Inited(Action action) { Inited.add(std::move(action)); }
  void remove_Inited(Action action) { Inited.remove(action); }

  void Init(bool isFullPath);
  virtual void InitPackageHandle() = 0;
  virtual void RequireLuaPackage(bool isFullPath);

 protected:
  std::string m_MainLoop;  // the class of the component that drives the scripts
  Shared<LuaPackageConfig> m_LuaPackageConfig;
  CallLuaFunc m_CallLuaFuncHandle;
  inline static Handle<BrovaPackageLaunch> m_Instence;

 private:
  Event<void()> Inited;
};

class MusicPackageLaunch : public BrovaPackageLaunch {
  CLASS(MusicPackageLaunch, BrovaPackageLaunch)
 public:
  MusicPackageLaunch() { HOTFIX_NEW(); }
  void Awake() override;
  void Start() override;
  void InitPackageHandle() override;
  void RequireLuaPackage(bool isFullPath) override;
  void CallLuaFunc(std::string luaPath, std::string luaName, std::string luaFunc);
  void InitTimelineHandle();
  void GameLaunch();

  Shared<TimelineLuaTrackInfos> m_TrackInfos;
  Shared<ProjectConfig> m_ProjectConfig;

 private:
  std::string PUBLIC_KEY{build_settings::signaturePublicKey};
};

}  // namespace dance
