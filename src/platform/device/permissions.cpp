/*
 * Gives scripts and C++ code one place to check and request permissions. The two checks ask the
 * phone through the rows of GameReport with each call and keep no answer, so a changed permission
 * shows at the next check. A request goes through GameReport to the scripts, and a granted
 * location is passed on to them as well.
 */
#include "platform/device/permissions.h"

#include "foundation/calls/script_calls.h"
#include "platform/device/game_report.h"

namespace dance {

bool AndroidPermissionGranter::HasUserAuthorization(std::string permission) {
  HOTFIX_STATIC(HasUserAuthorization, permission);
  // The row falls back to false, so the result can be read as a bool even when the phone gives no
  // answer.
  return callPhone<GameReport>("HasUserAuthorization", {permission}).as<bool>();
}

bool AndroidPermissionGranter::ShouldShowRequestPermissionRationale(std::string permission) {
  HOTFIX_STATIC(ShouldShowRequestPermissionRationale, permission);
  return callPhone<GameReport>("ShouldShowRequestPermissionRationale", {permission}).as<bool>();
}

void AndroidPermissionGranter::RequestUserAuthorization(std::string permission) {
  HOTFIX_STATIC(RequestUserAuthorization, permission);
  GameReport::RequestUserAuthorization(permission);
}

void AndroidPermissionGranter::OnLocationGranted() {
  HOTFIX_STATIC(OnLocationGranted);
  ScriptCalls::CSCallLua("GetBusinessCardMgr", "RegisterLBSFunc", true);
}

MEMBERS(AndroidPermissionGranter) {
  return {FIELD(PERMISSION_MICROPHONE), FIELD(PERMISSION_WEBCAM), FIELD(PERMISSION_LOCATION), FIELD(PERMISSION_WRITE),
          FIELD(PERMISSION_READ_PHONE_STATE), FIELD(JAVA_PERMISSION_CLASS), METHOD(HasUserAuthorization),
          METHOD(ShouldShowRequestPermissionRationale), METHOD(RequestUserAuthorization), METHOD(OnLocationGranted)};
}

}  // namespace dance
