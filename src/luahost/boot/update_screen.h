// Reports the script update's progress on the boot screen, and as marks for the maker's collector (see BrovaLog).
#pragma once
#include "luahost/boot/lua_code_loader.h"

namespace dance {

/// Any part may be missing.
struct UpdateScreen {
  Handle<SceneObject> errorBox;
  Handle<Label> errorMessage, errorCode;
  Handle<Slider> progress = {};

  void advance(double share) const;
  void showError(LuaCodeLoader::eLuaCodeError error) const;
  void hideError() const;
};

void markStep(const std::string& step, const std::optional<std::string>& result = {});
/// Returns the real seconds since `start`, as text for the marks and the log.
std::string secondsSince(double start);

}  // namespace dance
