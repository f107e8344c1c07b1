/*
 * Follows one upload through its request while there is one, and through two flags once the
 * request is released. SetWWW starts the deadline, and a caller that polls CheckTimeOut gets a
 * late upload ended as a failure.
 */
#include "media/pictures/picture_upload.h"

#include "engine/clock.h"

namespace dance {

void PictureUploadWWW::SetWWW(WebRequest* www) {
  HOTFIX(SetWWW, www);
  m_UploadWWW = www;
  InitTimeOut();
}
void PictureUploadWWW::InitTimeOut() {
  HOTFIX(InitTimeOut);
  // Each call starts a new 12 seconds: at 100 s the deadline becomes 112 s.
  m_fTimeOut = float(gameClock.realTime) + 12;
}
void PictureUploadWWW::OnHttpUploadFinish(bool bUploadError) {
  HOTFIX(OnHttpUploadFinish, bUploadError);
  m_bUploadFinished = true;
  m_bUploadError = bUploadError;
}
void PictureUploadWWW::CheckTimeOut() {
  HOTFIX(CheckTimeOut);
  if (IsUploadDone() || float(gameClock.realTime) <= m_fTimeOut) return;
  // The flags come before the release, because without a request IsUploadDone and IsUploadError
  // answer from them.
  m_bUploadFinished = m_bUploadError = true;
  ReleaseWWW();
}
void PictureUploadWWW::ReleaseWWW() {
  HOTFIX(ReleaseWWW);
  if (const auto request = std::exchange(m_UploadWWW, nullptr)) request->cancel();  // a routine may still hold the request
}

MEMBERS(PictureUploadWWW) {
  return {METHOD(GetName), METHOD(SetName), METHOD(GetWWW), METHOD(SetWWW), METHOD(InitTimeOut), METHOD(IsUploadDone),
          METHOD(IsUploadError), METHOD(GetUploadProgress), METHOD(OnHttpUploadFinish), METHOD(CheckTimeOut),
          METHOD(ReleaseWWW), HIDDEN_FIELD(m_szName), HIDDEN_FIELD(m_UploadWWW), HIDDEN_FIELD(m_bUploadFinished),
          HIDDEN_FIELD(m_bUploadError), HIDDEN_FIELD(m_fTimeOut), CONSTRUCTOR()};
}
MEMBERS(UserPicData) {
  return {FIELD(tryCount), FIELD(name), FIELD(data), FIELD(quality), FIELD(texture2D), FIELD(UploadWWW), CONSTRUCTOR()};
}
MEMBERS(UserPicRenameInfo) { return {FIELD(szMainName), FIELD(szNewName), FIELD(bMainPic), CONSTRUCTOR()}; }

}  // namespace dance
