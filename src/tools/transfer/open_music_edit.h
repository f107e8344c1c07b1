// The edition for chart authors: it fetches every song's chart from the chart server, and leaves an author's own there.
#pragma once
#include "data/load/load_param.h"
#include "engine/requests/web_request.h"
#include "foundation/paths/asset_path.h"
#include "net/http/http_util.h"

namespace dance {

class OpenMusicEdit : public Object {
  CLASS(OpenMusicEdit, Object)
 public:
  NESTED_ENUM(OpenMusicEdit, ELoadType, DynamicMusicData, TRAMusicData);

  OpenMusicEdit() { HOTFIX_NEW(); }
  static OpenMusicEdit* GetInstance();
  inline static bool IsMusicEditPhone = false;

  std::string GetSavedFTPAccount() { HOTFIX(GetSavedFTPAccount); return m_FTPAccount; }
  /// Ten songs at a time, one after the other.
  void StartDownload(std::string szAccount, ELoadType loadType);
  void StartUpload(std::string szAccount, std::string szPassword, int iMusicId);
  void DownMusicDataCallback(Shared<WebRequest> www, Shared<ParamData> Param, bool bDownload);
  bool SaveAssetToDisk(std::string szName, EAssetType Type, std::optional<Bytes> bytes);
  void PostFileCallback(Shared<URLParams> ParamURL);
  std::string getResName();

  /// Hears after each chart, and at once where there is none, how much of the list is finished, and how many charts there are.
  std::function<void(float part, int charts)> progressed;

 private:
  void fetch(int song);
  void tellProgress();

  std::string m_FTPAccount, m_DownURLPre, m_UploadURL, m_DownURLFull;
  std::vector<int> m_listMusicId;  // those that wait
  int m_iTotalCount = 0, m_iCurCount = 0, m_iSuccessCount = 0;
  ELoadType m_ELoadType = ELoadType::DynamicMusicData;
  std::vector<Shared<WebRequest>> downloads_, uploads_;
};

}  // namespace dance
