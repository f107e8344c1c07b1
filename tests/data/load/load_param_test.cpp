/*
 * Checks how the constructor arguments of ParamData are spread over its fields, from Lua and from
 * C++, and when a BaseLoadParam still counts as valid. The argument types decide which fields are
 * filled, so the cases list arguments next to the fields they must give.
 */
#include "data/load/load_param.h"

#include "engine/engine.h"
#include "script.h"

namespace dance {
namespace {

TEST(LoadParams, ArgumentsChooseTheirFields) {
  // A first number with a fraction part goes to fParam and the integers after it fill iParam
  // onwards. Lua keeps 1.0 apart from 1, so it counts as such too. In the last case true lands in
  // objParam and not in bParam.
  const struct {
    const char *arguments, *want;
  } cases[] = {
      {"", "0 0 0 0 0.0  nil  nil false"},
      {"1, 2, 3", "1 2 3 0 0.0  nil  nil false"},
      {"0.5, 1, 2", "1 2 0 0 0.5  nil  nil false"},
      {"1.0, 1, 2, base", "1 2 0 0 1.0  nil  BaseLoadParam false"},
      {"1, 2, 3, base", "1 2 3 0 0.0  nil  BaseLoadParam false"},
      {"1, 2, 3, 4, 'a', true", "1 2 3 4 0.0 a nil  nil true"},
      {"1, 2, 'a', true, base", "1 2 0 0 0.0 a nil  BaseLoadParam true"},
      {"1, 'a'", "1 0 0 0 0.0 a nil  nil false"},
      {"1, base", "1 0 0 0 0.0  nil  BaseLoadParam false"},
      {"1, true", "1 0 0 0 0.0 nil true nil nil false"},
  };
  lua(R"(base = Host.BaseLoadParam()
    function show(p)
      return p.iParam, p.iParam2, p.iParam3, p.iParam4, p.fParam, p.szParam, p.objParam, p.szAssetName, p.LoadParam, p.bParam
    end)");
  for (auto& c : cases) EXPECT_EQ(lua(std::string("return show(Host.ParamData(") + c.arguments + "))"), c.want) << c.arguments;
  // Reading Empty gives a new object each time, so a script that fills one does not change the
  // next.
  EXPECT_EQ(lua("return Host.ParamData.Empty == Host.ParamData.Empty, pcall(Host.ParamData, true, true)"),
            "false false no constructor of ParamData takes (boolean, boolean)");
  EXPECT_EQ(make<ParamData>(1, 2, "a", true)->szParam, "a");
  vm::close();
}

TEST(LoadParams, DependOnASceneObject) {
  auto& object = SceneObject::create("Stage");
  const auto depends = make<BaseLoadParam>(&object), free = make<BaseLoadParam>(Handle<SceneObject>());
  EXPECT_TRUE(depends->IsAssetValid());
  // Ends the scene object, and with it the validity of the parameter tied to it. The one made with
  // an empty handle depends on nothing and stays valid.
  Engine::clear();
  EXPECT_FALSE(depends->IsAssetValid());
  EXPECT_TRUE(free->IsAssetValid());
}

}  // namespace
}  // namespace dance
