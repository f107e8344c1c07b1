// A photo show is a list of group photos on a stage, each with the place of the camera and of everyone who poses. Scripts read
// it from XML:
//
//   local show = Host.ZmShowPhotoData()
//   show:ParseXML(text)
//   for i = 0, #show.photoInfoList - 1 do ... show.photoInfoList[i].playerDataList ... end
//
// A list or camera that the document doesn't mention is nil; a text is empty.
#pragma once
#include "foundation/text/xml_parser.h"

namespace dance {

class ZMShowPhotoCamera : public Object {
  CLASS(ZMShowPhotoCamera, Object)
 public:
  ZMShowPhotoCamera() { HOTFIX_NEW(); }
  Vector3 position, eulerAngles;
  /// Reads the camera from an XML element; null for anything else. The other records' functions do the same.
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
  /// Replaces the photos by those in the text, if it has any.
  void ParseXML(std::string content);
  static Shared<ZmShowPhotoData> ParseXMLCallback(Any objNode);

 private:
  void read(XMLNode& node);
  Shared<XMLParser> xmlParser = make<XMLParser>();
};

}  // namespace dance
