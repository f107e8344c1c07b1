// Where the device is. The phone's location plug-in finds that out, and answers with messages:
//
//   CoreLocationManager::add_locationServicesDidUpdate([](Shared<CoreLocationData> place) { show(place->locality); });
//   CoreLocationAndroid::startUpdatingLocation();
#pragma once
#include <array>

#include "engine/component.h"

namespace dance {

/// A place. Texts that the phone doesn't know are empty; before a message has filled the record, all are missing.
class CoreLocationData : public Object {
  CLASS(CoreLocationData, Object)
 public:
  using Text = std::optional<std::string>;
  CoreLocationData() { HOTFIX_NEW(); }

  float latitude = 0, longitude = 0;  // degrees
  float horizontalAccuracy = 0, verticalAccuracy = 0, altitude = 0, speed = 0, course = 0;
  Text administrativeArea, locality, subLocality, thoroughfare, subThoroughfare;  // province, city, district, street, number

  /// Reads the plug-in's message, whose fields are separated by "|". Any other message gives an empty record.
  static Shared<CoreLocationData> locationDataFromString(std::string text);
  std::string ToString();
  /// Whether no message has filled the record.
  bool empty() const;

 private:
  // In the order of the message.
  static const std::array<float CoreLocationData::*, 7> numbers;
  static const std::array<Text CoreLocationData::*, 5> texts;
};

/// Receives the plug-in's messages, which are addressed to a scene object with the name of this class.
class CoreLocationManager : public Component {
  CLASS(CoreLocationManager, Component)
 public:
  using LocationServicesDidUpdateEventHandler = Callback<void(Shared<CoreLocationData> locationData)>;
  using LocationServicesDidFailedEventHandler = Callback<void(bool serviceDisallowed)>;
  CoreLocationManager() { HOTFIX_NEW(); }

  inline static Shared<CoreLocationData> lastLocationData;
  static Shared<CoreLocationData> GetLocationData() { HOTFIX_STATIC(GetLocationData); return lastLocationData; }

  static void add_locationServicesDidUpdate(LocationServicesDidUpdateEventHandler value);
  static void remove_locationServicesDidUpdate(LocationServicesDidUpdateEventHandler value);
  /// `serviceDisallowed` is true if the player or the system refuses access to the location, and false for other failures.
  static void add_locationServicesDidFailed(LocationServicesDidFailedEventHandler value);
  static void remove_locationServicesDidFailed(LocationServicesDidFailedEventHandler value);

  void Awake() override;
  // The plug-in's messages.
  void locationServicesDidUpdateLocation(std::string locationData);
  void didFailWithError(std::string error);
  void didFailWithErrorDisallowed(std::string error);

 private:
  inline static Event<void(Shared<CoreLocationData>)> locationServicesDidUpdate;
  inline static Event<void(bool)> locationServicesDidFailed;
};

/// The plug-in for iOS, which isn't part of this edition. Scripts can replace its methods.
struct CoreLocationBinding {
  CLASS(CoreLocationBinding, void)
 public:
  static bool isCompassAvailable() { HOTFIX_STATIC(isCompassAvailable); return false; }
  static double getMagneticHeading() { HOTFIX_STATIC(getMagneticHeading); return 0; }
  static double getTrueHeading() { HOTFIX_STATIC(getTrueHeading); return 0; }
  static void setDistanceFilter(float distance) { HOTFIX_STATIC(setDistanceFilter, distance); }
  static void setHeadingFilter(float angle) { HOTFIX_STATIC(setHeadingFilter, angle); }
  static void startUpdatingLocation() { HOTFIX_STATIC(startUpdatingLocation); }
  static void stopUpdatingLocation() { HOTFIX_STATIC(stopUpdatingLocation); }
  static void startUpdatingHeading() { HOTFIX_STATIC(startUpdatingHeading); }
  static void stopUpdatingHeading() { HOTFIX_STATIC(stopUpdatingHeading); }
};

class CoreLocationGUIManager : public Component {
  CLASS(CoreLocationGUIManager, Component)
 public:
  CoreLocationGUIManager() { HOTFIX_NEW(); }
};

}  // namespace dance
