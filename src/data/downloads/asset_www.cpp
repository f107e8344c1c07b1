/*
 * Runs one download and converts its answer when somebody asks for it. Bytes and text are read
 * from the request on each call, while the bundle, the picture and the sound are made once and
 * kept. The readers go through answer, which gives null until the request has succeeded. Dispose
 * lets go of the requests, but objects that were already made can still be fetched.
 */
#include "data/downloads/asset_www.h"

#include "engine/drawing/picture_files.h"
#include "engine/log.h"
#include "engine/requests/url.h"

namespace dance {

AssetWWW::AssetWWW(std::string url, EWWWResType type, std::string saveFilePath) : URL(url), m_WWWResType(type) {
  // With an empty address both requests stay null, and IsDone remains false until a script sets
  // WebReq.
  if (!url.empty()) www = WebRequest::send({.url = url});
  HOTFIX_NEW(url, type, saveFilePath);
}

WebRequest* AssetWWW::answer(std::initializer_list<EWWWResType> kinds) const {
  WebRequest* from = request();
  // A request from a script is bound to the slot's type. For a Texture slot, Bytes gets an answer
  // but Text gets null.
  const bool fits = from == www || std::ranges::find(kinds, m_WWWResType) != kinds.end();
  return from && from->succeeded() && fits ? from : nullptr;
}

// The first call after a successful download starts the unpacking, and later calls return that
// same request.
BundleRequest* AssetWWW::unpacking() {
  if (auto* from = answer({EWWWResType::AssetBundle}); from && !unpacking_)
    unpacking_ = dance::AssetBundle::openFromMemory(from->bytes(), from->url());
  return unpacking_;
}

// Polling this is what starts the unpacking of a bundle. If the download failed, unpacking gives
// null and the slot counts as done, so nobody waits for a bundle that can't come.
bool AssetWWW::IsDone() {
  HOTFIX(IsDone);
  if (!request() || !request()->done()) return false;
  // A bundle has to be unpacked as well, so that no frame waits for that later.
  return m_WWWResType != EWWWResType::AssetBundle || !unpacking() || unpacking_->get_isDone();
}
bool AssetWWW::IsError() {
  HOTFIX(IsError);
  return (www && !www->error().empty()) || (WebReq && !WebReq->succeeded());
}
float AssetWWW::Progress() {
  HOTFIX(Progress);
  return request() ? request()->progress() : 0;
}
// The bytes received so far, so the value grows while the download runs.
int AssetWWW::Size() {
  HOTFIX(Size);
  return BytesDownloaded();
}
int AssetWWW::BytesDownloaded() {
  HOTFIX(BytesDownloaded);
  // Scripts get an int, so larger counts are capped: 3,000,000,000 bytes are reported as
  // 2,147,483,647.
  return request() ? int(std::min<std::int64_t>(request()->received(), std::numeric_limits<int>::max())) : 0;
}
std::string AssetWWW::ErrorString() {
  HOTFIX(ErrorString);
  return request() ? request()->error() : "";
}

std::optional<Bytes> AssetWWW::Bytes() {
  HOTFIX(Bytes);
  auto* from = answer({EWWWResType::Texture, EWWWResType::AudioClip, EWWWResType::Bytes});
  return from ? std::optional(from->bytes()) : std::nullopt;
}
std::optional<std::string> AssetWWW::Text() {
  HOTFIX(Text);
  auto* from = answer({EWWWResType::Bytes});
  return from ? std::optional<std::string>(from->text()) : std::nullopt;
}

AssetBundle* AssetWWW::GetAssetBundle() {
  HOTFIX(GetAssetBundle);
  // If the unpacking is still running, this waits for it. Ask IsDone first to avoid that.
  if (!m_AssetBundle && unpacking()) m_AssetBundle = unpacking_->wait();
  return m_AssetBundle;
}
/// Logs the failure when an answer can't be read.
template <class F>
static void attempt(const WebRequest& from, const F& read) {
  // After an exception the caller's field is still null, so its getter returns null, and the next
  // call tries and logs again.
  try {
    read();
  } catch (const std::exception& failure) {
    engine_log::error(masked(from.url()) + ": " + failure.what());
  }
}
Texture* AssetWWW::GetTexture() {
  HOTFIX(GetTexture);
  if (auto* from = answer({EWWWResType::Texture}); from && !m_Texture)
    attempt(*from, [&] {
      auto picture = make<Picture>();
      decodePicture(from->bytes(), *picture);
      // Set only after decoding has succeeded, so a half-read picture is not kept.
      m_Texture = picture;
    });
  return m_Texture;
}
AudioClip* AssetWWW::GetAudioClip() {
  HOTFIX(GetAudioClip);
  if (auto* from = answer({EWWWResType::AudioClip}); from && !m_AudioClip)
    attempt(*from, [&] { m_AudioClip = make<dance::AudioClip>(readMpeg(from->bytes())); });
  return m_AudioClip;
}

void AssetWWW::Dispose() {
  HOTFIX(Dispose);
  www = nullptr;
  WebReq = nullptr;
}

MEMBERS_AS(AssetWWW, "LuaWWWMgr.AssetWWW") {
  return {HIDDEN(IsDone), HIDDEN(IsError), HIDDEN(Progress), HIDDEN(Size), HIDDEN(BytesDownloaded), HIDDEN(ErrorString),
          HIDDEN(Bytes), HIDDEN(Text), HIDDEN(GetAssetBundle), HIDDEN(GetTexture), HIDDEN(GetAudioClip), HIDDEN(Dispose),
          HIDDEN_FIELD(URL), HIDDEN_FIELD(www), HIDDEN_FIELD(WebReq), HIDDEN_FIELD(m_WWWResType), HIDDEN_FIELD(m_Texture),
          HIDDEN_FIELD(m_AssetBundle), HIDDEN_FIELD(m_AudioClip), HOST_CONSTRUCTOR};
}

}  // namespace dance
