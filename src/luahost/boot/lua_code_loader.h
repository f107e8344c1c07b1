// The script modules of this run. At start the code packs are brought up to date and unpacked into a store; from there
// each module is handed out once, when a script first requires it.
//
// The store is in lua_code_loader.cpp. LoadLuaAsset, in code_update.cpp, runs the steps of the update: first those in
// installed_packs.cpp and update_lists.cpp. The texts of its errors are in update_screen.cpp.
#pragma once
#include "engine/binding/map.h"
#include "engine/routine.h"
#include "engine/scene_object.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"
#include "luahost/boot/code_pack.h"

namespace dance {

class LuaCodeLoader : public Object {
  CLASS(LuaCodeLoader, Object)
 public:
  NESTED_ENUM(LuaCodeLoader, eLuaCodeError, NO_NETWORK_ERROR = 100, VERSION_PARSING_ERROR, VERSION_PARSING_EXCEPTION,
              VERSION_DOWNLOAD_EXCEPTION, PROGRAM_VERSION_ERROR, PROGRAM_VERSION_DOWNLOAD_ERROR, PROGRAM_DOWNLOAD_ERROR)
  using LoadLuaFinishCB = Callback<void()>;

  static constexpr int LUA_CODE_ASSET_COUNT = 100, LUA_CODE_ENCODE_STEP = codeCipherStep, LUA_DATA_ENCODE_STEP = 64;
  /// The schemas of messages and tables come with the code. Each row has a schema's path in the project, and its pack's name.
  inline static const std::vector<std::vector<std::string>> LUA_DEF_FILES{
      {"/Scripts/Lua/Loader/auto/LoaderDefines.def", "loaderdefines.def"},
      {"/Scripts/Lua/Loader/oldauto/OldLoaderDefines.def", "oldloaderdefines.def"},
      {"/Scripts/Lua/Network/auto/MessageDefines.def", "messagedefines.def"}};
  inline static const std::string RUNTIME_PATH_NAME = "Runtime.Scripts.";
  static constexpr float answerLimit = 15;  // for each request of the update, in real seconds

  LuaCodeLoader() { HOTFIX_NEW(); }
  static LuaCodeLoader* GetInstance();

  // ---- the update in the boot scene; any part of its screen may be missing

  /// Brings the code up to date, fills the store, then calls back. With bEditor it takes the stored packs as they are.
  Shared<Routine> LoadLuaAsset(LoadLuaFinishCB callback, Slider* LoadingProgress, SceneObject* UpdateErrorTip,
                               Label* UpdateMsgText, Label* UpdateErrorText, bool bEditor);
  Shared<Routine> ExtractLuaFromInstall();
  Shared<Routine> DownloadVersionFile(SceneObject* UpdateErrorTip, Label* UpdateMsgText, Label* UpdateErrorText);
  Shared<Routine> DownloadLuaVersionFile(SceneObject* UpdateErrorTip, Label* UpdateMsgText, Label* UpdateErrorText);

  bool ReadLuaVersionFile(Bytes bData);
  /// Returns 0 for a file that is not in the server's list.
  std::uint32_t GetLuaAssetServerCRC(std::string fileName);
  static std::string GetLuaAssetName(int iAssetIndex);
  static bool IsLuaResource(std::string fileName);
  void CreateLuaAssetPath();
  std::string PraseLuaCodeMsg(eLuaCodeError error);
  std::string PraseLuaCodeError(eLuaCodeError error);
  /// Returns the version list that was applied last.
  static std::string GetVersionsFileData() { HOTFIX_STATIC(GetVersionsFileData); return m_szVersionsFileData; }

  // ---- the store

  void DecodeLuaAsset(Bytes bEncodeBytes, std::string fileName);
  /// Takes the modules that a worker has unpacked. When two packs have the same module, the first one stays.
  void store(CodePack pack, const std::string& fileName);
  int ReadInt32(const Bytes& pBuf, int iBufLen, Ref<int> iBufPos);

  /// From now on the script host takes its modules from here.
  static void serveModules();
  /// Answers the scripts' requests for modules. `filepath` becomes the name that errors show.
  std::optional<Bytes> CustomLoader(Ref<std::string> filepath);
  std::optional<Bytes> GetLuaCode(std::string szLuaName);

  /// A chunk of script data that answers the next request, whatever module it asks for.
  static void SetCurLuaDataFile(std::optional<Bytes> bData);
  static std::optional<Bytes> GetCurLuaDataFile();
  static constexpr std::string_view dataEnding = "_luadata";

  /// Whether a single file replaces the packed module, as it can in development and test editions.
  static bool isLuaDebug(std::string szLuaName, Out<std::string> luaPath);
  static bool isLuaDebug(std::string szLuaName);

 private:
  Shared<Map> m_dicAllLuaFiles = make<Map>(), m_dicCodeFilesCRC = make<Map>();
  inline static std::vector<std::string> LuaAssetNames{LUA_CODE_ASSET_COUNT};  // each is made when it is first needed
  inline static std::string m_szVersionsFileData;
  inline static std::optional<Bytes> m_CurDataLua;
};

}  // namespace dance
