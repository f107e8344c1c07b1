// Reads and writes a chart's file for the exporter. To scripts, this and `ExportDynInputData` are a single class.
//
// Sections and notes may lack values, and a dance may lack its F. All other values have to be there. Elements that the exporter
// doesn't know are dropped.
#pragma once
#include "tools/export/chart_items.h"

namespace dance {

class ChartFile : public Object {
  CLASS(ChartFile, Object)
 public:
  Shared<ExportedSongs> dynInputDataArray;  // the chart that was read last

  /// Throws when the file can't be read, and then keeps the previous chart.
  void Read(std::string path);
  /// The folder has to exist.
  void Write(std::string path);
  /// These do the same with the text of a file. `name` is for the log.
  void read(std::string_view text, const std::string& name);
  std::string text();

 private:
  // These return an item with default values when `element` is null.
  Shared<InItem> ReadInItem(XmlElement* element);
  Shared<ScItem> ReadScItem(XmlElement* element);
  Shared<DDItem> ReadDDItem(XmlElement* element);
  Shared<EDItem> ReadEDItem(XmlElement* element);
  Shared<CMItem> ReadCMItem(XmlElement* element);
  Shared<BOSSItem> ReadBOSSItem(XmlElement* element);

  // `document` is the root of what is being written.
  Shared<XmlElement> CreateMuItem(MuItem* item, XmlElement* document);
  Shared<XmlElement> CreateInItem(InItem* item, XmlElement* document);
  Shared<XmlElement> CreateScItem(ScItem* item, XmlElement* document);
  Shared<XmlElement> CreateDDItem(DDItem* item, XmlElement* document);
  Shared<XmlElement> CreateEDItem(EDItem* item, XmlElement* document);
  Shared<XmlElement> CreateCMItem(CMItem* item, XmlElement* document);
  Shared<XmlElement> CreateBOSSItem(BOSSItem* item, XmlElement* document);
  Shared<XmlElement> CreateElement(XmlElement* document, std::string name, std::string value);

  template <class Item>
  Shared<XmlElement> elementOf(const Item& item, XmlElement* document);
  /// Returns false for an element that the exporter doesn't know.
  bool readPart(MuItem& song, XmlElement& part);
};

/// Scripts know it as MusicNoteEditorSpace.Tools.
class ItemTools : public Object {
  CLASS(ItemTools, Object)
 public:
  /// Returns "member" for "item.member". Throws when the text names no member.
  static std::string GetVarName(std::string expression);
};

}  // namespace dance
