// Passes the events of downloads on to the scripts' downloader, once a frame. An asset's progress is reported at most every 0.2
// seconds of game time, with the latest values, and no longer once its download has ended.
#pragma once
#include "engine/binding/map.h"
#include "engine/requests/web_client.h"

namespace dance {

class LuaDownLoadMgr : public Object {
  CLASS(LuaDownLoadMgr, Object)
 public:
  /// Progress that is held back until its next report is due.
  class DownloadEventCustom : public Object {
    CLASS(DownloadEventCustom, Object)
   public:
    DownloadEventCustom() { HOTFIX_NEW(); }
    void Clear();
    float EventAddTime = 0;  // the game time from which it may be reported
    Shared<DownloadProgressEvent> ProgressChangedArgs;
  };

  LuaDownLoadMgr() { HOTFIX_NEW(); }
  static LuaDownLoadMgr* GetInstance();

  void AddDownLoadChangeCB(std::string assetName, Shared<DownloadProgressEvent> args);
  void AddDownLoadCompleteCB(std::string assetName, Shared<DownloadCompletedEvent> args);
  void Update();
  std::string HotFixTest(std::string szParam) { HOTFIX(HotFixTest, szParam); return szParam; }

  /// The events since the last Update, by asset.
  Shared<Map> m_DownChangeEventsList = make<Map>(), m_DownCompleteEventsList = make<Map>();

 private:
  Shared<DownloadEventCustom> PopDownloadEventPool();
  void PushDownloadEventPool(Shared<DownloadEventCustom> recycle);

  Shared<Map> m_HoldDownProgressEventList = make<Map>(), m_TmpDownCompleteEventsList = make<Map>();
  Shared<List<std::string>> m_TmpNameList = make<List<std::string>>();  // the assets whose progress is due
  Shared<List<Shared<DownloadEventCustom>>> m_EventPool = make<List<Shared<DownloadEventCustom>>>();
  std::string m_CallLuaClass = "GetAssetDownloader";
  std::string m_CallLuaChanged = "OnDownloadProgressChanged";
  std::string m_CallLuaComplete = "OnDownloadFileCompleted";
};

}  // namespace dance
