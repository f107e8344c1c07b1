// One download slot: a request, and what its answer is taken for.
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

  /// Without an address nothing ever comes.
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
  /// Of the slot's own download. Where a script replaced that, its request stands in WebReq.
  Shared<WebRequest> www, WebReq;
  Shared<dance::Texture> m_Texture;

 private:
  WebRequest* request() const { return www ? www : WebReq; }
  /// The finished answer, when the slot may give it out as one of these kinds. Its own download gives every kind.
  WebRequest* answer(std::initializer_list<EWWWResType> kinds) const;
  /// Of the answer, on a worker; null where there is none to unpack.
  BundleRequest* unpacking();

  EWWWResType m_WWWResType;
  Shared<dance::AssetBundle> m_AssetBundle;
  Shared<BundleRequest> unpacking_;
  Shared<dance::AudioClip> m_AudioClip;
};

}  // namespace dance
