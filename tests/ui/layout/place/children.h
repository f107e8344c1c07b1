// A small screen where scripts make what a test needs: child(class, fields) gives a new component below `parent`, and its object.
#pragma once
#include "small_screen.h"
#include "ui/script_side.h"

namespace dance {

struct Children : ScriptSide {
  void SetUp() override {
    ScriptSide::SetUp();
    openSmallScreen();
    setGlobal("parent", &SceneObject::create("parent"));
    lua(R"(
      H, V, V2 = Host, Host.Vector3, Host.Vector2
      function child(class, fields)
        local object = H.WidgetTools.AddChild(parent)
        local component = H.WidgetTools.EnsureComponent(object, class)
        for key, value in pairs(fields or {}) do component[key] = value end
        return component, object
      end)");
  }
};

}  // namespace dance
