// The items of a song's chart, as the exporter reads, changes and writes them. Each item is an element of the file, and its
// values are child elements with their names:
//
//   <I><O>484</O><I>0</I><S>EAIT_Click</S><N>1</N><index>2</index><P><x>100</x><y>40</y><T>0</T><D>0</D></P></I>
#pragma once
#include "foundation/text/xml_element.h"

namespace dance {

struct ItemValue {
  enum Place {
    Needed,    // every such element has to have it
    Known,     // keeps its default where an element lacks it
    Assigned,  // set by the exporter; what a file says is ignored
  };
  Place place;
  Member member;
  bool (*read)(Object& item, std::string_view text);  // returns false when the text is no valid value
  std::optional<std::string> (*write)(const Object& item);  // nothing when it was never set
};
using ItemValues = std::vector<ItemValue>;

/// An element of a chart's file. It holds values, other items, or both.
class ChartItem : public Object {
  PLAIN_CLASS(ChartItem, Object)
 public:
  explicit ChartItem(const char* name) : name(name) {}
  const std::string name;  // the element's name
};

/// Where a finger is expected.
class PItem : public ChartItem {
  CLASS(PItem, ChartItem)
 public:
  PItem() : ChartItem("P") { HOTFIX_NEW(); }
  int x = 0, y = 0;
  float T = 0;  // how long, in beats
  int D = 0;    // the direction
  static ItemValues values();
};

/// A note.
class IItem : public ChartItem {
  CLASS(IItem, ChartItem)
 public:
  IItem() : ChartItem("I") { HOTFIX_NEW(); }
  int O = 0;  // its time in milliseconds
  int I = 0;
  std::string S;  // its kind, such as "EAIT_Click"
  int N = 1, index = 0;  // index: the lane, 0 to 3
  std::vector<Shared<PItem>> Ps;
  static ItemValues values();
  /// Whether the finger slides along a path, from point to point.
  bool slides() const { return S == "EAIT_ConsecutiveHits" || S == "EAIT_Slide"; }

  // The numbers of its type and path. They are only written once they have been set.
  int get_TN() { HOTFIX(get_TN); return type_.value_or(0); }
  void set_TN(int value) { HOTFIX(set_TN, value); type_ = value; }
  bool get_IsHasTN() { HOTFIX(get_IsHasTN); return type_.has_value(); }
  int get_PN() { HOTFIX(get_PN); return path_.value_or(0); }
  void set_PN(int value) { HOTFIX(set_PN, value); path_ = value; }
  bool get_IsHasPN() { HOTFIX(get_IsHasPN); return path_.has_value(); }

 private:
  std::optional<int> type_, path_;
};

/// A section of the song.
class ScItem : public ChartItem {
  CLASS(ScItem, ChartItem)
 public:
  ScItem() : ChartItem("Sc") { HOTFIX_NEW(); }
  std::string T;  // its type, such as "ESectionType_Input"
  int E = 0;      // its end in milliseconds
  float B = 0;    // beats per minute
  std::vector<Shared<IItem>> iitems;
  static ItemValues values();

  // An event. It is only written once it has been set.
  int get_V() { HOTFIX(get_V); return event_.value_or(0); }
  void set_V(int value) { HOTFIX(set_V, value); event_ = value; }
  bool get_IsHasV() { HOTFIX(get_IsHasV); return event_.has_value(); }

 private:
  std::optional<int> event_;
};

/// The song: number, two levels, ready and go time, idle time at the end, start offset, length, count of notes, perfect score.
class InItem : public ChartItem {
  CLASS(InItem, ChartItem)
 public:
  InItem() : ChartItem("In") { HOTFIX_NEW(); }
  int Id = 0, Lv = 0, Lv2 = 0, Rd = 0, Go = 0, EI = 0, SO = 0, TL = 0, CN = 0, PS = 0;
  static ItemValues values();
};

/// A dance: offset, time, number, alone or not, blending time, face to face or not, whether a microphone is held.
class DDItem : public ChartItem {
  CLASS(DDItem, ChartItem)
 public:
  DDItem() : ChartItem("DD") { HOTFIX_NEW(); }
  int O = 0, T = 0, I = 0, S = 0, B = 0, F = 0, H = 0;
  static ItemValues values();
};

/// The last dance.
class EDItem : public ChartItem {
  CLASS(EDItem, ChartItem)
 public:
  EDItem() : ChartItem("ED") { HOTFIX_NEW(); }
  int O = 0, T = 0, I = 0;
  static ItemValues values();
};

/// A camera: offset, time, direction, distance, number, and what it looks at.
class CMItem : public ChartItem {
  CLASS(CMItem, ChartItem)
 public:
  CMItem() : ChartItem("CM") { HOTFIX_NEW(); }
  int O = 0, T = 0, R = 0, N = 0, I = 0, F = 0, S = 0;
  static ItemValues values();
};

/// When the boss uses a skill.
class BOSSItem : public ChartItem {
  CLASS(BOSSItem, ChartItem)
 public:
  BOSSItem() : ChartItem("BOSS") { HOTFIX_NEW(); }
  int T = 0;
  static ItemValues values();
};

class MuItem : public ChartItem {
  CLASS(MuItem, ChartItem)
 public:
  MuItem() : ChartItem("Mu") { HOTFIX_NEW(); }
  Shared<InItem> inItem;
  std::vector<Shared<ScItem>> scItems;
  std::vector<Shared<DDItem>> ddItems;
  Shared<EDItem> edItem;
  std::vector<Shared<CMItem>> cmItems;
  std::vector<Shared<BOSSItem>> bossItems;
};

/// A file's songs. Scripts know it as MusicNoteEditorSpace.DynInputDataArray; the stage has a class of that name, too.
class ExportedSongs : public ChartItem {
  CLASS(ExportedSongs, ChartItem)
 public:
  ExportedSongs() : ChartItem("DynInputDataArray") { HOTFIX_NEW(); }
  std::vector<Shared<MuItem>> muItems;
};

}  // namespace dance
