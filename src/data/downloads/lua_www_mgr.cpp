/*
 * Lets scripts work with downloads through plain numbers. A map leads from the number to its
 * AssetWWW, and nearly every method looks up the slot there and passes the question on. A number
 * is taken by CreateWWW and becomes free again with DelWWW or Init. FileIO can fetch a slot's
 * bytes through a function that is installed at startup.
 */
#include "data/downloads/lua_www_mgr.h"

#include "engine/requests/url.h"
#include "foundation/bytes/crc_utility.h"
#include "foundation/bytes/file_io.h"
#include "foundation/log/client_log.h"

namespace dance {

// The variable exists only so that its initializer runs: the comma expression installs the
// function and then yields true. The instance is used only when the function is called.
[[maybe_unused]] static const bool handsOnBytes =
    (FileIO::downloaded = [](int wwwId) { return LuaWWWMgr::Instance->Bytes(wwwId); }, true);

LuaWWWMgr* LuaWWWMgr::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  static const auto instance = make<LuaWWWMgr>();
  return instance;
}

// Null for a number without a slot. The map owns the slot, so the pointer must not be used after
// the number has been removed.
AssetWWW* LuaWWWMgr::slot(int wwwId) const { return m_CacheWWWDict->find(wwwId).object<AssetWWW>(); }

void LuaWWWMgr::Init() {
  HOTFIX(Init);
  m_CacheWWWDict->Clear();
}

// A number in use keeps its old download even if the address differs, so call DelWWW before
// reusing it. The type has to be a value of EWWWResType, since it is simply cast.
void LuaWWWMgr::CreateWWW(int wwwId, std::string url, int type, std::string saveFilePath) {
  HOTFIX(CreateWWW, wwwId, url, type, saveFilePath);
  if (!slot(wwwId)) m_CacheWWWDict->set_Item(wwwId, make<AssetWWW>(url, AssetWWW::EWWWResType(type), saveFilePath));
}

void LuaWWWMgr::DelWWW(int wwwId) {
  HOTFIX(DelWWW, wwwId);
  // Lets go of the requests right away, even if somebody else still holds the slot object.
  if (auto* www = slot(wwwId)) www->Dispose();
  m_CacheWWWDict->Remove(wwwId);
}

// Without a slot the answer is a default value of the question's type: false, 0, null or no value.
template <class R>
R LuaWWWMgr::ask(int wwwId, R (AssetWWW::*question)()) const {
  auto* www = slot(wwwId);
  return www ? (www->*question)() : R();
}

// The slot's bool becomes 1 or 0. A number without a slot gives 0 here and in Error, so it looks
// unfinished and not failed.
int LuaWWWMgr::IsDone(int wwwId) { HOTFIX(IsDone, wwwId); return ask(wwwId, &AssetWWW::IsDone); }
float LuaWWWMgr::Progress(int wwwId) { HOTFIX(Progress, wwwId); return ask(wwwId, &AssetWWW::Progress); }
int LuaWWWMgr::Size(int wwwId) { HOTFIX(Size, wwwId); return ask(wwwId, &AssetWWW::Size); }
int LuaWWWMgr::BytesDownloaded(int wwwId) { HOTFIX(BytesDownloaded, wwwId); return ask(wwwId, &AssetWWW::BytesDownloaded); }
int LuaWWWMgr::Error(int wwwId) { HOTFIX(Error, wwwId); return ask(wwwId, &AssetWWW::IsError); }
// A missing slot, an unfinished download and an empty answer all give an empty text. Bytes below
// keeps the difference between no answer and an empty one.
std::string LuaWWWMgr::Text(int wwwId) { HOTFIX(Text, wwwId); return ask(wwwId, &AssetWWW::Text).value_or(""); }
std::optional<Bytes> LuaWWWMgr::Bytes(int wwwId) { HOTFIX(Bytes, wwwId); return ask(wwwId, &AssetWWW::Bytes); }
AssetBundle* LuaWWWMgr::AssetBundle(int wwwId) { HOTFIX(AssetBundle, wwwId); return ask(wwwId, &AssetWWW::GetAssetBundle); }
Texture* LuaWWWMgr::Texture(int wwwId) { HOTFIX(Texture, wwwId); return ask(wwwId, &AssetWWW::GetTexture); }
AudioClip* LuaWWWMgr::GetAudioClipCompressed(int wwwId) {
  HOTFIX(GetAudioClipCompressed, wwwId);
  return ask(wwwId, &AssetWWW::GetAudioClip);
}
// Returns the same clip as GetAudioClipCompressed and doesn't start playing it.
AudioClip* LuaWWWMgr::PlaySoundCallBack2(int wwwId) {
  HOTFIX(PlaySoundCallBack2, wwwId);
  return ask(wwwId, &AssetWWW::GetAudioClip);
}

std::string LuaWWWMgr::Url(int wwwId) {
  HOTFIX(Url, wwwId);
  auto* www = slot(wwwId);
  return www && !www->IsError() ? www->URL : "";
}

// The result is also 0 when there is no slot, the download failed or its bytes can't be read yet,
// so 0 alone doesn't prove a checksum.
std::uint32_t LuaWWWMgr::LocalCRC(int wwwId) {
  HOTFIX(LocalCRC, wwwId);
  auto* www = slot(wwwId);
  const auto bytes = www && !www->IsError() ? www->Bytes() : std::nullopt;
  return bytes ? CRCUtility::GetStreamCrcInt(*bytes) : 0;
}

// Call this before DelWWW, because nothing is logged once the slot is gone. The address is masked
// before it reaches the log.
void LuaWWWMgr::LoadFailedLog(int wwwId, std::string szAssetName) {
  HOTFIX(LoadFailedLog, wwwId, szAssetName);
  if (auto* www = slot(wwwId))
    ClientLog::Instance->LogError("LoadAsset error : Name [" + szAssetName + "] : " + www->ErrorString() +
                                  " , Url : " + (www->URL.empty() ? "Null" : masked(www->URL)));
}

void LuaWWWMgr::Destory(int wwwId) {
  HOTFIX(Destory, wwwId);
  // Looks at the field instead of calling GetTexture, which would decode a picture nobody has
  // asked for just to free it.
  if (auto* www = slot(wwwId); www && www->m_Texture) www->m_Texture->retire();
}

MEMBERS(LuaWWWMgr) {
  return {READONLY(Instance), METHOD(Init), METHOD(CreateWWW, ""), METHOD(DelWWW), METHOD(IsDone), METHOD(Progress),
          METHOD(Size), METHOD(BytesDownloaded), METHOD(Error), METHOD(Url), METHOD(LocalCRC), METHOD(LoadFailedLog),
          METHOD(AssetBundle), METHOD(GetAudioClipCompressed), METHOD(PlaySoundCallBack2), METHOD(Text), METHOD(Texture),
          METHOD(Bytes), METHOD(Destory), HIDDEN_FIELD(m_CacheWWWDict), HOST_CONSTRUCTOR};
}

}  // namespace dance
