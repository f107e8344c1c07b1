/*
 * Fills a VersionXML object from the text of the version list. ParseXML first checks the whole
 * text, then copies numbers, addresses and gateway lists, and last has the builds made by
 * ResVersion::ParseXMLCallback. Both checks come before the first assignment, so a text they
 * reject leaves the earlier values in place.
 */
#include "foundation/paths/version_xml.h"

namespace dance {

void VersionXML::ParseXML(std::string content) {
  HOTFIX(ParseXML, content);
  if (content.empty()) return;
  const auto document = make<XMLParser>()->Parse(content);
  XMLNode* list = document->GetNodeList("VersionXML") ? document->GetNode("VersionXML>0") : nullptr;
  if (!list) throw std::invalid_argument("this is no version list");
  // The XML reader accepts an incomplete text, but half a list would send the update to wrong addresses.
  if (content.find("</VersionXML") == content.npos)
    throw std::invalid_argument("the version list was cut off");

  // Each row pairs an element with the member that receives it, so a further number needs just one
  // more row. "NewV" becomes the path "NewV>0>_text", and its value goes to NewDataVersion.
  constexpr std::pair<const char*, int VersionXML::*> numbers[] = {
      {"NewV", &VersionXML::NewDataVersion},
      {"BaseV", &VersionXML::BaseDataVersion}, {"AssetLocate", &VersionXML::GetAssetLocate}};
  for (auto& [element, field] : numbers) this->*field = list->GetIntValue(std::string(element) + ">0>_text");
  constexpr std::pair<const char*, std::string VersionXML::*> texts[] = {
      {"UP", &VersionXML::UploadPicURL}, {"DP", &VersionXML::DownPicURL}, {"UV", &VersionXML::UploadVoiceURL},
      {"DV", &VersionXML::DownVoiceURL}, {"NoticeUrl", &VersionXML::NoticeURL}, {"QUV", &VersionXML::QuenbyUploadVoice},
      {"QDV", &VersionXML::QuenbyDownVoice}, {"QVT", &VersionXML::QuenbyVoiceTranslate}, {"QUP", &VersionXML::QuenbyUploadPic},
      {"QDP", &VersionXML::QuenbyDownloadPic}, {"BakU", &VersionXML::BackupURL}};
  // An address that is missing from the text becomes empty, even if an earlier call had set it.
  for (auto& [element, field] : texts) this->*field = list->GetValue(std::string(element) + ">0>_text").value_or("");
  Gateways = listOf(list->GetStringList("G"));
  GatewaysDev = listOf(list->GetStringList("GDev"));
  GatewaysEditor = listOf(list->GetStringList("GEditor"));
  // Each ResVersion element also brings its own VL entries, as its callback reads them in turn.
  BuildVersionList = listOf(list->GetValueList<Shared<ResVersion>>("ResVersion", &ResVersion::ParseXMLCallback));
}

MEMBERS(VersionXML) {
  return {METHOD(ParseXML), FIELD(NewDataVersion), FIELD(BaseDataVersion), FIELD(GetAssetLocate), FIELD(Gateways),
          FIELD(GatewaysDev), FIELD(GatewaysEditor), FIELD(GatewaysDevTW), FIELD(UploadPicURL), FIELD(DownPicURL),
          FIELD(UploadVoiceURL), FIELD(DownVoiceURL), FIELD(NoticeURL), FIELD(QuenbyUploadVoice), FIELD(QuenbyDownVoice),
          FIELD(QuenbyVoiceTranslate), FIELD(QuenbyUploadPic), FIELD(QuenbyDownloadPic), FIELD(BackupURL),
          FIELD(BuildVersionList), CONSTRUCTOR()};
}

}  // namespace dance
