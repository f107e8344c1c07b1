// Ordinary XML documents, element by element. The client's own small documents keep to another form, see xml_parser.h.
#pragma once
#include <string>
#include <string_view>

namespace dance {

/// Hears what a document has, in its order.
class XmlVisitor {
 public:
  virtual void start(std::string_view name) = 0;
  virtual void add(std::string_view text) = 0;  // in the innermost element; it comes in pieces
  virtual void end() = 0;

 protected:
  ~XmlVisitor() = default;
};

/// What is no XML is a failure that names the line, and so is what the visitor throws.
void readXml(std::string_view document, XmlVisitor& visitor);

/// Each element stands on a line of its own, further in than the one around it.
struct XmlWriter {
  std::string document;
  std::string_view lineBreak = "\n";
  std::size_t indent = 2, depth = 0;

  void start(std::string_view name);
  void value(std::string_view name, std::string_view text);
  void end(std::string_view name);

 private:
  std::string& line();
};

}  // namespace dance
