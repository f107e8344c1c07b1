// The reader of the client's small XML documents, and the tree it makes. Values are found by paths of element names and
// indexes: "VersionXML>0>NewV>0>_text". An element's own text is under "_text", its name under "_name", and an attribute under
// "@" and the attribute's name. Child elements with the same name form a list.
//
// Documents have to be simple: only spaces separate the parts of a tag, and an empty element needs one before its slash.
// Entities stay as they are written, and the names in end tags are not checked.
#pragma once
#include <map>

#include "engine/binding/class_table.h"
#include "engine/math.h"

namespace dance {

class XMLNode;
class ResVersion;

class XMLNodeList : public List<Shared<XMLNode>> {
  CLASS(XMLNodeList, List<Shared<XMLNode>>)
 public:
  XMLNodeList() { HOTFIX_NEW(); }
  ~XMLNodeList() override;
  int Push(Shared<XMLNode> item);
  Shared<XMLNode> Pop();
};

/// Makes a record from a node, which may be null.
template <class T>
using ParseNodeCallback = Callback<T(XMLNode*)>;

class XMLNode : public Object {
  CLASS(XMLNode, Object)
 public:
  XMLNode() { HOTFIX_NEW(); }

  /// Returns a node, a list, a text, true, or null. An index that isn't a number, or is outside the list, is a failure.
  Any GetObject(std::string path);
  XMLNode* GetNode(std::string path);
  XMLNodeList* GetNodeList(std::string path);
  /// An empty text when nothing is found, null when it isn't a text.
  std::optional<std::string> GetValue(std::string path);
  int GetIntValue(std::string path);
  float GetFloatValue(std::string path);
  bool GetBoolValue(std::string path);
  Vector3 GetVector3Value(std::string path);
  std::optional<std::vector<std::string>> GetStringList(std::string path);
  std::optional<std::vector<int>> GetIntList(std::string path);

  /// The text of a node.
  template <class T>
  static T CommonParseStringNodeCB(XMLNode* objNode) {
    REPLACED_((slot<Self, "CommonParseStringNodeCB">), T, nullptr, objNode);
    return objNode ? T(objNode->text) : T();
  }
  /// Calls `parseNodeCB` for each node of a list and returns the results, or null if the path leads to neither a list nor a
  /// node. For a single node, `parseNodeCB` is called with null, once for each key of the node.
  template <class T>
  std::optional<std::vector<T>> GetValueList(std::string path, ParseNodeCallback<T> parseNodeCB) {
    HOTFIX_AS(std::optional<std::vector<T>>, GetValueList, path, parseNodeCB);
    const Any found = GetObject(path);
    std::vector<T> values;
    if (auto* list = found.object<XMLNodeList>())
      for (const auto& node : std::vector(list->items)) values.push_back(parseNodeCB(node));  // the callback may change it
    else if (auto* node = found.object<XMLNode>())
      for (std::size_t i = 0; i < node->keys(); ++i) values.push_back(parseNodeCB(nullptr));
    else
      return std::nullopt;
    return values;
  }
  /// The builds of a version list. The callback is ignored.
  std::optional<std::vector<Shared<ResVersion>>> GetValueListOfResVersion(std::string path, Any parseNodeCB);
  template <class T>
  T GetClassValue(std::string path, ParseNodeCallback<T> parseNodeCB) {
    HOTFIX_AS(T, GetClassValue, path, parseNodeCB);
    const Any found = GetObject(path);
    return found ? parseNodeCB(found.object<XMLNode>()) : T{};
  }
  /// The text has to be a member's name or a number; any other is a failure. 0 when the path ends at a node instead of a text.
  template <NamedEnum T>
  T GetEnumValue(std::string path) {
    HOTFIX_AS(T, GetEnumValue, path);
    return T(member(path, enumInfo(T{})));
  }

 private:
  friend struct XmlReader;
  std::int64_t member(const std::string& path, const EnumInfo& type);
  Any memberOf(std::string path, const ClassInfo* type);
  Any converted(std::string path, Callback<Any(Any)> parseNodeCB);
  std::size_t keys() const { return 1 + name.has_value() + values.size(); }

  std::string text;
  std::optional<std::string> name;           // the root has none
  int line = 0;                              // where it begins
  std::map<std::string, Any, std::less<>> values;  // attributes, and lists of elements
};

class XMLParser : public Object {
  CLASS(XMLParser, Object)
 public:
  XMLParser() { HOTFIX_NEW(); }
  /// Returns a node that holds the top-level elements. More end tags than start tags are a failure.
  Shared<XMLNode> Parse(std::string content);
};

}  // namespace dance
