/*
 * Turns text tables into packs that can be searched by row number. Each row passes through
 * valuesOf and structureOf, which encodes it with Thrift's compact protocol, and is kept under its
 * number. Then compileTable lays out the header, the rows, the groups of entries that point to the
 * rows, and the index that points to the groups. Conversions report bad values as logic errors,
 * which read() turns into messages that name the field.
 */
#include "table.h"

#include <thrift/protocol/TCompactProtocol.h>
#include <thrift/transport/TBufferTransports.h>

#include <charconv>
#include <sstream>
#include <stdexcept>

#include "files.h"

namespace pack {

namespace {

using namespace apache::thrift::protocol;

std::vector<std::string> valuesOf(const std::string& line) {
  std::vector<std::string> values;
  std::stringstream in(line);
  // std::getline gives no empty piece after a final "|": "7|Song|" has two values here, and an
  // empty line has none.
  for (std::string value; std::getline(in, value, '|');) {
    const auto begin = value.find_first_not_of(" \t\r"), end = value.find_last_not_of(" \t\r");
    values.push_back(begin == value.npos ? "" : value.substr(begin, end - begin + 1));
  }
  return values;
}

/// Throws unless the whole text is a number.
template <class T>
T number(const std::string& text) {
  T value{};
  const char* const last = text.data() + text.size();
  const auto [end, problem] = std::from_chars(text.data(), last, value);
  // Catches leftovers such as "12x" as well as numbers out of range, such as 300 for a byte.
  if (problem != std::errc() || end != last) throw std::invalid_argument(text);
  return value;
}
double decimal(const std::string& text) {
  std::size_t end = 0;
  const double value = std::stod(text, &end);
  const bool isHexadecimal = text.find_first_of("xX") != text.npos;  // std::stod reads such numbers, too
  if (end != text.size() || isHexadecimal) throw std::invalid_argument(text);
  return value;
}
bool truth(const std::string& text) {
  if (text != "true" && text != "false") throw std::invalid_argument(text);
  return text == "true";
}

/// Returns what `how` makes of a value, and names the field when the value is no number or doesn't fit the type.
auto read(const std::string& name, const std::string& value, const auto& how) {
  // std::stod's own exceptions are logic errors, too. The runtime error for a type that tables
  // can't hold passes through unchanged.
  try {
    return how();
  } catch (const std::logic_error&) {
    throw std::runtime_error('"' + value + "\" is not a valid value for " + name);
  }
}

void writeField(TProtocol& out, const Field& field, const std::string& value) {
  // Has to come before the value: for a bool, the compact protocol holds the field's header back
  // and writes it together with the value.
  const auto begin = [&](TType type) { out.writeFieldBegin("", type, std::int16_t(field.id)); };
  if (field.type == "string") begin(T_STRING), out.writeString(value);
  else if (field.type == "double") begin(T_DOUBLE), out.writeDouble(decimal(value));
  else if (field.type == "bool") begin(T_BOOL), out.writeBool(truth(value));
  else if (field.type == "byte") begin(T_BYTE), out.writeByte(number<std::int8_t>(value));
  else if (field.type == "i16") begin(T_I16), out.writeI16(number<std::int16_t>(value));
  else if (field.type == "i32") begin(T_I32), out.writeI32(number<std::int32_t>(value));
  else if (field.type == "i64") begin(T_I64), out.writeI64(number<std::int64_t>(value));
  else throw std::runtime_error("tables can't hold values of type " + field.type);
  out.writeFieldEnd();
}

struct Group {
  Bytes entries;
  int count = 0;
};

}  // namespace

// Needs a value for each name, at the same position. Fields are written in the order of the names,
// and those without a name here are left out.
Bytes structureOf(const Fields& fields, const std::vector<std::string>& names, const std::vector<std::string>& values) {
  const auto buffer = std::make_shared<apache::thrift::transport::TMemoryBuffer>();
  TCompactProtocol out(buffer);
  out.writeStructBegin("");
  for (std::size_t i = 0; i < names.size(); ++i) {
    const auto field = fields.find(names[i]);
    if (field == fields.end()) throw std::runtime_error("the schema has no field " + names[i]);
    read(names[i], values[i], [&] { writeField(out, field->second, values[i]); });
  }
  out.writeFieldStop();
  out.writeStructEnd();
  return buffer->getBufferAsString();
}

Bytes compileTable(const std::string& name, const Bytes& rows, const Schema& schema) {
  const Fields& fields = schema.fieldsOf(name);
  std::stringstream in(rows);
  std::string line;
  std::getline(in, line);
  const auto columns = valuesOf(line);
  std::map<std::uint32_t, Bytes> packed;
  while (std::getline(in, line)) {
    auto values = valuesOf(line);
    if (values.empty() || (values.size() == 1 && values[0].empty())) continue;
    if (values.size() < columns.size() && line.ends_with('|')) values.emplace_back();  // the last value is empty
    if (values.size() != columns.size()) throw std::runtime_error("a row has the wrong number of columns: " + line);
    within("row " + values[0] + ": ", [&] {
      const Bytes content = structureOf(fields, columns, values);
      // The number is cut to 32 bits without a sign, so -1 is stored as 4294967295. Duplicates are
      // found after that step.
      const auto id = read(columns[0], values[0], [&] { return number<std::int64_t>(values[0]); });
      if (!packed.emplace(std::uint32_t(id), content).second) throw std::runtime_error("another row already has this number");
    });
  }

  constexpr std::size_t headerSize = 16, rowsPerGroup = 10;
  // Never 0, so the remainder below is always defined. With 25 rows there are 25 / 10 + 1 = 3
  // buckets, and row 7 goes to bucket 1.
  const auto buckets = std::uint32_t(packed.size() / rowsPerGroup + 1);
  Bytes content;
  std::map<std::uint32_t, Group> groups;
  for (auto& [id, row] : packed) {
    Group& group = groups[id % buckets];
    // The index has a single byte for this count.
    if (++group.count > 255) throw std::runtime_error("too many row numbers have the same remainder");
    // The position is taken before the row is appended. If the first two rows have 30 and 20
    // bytes, they start at 16 and 46.
    for (const std::size_t number : {std::size_t(id), headerSize + content.size(), row.size()})
      appendNumber(group.entries, std::int64_t(number), 4);
    content += row;
  }
  Bytes index;
  for (auto& [bucket, group] : groups) {
    appendNumber(index, bucket, 4);
    appendNumber(index, group.count, 1);
    // Counted from the start of the pack, so all rows must be in the content already. Buckets
    // without rows get no entry in the index.
    appendNumber(index, std::int64_t(headerSize + content.size()), 4);
    content += group.entries;
  }
  Bytes pack;
  // Four numbers of 4 bytes make up headerSize. The last one is the position of the index, which
  // follows the rows and groups.
  for (const std::size_t number : {groups.size(), std::size_t(buckets), std::size_t(0), headerSize + content.size()})
    appendNumber(pack, std::int64_t(number), 4);
  return pack + content + index;
}

}  // namespace pack
