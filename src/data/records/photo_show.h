// A photo show is a group photo with a stage: where its camera is, and who poses where. Scripts read the photos from XML:
//
//   local show = Host.ZmShowPhotoData()
//   show:ParseXML(text)
//   for i = 0, #show.photoInfoList - 1 do ... show.photoInfoList[i].playerDataList ... end
//
// What the document doesn't mention is missing, which is not the same as empty.
#pragma once
#include "foundation/text/xml_parser.h"

namespace dance {

class ZMShowPhotoCamera : public Object {
  CLASS(ZMShowPhotoCamera, Object)
 public:
  ZMShowPhotoCamera() { HOTFIX_NEW(); }
  Vector3 position, eulerAngles;
  /// Missing for what is no element, as in the other records.
  static Shared<ZMShowPhotoCamera> ParseXMLCallback(Any objNode);
};

class ZMShowPlayerData : public Object {
  CLASS(ZMShowPlayerData, Object)
 public:
  ZMShowPlayerData() { HOTFIX_NEW(); }
  int index = 0, sex = 0, animID = 0;
  Vector3 position, eulerAngles;
  Shared<List<int>> avtIdList;  // what the avatar wears
  static Shared<ZMShowPlayerData> ParseXMLCallback(Any objNode);
};

class ZMShowPhotoInfo : public Object {
  CLASS(ZMShowPhotoInfo, Object)
 public:
  ZMShowPhotoInfo() { HOTFIX_NEW(); }
  int confID = 0, playerCount = 0;
  std::optional<std::string> photoIcon;
  Shared<ZMShowPhotoCamera> camera;
  Shared<List<Shared<ZMShowPlayerData>>> playerDataList;
  static Shared<ZMShowPhotoInfo> ParseXMLCallback(Any objNode);
};

class ZmShowPhotoData : public Object {
  CLASS(ZmShowPhotoData, Object)
 public:
  ZmShowPhotoData() { HOTFIX_NEW(); }
  Shared<List<Shared<ZMShowPhotoInfo>>> photoInfoList;
  /// The photos of before stay when the text has none.
  void ParseXML(std::string content);
  static Shared<ZmShowPhotoData> ParseXMLCallback(Any objNode);

 private:
  void read(XMLNode& node);
  Shared<XMLParser> xmlParser = make<XMLParser>();
};

}  // namespace dance
