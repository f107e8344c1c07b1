// Ordinary XML documents, element by element. The client's own small documents are simpler, see xml_parser.h.
#pragma once
#include <string>
#include <string_view>

namespace dance {

/// Receives the contents of a document from readXml, in order.
class XmlVisitor {
 public:
  virtual void start(std::string_view name) = 0;
  virtual void add(std::string_view text) = 0;  // a text of the innermost element, which may come in pieces
  virtual void end() = 0;

 protected:
  ~XmlVisitor() = default;
};

/// Throws when the document isn't XML or the visitor fails, and names the line.
void readXml(std::string_view document, XmlVisitor& visitor);

/// Writes each element on a line of its own, indented below the one around it.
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
