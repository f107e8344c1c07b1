/*
 * Reads a chart with expat and checks the text before each end tag. Expat's callbacks gather that
 * text in a ChartParser, which stops the parser at the first bad value. Mistakes in the XML itself
 * end in the same exception, with the line that the parser had reached.
 */
#include "chart.h"

#include <expat.h>
#include <strings.h>

#include <cstdlib>
#include <memory>
#include <stdexcept>

namespace pack {

namespace {

/// Whether the client can read this text: blanks between elements, a number, a truth value, or a kind such as EAIT_Click.
bool isChartValue(const std::string& text) {
  constexpr const char* blanks = " \t\r\n";
  const auto first = text.find_first_not_of(blanks);
  if (first == text.npos) return true;
  const std::string value = text.substr(first, text.find_last_not_of(blanks) - first + 1);
  char* end;
  std::strtod(value.c_str(), &end);
  // `end` is where the number stopped: at the terminator for "12.5", but at the "a" of "12a",
  // which is refused.
  return !*end || value[0] == 'E' || !strcasecmp(value.c_str(), "true") || !strcasecmp(value.c_str(), "false");
}

struct ChartParser {
  const std::unique_ptr<XML_ParserStruct, decltype(&XML_ParserFree)> parser{XML_ParserCreate("UTF-8"), XML_ParserFree};
  std::string value, problem;

  void end(const char* name) {
    if (!isChartValue(value)) {
      problem = '"' + value + "\" is not a valid value for " + name;
      // Makes XML_Parse fail for good. As `problem` is set by then, it is reported instead of
      // expat's own message.
      XML_StopParser(parser.get(), false);
    }
    value.clear();
  }
};

}  // namespace

void checkChart(const Bytes& text) {
  ChartParser chart;
  const XML_Parser parser = chart.parser.get();
  XML_SetUserData(parser, &chart);
  XML_SetElementHandler(
      parser, [](void* self, const char*, const char**) { static_cast<ChartParser*>(self)->value.clear(); },
      [](void* self, const char* name) { static_cast<ChartParser*>(self)->end(name); });
  XML_SetCharacterDataHandler(parser, [](void* self, const char* part, int size) {
    // Appends, because expat may deliver one text in several parts.
    static_cast<ChartParser*>(self)->value.append(part, std::size_t(size));
  });
  if (XML_Parse(parser, text.data(), int(text.size()), true) == XML_STATUS_OK) return;
  if (chart.problem.empty()) chart.problem = XML_ErrorString(XML_GetErrorCode(parser));
  throw std::runtime_error("line " + std::to_string(XML_GetCurrentLineNumber(parser)) + ": " + chart.problem);
}

}  // namespace pack
