/*
 * Runs small script expressions on GlobalFunction and its helpers and compares the printed
 * results, then tests AddRange from C++. The expressions share globals that are set up first: a
 * living object, a retired one, a date and a list of two numbers. The virtual machine starts fresh
 * and is closed last, after the engine is cleared.
 */
#include "engine/engine.h"
#include "foundation/global_function.h"
#include "script.h"

namespace dance {
namespace {

TEST(ValueOperations, ServeScripts) {
  vm::close();
  setGlobal("there", &SceneObject::create("There"));
  setGlobal("gone", &SceneObject::create("Gone"));
  // A retired object counts as equal to nil although the reference still exists. The forms with
  // _CS look only at the reference, so for them gone is still there.
  SceneObject::find("/Gone")->retire();
  lua("G = GlobalFunction date = DateTimeEx.DateTimeParseString('2024-01-31') list = "
      "EngineEx.CreateIntArray(2)");
  // A month after 31 January 2024 is 29 February, the last day of the shorter month. In the text
  // é!, two bytes of UTF-8 become a single question mark.
  for (auto& [code, want] : std::initializer_list<std::pair<const char*, const char*>>{
           {"G.Object_op_Equality(gone, nil), G.Object_op_Equality(there, there), "
            "G.Object_op_Inequality(there, gone)",
            "true true true"},
           {"G.Object_op_Implicit(gone), G.IsObjectNull(gone), G.Object_op_Equality_TrackedReference(there)",
            "false true false"},
           {"G.Object_op_Implicit_CS(gone), G.Object_op_Equality_CS(gone), G.Object_op_Equality_CS(nil)",
            "true false true"},
           {"G.DateTimeAddMonths(date, 1), G.DateTimeAddYears(date, -1), G.DateTimeAddHours(date, -0.5)",
            "02/29/2024 00:00:00 01/31/2023 00:00:00 01/30/2024 23:30:00"},
           {"DateTimeEx.DateTimeTicks(G.DateTimeAddTicks(date, 1)) - DateTimeEx.DateTimeTicks(date)", "1"},
           {"pcall(G.DateTimeAddYears, date, 2000000000)", "false a date outside the years 1 to 9999"},
           {"G():IntToUint(-1), G():UshortToShort(65535), G():ShortToUshort(-2)", "4294967295 -1 65534"},
           {"G.DeserDataLua(G.SerDataByString('é!')), #G.SerDataByString('abc')", "?! 3"},
           {"G.Replace('aXa', 'X', ''), G.Replace('a', nil, 'b'), G.Insert('中b', 1, 'a'), "
            "G.RegexReplace4('a1b2', '([a-z])(\\\\d)', '$2$1')",
            "aa a 中ab 1a2b"},
           {"pcall(G.Replace, 'a', '', 'b')", "false there is no text to replace"},
           {"coroutine.wrap(pcall)(G.CheckIndexIsLegal, 0, 5)", "false can not read a number as table"},
           {"G.CheckIndexIsLegal(1, list), G.CheckIndexIsLegal(2, list), G.CheckIndexIsLegal(-1, list), "
            "G.CheckIndexIsLegal(0, nil)",
            "true false false false"},
       })
    EXPECT_EQ(lua("return " + std::string(code)), want) << code;
  Engine::clear();

  const auto numbers = make<List<int>>(std::vector{1, 2});
  // The list is its own source, so only the two numbers it held at the start may be added.
  GlobalFunction::AddRange(numbers, numbers);
  GlobalFunction::AddRange(numbers, Shared<List<int>>());
  EXPECT_EQ(numbers->items, (std::vector{1, 2, 1, 2}));
  vm::close();
}

}  // namespace
}  // namespace dance
