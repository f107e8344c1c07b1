/*
 * Checks the small XML parser and the lookups on its tree of XMLNode objects. A path alternates
 * child names and indexes counted from 0, and ends in _text, _name or an attribute marked with @;
 * the typed getters convert what such a path finds. The parser is lenient in fixed ways that the
 * cases pin down, but a stray end tag is an error. Lists of nodes are also used from scripts,
 * which may change them during a walk.
 */
#include "foundation/text/xml_parser.h"

#include "script.h"

namespace dance {
namespace {

ENUM(XmlTestColour, Red, Green);

// The parser is a temporary, so the returned tree has to live on without it.
Shared<XMLNode> parse(const std::string& text) { return make<XMLParser>()->Parse(text); }

TEST(Xml, FindsValuesByPath) {
  // "null" stands for no value, while an empty text is also the answer for an unknown attribute or
  // child node. Comments are removed even inside CDATA, so the ]]> within one does not end the
  // section. An element named _text does not hide its parent's own text.
  const struct {
    const char *document, *path, *want;
  } cases[] = {
      {"<a x='1' y=\"2\">t</a>", "a>0>_text", "t"},
      {"<a x='1' y=\"2\">t</a>", "a>0>@y", "2"},
      {"<a x='1' y=\"2\">t</a>", "a>0>_name", "a"},
      {"<a flag />", "a>0>@flag", "null"},  // its value is true, which is no text
      {"<a flag>", "a>0>@flag", ""},
      {"<a x=1 >", "a>0>@x", ""},  // a value needs its quotes
      {"<r><a/><b>t</b></r>", "r>0>a/>0>b>0>_text", "t"},  // without a space before the slash, the element stays open
      {"<r><a /><b>t</b></r>", "r>0>b>0>_text", "t"},
      {"<r>a&amp;b</r>", "r>0>_text", "a&amp;b"},
      {"<?xml version='1.0'?><r><![CDATA[<b>]]></r>", "r>0>_text", "<b>"},
      {"<r><![CDATA[1<!-- ]]> -->2]]></r>", "r>0>_text", "12"},
      {"<r>1<!-- <b> -->2<b>x</b >3</r>", "r>0>_text", "123"},
      {"<a\tx='1'>t", "a\tx='1'>0>_text", "t"},  // only a space ends a name
      {"before<a></a>after", "_text", "beforeafter"},
      {"<a><_text>x</_text>y</a>", "a>0>_text", "y"},
      {"", "_text", ""},
      {"<r></r>", "r>0>m>0>_text", ""},
      {"<r></r>", "r>0", "null"},
  };
  for (auto& c : cases) EXPECT_EQ(parse(c.document)->GetValue(c.path).value_or("null"), c.want) << c.document << " " << c.path;
}

TEST(Xml, ConvertsValues) {
  const auto root = parse("<r><x> 7 </x><x>2.5</x><x>True</x><x>Green</x><p><x>1</x><z>-3</z></p></r>");
  EXPECT_EQ(root->GetIntValue("r>0>x>0>_text"), 7);
  EXPECT_EQ(root->GetIntValue("r>0>x>1>_text"), 0);
  EXPECT_EQ(root->GetFloatValue("r>0>x>1>_text"), 2.5f);
  EXPECT_TRUE(root->GetBoolValue("r>0>x>2>_text"));
  EXPECT_EQ(root->GetEnumValue<XmlTestColour>("r>0>x>3>_text"), XmlTestColour::Green);
  // The vector is read from child elements; the absent y counts as 0.
  EXPECT_EQ(root->GetVector3Value("r>0>p>0"), Vector3(1, 0, -3));
  EXPECT_EQ(root->GetStringList("r>0>x"), (std::vector<std::string>{" 7 ", "2.5", "True", "Green"}));
  // Items that are no integers become 0 and keep their place in the list.
  EXPECT_EQ(root->GetIntList("r>0>x"), (std::vector<int>{7, 0, 0, 0}));
  EXPECT_EQ(root->GetStringList("r>0>none"), std::nullopt);
  EXPECT_THROW(root->GetEnumValue<XmlTestColour>("r>0>x>2>_text"), std::invalid_argument);
  EXPECT_THROW(root->GetIntValue("r>0>x>9>_text"), std::out_of_range);
  EXPECT_THROW(root->GetValue("r>x"), std::invalid_argument);
  setGlobal("root", root);
  // Lua evaluates the results from left to right: after Pop the count is 3, and Push answers the
  // new count, 4. list[1] is the second node.
  EXPECT_EQ(lua("local list = root:GetNodeList('r>0>x') local last = list:Pop()"
                " return last:GetValue('_text'), list.Count, list:Push(last), #list, list[1]:GetValue('_text'), "
                "root:GetObject('r>0>x>1>_text')"),
            "Green 3 4 4 2.5 2.5");
  // The callback empties the list and forces a collection at the first node, yet all four nodes
  // must still be visited.
  EXPECT_EQ(lua("local list = root:GetNodeList('r>0>x') return root:GetValueList('r>0>x', function(node)"
                " list:Clear() collectgarbage() return node:GetValue('_text') end).Count, list.Count"),
            "4 0") << "a list that its reader empties";
}

TEST(Xml, EndTagsMustHaveAnElement) { EXPECT_THROW(parse("<a></a></a>"), std::runtime_error); }

TEST(Xml, ADocumentMayBeDeep) {
  std::string text;
  // Without a space before the slash the elements stay open, so they nest 50000 deep and the root
  // has a single child named a/. Parsing or freeing such a tree by plain recursion could exhaust
  // the stack.
  for (int i = 0; i < 50000; ++i) text += "<a/>";
  EXPECT_EQ(parse(text)->GetNodeList("a/")->get_Count(), 1);
}

}  // namespace
}  // namespace dance
