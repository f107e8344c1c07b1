// How far the update of the script code is, for the player on the boot screen and for the collectors.
#pragma once
#include "luahost/boot/lua_code_loader.h"

namespace dance {

/// Every part may be missing.
struct UpdateScreen {
  Handle<SceneObject> errorBox;
  Handle<Label> errorMessage, errorCode;
  Handle<Slider> progress = {};

  void advance(double share) const;
  void showError(LuaCodeLoader::eLuaCodeError error) const;
  void hideError() const;
};

void markStep(const std::string& step, const std::optional<std::string>& result = {});
/// Real seconds since `start`, as the marks and the log tell them.
std::string secondsSince(double start);

}  // namespace dance
