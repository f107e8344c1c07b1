#include "stage/chart/typed_xml.h"

#include <expat.h>

#include <charconv>

#include "stage/chart/chart_record.h"

namespace dance::xml {

namespace {

/// Fills the records while the parser goes through the document.
class Reader {
 public:
  Reader(std::string_view root, Target record) : root_(root), record_(record) {
    XML_SetUserData(parser_.get(), this);
    XML_SetElementHandler(parser_.get(), &call<&Reader::start>, &call<&Reader::end>);
    XML_SetCharacterDataHandler(parser_.get(), &call<&Reader::add>);
  }
  void read(std::string_view document) {
    const auto status = XML_Parse(parser_.get(), document.data(), int(document.size()), true);
    if (failure_) std::rethrow_exception(failure_);
    if (status != XML_STATUS_OK) throw std::invalid_argument(XML_ErrorString(XML_GetErrorCode(parser_.get())) + where());
  }

 private:
  /// What an open element is: a record, a value of one, or nothing that is known.
  struct Open {
    Target record;
    const ChartRow* value = nullptr;
  };

  void start(const XML_Char* name, const XML_Char**) {
    text_.clear();
    if (open_.empty()) {
      if (name != root_) throw std::invalid_argument(std::string(name) + " stands in place of " + std::string(root_));
      return open_.push_back({record_});
    }
    const Open outer = open_.back();
    Open inner;
    if (outer.record.rows && !outer.value)
      for (auto& row : *outer.record.rows)
        if (std::string_view(row.element) == name)
          inner = row.xml.next ? Open{row.xml.next(*outer.record.record)} : Open{outer.record, &row};
    open_.push_back(inner);
  }
  void add(const XML_Char* text, int length) {
    if (open_.back().value) text_.append(text, std::size_t(length));
  }
  void end(const XML_Char*) {
    const Open done = open_.back();
    open_.pop_back();
    if (done.value) done.value->xml.set(*done.record.record, text_);
  }

  /// The parser is C, and no exception may go through it.
  template <auto Step, class... A>
  static void call(void* self, A... what) {
    auto& reader = *static_cast<Reader*>(self);
    if (reader.failure_) return;
    try {
      (reader.*Step)(what...);
    } catch (const std::exception& failure) {
      reader.failure_ = std::make_exception_ptr(std::invalid_argument(failure.what() + reader.where()));
      XML_StopParser(reader.parser_.get(), false);
    }
  }
  std::string where() const { return ", line " + std::to_string(XML_GetCurrentLineNumber(parser_.get())); }

  const std::unique_ptr<XML_ParserStruct, decltype(&XML_ParserFree)> parser_{XML_ParserCreate(nullptr), XML_ParserFree};
  const std::string_view root_;
  const Target record_;
  std::vector<Open> open_;
  std::string text_;
  std::exception_ptr failure_;
};

}  // namespace

void read(std::string_view document, std::string_view root, Target record) { Reader(root, record).read(document); }

void Writer::line(const std::string& content) {
  if (document.ends_with('>')) document += "\r\n";
  document.append(4 * depth_, ' ').append(content);
}
void Writer::record(const std::string& element, Target record) {
  line("<" + element + ">");
  ++depth_;
  for (auto& row : *record.rows) row.xml.write(row.element, *record.record, *this);
  --depth_;
  line("</" + element + ">");
}

std::string textOf(float value) {
  if (!std::isfinite(value)) throw std::invalid_argument("a document can't hold the number " + std::to_string(value));
  const float size = std::abs(value);
  const bool ordinary = size == 0 || (size >= 1e-5f && size < 1e7f);
  char text[64];
  const auto [end, error] =
      std::to_chars(text, std::end(text), value, ordinary ? std::chars_format::fixed : std::chars_format::scientific);
  return {text, end};
}

}  // namespace dance::xml
