/*
 * Runs the rows of a record in their listed order, each through its own function pointers, to read
 * fields from XML or print them as Lua.
 */
#include "stage/chart/chart_record.h"

#include <cstdio>

namespace dance::chart {

// Every row needs its `read` set; documentRow leaves it null.
void readAll(const ChartRows& rows, Object& record, XMLNode& node) {
  for (auto& row : rows) row.read(row, record, node);
}
void writeAll(const ChartRows& rows, Object& record, TextWriter& to, const std::string& local) {
  for (auto& row : rows) row.write(row, record, to, local);
}
MemberList membersOf(const ChartRows& rows, MemberList more) {
  for (auto& row : rows) more.push_back(row.member);
  return more;
}

// Keeps seven significant digits: 0.1f gives 0.1, and 12345678 gives 1.234568E+07.
std::string numberText(float value) {
  char text[32];
  std::snprintf(text, sizeof text, "%.7G", double(value));
  return text;
}
void writeField(TextWriter& to, const std::string& local, const ChartRow& row, const std::string& value) {
  to.WriteLine(local + "." + row.name + "=" + value);
}

}  // namespace dance::chart
