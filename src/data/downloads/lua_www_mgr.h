// Downloads that scripts keep under numbers of their own choice: make a slot, look at it every frame, take the result.
#pragma once
#include "data/downloads/asset_www.h"
#include "engine/binding/map.h"
#include "foundation/singleton.h"

namespace dance {

class LuaWWWMgr : public Object {
  CLASS(LuaWWWMgr, Object)
 public:
  LuaWWWMgr() { HOTFIX_NEW(); }
  static LuaWWWMgr* get_Instance();
  static constexpr InstanceOf<LuaWWWMgr> Instance{};

  /// Drops every slot.
  void Init();
  /// Does nothing for a number that already has a slot.
  void CreateWWW(int wwwId, std::string url, int type, std::string saveFilePath);
  void DelWWW(int wwwId);

  // For a number without a slot, these return 0, null or an empty text.
  int IsDone(int wwwId);
  float Progress(int wwwId);
  int Size(int wwwId);
  int BytesDownloaded(int wwwId);
  int Error(int wwwId);
  std::string Url(int wwwId);  // empty for a failed download
  std::uint32_t LocalCRC(int wwwId);
  void LoadFailedLog(int wwwId, std::string szAssetName);
  dance::AssetBundle* AssetBundle(int wwwId);
  AudioClip* GetAudioClipCompressed(int wwwId);
  AudioClip* PlaySoundCallBack2(int wwwId);
  std::string Text(int wwwId);
  dance::Texture* Texture(int wwwId);
  std::optional<dance::Bytes> Bytes(int wwwId);
  /// Frees the picture's memory; the slot stays.
  void Destory(int wwwId);

 private:
  AssetWWW* slot(int wwwId) const;
  template <class R>
  R ask(int wwwId, R (AssetWWW::*question)()) const;

  Shared<Map> m_CacheWWWDict = make<Map>();
};

}  // namespace dance
