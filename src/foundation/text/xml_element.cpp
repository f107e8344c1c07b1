/*
 * Builds a tree of elements from an XML document and writes such a tree back. `read` lets readXml
 * drive a TreeOfElements, whose stack of open elements mirrors the nesting, so that its last entry
 * receives the next text or child. `document` walks the tree recursively with an XmlWriter.
 */
#include "foundation/text/xml_element.h"

#include "foundation/text/xml_document.h"

namespace dance {

namespace {

constexpr std::size_t deepest = 16;  // destroying a very deep tree would exhaust the stack

struct TreeOfElements final : XmlVisitor {
  Shared<XmlElement> root;
  std::vector<XmlElement*> open;  // from the root inwards; null for those that are too deep

  void start(std::string_view name) override {
    // The null keeps the stack in step with the end events. Everything inside such an element is
    // at least as deep and gets a null too, so `open.back()` is an element wherever a child is
    // added below.
    if (open.size() >= deepest) return open.push_back(nullptr);
    const auto element = make<XmlElement>(std::string(name));
    if (open.empty())
      root = element;
    else
      open.back()->children.push_back(element);
    open.push_back(element.get());
  }
  void add(std::string_view text) override {
    // Expat reports text only inside the root element, so `open` isn't empty here.
    if (auto* element = open.back()) element->text.append(text);
  }
  void end() override { open.pop_back(); }
};

void write(const XmlElement& element, XmlWriter& to) {
  // Only elements without children write their text; beside children it is left out.
  if (element.children.empty()) return to.value(element.name, element.text);
  to.start(element.name);
  for (auto& child : element.children) write(*child, to);
  to.end(element.name);
}

}  // namespace

Shared<XmlElement> XmlElement::read(std::string_view document) {
  TreeOfElements tree;
  readXml(document, tree);
  return tree.root;
}

std::string XmlElement::document() const {
  XmlWriter writer;
  write(*this, writer);
  // Parsed only for its exceptions: the writer doesn't check names or characters, so an invalid
  // one is found here.
  read(writer.document);
  return writer.document + "\n";
}

const XmlElement* XmlElement::find(std::string_view child) const {
  const auto it = std::find_if(children.begin(), children.end(), [&](auto& each) { return each->name == child; });
  return it == children.end() ? nullptr : it->get();
}

MEMBERS(XmlElement) { return {FIELD(name), FIELD(text), FIELD(children)}; }

}  // namespace dance
