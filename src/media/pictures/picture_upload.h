// One picture on its way to the server, and what a script knows of it.
#pragma once
#include "engine/drawing/texture.h"
#include "engine/requests/web_request.h"

namespace dance {

/// To wait for an upload, call CheckTimeOut and ask for its state in every frame.
class PictureUploadWWW : public Object {
  CLASS(PictureUploadWWW, Object)
 public:
  PictureUploadWWW() { HOTFIX_NEW(); }

  std::string GetName() { HOTFIX(GetName); return m_szName; }
  void SetName(std::string szName) { HOTFIX(SetName, szName); m_szName = szName; }
  WebRequest* GetWWW() { HOTFIX(GetWWW); return m_UploadWWW; }
  void SetWWW(WebRequest* www);
  void InitTimeOut();
  // The state of the request, or when there is none, what OnHttpUploadFinish or CheckTimeOut has decided.
  bool IsUploadDone() { HOTFIX(IsUploadDone); return m_UploadWWW ? m_UploadWWW->done() : m_bUploadFinished; }
  bool IsUploadError() { HOTFIX(IsUploadError); return m_UploadWWW ? !m_UploadWWW->error().empty() : m_bUploadError; }
  float GetUploadProgress() { HOTFIX(GetUploadProgress); return m_UploadWWW ? m_UploadWWW->uploadProgress() : 0; }
  void OnHttpUploadFinish(bool bUploadError);
  /// Ends the upload as a failure when its time is up.
  void CheckTimeOut();
  void ReleaseWWW();

  std::string m_szName;
  Shared<WebRequest> m_UploadWWW;
  bool m_bUploadFinished = false, m_bUploadError = false;
  float m_fTimeOut = 0;  // the deadline, in real seconds since the client started
};

class UserPicData : public Object {
  CLASS(UserPicData, Object)
 public:
  UserPicData() { HOTFIX_NEW(); }
  int tryCount = 3;  // how many times scripts try the upload
  std::string name;  // without an extension
  Bytes data;        // the file, once the texture is encoded
  int quality = 0;
  Shared<Picture> texture2D;
  Shared<PictureUploadWWW> UploadWWW = make<PictureUploadWWW>();
};

class UserPicRenameInfo : public Object {
  CLASS(UserPicRenameInfo, Object)
 public:
  UserPicRenameInfo() { HOTFIX_NEW(); }
  std::string szMainName, szNewName;
  bool bMainPic = true;
};

}  // namespace dance
