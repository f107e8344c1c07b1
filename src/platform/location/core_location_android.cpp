/*
 * Starts and stops the phone's location updates by calling a Java object's methods by name. Both
 * public calls go through `ready`, which looks the object up on first use and keeps the result,
 * and then through `tell`, which logs the call and turns its failure into an error line.
 */
#include "platform/location/core_location_android.h"

#include "engine/system_facts.h"
#include "foundation/calls/script_calls.h"
#include "foundation/log/client_log.h"
#include "platform/device/permissions.h"

namespace dance {

namespace {

/// The plug-in needs the key for its map service, which scripts know.
Shared<android_host::JavaObject> find() {
  if (systemFacts.platform != RunningPlatform::Android) return nullptr;
  try {
    std::string key;
    // This stands inside the try too, so an exception from the script call also ends as a null
    // object.
    ScriptCalls::CSCallLuaAs<std::string>("GetDataLoader", "GetGDApiKey", false, key);
    return android_host::call("com.pelvo.AndroidLocationPlugin", "instance", {key}).object<android_host::JavaObject>();
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogError(std::string("no location: ") + failure.what());
    return nullptr;
  }
}

}  // namespace

bool CoreLocationAndroid::ready() {
  // An empty optional means not looked for yet, a stored null that the search found nothing, so a
  // failed search isn't repeated.
  if (!plugIn) plugIn = find();
  return bool(*plugIn);
}

void CoreLocationAndroid::tell(const char* method) {
  ClientLog::Instance->LogEx(std::string("==================>> ") + method);
  try {
    android_host::call(plugIn.value_or(nullptr).get(), method);  // scripts may have reset it
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogError(std::string("no location: ") + failure.what());
  }
}

void CoreLocationAndroid::startUpdatingLocation() {
  HOTFIX_STATIC(startUpdatingLocation);
  if (!ready()) return;
  const std::string& permission = AndroidPermissionGranter::PERMISSION_LOCATION;
  // This call ends with the request and starts no updates; another call has to do that once
  // permission is given.
  if (!AndroidPermissionGranter::HasUserAuthorization(permission))
    return AndroidPermissionGranter::RequestUserAuthorization(permission);
  tell("startUpdatingLocation");
}

void CoreLocationAndroid::stopUpdatingLocation() {
  HOTFIX_STATIC(stopUpdatingLocation);
  if (ready()) tell("stopUpdatingLocation");
}

MEMBERS(CoreLocationAndroid) { return {METHOD(startUpdatingLocation), METHOD(stopUpdatingLocation), HIDDEN_FIELD(plugIn)}; }

}  // namespace dance
