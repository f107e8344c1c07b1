// Cuts an ASCII text with the host's function, which counts UTF-16 units, and with Lua's own, which counts bytes.
#include "bench.h"
#include "engine/binding/table_ref.h"

namespace dance {
namespace {

bench::Batch cuts(const char* expression) {
  return [=, function = LuaFunctionRef()]() mutable {
    if (!function) {
      lua_State* L = vm::open();
      vm::StackGuard guard(L);
      const std::string code =
          "local own, host = string.sub, StringEx.SubstringToLength "
          "local text = ('The quick brown fox jumps over the lazy dog. '):rep(4) "
          "return function() local piece for i = 0, 9999 do piece = " + std::string(expression) + " end return piece end";
      if (luaL_dostring(L, code.c_str())) return 0L;
      function = LuaFunctionRef(L, lua_gettop(L));
    }
    function();
    return 10000L;
  };
}
const bench::Row substring{"text-substring", cuts("host(text, i % 100, 20)"), cuts("own(text, i % 100 + 1, i % 100 + 20)")};

}  // namespace
}  // namespace dance
