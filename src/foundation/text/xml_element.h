// An XML document as a tree of elements. Elements can have any names, and keep the document's order.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class XmlElement : public Object {
  PLAIN_CLASS(XmlElement, Object)
 public:
  /// The root of the document. Elements that are nested deeper than in any of our files are left out.
  static Shared<XmlElement> read(std::string_view document);
  /// The document with this element as its root. A name or a text that isn't valid in XML is a failure.
  std::string document() const;

  XmlElement() = default;
  explicit XmlElement(std::string name, std::string text = {}) : name(std::move(name)), text(std::move(text)) {}
  std::string name, text;
  std::vector<Shared<XmlElement>> children;
  /// The first child of that name, or null.
  const XmlElement* find(std::string_view child) const;
};

}  // namespace dance
