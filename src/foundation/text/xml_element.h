// XML documents whose elements have names of their own: a tree in the document's order.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class XmlElement : public Object {
  PLAIN_CLASS(XmlElement, Object)
 public:
  /// The root of the document. What lies deeper than any file of ours goes is passed over.
  static Shared<XmlElement> read(std::string_view document);
  /// The document that has it as its root. A name or a text that no document can hold is a failure.
  std::string document() const;

  XmlElement() = default;
  explicit XmlElement(std::string name, std::string text = {}) : name(std::move(name)), text(std::move(text)) {}
  std::string name, text;
  std::vector<Shared<XmlElement>> children;
  /// The first child of this name, or none.
  const XmlElement* find(std::string_view child) const;
};

}  // namespace dance
