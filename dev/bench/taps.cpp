// A finger taps a button among a thousand colliders, and the button calls a script function. The reference casts two rays, as
// the tap's two frames do, and calls the function itself.
#include <stdexcept>

#include "bench.h"
#include "engine/drawing/input.h"
#include "engine/engine.h"
#include "engine/physics/queries.h"
#include "engine/system_facts.h"
#include "luahost/mono_to_script.h"
#include "ui/buttons/ui_button_message.h"
#include "widgets/events/event_camera.h"

namespace dance {
namespace {

// The middle of the 1280 by 720 screen. An orthographic size of 360 shows 720 units of height, one
// per pixel, so a ray through this place passes x = 0, y = 0, where the button is.
constexpr Vector2 place{640, 360};

struct Screen {
  SceneObject& top = SceneObject::create("Taps");
  Camera& camera = top.add<Camera>();
  LuaFunctionRef handler, heard;

  Screen() {
    systemFacts.screenWidth = 1280;
    systemFacts.screenHeight = 720;
    camera.orthographic = true;
    camera.orthographicSize = 360;
    top.add<EventCamera>();
    lua_State* L = vm::open();
    // Both returned functions share the local `taps`, so the second tells how often the first has
    // run, whoever called it.
    luaL_dostring(L, R"(
      package.preload['Lua.Loader.LuaClassMgr'] = function() LuaClassMgr = {} end
      local taps = 0
      MonoToScriptNoParamEvent = setmetatable({}, {__call = function(class) return setmetatable({}, {__index = class}) end})
      function MonoToScriptNoParamEvent:WidgetCallOneParam() taps = taps + 1 end
      return MonoToScriptNoParamEvent.WidgetCallOneParam, function() return taps end)");
    handler = get<LuaFunctionRef>(L, lua_gettop(L) - 1);
    heard = get<LuaFunctionRef>(L, lua_gettop(L));
    lua_pop(L, 2);

    for (int i = 0; i < 1000; ++i) {
      auto& object = SceneObject::create("Widget", &top);
      // A grid of 40 columns and 25 rows. Widget 500 is in column 20 and row 12, so at (0, 0,
      // 100): right behind the button, which is at depth 50 and has to win.
      object.get_transform()->set_localPosition({float(i % 40) * 30 - 600, float(i / 40) * 27 - 324, 100});
      object.add<BoxCollider>().size = {24, 20, 0};
    }
    auto& button = SceneObject::create("Button", &top);
    button.get_transform()->set_localPosition({0, 0, 50});
    button.add<BoxCollider>().size = {24, 20, 0};
    auto& message = button.add<UIButtonMessage>();
    message.functionName = "WidgetCallOneParam";
    message.ClickLimitTime = 0;
    button.add<MonoToScriptNoParamEvent>().Init();
  }
};

// Runs 200 taps, by finger or by hand. Both batches share one screen, built at the first call, so
// the script's count goes on from call to call and only its growth is checked.
long taps(bool byFinger) {
  static Screen screen;
  constexpr int count = 200;
  screen.top.SetActive(true);
  const int before = screen.heard.operator()<int>();
  for (int i = 0; i < count; ++i) {
    for (const bool down : {true, false}) {
      if (!byFinger) {
        RayHit hit;
        bench::keep(physics::rayCast(screen.camera.ScreenRay({place.x, place.y}), hit));
      } else if (down) {
        input.press(1, place);
      } else {
        input.release(1, place);
      }
      // The reference runs the same two frames per tap, so these cost both batches the same.
      Engine::runFrame(0.01);
    }
    if (!byFinger) screen.handler();
  }
  if (screen.heard.operator()<int>() != before + count) throw std::runtime_error("a tap was not heard");
  // Switched off between batches, so that the thousand colliders don't weigh on other rows'
  // frames.
  screen.top.SetActive(false);
  return count;
}

const bench::Row row{"tap", [] { return taps(true); }, [] { return taps(false); }};

}  // namespace
}  // namespace dance
