// The edition for chart authors: it downloads every song's chart from the chart server, and uploads an author's own.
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
  /// Fetches ten songs at a time: each one that ends makes room for the next.
  void StartDownload(std::string szAccount, ELoadType loadType);
  void StartUpload(std::string szAccount, std::string szPassword, int iMusicId);
  void DownMusicDataCallback(Shared<WebRequest> www, Shared<ParamData> Param, bool bDownload);
  bool SaveAssetToDisk(std::string szName, EAssetType Type, std::optional<Bytes> bytes);
  void PostFileCallback(Shared<URLParams> ParamURL);
  std::string getResName();

  /// Called after each chart, or at once if there is none, with the finished part of the list and the number of charts found.
  std::function<void(float part, int charts)> progressed;

 private:
  void fetch(int song);
  void tellProgress();

  std::string m_FTPAccount, m_DownURLPre, m_UploadURL, m_DownURLFull;
  std::vector<int> m_listMusicId;  // songs that are still waiting
  int m_iTotalCount = 0, m_iCurCount = 0, m_iSuccessCount = 0;
  ELoadType m_ELoadType = ELoadType::DynamicMusicData;
  std::vector<Shared<WebRequest>> downloads_, uploads_;
};

}  // namespace dance
