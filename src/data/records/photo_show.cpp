/*
 * Builds the records of a photo show from XML elements, from the show down to its photos, their
 * cameras and players. Each record's ParseXMLCallback takes one element and is also the callback
 * with which the record above reads its children. Scripts can start with ParseXML, which reads a
 * text into an existing show, or with a callback, which makes a new record from an element.
 */
#include "data/records/photo_show.h"

namespace dance {

namespace {

// Makes and fills a record only if the value holds an XML element; otherwise it returns null and
// never calls fill.
template <class T, class Fill>
Shared<T> recordOf(const Any& element, const Fill& fill) {
  const Shared<XMLNode> node = element.object<XMLNode>();
  if (!node) return nullptr;
  const auto record = make<T>();
  fill(*record, *node);
  return record;
}
template <class T>
Shared<List<Shared<T>>> recordsOf(XMLNode& node, const char* elements) {
  // Goes through the public callback, so a script that replaces it also changes how nested records
  // are read.
  return listOf(node.GetValueList<Shared<T>>(elements, &T::ParseXMLCallback));
}

}  // namespace

Shared<ZMShowPhotoCamera> ZMShowPhotoCamera::ParseXMLCallback(Any objNode) {
  HOTFIX_STATIC(ParseXMLCallback, objNode);
  return recordOf<ZMShowPhotoCamera>(objNode, [](auto& camera, XMLNode& node) {
    camera.position = node.GetVector3Value("CameraPos>0");
    camera.eulerAngles = node.GetVector3Value("CameraRo>0");
  });
}

Shared<ZMShowPlayerData> ZMShowPlayerData::ParseXMLCallback(Any objNode) {
  HOTFIX_STATIC(ParseXMLCallback, objNode);
  return recordOf<ZMShowPlayerData>(objNode, [](auto& player, XMLNode& node) {
    // The path leads to the first Index element and then to its text.
    player.index = node.GetIntValue("Index>0>_text");
    player.sex = node.GetIntValue("Sex>0>_text");
    player.animID = node.GetIntValue("AnimID>0>_text");
    player.position = node.GetVector3Value("Position>0");
    player.eulerAngles = node.GetVector3Value("Rotation>0");
    player.avtIdList = listOf(node.GetIntList("AvtIDList"));
  });
}

Shared<ZMShowPhotoInfo> ZMShowPhotoInfo::ParseXMLCallback(Any objNode) {
  HOTFIX_STATIC(ParseXMLCallback, objNode);
  return recordOf<ZMShowPhotoInfo>(objNode, [](auto& photo, XMLNode& node) {
    photo.confID = node.GetIntValue("@ConfID");
    // The count is what the element states; it isn't compared with the length of playerDataList.
    photo.playerCount = node.GetIntValue("@Count");
    photo.photoIcon = node.GetValue("@Icon");
    photo.camera = node.GetClassValue<Shared<ZMShowPhotoCamera>>("Camera>0", &ZMShowPhotoCamera::ParseXMLCallback);
    photo.playerDataList = recordsOf<ZMShowPlayerData>(node, "PlayerData");
  });
}

Shared<ZmShowPhotoData> ZmShowPhotoData::ParseXMLCallback(Any objNode) {
  HOTFIX_STATIC(ParseXMLCallback, objNode);
  // The lambda may call the private read because it stands in a member function of the class.
  return recordOf<ZmShowPhotoData>(objNode, [](auto& show, XMLNode& node) { show.read(node); });
}
// Looks for the show's element inside the document, whereas ParseXMLCallback is given that element
// itself. Empty text, or a document without the element, leaves the present photos as they are.
void ZmShowPhotoData::ParseXML(std::string content) {
  HOTFIX(ParseXML, content);
  if (content.empty()) return;
  const auto document = xmlParser->Parse(content);
  if (const Shared<XMLNode> show = document ? document->GetNode("ZmShowPhotoData>0") : nullptr) read(*show);
}
void ZmShowPhotoData::read(XMLNode& node) {
  // A null list means there is nothing to take over, so the earlier photos stay.
  if (auto photos = recordsOf<ZMShowPhotoInfo>(node, "PhotoInfo")) photoInfoList = photos;
}

MEMBERS(ZMShowPhotoCamera) { return {FIELD(position), FIELD(eulerAngles), METHOD(ParseXMLCallback), CONSTRUCTOR()}; }
MEMBERS(ZMShowPlayerData) {
  return {FIELD(index), FIELD(sex), FIELD(animID), FIELD(position), FIELD(eulerAngles), FIELD(avtIdList),
          METHOD(ParseXMLCallback), CONSTRUCTOR()};
}
MEMBERS(ZMShowPhotoInfo) {
  return {FIELD(confID), FIELD(playerCount), FIELD(photoIcon), FIELD(camera), FIELD(playerDataList), METHOD(ParseXMLCallback),
          CONSTRUCTOR()};
}
// The list leaves out read; scripts get to it through ParseXML and ParseXMLCallback.
MEMBERS(ZmShowPhotoData) {
  return {FIELD(photoInfoList), HIDDEN_FIELD(xmlParser), METHOD(ParseXML), METHOD(ParseXMLCallback), CONSTRUCTOR()};
}

}  // namespace dance
