// What the records of a song's chart have in common. A record lists its fields once, together with their XML elements:
//
//   class CameraData : public ChartRecord<CameraData> {
//     CLASS(CameraData, ChartRecord)
//    public:
//     CameraData() { HOTFIX_NEW(); }
//     int nOffset = 0;
//     Shared<CuePath> path;
//     static ChartRows rows() { return {ROW("O", nOffset), ROW("P", path, 19)}; }
//   };
//   CHART_RECORD(CameraData);
//
// The list is used to show the fields to scripts, to read them from XML and to write them as Lua. Rows of lists and records
// also have the number of a Lua local, see ChartRow. Lists and records that a chart doesn't mention are null, which is not the
// same as empty.
#pragma once
#include "foundation/text/text_writer.h"
#include "foundation/text/xml_parser.h"
#include "stage/chart/typed_xml.h"

namespace dance {

struct ChartRow {
  const char* element;
  const char* name;
  Member member;
  FieldPlace field;
  const xml::Form* xml;
  /// Reads the value. `node` is the record's own node, which contains the element.
  void (*read)(const ChartRow&, Object& record, XMLNode& node) = nullptr;
  /// Writes the Lua lines that set the value in the record that `local` holds. Writes nothing for 0, false and a missing list.
  void (*write)(const ChartRow&, Object& record, TextWriter& to, const std::string& local) = nullptr;
  int local = 0;  // the number of the Lua local that holds a list or record; the next one holds a list's entries
};

namespace chart {

void readAll(const ChartRows& rows, Object& record, XMLNode& node);
void writeAll(const ChartRows& rows, Object& record, TextWriter& to, const std::string& local);
MemberList membersOf(const ChartRows& rows, MemberList more);
inline std::string local(int number) { return "v" + std::to_string(number); }
std::string numberText(float value);
void writeField(TextWriter& to, const std::string& local, const ChartRow& row, const std::string& value);

template <class T>
struct Field {  // for numbers, booleans and enumerations
  static void read(const ChartRow& row, Object& record, XMLNode& node) {
    auto& value = row.field.in<T>(record);
    const std::string path = row.element + std::string(">0>_text");
    if constexpr (std::is_enum_v<T>)
      value = node.GetEnumValue<T>(path);
    else if constexpr (std::is_same_v<T, bool>)
      value = node.GetBoolValue(path);
    else if constexpr (std::is_same_v<T, float>)
      value = node.GetFloatValue(path);
    else
      value = node.GetIntValue(path);
  }
  static void write(const ChartRow& row, Object& record, TextWriter& to, const std::string& local) {
    const auto& value = row.field.in<T>(record);
    if (value == T{}) return;
    if constexpr (std::is_same_v<T, bool>)
      writeField(to, local, row, "true");
    else if constexpr (std::is_same_v<T, float>)
      writeField(to, local, row, numberText(value));
    else
      writeField(to, local, row, std::to_string(int(value)));
  }
};
template <class R>
struct Field<Shared<R>> {  // for records
  static void read(const ChartRow& row, Object& record, XMLNode& node) {
    row.field.in<Shared<R>>(record) = node.GetClassValue<Shared<R>>(row.element + std::string(">0"), &R::ParseXMLCallback);
  }
  static void write(const ChartRow& row, Object& record, TextWriter& to, const std::string& local) {
    present(row.field.in<Shared<R>>(record).get()).WriteToLua(&to, chart::local(row.local));
    to.WriteLine(local + "." + row.name + "=" + chart::local(row.local));
  }
};
template <class R>
struct Field<Shared<List<Shared<R>>>> {
  static void read(const ChartRow& row, Object& record, XMLNode& node) {
    row.field.in<Shared<List<Shared<R>>>>(record) = listOf(node.GetValueList<Shared<R>>(row.element, &R::ParseXMLCallback));
  }
  static void write(const ChartRow& row, Object& record, TextWriter& to, const std::string& local) {
    const auto& value = row.field.in<Shared<List<Shared<R>>>>(record);
    if (!value) return;
    const std::string list = chart::local(row.local), entry = chart::local(row.local + 1);
    to.WriteLine(local + "." + row.name + "=System.Array(" + std::string(classOf<R>().name) + ")");
    to.WriteLine(list + "=" + local + "." + row.name);
    for (const auto& each : std::vector(value->items)) present(each.get()).WriteToLua(&to, entry, list);
  }
};

template <class C, class T>
ChartRow row(const char* element, T C::*field, const Member& member, int local) {
  return {element, member.name, member, FieldPlace(field), &xml::FormOf<T>::form, &Field<T>::read, &Field<T>::write, local};
}

}  // namespace chart

template <class T>
class ChartRecord : public Object {
  PLAIN_CLASS(ChartRecord, Object)
 public:
  /// Returns null if `objNode` is not an element.
  static Shared<T> ParseXMLCallback(Any objNode) {
    REPLACED_((slot<T, "ParseXMLCallback">), Shared<T>, nullptr, objNode);
    auto* node = objNode.object<XMLNode>();
    if (!node) return nullptr;
    const auto record = make<T>();
    chart::readAll(xml::rowsOf<T>(), *record, *node);
    return record;
  }
  /// Writes lines that make the record in the local `szLocalVar`, and add it to the list in `szAddVar`.
  void WriteToLua(TextWriter* sw, std::string szLocalVar, std::string szAddVar) {
    REPLACED_((slot<T, "WriteToLua">), void, static_cast<T*>(this), sw, szLocalVar, szAddVar);
    auto& to = present(sw);
    to.WriteLine(szLocalVar + "=" + std::string(classOf<T>().name) + "()");
    if (T::holdsOthers) to.WriteLine("");
    chart::writeAll(xml::rowsOf<T>(), *this, to, szLocalVar);
    to.WriteLine(szAddVar + ":add(" + szLocalVar + ")");
    if (!T::holdsOthers) to.WriteLine("");
  }
  static constexpr bool holdsOthers = false;
};
template <class T>
MemberList ChartRecord<T>::members() {
  return {};
}

/// A record that is a field of another one, and not in a list.
template <class T>
class ChartPart : public ChartRecord<T> {
  PLAIN_CLASS(ChartPart, ChartRecord<T>)
 public:
  void WriteToLua(TextWriter* sw, std::string szLocalVar) {
    REPLACED_((slot<T, "WriteToLua">), void, static_cast<T*>(this), sw, szLocalVar);
    auto& to = present(sw);
    to.WriteLine(szLocalVar + "=" + std::string(classOf<T>().name) + "()");
    chart::writeAll(xml::rowsOf<T>(), *this, to, szLocalVar);
    to.WriteLine("");
  }
};
template <class T>
MemberList ChartPart<T>::members() {
  return {};
}

#define ROW(element, field, ...) ::dance::chart::row(element, &Self::field, FIELD(field), 0 __VA_OPT__(+) __VA_ARGS__)
/// Makes the member list of record `c`: its rows, and the members that are given after it.
#define CHART_RECORD(c, ...)                                                                                                   \
  MEMBERS(c) {                                                                                                                 \
    return chart::membersOf(rows(), {METHOD(ParseXMLCallback), METHOD(WriteToLua), CONSTRUCTOR() __VA_OPT__(, ) __VA_ARGS__}); \
  }

}  // namespace dance
