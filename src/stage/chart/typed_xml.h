// Reads and writes records as ordinary XML documents. A record's rows() name the elements, and are written in that order.
//
// When read, elements may come in any order, and those that no row names are skipped. A field without an element keeps its
// default, but a value that can't be read is an error.
#pragma once
#include "engine/binding/class_table.h"
#include "foundation/text/parse.h"
#include "foundation/text/xml_document.h"

namespace dance {

struct ChartRow;
using ChartRows = std::vector<ChartRow>;

/// Points to a field of a record, whatever its type. So the code for a type is compiled once, not for each field of that type.
class FieldPlace {
 public:
  template <class C, class T>
  explicit FieldPlace(T C::*field) : field_(reinterpret_cast<char Object::*>(static_cast<T Object::*>(field))) {}
  template <class T>
  T& in(Object& record) const { return record.*reinterpret_cast<T Object::*>(field_); }

 private:
  char Object::*field_;
};

namespace xml {

struct Target {
  Object* record = nullptr;
  const ChartRows* rows = nullptr;
};

/// How a row's elements are read and written.
struct Form {
  void (*set)(Object& record, FieldPlace, std::string_view text) = nullptr;  // for values
  Target (*next)(Object& record, FieldPlace) = nullptr;  // for records: makes the record for a new element
  void (*write)(const char* element, Object& record, FieldPlace, XmlWriter& to) = nullptr;
};

/// `root` is the name of the root element.
void read(std::string_view document, std::string_view root, Target record);
void write(std::string_view root, Target record, XmlWriter& to);

std::string textOf(float value);
inline std::string textOf(int value) { return std::to_string(value); }
inline std::string textOf(bool value) { return value ? "true" : "false"; }
template <NamedEnum T>
std::string textOf(T value) { return nameOf(value); }

template <class T>
std::optional<T> parsed(std::string_view text) {
  if constexpr (std::is_enum_v<T>) {
    const auto value = parseEnum(enumInfo(T{}), text);
    return value ? std::optional(T(*value)) : std::nullopt;
  } else if constexpr (std::is_same_v<T, bool>) {
    const auto number = parseInteger<int>(text);  // XML also allows 1 and 0 for booleans
    return number == 0 || number == 1 ? std::optional(*number == 1) : parseBool(text);
  } else if constexpr (std::is_integral_v<T>) {
    return parseInteger<T>(text);
  } else {
    return parseNumber<T>(text);
  }
}

template <class T>
const ChartRows& rowsOf() {
  static const auto all = T::rows();
  return all;
}

template <class T>
struct FormOf {  // for values
  static constexpr Form form{
      .set =
          [](Object& record, FieldPlace field, std::string_view text) {
            const auto value = parsed<T>(text);
            if (!value) throw std::invalid_argument("\"" + std::string(text) + "\" is no " + std::string(Type<T>::name));
            field.in<T>(record) = *value;
          },
      .write = [](const char* element, Object& record, FieldPlace field,
                  XmlWriter& to) { to.value(element, textOf(field.in<T>(record))); }};
};
template <class R>
struct FormOf<Shared<R>> {
  static constexpr Form form{
      .next = [](Object& record, FieldPlace field) -> Target {
        return {(field.in<Shared<R>>(record) = make<R>()).get(), &rowsOf<R>()};
      },
      .write =
          [](const char* element, Object& record, FieldPlace field, XmlWriter& to) {
            if (auto& part = field.in<Shared<R>>(record)) xml::write(element, {part.get(), &rowsOf<R>()}, to);
          }};
};
template <class R>
struct FormOf<Shared<List<Shared<R>>>> {
  static constexpr Form form{
      .next = [](Object& record, FieldPlace field) -> Target {
        auto& list = field.in<Shared<List<Shared<R>>>>(record);
        if (!list) list = make<List<Shared<R>>>();
        return {list->items.emplace_back(make<R>()).get(), &rowsOf<R>()};
      },
      .write =
          [](const char* element, Object& record, FieldPlace field, XmlWriter& to) {
            const auto& list = field.in<Shared<List<Shared<R>>>>(record);
            if (!list) return;
            for (const auto& each : list->items)
              if (each) xml::write(element, {each.get(), &rowsOf<R>()}, to);
          }};
};

}  // namespace xml
}  // namespace dance
