// Finds the city for the player's card: it asks the phone where it is, shows the city, and hands it to the scripts. All cards
// show the same city.
#pragma once
#include "luahost/lua_behaviour_update.h"
#include "platform/location/core_location.h"
#include "ui/text/label/ui_label.h"

namespace dance {

class CityEditor : public LuaBehaviourUpdate {
  CLASS(CityEditor, LuaBehaviourUpdate)
 public:
  inline static Shared<CoreLocationData> locationData;  // the last place; a request that fails clears it
  // The scripts set txtLocation and objWaiting.
  inline static Handle<UILabel> txtLocation;
  inline static Handle<SceneObject> objWaiting;
  inline static bool isShowTip = false;

  static Shared<CoreLocationData> get_LocationData() { HOTFIX_STATIC(get_LocationData); return locationData; }
  static bool get_isDetect() { HOTFIX_STATIC(get_isDetect); return locationData; }
  static std::string get_City();
  static float get_Latitude() { HOTFIX_STATIC(get_Latitude); return locationData ? locationData->latitude : -1; }
  static float get_Longitude() { HOTFIX_STATIC(get_Longitude); return locationData ? locationData->longitude : 0; }

  void ManualStartUpdatingLocation();
  static void StartUpdatingLocation();
  static void StopUpdatingLocation();

  static bool get_isBusinessCardEditNow() { HOTFIX_STATIC(get_isBusinessCardEditNow); return false; }
  static void set_Location(std::string value);
  static void set_isUpdate(bool value);
  static void LocationServicesDidUpdateEventHandler(Shared<CoreLocationData> _locationData);
  static void DoChangeLocation(Shared<CoreLocationData> _locationData);
  static void LocationServicesDidFailedEventHandler(bool serviceDisallowed);

 private:
  Shared<Routine> refuseLater();

  // Kept, because only the same callback can be removed from an event again.
  inline static const Callback<void(Shared<CoreLocationData>)> updated{&LocationServicesDidUpdateEventHandler};
  inline static const Callback<void(bool)> failed{&LocationServicesDidFailedEventHandler};
};

}  // namespace dance
