// A chart's file, as the exporter reads and writes it. It is one class with `ExportDynInputData` for scripts.
//
// Song information, dances, cameras and points need all their values. Sections and notes may lack some, and of a song only what
// its items know is kept.
#pragma once
#include "tools/export/chart_items.h"

namespace dance {

class ChartFile : public Object {
  CLASS(ChartFile, Object)
 public:
  Shared<ExportedSongs> dynInputDataArray;  // the chart that was read last

  /// A file that can't be read is a failure, and the chart of before stays.
  void Read(std::string path);
  /// The folder has to be there.
  void Write(std::string path);
  /// The same with the file's text. The log knows it by its name.
  void read(std::string_view text, const std::string& name);
  std::string text();

 private:
  // An item without any values for a missing element.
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
  /// Answers false for an element that no song keeps.
  bool readPart(MuItem& song, XmlElement& part);
};

/// MusicNoteEditorSpace.Tools
class ItemTools : public Object {
  CLASS(ItemTools, Object)
 public:
  /// The member's name in "item.member"; what names no member is a failure.
  static std::string GetVarName(std::string expression);
};

}  // namespace dance
