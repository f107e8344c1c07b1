#include "stage/chart/typed_xml.h"

#include <charconv>

#include "stage/chart/chart_record.h"

namespace dance::xml {

namespace {

/// Fills the records while the document is read. Building a tree of elements first would take nearly half as long again.
class Reader final : public XmlVisitor {
 public:
  Reader(std::string_view root, Target record) : root_(root), record_(record) {}

  void start(std::string_view name) override {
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
          inner = row.xml->next ? Open{row.xml->next(*outer.record.record, row.field)} : Open{outer.record, &row};
    open_.push_back(inner);
  }
  void add(std::string_view text) override {
    if (open_.back().value) text_.append(text);
  }
  void end() override {
    const Open done = open_.back();
    open_.pop_back();
    if (done.value) done.value->xml->set(*done.record.record, done.value->field, text_);
  }

 private:
  /// What an open element stands for: a record, a value of one, or neither if no row names it.
  struct Open {
    Target record;
    const ChartRow* value = nullptr;
  };

  const std::string_view root_;
  const Target record_;
  std::vector<Open> open_;
  std::string text_;
};

}  // namespace

void read(std::string_view document, std::string_view root, Target record) {
  Reader reader(root, record);
  readXml(document, reader);
}

void write(std::string_view element, Target record, XmlWriter& to) {
  to.start(element);
  for (auto& row : *record.rows) row.xml->write(row.element, *record.record, row.field, to);
  to.end(element);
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
