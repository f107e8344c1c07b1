/*
 * Passes the events of an XML parse to a visitor, and writes elements as indented text. readXml
 * gives expat an XmlReading as user data, whose static callbacks forward each event through
 * `tell`. A visitor's exception is kept there until XML_Parse has returned, and is thrown again
 * afterwards. XmlWriter only appends to its document, so callers have to pair `start` and `end`
 * themselves.
 */
#include "foundation/text/xml_document.h"

#include <expat.h>

#include <memory>
#include <stdexcept>

namespace dance {

namespace {

struct XmlReading {
  const std::unique_ptr<XML_ParserStruct, decltype(&XML_ParserFree)> parser{XML_ParserCreate(nullptr), XML_ParserFree};
  XmlVisitor& visitor;
  std::exception_ptr failure{};

  std::string where() const { return ", line " + std::to_string(XML_GetCurrentLineNumber(parser.get())); }

  /// The parser is C, and no exception may go through it.
  template <class Step>
  static void tell(void* self, Step step) {
    auto& reading = *static_cast<XmlReading*>(self);
    // Expat can still deliver some events after XML_StopParser; they must neither reach the
    // visitor nor replace the first failure.
    if (reading.failure) return;
    try {
      step(reading.visitor);
    } catch (const std::exception& failure) {
      // The line is added here, while the parser still stands at the event that failed.
      reading.failure = std::make_exception_ptr(std::invalid_argument(failure.what() + reading.where()));
      XML_StopParser(reading.parser.get(), false);
    }
  }
  static void start(void* self, const XML_Char* name, const XML_Char**) { tell(self, [=](auto& to) { to.start(name); }); }
  static void add(void* self, const XML_Char* text, int length) {
    tell(self, [=](auto& to) { to.add({text, std::size_t(length)}); });
  }
  static void end(void* self, const XML_Char*) { tell(self, [](auto& to) { to.end(); }); }
};

}  // namespace

void readXml(std::string_view document, XmlVisitor& visitor) {
  XmlReading reading{.visitor = visitor};
  XML_Parser parser = reading.parser.get();
  XML_SetUserData(parser, &reading);
  XML_SetElementHandler(parser, &XmlReading::start, &XmlReading::end);
  XML_SetCharacterDataHandler(parser, &XmlReading::add);
  // `true` marks the last piece of input, so a document that breaks off is an error too.
  const auto status = XML_Parse(parser, document.data(), int(document.size()), true);
  // This has to come before the status: stopping the parser also makes XML_Parse fail, and its
  // general message would hide the visitor's.
  if (reading.failure) std::rethrow_exception(reading.failure);
  if (status != XML_STATUS_OK) throw std::invalid_argument(XML_ErrorString(XML_GetErrorCode(parser)) + reading.where());
}

std::string& XmlWriter::line() {
  // `value` escapes '>' in texts, so a '>' at the end is that of a tag. An empty document gets no
  // line break in front.
  if (document.ends_with('>')) document += lineBreak;
  return document.append(indent * depth, ' ');
}
void XmlWriter::start(std::string_view name) {
  line().append("<").append(name) += '>';
  ++depth;
}
void XmlWriter::value(std::string_view name, std::string_view text) {
  line().append("<").append(name) += '>';
  for (const char c : text)
    c == '<' ? document += "&lt;" : c == '>' ? document += "&gt;" : c == '&' ? document += "&amp;" : document += c;
  document.append("</").append(name) += '>';
}
void XmlWriter::end(std::string_view name) {
  // Goes first, so that the end tag is indented like its start tag.
  --depth;
  line().append("</").append(name) += '>';
}

}  // namespace dance
