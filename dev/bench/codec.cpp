// Messages between bytes and script tables, and rows of data tables. The references make the same script calls with
// ready values, read the same table into a byte buffer without a schema, and ask a table of 500 rows.
#include <unistd.h>

#include <array>
#include <filesystem>

#include "bench.h"
#include "data/tables/client_data_loader.h"
#include "engine/binding/protect.h"
#include "luahost/lua_host.h"
#include "net/codec/schema.h"
#include "net/codec/thrift_read_write.h"

namespace dance {
namespace {

/// Players with a number, a name, a score and a list of marks: 2,000 values.
constexpr int players = 200, marks = 6;
constexpr int values = players * (marks + 4);

void loadSchema() {
  static const bool once = [] {
    // struct Reply {1: list<Player> Players}   struct Player {1: i32 Id  2: string Name  3: double Score  4: list<i32> Marks}
    using namespace std::string_view_literals;
    constexpr auto content =
        "#$&*\5Reply\1\0\x0F\7Players\1\6Player\1\0\x0C\0\0"
        "\6Player\1\0\x08\2Id\0\0\2\0\x0B\4Name\0\0\3\0\x04\5Score\0\0\4\0\x0F\5Marks\0\1\0\x08\0\0"sv;
    for (const int set : {1, 2}) ThriftCodeSet::load(asBytes(content), set);
    LuaHost::Instance().RunChunk(R"(
      local tables
      function InitThriftTableList() tables = {} end
      function GetThriftTable(id) return tables[id] end
      function ClearThriftTableList() tables = nil end
      function CreateThriftTable(id) tables[id] = {} end
      function CreateThriftDictionary(id) tables[id] = {keys = {}} end
      function CreateThriftList(id) tables[id] = {} end
      function SetThriftTableValue(id, key, value) tables[id][key] = value end
      function SetThriftTableValue_Table(id, key, value) tables[id][key] = tables[value] end
      function AddThriftListValue(id, value) local t = tables[id] t[#t + 1] = value end
      function AddThriftListValue_Table(id, value) local t = tables[id] t[#t + 1] = tables[value] end
      function AddThriftDictionaryValue(id, key, value) local t = tables[id] t.keys[#t.keys + 1] = key t[key] = value end
      function AddThriftDictionaryValue_Table(id, key, value) local t = tables[id] t.keys[#t.keys + 1] = key t[key] = tables[value] end
      reply = {Players = {}}
      for i = 1, 200 do
        reply.Players[i] = {Id = i * 1000, Name = 'player' .. i, Score = i / 3, Marks = {i, 2 * i, 3 * i, 4 * i, 5 * i, 6 * i}}
      end
      -- Every call of a decode, with its arguments ready.
      recorded = {}
      for _, name in ipairs{'InitThriftTableList', 'GetThriftTable', 'ClearThriftTableList', 'CreateThriftTable', 'CreateThriftDictionary',
                            'CreateThriftList', 'SetThriftTableValue', 'SetThriftTableValue_Table', 'AddThriftListValue',
                            'AddThriftListValue_Table', 'AddThriftDictionaryValue', 'AddThriftDictionaryValue_Table'} do
        local f = _G[name]
        recorded[name] = f
        _G[name] = function(...) recorded[#recorded + 1] = {f, ...} return f(...) end
      end
    )");
    ThriftReadWrite::StaticInit();
    return true;
  }();
  (void)once;
}

LuaTableRef global(const char* name) { return LuaHost::Instance().Globals().Get<LuaTableRef>(name); }

const Bytes& message() {
  static const Bytes bytes = [] {
    loadSchema();
    return *ThriftReadWrite::SerializeThrift(global("reply"), "Reply", 2);
  }();
  return bytes;
}

/// The calls of one decode. Functions and texts stand in a script table, numbers here.
struct Recording {
  LuaTableRef texts = LuaTableRef::make();
  std::vector<std::array<std::variant<int, std::int64_t, double>, 4>> calls;  // int: a place among the texts
};

const Recording& recording() {
  static const Recording made = [] {
    const Bytes& bytes = message();
    ThriftReadWrite::DeserializeThrift("Reply", asText(bytes), 2);
    LuaHost::Instance().RunChunk("for name, f in pairs(recorded) do if type(name) == 'string' then _G[name] = f end end");
    ThriftReadWrite::StaticInit();
    Recording r;
    int texts = 0;
    const auto calls = global("recorded");
    for (std::int64_t i = 1, count = calls.Length(); i <= count; ++i) {
      const auto call = calls.Get<LuaTableRef>(i);
      auto& row = r.calls.emplace_back();
      for (std::int64_t k = 1; k <= call.Length(); ++k) {
        const auto argument = call.Get<Any>(k);
        if (auto* whole = argument.exactly<std::int64_t>())
          row[k - 1] = *whole;
        else if (auto* real = argument.exactly<double>())
          row[k - 1] = *real;
        else
          r.texts.Set(std::int64_t(++texts), argument), row[k - 1] = texts;
      }
    }
    return r;
  }();
  return made;
}

const bench::Row decode{"decode-message",
                        [] {
                          recording();
                          bench::keep(ThriftReadWrite::DeserializeThrift("Reply", asText(message()), 2));
                          return values;
                        },
                        [] {
                          vm::protect([](lua_State* L) {
                            recording().texts.push(L);
                            for (auto& call : recording().calls) {
                              for (auto& argument : call) {
                                if (auto* place = std::get_if<int>(&argument); place && *place)
                                  lua_rawgeti(L, 1, *place);
                                else if (auto* whole = std::get_if<std::int64_t>(&argument))
                                  lua_pushinteger(L, *whole);
                                else if (auto* real = std::get_if<double>(&argument))
                                  lua_pushnumber(L, *real);
                              }
                              lua_call(L, lua_gettop(L) - 2, 0);
                            }
                          });
                          return values;
                        }};

/// Every value of the table at the top, as it comes.
void readInto(std::string& out, lua_State* L) {
  luaL_checkstack(L, 4, nullptr);
  for (lua_pushnil(L); lua_next(L, -2); lua_pop(L, 1)) {
    std::size_t size = sizeof(lua_Number);
    if (lua_istable(L, -1)) {
      readInto(out, L);
    } else if (lua_isinteger(L, -1)) {
      const lua_Integer v = lua_tointeger(L, -1);
      out.append(reinterpret_cast<const char*>(&v), size);
    } else if (lua_type(L, -1) == LUA_TNUMBER) {
      const lua_Number v = lua_tonumber(L, -1);
      out.append(reinterpret_cast<const char*>(&v), size);
    } else {
      const char* text = lua_tolstring(L, -1, &size);
      out.append(text, size);
    }
  }
}

const bench::Row encode{"encode-message",
                        [] {
                          static const auto reply = (message(), global("reply"));
                          bench::keep(ThriftReadWrite::SerializeThrift(reply, "Reply", 2, 4));
                          return values;
                        },
                        [] {
                          static const auto reply = (message(), global("reply"));
                          std::string out;
                          vm::protect([&](lua_State* L) {
                            reply.push(L);
                            readInto(out, L);
                          });
                          bench::keep(out);
                          return values;
                        }};

template <int rows>
int loadTable() {
  recording();
  const auto folder = std::filesystem::temp_directory_path() / ("dance-bench-" + std::to_string(::getpid()));
  std::filesystem::create_directories(folder);
  LuaHost::Instance().Globals().Set("folder", folder.string());
  LuaHost::Instance().Globals().Set("rows", rows);
  const auto loaded = LuaHost::Instance().RunChunk(R"(
    Host.replace(Host.AssetPath, 'GetAssetDownloadSaveDirectory', function() return folder end)
    local packed = {}
    for id = 1, rows do packed[id] = ThriftReadWrite.SerializeThrift(reply.Players[id % #reply.Players + 1], 'Player', 1) end
    Host.TxtDataFormatter():Write(folder .. '/pack', packed, '')
    return Host.ClientDataLoader.LoadTxtFormatterData('Player', io.open(folder .. '/pack', 'rb'):read 'a'))");
  std::filesystem::remove_all(folder);  // the table keeps its file open
  return loaded.front().as<int>();
}

/// Asks for rows all over a table.
template <int rows>
long askForRows() {
  static const int table = loadTable<rows>();
  static std::uint32_t random = 1;
  constexpr int asked = 500;
  for (int i = 0; i < asked; ++i) {
    random = random * 1664525 + 1013904223;
    bench::keep(ClientDataLoader::GetFormatTxtLuaData(table, int((random >> 8) % rows) + 1));
  }
  return asked;
}

const bench::Row rowById{"row-by-id", askForRows<50'000>, askForRows<500>};

}  // namespace
}  // namespace dance
