/*
 * Reads XML into a tree of elements with expat, and writes such a tree as text. During reading,
 * the callbacks keep a stack of open elements and add each new element or piece of text to the
 * innermost one. Attributes are ignored.
 */
#include "tools/paths/xml_element.h"

#include <expat.h>

namespace dance {

namespace {

constexpr std::size_t deepest = 16;  // a tree that goes on and on would exhaust the stack when it ends

struct OpenElements {
  Shared<XmlElement> root;
  std::vector<XmlElement*> open;  // from the root inwards; null for those that are passed over

  static void start(void* self, const XML_Char* name, const XML_Char**) {
    auto& [root, open] = *static_cast<OpenElements*>(self);
    // Up to sixteen nested elements are kept. A deeper one is dropped with its content but still
    // takes a place on the stack, so that each end removes its own start.
    if (open.size() >= deepest) return open.push_back(nullptr);
    const auto element = make<XmlElement>(name);
    if (open.empty())
      root = element;
    else
      open.back()->children.push_back(element);
    open.push_back(element.get());
  }
  // Expat may deliver one text in several pieces, so they are appended.
  static void add(void* self, const XML_Char* text, int length) {
    if (auto* element = static_cast<OpenElements*>(self)->open.back()) element->text.append(text, std::size_t(length));
  }
  static void end(void* self, const XML_Char*) { static_cast<OpenElements*>(self)->open.pop_back(); }
};

std::string escaped(std::string_view text) {
  std::string all;
  for (const char c : text) c == '<' ? all += "&lt;" : c == '>' ? all += "&gt;" : c == '&' ? all += "&amp;" : all += c;
  return all;
}

void write(const XmlElement& element, std::string& to, std::size_t depth = 0) {
  to.append(2 * depth, ' ').append("<" + element.name + ">");
  // An element with children is written without its own text, which may be mere indentation from
  // reading. A leaf stays on one line, so no spaces get into its text.
  if (element.children.empty()) {
    to += escaped(element.text);
  } else {
    to += "\n";
    for (auto& child : element.children) write(*child, to, depth + 1);
    to.append(2 * depth, ' ');
  }
  to += "</" + element.name + ">\n";
}

}  // namespace

Shared<XmlElement> XmlElement::read(std::string_view document) {
  const std::unique_ptr<XML_ParserStruct, decltype(&XML_ParserFree)> parser{XML_ParserCreate(nullptr), XML_ParserFree};
  OpenElements elements;
  XML_SetUserData(parser.get(), &elements);
  XML_SetElementHandler(parser.get(), &OpenElements::start, &OpenElements::end);
  XML_SetCharacterDataHandler(parser.get(), &OpenElements::add);
  if (XML_Parse(parser.get(), document.data(), int(document.size()), true) != XML_STATUS_OK)
    throw std::invalid_argument(XML_ErrorString(XML_GetErrorCode(parser.get())) + std::string(", line ") +
                                std::to_string(XML_GetCurrentLineNumber(parser.get())));
  return elements.root;
}

std::string XmlElement::document() const {
  std::string all;
  write(*this, all);
  // The result is read only so that it throws if it isn't well-formed. Names are written as they
  // are, and one with a space in it would break the document.
  read(all);
  return all;
}

const XmlElement* XmlElement::find(std::string_view child) const {
  const auto it = std::find_if(children.begin(), children.end(), [&](auto& each) { return each->name == child; });
  return it == children.end() ? nullptr : it->get();
}

MEMBERS(XmlElement) { return {FIELD(name), FIELD(text), FIELD(children)}; }

}  // namespace dance
