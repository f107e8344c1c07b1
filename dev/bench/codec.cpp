// Messages are turned into script tables and back, and rows are read from a data table. The references make the same script
// calls with ready values, copy the same table into a byte buffer without a schema, and read from a table of 500 rows.
#include <unistd.h>

#include <filesystem>

#include "bench.h"
#include "data/codec/schema.h"
#include "data/codec/thrift_read_write.h"
#include "data/tables/client_data_loader.h"
#include "engine/binding/lua_host.h"
#include "engine/binding/protect.h"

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
      -- Every call of a decode, with its arguments.
      names = {'InitThriftTableList', 'GetThriftTable', 'ClearThriftTableList', 'CreateThriftTable', 'CreateThriftDictionary',
               'CreateThriftList', 'SetThriftTableValue', 'SetThriftTableValue_Table', 'AddThriftListValue',
               'AddThriftListValue_Table', 'AddThriftDictionaryValue', 'AddThriftDictionaryValue_Table'}
      functions, recorded = {}, {}
      for i, name in ipairs(names) do
        local f = _G[name]
        functions[i] = f
        _G[name] = function(...) recorded[#recorded + 1] = {i, ...} return f(...) end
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

/// The script calls that one decode makes, recorded to be repeated. Functions and texts are in script tables.
struct Recording {
  struct Call {
    int function, count;
  };
  std::vector<Call> calls;
  std::vector<std::variant<int, std::int64_t, double>> arguments;  // of all calls in order; an int is the index of a text
  LuaTableRef functions = global("functions"), texts = LuaTableRef::make();

  Recording() {
    LuaHost::Instance().RunChunk("for i, name in ipairs(names) do _G[name] = functions[i] end");
    ThriftReadWrite::StaticInit();
    int known = 0;
    global("recorded").ForEach([&](const Any&, const Any& call) {
      const auto parts = call.as<LuaTableRef>();
      calls.push_back({parts.Get<int>(1), parts.Length() - 1});
      for (int i = 2; i <= parts.Length(); ++i) {
        const auto argument = parts.Get<Any>(i);
        if (auto* whole = argument.exactly<std::int64_t>())
          arguments.emplace_back(*whole);
        else if (auto* real = argument.exactly<double>())
          arguments.emplace_back(*real);
        else
          texts.Set(++known, argument), arguments.emplace_back(known);
      }
    });
    // Frees the recorded tables. With so little memory in use, every run collects garbage, ours and the reference alike.
    LuaHost::Instance().RunChunk("recorded = nil");
  }

  void play(lua_State* L) const {
    constexpr int count = 12, textsAt = count + 1;
    functions.push(L);
    for (int i = 1; i <= count; ++i) lua_rawgeti(L, 1, i);
    lua_remove(L, 1);
    texts.push(L);
    auto argument = arguments.begin();
    for (auto& call : calls) {
      lua_pushvalue(L, call.function);
      for (int i = call.count; i--; ++argument) {
        if (auto* whole = std::get_if<std::int64_t>(&*argument))
          lua_pushinteger(L, *whole);
        else if (auto* real = std::get_if<double>(&*argument))
          lua_pushnumber(L, *real);
        else
          lua_rawgeti(L, textsAt, std::get<int>(*argument));
      }
      lua_call(L, call.count, 0);
    }
  }
};

const Recording& recording() {
  static const Recording made = (ThriftReadWrite::DeserializeThrift("Reply", asText(message()), 2), Recording());
  return made;
}

const bench::Row decode{"decode-message",
                        [] {
                          recording();
                          bench::keep(ThriftReadWrite::DeserializeThrift("Reply", asText(message()), 2));
                          return values;
                        },
                        [] {
                          vm::protect([](lua_State* L) { recording().play(L); });
                          return values;
                        }};

/// Appends every value of the table on top of the Lua stack, in any order.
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
  std::filesystem::remove_all(folder);  // the table still has its file open, and can read it
  return loaded.front().as<int>();
}

/// Reads rows from all over a table.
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
