// The version list as the version server sends it: where the data of each client build is, and the service addresses.
#pragma once
#include "foundation/paths/version_records.h"

namespace dance {

class VersionXML : public Object {
  CLASS(VersionXML, Object)
 public:
  using Texts = Shared<List<std::string>>;
  VersionXML() { HOTFIX_NEW(); }
  /// Throws when the VersionXML element is missing or has no end tag. An empty text changes nothing.
  void ParseXML(std::string content);

  int NewDataVersion = 0, BaseDataVersion = 0, GetAssetLocate = 0;
  Texts Gateways, GatewaysDev, GatewaysEditor, GatewaysDevTW;
  // In these "{0}" stands for the id of a server.
  std::string UploadPicURL, DownPicURL, UploadVoiceURL, DownVoiceURL;
  std::string NoticeURL, QuenbyUploadVoice, QuenbyDownVoice, QuenbyVoiceTranslate, QuenbyUploadPic, QuenbyDownloadPic;
  std::string BackupURL;  // the data server if the list has no builds
  Shared<List<Shared<ResVersion>>> BuildVersionList;
};

}  // namespace dance
