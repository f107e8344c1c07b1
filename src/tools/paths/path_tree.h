// The paths that sliding notes follow. The types for notes with n points are in the nth beat, and each type has its paths.
// Charts refer to types and paths by their places, so nothing here may ever be sorted.
//
// The tree is stored in an XML file, where each node is an element with the node's name:
//
//   <DynInputDataArray><Root><One><Type><Path><Point><x>1</x><y>50</y></Point></Path></Type></One></Root></DynInputDataArray>
#pragma once
#include <functional>

#include "foundation/text/xml_element.h"

namespace dance {

/// The name under which scripts find the classes of the note-path editor and of the charts that it exports.
struct MusicNoteEditorSpace {
  CLASS(MusicNoteEditorSpace, void)
};

class PointNode : public Object {
  CLASS(PointNode, Object)
 public:
  PointNode() { HOTFIX_NEW(); }
  std::string name;
  int x = 0;  // the area, 1 or 2
  int y = 0;  // the height in percent
};

class PathNode : public Object {
  CLASS(PathNode, Object)
 public:
  PathNode() { HOTFIX_NEW(); }
  std::string name;
  std::vector<Shared<PointNode>> points;
};

class TypeNode : public Object {
  CLASS(TypeNode, Object)
 public:
  TypeNode() { HOTFIX_NEW(); }
  std::string name;
  std::vector<Shared<PathNode>> paths;
};

/// The names of the beats. The first one is for notes with one point, the last one for notes with eight.
inline constexpr std::string_view beatNames[] = {"One", "Two", "Three", "Four", "Five", "Six", "Seven", "Eight"};

class BeatNode : public Object {
  CLASS(BeatNode, Object)
 public:
  BeatNode() { HOTFIX_NEW(); }
  std::string name;
  int beat = 0;  // 1 to 8 by its name, 0 for any other
  std::vector<Shared<TypeNode>> types;
};

class RootNode : public Object {
  CLASS(RootNode, Object)
 public:
  RootNode() { HOTFIX_NEW(); }
  std::string name;
  std::vector<Shared<BeatNode>> beats;
};

class DynInputDataArrayNode : public Object {
  CLASS(DynInputDataArrayNode, Object)
 public:
  DynInputDataArrayNode() { HOTFIX_NEW(); }
  std::string name;
  Shared<RootNode> rootNode;
};

/// Adds the beats in `elements` to the root, and logs the coordinates of each point. Throws when one isn't a whole number.
void readBeats(RootNode& root, const std::vector<Shared<XmlElement>>& elements);
using BeatReader = std::function<void(RootNode&, const std::vector<Shared<XmlElement>>&)>;
/// Reads the tree from a document. Throws when the document holds no such tree.
Shared<DynInputDataArrayNode> readPaths(std::string_view document, const BeatReader& beats = readBeats);

/// Types without paths are left out. Throws when a node's name can't be the name of an element.
std::string pathDocument(const DynInputDataArrayNode& tree);

}  // namespace dance
