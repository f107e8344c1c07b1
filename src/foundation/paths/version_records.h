// The entries of the version list, as the XML reader makes them.
#pragma once
#include "foundation/text/xml_parser.h"

namespace dance {

/// Where clients get their data from when they play on servers of one type.
class ServerVersionList : public Object {
  CLASS(ServerVersionList, Object)
 public:
  int ServerType = 0, DataVersion = 0, BDataVersion = 0, TxtCompressMem = 1;
  std::string URL, URLEditor;

  ServerVersionList() { HOTFIX_NEW(); }
  static Shared<ServerVersionList> ParseXMLCallback(XMLNode* node);
};

/// One client build.
class ResVersion : public Object {
  CLASS(ResVersion, Object)
 public:
  std::string BuildVersion, VersionGateWay;
  Shared<List<Shared<ServerVersionList>>> ServerList;

  ResVersion() { HOTFIX_NEW(); }
  static Shared<ResVersion> ParseXMLCallback(XMLNode* node);
};

}  // namespace dance
