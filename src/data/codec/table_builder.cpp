/*
 * Makes script tables by calling functions that lie at fixed places on the VM stack. bind() puts
 * the functions into the registry and must run before a builder is made. The constructor copies
 * them onto the stack; open, store and close then push a copy of one with its arguments and call
 * it. A table is created empty by open, filled through its number, and put into its parent by
 * close.
 */
#include "data/codec/table_builder.h"

#include "data/codec/thrift_read_write.h"

namespace dance {

namespace {

/// In the order of TableBuilder::Function.
constexpr const char* functions[] = {
    "InitThriftTableList",    "GetThriftTable",           "ClearThriftTableList",     "CreateThriftTable",
    "CreateThriftDictionary", "CreateThriftList",         "SetThriftTableValue",      "SetThriftTableValue_Table",
    "AddThriftListValue",     "AddThriftListValue_Table", "AddThriftDictionaryValue", "AddThriftDictionaryValue_Table"};
constexpr char boundKey = 0;  // its address is the registry's key for the table of these functions

constexpr int messages = int(ThriftReadWrite::EThriftStructType::Message);

}  // namespace

void TableBuilder::bind() {
  vm::protect([](lua_State* L) {
    lua_newtable(L);
    int place = 0;
    for (const char* name : functions) {
      lua_getglobal(L, name);
      lua_rawseti(L, 1, ++place);
    }
    lua_rawsetp(L, LUA_REGISTRYINDEX, &boundKey);
  });
}

lua_State* TableBuilder::pushFunctions(lua_State* L) {
  // The functions and two tables take 14 slots, which leaves 14 for arguments. Each call clears
  // its own arguments, so deeper data needs no more.
  constexpr int count = std::size(functions);
  luaL_checkstack(L, count + 16, nullptr);
  if (lua_rawgetp(L, LUA_REGISTRYINDEX, &boundKey) != LUA_TTABLE)
    throw std::runtime_error("ThriftReadWrite.StaticInit has not run");
  for (int i = 1, bound = lua_gettop(L); i <= count; ++i) lua_rawgeti(L, bound, i);
  return L;
}

// first_ has to be taken before pushFunctions runs, which holds because names_ is the last member.
// The functions' table then lies at first_, Init at first_ + 1 and AddEntryTable at first_ + 12,
// with the table of names above.
TableBuilder::TableBuilder(lua_State* L, int thriftType)
    : L_(L), first_(lua_gettop(L) + 1), thriftType_(thriftType), names_(pushFunctions(L)) {
  pushFunction(Init);
  lua_pushboolean(L, thriftType == messages);
  lua_call(L, 1, 0);
}

LuaTableRef TableBuilder::get(int table) {
  pushFunction(Get);
  lua_pushinteger(L_, table);
  lua_call(L_, 1, 1);
  auto made = Type<LuaTableRef>::get(L_, lua_gettop(L_));
  lua_pop(L_, 1);
  return made;
}

void TableBuilder::clear() {
  pushFunction(Clear);
  lua_call(L_, 0, 0);
}

void TableBuilder::abandon() {
  try {
    vm::protect([](lua_State* L) {
      pushFunctions(L);
      // The protected function starts with an empty stack, so the functions' table is at 1 and
      // Clear, number 3, is at 4.
      lua_pushvalue(L, 1 + Clear);
      lua_call(L, 0, 0);
    });
  } catch (const std::exception&) {
    // This failure is ignored: the caller reports the one that came first.
  }
}

int TableBuilder::open(const Place&, ThriftType type, const ThriftCodeClass* structure) {
  pushFunction(type == ThriftType::Struct ? CreateStruct : type == ThriftType::Map ? CreateMap : CreateList);
  lua_pushinteger(L_, ++tables_);
  const int table = tables_;
  if (type == ThriftType::Struct) {
    names_.push(structure->nameKey, structure->name);
    lua_pushinteger(L_, thriftType_);
  }
  lua_call(L_, type == ThriftType::Struct ? 3 : 1, 0);
  return table;
}

void TableBuilder::close(const Place& place, int table) {
  store(place, [&] { lua_pushinteger(L_, table); }, true);
}

}  // namespace dance
