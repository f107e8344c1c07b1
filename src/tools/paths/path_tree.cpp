/*
 * Turns an XML document into a tree of beats, types, paths and points, and back again. Both ways
 * go down the tree by recursion, with inner giving the list of the next level. Below Root, an
 * element's depth decides what kind of node it becomes, not its name. readPaths leaves the beats
 * to a function that the caller can replace.
 */
#include "tools/paths/path_tree.h"

#include "engine/log.h"
#include "foundation/text/parse.h"

namespace dance {

namespace {

// What each node holds.
auto& inner(RootNode& node) { return node.beats; }
auto& inner(BeatNode& node) { return node.types; }
auto& inner(TypeNode& node) { return node.paths; }
// PointNode has no such overload, so the templates below have to branch before they call inner.
auto& inner(PathNode& node) { return node.points; }

// A missing element and text that isn't a whole number both throw, which ends the reading of the
// whole tree.
int numberIn(const XmlElement& point, const std::string& name, const std::string& mark = {}) {
  const auto* element = point.find(name);
  const auto number = element ? parseInteger<int>(element->text) : std::nullopt;
  if (!number) throw std::invalid_argument("a point has no number " + name);
  engine_log::info(mark + element->text);
  return *number;
}

template <class Node>
void readAll(std::vector<Shared<Node>>& nodes, const std::vector<Shared<XmlElement>>& elements) {
  for (auto& element : elements) {
    const auto node = make<Node>();
    node->name = element->name;
    if constexpr (std::is_same_v<Node, PointNode>) {
      node->x = numberIn(*element, "x");
      node->y = numberIn(*element, "y", "y=================");
    } else {
      readAll(inner(*node), element->children);
    }
    if constexpr (std::is_same_v<Node, BeatNode>) {
      const auto* name = std::find(std::begin(beatNames), std::end(beatNames), node->name);
      // The number depends on the name, not on the place in the file: Three is at index 2 and
      // gives 3.
      node->beat = name == std::end(beatNames) ? 0 : int(name - beatNames) + 1;
    }
    nodes.push_back(node);
  }
}

template <class Node>
Shared<XmlElement> elementOf(Node& node) {
  const auto element = make<XmlElement>(node.name);
  if constexpr (std::is_same_v<Node, PointNode>) {
    element->children = {make<XmlElement>("x", std::to_string(node.x)), make<XmlElement>("y", std::to_string(node.y))};
  } else {
    for (auto& each : inner(node)) {
      if (!each) continue;
      // Only types are dropped for being empty. A beat without types is still written, or the
      // beats after it would move up and Two would become the first.
      if constexpr (std::is_same_v<Node, BeatNode>)
        if (each->paths.empty()) continue;
      element->children.push_back(elementOf(*each));
    }
  }
  return element;
}

}  // namespace

void readBeats(RootNode& root, const std::vector<Shared<XmlElement>>& elements) { readAll(root.beats, elements); }

Shared<DynInputDataArrayNode> readPaths(std::string_view document, const BeatReader& beats) {
  const auto outer = XmlElement::read(document);
  const auto* root = outer->name == "DynInputDataArray" ? outer->find("Root") : nullptr;
  if (!root) throw std::invalid_argument("there is no DynInputDataArray with a Root");
  const auto tree = make<DynInputDataArrayNode>();
  tree->name = outer->name;
  tree->rootNode = make<RootNode>();
  tree->rootNode->name = root->name;
  // The tree is returned only after this, so when a reader throws, the caller never gets a
  // half-filled one.
  beats(*tree->rootNode, root->children);
  return tree;
}

std::string pathDocument(const DynInputDataArrayNode& tree) {
  const auto root = make<XmlElement>(tree.name);
  // Without a root node, the document is just the outer element, which readPaths refuses.
  if (tree.rootNode) root->children.push_back(elementOf(*tree.rootNode));
  return root->document();
}

MEMBERS(MusicNoteEditorSpace) { return {}; }
MEMBERS_AS(DynInputDataArrayNode, "MusicNoteEditorSpace.DynInputDataArrayNode") {
  return {FIELD(name), FIELD(rootNode), CONSTRUCTOR()};
}
MEMBERS_AS(RootNode, "MusicNoteEditorSpace.RootNode") { return {FIELD(name), FIELD(beats), CONSTRUCTOR()}; }
MEMBERS_AS(BeatNode, "MusicNoteEditorSpace.BeatNode") { return {FIELD(name), FIELD(beat), FIELD(types), CONSTRUCTOR()}; }
MEMBERS_AS(TypeNode, "MusicNoteEditorSpace.TypeNode") { return {FIELD(name), FIELD(paths), CONSTRUCTOR()}; }
MEMBERS_AS(PathNode, "MusicNoteEditorSpace.PathNode") { return {FIELD(name), FIELD(points), CONSTRUCTOR()}; }
MEMBERS_AS(PointNode, "MusicNoteEditorSpace.PointNode") { return {FIELD(name), FIELD(x), FIELD(y), CONSTRUCTOR()}; }

}  // namespace dance
