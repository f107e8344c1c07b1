// Records as ordinary XML documents: an element for each row of a record's list, in the list's order.
//
// Elements may come in any order, and those that no row names are passed over. What is missing stays as a new record has it,
// but a value that can not be read is a failure.
#pragma once
#include "engine/binding/class_table.h"
#include "foundation/text/parse.h"
#include "foundation/text/xml_document.h"

namespace dance {

struct ChartRow;
using ChartRows = std::vector<ChartRow>;

namespace xml {

struct Target {
  Object* record = nullptr;
  const ChartRows* rows = nullptr;
};

/// What a row does with its elements.
struct Form {
  void (*set)(Object& record, std::string_view text) = nullptr;  // of a value
  Target (*next)(Object& record) = nullptr;                      // of records: makes one of the element that comes
  void (*write)(const char* element, const Object& record, XmlWriter& to) = nullptr;
};

/// The root element has this name.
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
    const auto number = parseInteger<int>(text);  // XML writes flags as 1 and 0, too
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

template <auto F, class Class, class T>
struct FormOf {  // a value
  static constexpr Form form{
      .set =
          [](Object& record, std::string_view text) {
            const auto value = parsed<T>(text);
            if (!value) throw std::invalid_argument("\"" + std::string(text) + "\" is no " + std::string(Type<T>::name));
            static_cast<Class&>(record).*F = *value;
          },
      .write = [](const char* element, const Object& record,
                  XmlWriter& to) { to.value(element, textOf(static_cast<const Class&>(record).*F)); }};
};
template <auto F, class Class, class R>
struct FormOf<F, Class, Shared<R>> {
  static constexpr Form form{
      .next = [](Object& record) -> Target { return {(static_cast<Class&>(record).*F = make<R>()).get(), &rowsOf<R>()}; },
      .write =
          [](const char* element, const Object& record, XmlWriter& to) {
            if (auto& part = static_cast<const Class&>(record).*F) xml::write(element, {part.get(), &rowsOf<R>()}, to);
          }};
};
template <auto F, class Class, class R>
struct FormOf<F, Class, Shared<List<Shared<R>>>> {
  static constexpr Form form{
      .next = [](Object& record) -> Target {
        auto& list = static_cast<Class&>(record).*F;
        if (!list) list = make<List<Shared<R>>>();
        return {list->items.emplace_back(make<R>()).get(), &rowsOf<R>()};
      },
      .write =
          [](const char* element, const Object& record, XmlWriter& to) {
            const auto& list = static_cast<const Class&>(record).*F;
            if (!list) return;
            for (const auto& each : list->items)
              if (each) xml::write(element, {each.get(), &rowsOf<R>()}, to);
          }};
};

}  // namespace xml
}  // namespace dance
