/*
 * Reads simple XML character by character into a tree of nodes, and finds values in that tree by
 * path. XmlReader gathers names and texts in buffers, and hands them to the current node when a
 * tag or attribute is complete. Each element goes into a list under its name in its parent's
 * `values`, which also holds the attributes. GetObject resolves a path by taking names and indexes
 * in turn, and the typed getters convert what it finds.
 */
#include "foundation/text/xml_parser.h"

#include "engine/binding/operation.h"
#include "foundation/paths/version_records.h"
#include "foundation/text/parse.h"

namespace dance {

struct XmlReader {
  std::string_view in;
  int line = 1;
  Shared<XMLNode> root = make<XMLNode>();
  // `root` owns the tree through its lists. `current` and `parents` are plain pointers into it,
  // and stay valid because reading only adds nodes.
  XMLNode* current = root;
  std::vector<XMLNode*> parents{};

  // `place` is the position within tags. The flags below are looked at first and leave it alone,
  // so reading goes on at the same place after an instruction, a comment or CDATA.
  enum { Outside, ElementName, BetweenAttributes, AttributeName, AttributeValue } place = Outside;
  bool instruction = false, comment = false, cdata = false, quoted = false;
  std::string text{}, element{}, attribute{}, value{};

  Shared<XMLNode> read() {
    for (std::size_t i = 0; i < in.size(); ++i) {
      line += in[i] == '\n';
      // The characters skipped here belong to fixed marks such as "]]>" and contain no line break,
      // so `line` stays right.
      i += step(in[i], in.substr(i));
    }
    // Text after the last tag is still in the buffer. Elements left open are no failure.
    takeText();
    return root;
  }

  /// Handles the character `c`. Returns how many of the characters after it have been handled as well.
  std::size_t step(char c, std::string_view rest) {
    if (instruction) {
      if (!rest.starts_with("?>")) return 0;
      instruction = false;
      return 1;
    }
    if (!quoted && rest.starts_with("<?")) return instruction = true, 0;
    if (comment) {
      if (!rest.starts_with("->") || rest.data()[-1] != '-') return 0;  // [-1] exists: the comment's "<" is before `rest`
      comment = false;
      return 1;
    }
    if (!quoted && rest.starts_with("<!")) {
      // 8 is the length of "![CDATA[", the rest of the mark after its "<".
      if (rest.size() > 9 && rest.starts_with("<![CDATA[")) return cdata = true, 8;
      return comment = true, 0;
    }
    if (cdata) {
      if (rest.starts_with("]]>")) return cdata = false, 2;
      // CDATA goes into the same buffer as ordinary text and is joined with the text around it,
      // but a "<" in it opens no tag.
      text += c;
      return 0;
    }
    switch (place) {
      case Outside:
        if (c == '<')
          place = ElementName;
        else
          text += c;
        return 0;
      case ElementName:
        // A space or ">" directly after "<" becomes part of the name, so `element` isn't empty
        // when takeElement looks at its first character. End tags come this way too, with the
        // slash as the beginning of the name.
        if ((c != ' ' && c != '>') || element.empty())
          element += c;
        else
          takeElement(), place = c == '>' ? Outside : BetweenAttributes;
        return 0;
      default: return stepAttributes(c, rest);
    }
  }

  std::size_t stepAttributes(char c, std::string_view rest) {
    if (!quoted && rest.starts_with("/>")) {
      // An attribute without a value becomes true here, as in <a b />, but an empty text before a
      // plain ">", as in <a b>.
      if (!attribute.empty()) takeAttribute(value.empty() ? Any(true) : Any(value));
      close();
      place = Outside;
      return 1;
    }
    if (!quoted && c == '>') {
      if (!attribute.empty()) takeAttribute(value);
      place = Outside;
    } else if (place == BetweenAttributes) {
      if (c != ' ') attribute = c, place = AttributeName;
    } else if (place == AttributeName) {
      if (c == ' ' || c == '=')
        place = AttributeValue;
      else
        attribute += c;
    } else if (c == '"' || c == '\'') {
      // The closing quote completes the attribute; the opening one only switches `quoted` on.
      // Inside quotes, ">" and "/>" are part of the value.
      if (quoted) takeAttribute(value);
      quoted = !quoted;
    } else if (quoted) {
      value += c;
    } else if (c == ' ') {
      takeAttribute(value);
    }
    return 0;
  }

  // The pieces of text around child elements are joined: "a<b></b>c" leaves "ac" in the node
  // around <b>.
  void takeText() { current->text += std::exchange(text, {}); }

  void takeElement() {
    // The text so far belongs to the element that was open before this tag, so it has to be stored
    // before `current` changes.
    takeText();
    if (element[0] == '/') {
      close();
    } else {
      auto node = make<XMLNode>();
      node->name = element;
      node->line = line;
      Any& list = current->values[element];
      // The first element of a name creates the list, and later ones with that name are appended
      // to it.
      if (!list.object<XMLNodeList>()) list = make<XMLNodeList>();
      list.object<XMLNodeList>()->items.push_back(node);
      parents.push_back(std::exchange(current, node));
    }
    element.clear();
  }

  void close() {
    // Without parents, `current` is the root, which no tag opened and none may close.
    if (parents.empty()) throw std::runtime_error("the XML text has more end tags than start tags");
    current = parents.back();
    parents.pop_back();
  }

  void takeAttribute(Any content) {
    current->values["@" + attribute] = std::move(content);
    // An empty `attribute` tells stepAttributes at the end of the tag that nothing is pending. If
    // a name occurs twice, the later value replaces the earlier.
    attribute.clear();
    value.clear();
    place = BetweenAttributes;
  }
};

Shared<XMLNode> XMLParser::Parse(std::string content) {
  HOTFIX(Parse, content);
  return XmlReader{content}.read();
}

// A document decides how deep its elements are nested, so a tree is destroyed in a loop instead of by recursion: the outermost
// list collects the nodes of all lists that are destroyed with it.
XMLNodeList::~XMLNodeList() {
  // One pointer serves all lists, so this relies on trees being destroyed on one thread at a time.
  static std::vector<Shared<XMLNode>>* collecting = nullptr;
  if (collecting) {
    // The copied references keep the nodes alive when `items` is destroyed, so their own lists are
    // only reached from the loop of the outermost list.
    collecting->insert(collecting->end(), items.begin(), items.end());
    return;
  }
  auto nodes = std::move(items);
  collecting = &nodes;
  while (!nodes.empty()) {
    // The node is taken out of the vector before it dies at the end of this pass, because its
    // lists then append their nodes to the same vector.
    const auto last = std::move(nodes.back());
    nodes.pop_back();
  }
  collecting = nullptr;
}

int XMLNodeList::Push(Shared<XMLNode> item) {
  HOTFIX(Push, item);
  items.push_back(item);
  return get_Count();
}
Shared<XMLNode> XMLNodeList::Pop() {
  HOTFIX(Pop);
  // An empty list is asked for item -1, which fails as an index outside the list before anything
  // is removed.
  const auto last = get_Item(get_Count() - 1);
  items.pop_back();
  return last;
}

Any XMLNode::GetObject(std::string path) {
  HOTFIX(GetObject, path);
  XMLNode* node = this;
  XMLNodeList* list = nullptr;
  for (std::string_view rest = path;;) {
    const auto end = std::min(rest.find('>'), rest.size());
    const auto part = rest.substr(0, end);
    // After a name that led to a list, the next part has to be an index. In "NewV>0>_text", "NewV"
    // gives the list, "0" its first node and "_text" that node's text.
    if (list) {
      const auto index = parseInteger<int>(part);
      if (!index) throw std::invalid_argument("\"" + std::string(part) + "\" is no index, in the path " + path);
      node = list->get_Item(*index);
      list = nullptr;
    } else {
      if (part == "_text") return node->text;
      if (part == "_name") return node->name ? Any(*node->name) : Any();
      const auto found = node->values.find(part);
      if (found == node->values.end()) return {};
      list = found->second.object<XMLNodeList>();
      // Anything but a list is an attribute and ends the search, as "_text" and "_name" do;
      // further parts of the path are ignored.
      if (!list) return found->second;
    }
    if (end == rest.size()) return list ? Any(list) : Any(node);
    rest.remove_prefix(end + 1);
  }
}

XMLNode* XMLNode::GetNode(std::string path) {
  HOTFIX(GetNode, path);
  return GetObject(path).object<XMLNode>();
}
XMLNodeList* XMLNode::GetNodeList(std::string path) {
  HOTFIX(GetNodeList, path);
  return GetObject(path).object<XMLNodeList>();
}

std::optional<std::string> XMLNode::GetValue(std::string path) {
  HOTFIX(GetValue, path);
  const Any found = GetObject(path);
  if (!found) return "";
  // An attribute without a value may be stored as true, which is no text and gives null.
  auto* text = found.exactly<std::string>();
  return text ? std::optional(*text) : std::nullopt;
}

int XMLNode::GetIntValue(std::string path) {
  HOTFIX(GetIntValue, path);
  // A missing value, one that is no text and an unreadable number all end as 0.
  return parseInteger<int>(GetValue(path).value_or("")).value_or(0);
}
float XMLNode::GetFloatValue(std::string path) {
  HOTFIX(GetFloatValue, path);
  return parseNumber<float>(GetValue(path).value_or("")).value_or(0);
}
bool XMLNode::GetBoolValue(std::string path) {
  HOTFIX(GetBoolValue, path);
  return parseBool(GetValue(path).value_or("")).value_or(false);
}
Vector3 XMLNode::GetVector3Value(std::string path) {
  HOTFIX(GetVector3Value, path);
  const Shared<XMLNode> node = GetNode(path);
  if (!node) return {};
  // Each coordinate is the text of the first child named x, y or z; one that is missing counts as
  // 0.
  return {node->GetFloatValue("x>0>_text"), node->GetFloatValue("y>0>_text"), node->GetFloatValue("z>0>_text")};
}

std::optional<std::vector<std::string>> XMLNode::GetStringList(std::string path) {
  HOTFIX(GetStringList, path);
  return GetValueList<std::string>(path, &CommonParseStringNodeCB<std::string>);
}
std::optional<std::vector<int>> XMLNode::GetIntList(std::string path) {
  HOTFIX(GetIntList, path);
  return GetValueList<int>(path, [](XMLNode* node) { return node ? parseInteger<int>(node->text).value_or(0) : 0; });
}

std::int64_t XMLNode::member(const std::string& path, const EnumInfo& type) {
  const auto text = GetValue(path);
  // Only a result that is no text gives 0. A path that finds nothing gives an empty text, which
  // has to pass parseEnum like any other.
  if (!text) return 0;
  if (const auto value = parseEnum(type, *text)) return *value;
  const std::string place = name ? ": <" + *name + "> in line " + std::to_string(line) : "";
  throw std::invalid_argument("\"" + *text + "\" is no " + std::string(type.type.name) + place);
}
/// Scripts pass the enumeration's table.
Any XMLNode::memberOf(std::string path, const ClassInfo* type) {
  // The table comes from a script, so it may be missing or belong to a class that is no
  // enumeration.
  if (!type || !type->enumeration) throw std::invalid_argument("GetEnumValue needs an enumeration");
  return Any::EnumMember{type->enumeration, member(path, *type->enumeration)};
}

/// For scripts: their callback gets texts and lists as well, not only nodes.
Any XMLNode::converted(std::string path, Callback<Any(Any)> parseNodeCB) {
  const Any found = GetObject(path);
  // The callback isn't called when the path finds nothing.
  return found ? parseNodeCB(found) : Any();
}
// Takes any value, since `converted` may pass on lists and texts: what isn't a node gives null.
static Any textOfNode(Any value) {
  auto* const node = value.object<XMLNode>();
  return node ? node->GetObject("_text") : Any();
}

MEMBERS(XMLNodeList) { return {METHOD(Push), METHOD(Pop), CONSTRUCTOR()}; }
MEMBERS(XMLNode) {
  return {METHOD(GetObject), METHOD(GetNode), METHOD(GetNodeList), METHOD(GetValue), METHOD(GetIntValue), METHOD(GetFloatValue),
          METHOD(GetBoolValue), METHOD(GetVector3Value), METHOD(GetStringList), METHOD(GetIntList),
          GENERIC_AS(GetValueList, Any), METHOD(GetValueListOfResVersion), OPERATION(GetClassValue, &XMLNode::converted),
          OPERATION(CommonParseStringNodeCB, textOfNode), OPERATION(GetEnumValue, &XMLNode::memberOf), CONSTRUCTOR()};
}
MEMBERS(XMLParser) { return {METHOD(Parse), CONSTRUCTOR()}; }

}  // namespace dance
