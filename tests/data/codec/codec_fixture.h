// Schemas and the scripts' side of the codec, for tests.
#pragma once
#include "data/codec/schema.h"
#include "data/codec/thrift_read_write.h"
#include "script.h"

namespace dance {

// One field as definitions() writes it. A list or set puts its element type in `value` and leaves
// `key` at Stop; a map sets both. With `value` at Stop neither is written.
struct SchemaField {
  int id;
  ThriftType type;
  std::string name;
  std::string className = {};
  ThriftType key = ThriftType::Stop, value = ThriftType::Stop;
  bool binary = false;
};
using Schema = std::vector<std::pair<std::string, std::vector<SchemaField>>>;

/// Makes the content of a definition file.
inline Bytes definitions(const Schema& schema) {
  std::string out = "#$&*";
  // A text is one length byte and then its bytes, so a name has to stay under 256 bytes.
  const auto text = [&](const std::string& s) { out += char(s.size()), out += s; };
  for (auto& [name, fields] : schema) {
    text(name);
    for (auto& f : fields) {
      // The id goes low byte first. The type shares its byte with the binary flag in the top bit:
      // a binary list, type 15, gives 8F.
      out += {char(f.id & 0xff), char(f.id >> 8), char(int(f.type) | f.binary << 7)};
      text(f.name);
      out += char(!f.className.empty());
      if (!f.className.empty()) text(f.className);
      const bool contains = f.value != ThriftType::Stop;
      out += char(contains);
      if (contains) out += {char(f.key), char(f.value)};
    }
    // An id of zero ends the class, so a field can't have the id 0.
    out += {'\0', '\0'};
  }
  return {out.begin(), out.end()};
}

inline Bytes fromHex(std::string_view hex) {
  Bytes bytes;
  // Steps by 3 over a space and by 2 without one, so "15 0E" and "150E" give the same bytes. At
  // the last pair hex[i] stands in for the character after it, which keeps the index inside the
  // text.
  for (std::size_t i = 0; i + 1 < hex.size(); i += hex[i + 2 < hex.size() ? i + 2 : i] == ' ' ? 3 : 2)
    bytes.push_back(std::uint8_t(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16)));
  return bytes;
}
inline std::string toHex(std::span<const std::uint8_t> bytes) {
  std::string out;
  for (const std::uint8_t b : bytes) out += (out.empty() ? "" : " ") + std::string{"0123456789ABCDEF"[b >> 4], "0123456789ABCDEF"[b & 15]};
  return out;
}

/// Defines the twelve script functions that the codec calls, and show(t), which returns a table as text. The twelve note their
/// calls in `calls`, if that list exists.
class CodecTest : public testing::Test {
 protected:
  // The script functions share `tables`, which maps ids to tables between Init and Clear. `both`
  // makes two functions per action: the one for tables takes a table's id as its last argument and
  // stores that table, but notes the id. show leaves out `keys` and sorts by the text of a key, so
  // entry 10 of a list comes before entry 2.
  void SetUp() override {
    vm::close();
    ThriftCodeSet::clear();
    ASSERT_EQ(lua(R"(
      calls = {}
      local tables
      local function note(name, ...)
        if not calls then return end
        local all = {name}
        for i = 1, select('#', ...) do all[i + 1] = tostring((select(i, ...))) end
        calls[#calls + 1] = table.concat(all, ' ')
      end
      function InitThriftTableList(message) note('Init', message) tables = {} end
      function GetThriftTable(id) note('Get', id) return tables[id] end
      function ClearThriftTableList() note('Clear') tables = nil end
      function CreateThriftTable(id, class, set) note('Struct', id, class, set) tables[id] = {} end
      function CreateThriftDictionary(id) note('Map', id) tables[id] = {keys = {}} end
      function CreateThriftList(id) note('List', id) tables[id] = {} end
      local function set(id, key, value) tables[id][key] = value end
      local function append(id, value) table.insert(tables[id], value) end
      local function enter(id, key, value) table.insert(tables[id].keys, key) tables[id][key] = value end
      local function both(name, store)
        return function(id, ...) note(name, id, ...) store(id, ...) end,
               function(id, ...)
                 note(name .. 'Table', id, ...)
                 local all = {...}
                 all[#all] = tables[all[#all]]
                 store(id, table.unpack(all))
               end
      end
      SetThriftTableValue, SetThriftTableValue_Table = both('Set', set)
      AddThriftListValue, AddThriftListValue_Table = both('Add', append)
      AddThriftDictionaryValue, AddThriftDictionaryValue_Table = both('Enter', enter)

      function show(t)
        if type(t) == 'string' then return ('%q'):format(t) end
        if type(t) ~= 'table' then return tostring(t) end
        local keys, out = {}, {}
        for k in pairs(t) do if k ~= 'keys' then keys[#keys + 1] = k end end
        table.sort(keys, function(a, b) return tostring(a) < tostring(b) end)
        for i, k in ipairs(keys) do out[i] = (#t > 0 and '' or k .. '=') .. show(t[k]) end
        return '{' .. table.concat(out, ' ') .. '}'
      end
      function taken() local all = table.concat(calls, '; ') calls = {} return all end
      ThriftReadWrite.StaticInit())"), "");
  }
  // Loaded schemas are static and outlive the fixture, so they are dropped along with the VM, or
  // the next test would see them.
  void TearDown() override {
    vm::close();
    ThriftCodeSet::clear();
  }
  static std::string show(const LuaTableRef& table) {
    setGlobal("shown", table);
    return lua("return show(shown)");
  }
};

}  // namespace dance
