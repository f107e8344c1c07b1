// One download slot: a request, and the kind of data that its answer is treated as.
#pragma once
#include "engine/sound/audio_clip.h"
#include "engine/bundle.h"
#include "engine/drawing/texture.h"
#include "engine/requests/web_request.h"

namespace dance {

class AssetWWW : public Object {
  CLASS(AssetWWW, Object)
 public:
  NESTED_ENUM(LuaWWWMgr, EWWWResType, AssetBundle, Texture, AudioClip, Bytes, File, Max)

  /// Without an address, nothing is downloaded.
  AssetWWW(std::string url, EWWWResType type, std::string saveFilePath);

  bool IsDone();
  bool IsError();
  float Progress();
  int Size();
  int BytesDownloaded();
  std::string ErrorString();
  std::optional<dance::Bytes> Bytes();
  std::optional<std::string> Text();
  dance::AssetBundle* GetAssetBundle();
  dance::Texture* GetTexture();
  dance::AudioClip* GetAudioClip();
  void Dispose();

  std::string URL;
  /// `www` is the slot's own download. A script may clear it and put a request of its own into WebReq.
  Shared<WebRequest> www, WebReq;
  Shared<dance::Texture> m_Texture;

 private:
  WebRequest* request() const { return www ? www : WebReq; }
  /// Returns the request if it has succeeded and may be read as one of `kinds`. The slot's own download may be read as any.
  WebRequest* answer(std::initializer_list<EWWWResType> kinds) const;
  /// Unpacks the answer's bundle on a worker; null when there is none.
  BundleRequest* unpacking();

  EWWWResType m_WWWResType;
  Shared<dance::AssetBundle> m_AssetBundle;
  Shared<BundleRequest> unpacking_;
  Shared<dance::AudioClip> m_AudioClip;
};

}  // namespace dance
