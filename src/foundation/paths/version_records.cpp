/*
 * Builds the records of the version list from XML nodes. For each build, ResVersion's callback
 * hands ServerVersionList's callback to the node's list reader, which applies it to the VL
 * elements inside, so one call yields a build together with its server types. Both callbacks
 * return null for a null node.
 */
#include "foundation/paths/version_records.h"

namespace dance {

Shared<ServerVersionList> ServerVersionList::ParseXMLCallback(XMLNode* node) {
  HOTFIX_STATIC(ParseXMLCallback, node);
  if (!node) return nullptr;
  auto record = make<ServerVersionList>();
  // A path gives an element, its index and then its text: "T>0>_text" is the text of the first T
  // below this node.
  record->ServerType = node->GetIntValue("T>0>_text");
  record->DataVersion = node->GetIntValue("V>0>_text");
  record->BDataVersion = node->GetIntValue("BV>0>_text");
  record->TxtCompressMem = node->GetIntValue("TxtMem>0>_text");
  record->URL = node->GetValue("U>0>_text").value_or("");
  record->URLEditor = node->GetValue("UEditor>0>_text").value_or("");
  return record;
}

Shared<ResVersion> ResVersion::ParseXMLCallback(XMLNode* node) {
  HOTFIX_STATIC(ParseXMLCallback, node);
  if (!node) return nullptr;
  auto record = make<ResVersion>();
  record->BuildVersion = node->GetValue("BuildV>0>_text").value_or("");
  record->VersionGateWay = node->GetValue("G>0>_text").value_or("");
  record->ServerList = listOf(node->GetValueList<Shared<ServerVersionList>>("VL", &ServerVersionList::ParseXMLCallback));
  return record;
}

// The elements become ResVersion records through ResVersion::ParseXMLCallback, whichever callback
// is passed in.
std::optional<std::vector<Shared<ResVersion>>> XMLNode::GetValueListOfResVersion(std::string path, Any parseNodeCB) {
  HOTFIX(GetValueListOfResVersion, path, parseNodeCB);
  return GetValueList<Shared<ResVersion>>(path, &ResVersion::ParseXMLCallback);
}

MEMBERS(ServerVersionList) {
  return {FIELD(ServerType), FIELD(DataVersion), FIELD(BDataVersion), FIELD(TxtCompressMem), FIELD(URL), FIELD(URLEditor),
          METHOD(ParseXMLCallback), CONSTRUCTOR()};
}
MEMBERS(ResVersion) {
  return {FIELD(BuildVersion), FIELD(VersionGateWay), FIELD(ServerList), METHOD(ParseXMLCallback), CONSTRUCTOR()};
}

}  // namespace dance
