/*
 * Turns the location plug-in's messages into data and events. A message arrives as one text, is
 * split into a CoreLocationData, and is then either stored and sent to the update handlers or
 * reported to the failure handlers. The arrays numbers and texts fix the order of the fields, and
 * parsing, printing and the check for emptiness all walk through them. A new field therefore needs
 * its place in an array, in the format text and in the member table.
 */
#include "platform/location/core_location.h"

#include <ranges>

#include "engine/binding/script_event.h"
#include "engine/scene_object.h"
#include "foundation/log/client_log.h"
#include "foundation/switches/common_defines.h"
#include "foundation/text/format.h"
#include "foundation/text/tolerant_parsing.h"

namespace dance {

// The order is that of the parts in the message and of {0} to {6} in ToString, so changing it here
// alone would mix up the values.
const std::array<float CoreLocationData::*, 7> CoreLocationData::numbers{
    &Self::altitude,           &Self::latitude,         &Self::longitude, &Self::course,
    &Self::horizontalAccuracy, &Self::verticalAccuracy, &Self::speed};
// These follow the numbers: parts 8 to 12 of the message, and {7} to {11} in ToString.
const std::array<CoreLocationData::Text CoreLocationData::*, 5> CoreLocationData::texts{
    &Self::administrativeArea, &Self::locality, &Self::subLocality, &Self::thoroughfare, &Self::subThoroughfare};

Shared<CoreLocationData> CoreLocationData::locationDataFromString(std::string text) {
  HOTFIX_STATIC(locationDataFromString, text);
  auto data = make<CoreLocationData>();
  std::vector<std::string> parts;
  for (auto part : text | std::views::split('|')) parts.emplace_back(part.begin(), part.end());
  // The split keeps empty parts, so a field without a value still holds its place. There must be 7
  // + 5 = 12 parts: a "|" inside a street name makes 13, and the data is returned unfilled.
  if (parts.size() != numbers.size() + texts.size()) return data;
  auto part = parts.begin();
  for (auto field : numbers) data.get()->*field = TolerantParsing::ParseFloat(*part++);
  for (auto field : texts) data.get()->*field = *part++;
  return data;
}

std::string CoreLocationData::ToString() {
  HOTFIX(ToString);
  AnyList values;
  for (auto field : numbers) values.emplace_back(this->*field);
  // A text that was never set prints as nothing, but still takes its number in the format.
  for (auto field : texts) values.emplace_back((this->*field).value_or(""));
  std::string text;
  formatInto(text,
             "<CoreLocationData> altitude: {0}, latitude: {1}, longitude: {2}, course: {3}, horizontalAccuracy: {4}, "
             "verticalAccuracy: {5}, speed: {6},administrativeArea: {7}, locality: {8}, subLocality: {9}, thoroughfare: {10}, "
             "subThoroughfare: {11}",
             values);
  return text;
}

bool CoreLocationData::empty() const {
  // One number other than 0 or one text that is set is enough. Data that locationDataFromString
  // returned unfilled is recognised this way.
  return std::ranges::none_of(numbers, [this](auto field) { return this->*field != 0; }) &&
         std::ranges::none_of(texts, [this](auto field) { return (this->*field).has_value(); });
}

void CoreLocationManager::add_locationServicesDidUpdate(LocationServicesDidUpdateEventHandler value) {
  HOTFIX_STATIC(add_locationServicesDidUpdate, value);
  locationServicesDidUpdate.add(value);
}
void CoreLocationManager::remove_locationServicesDidUpdate(LocationServicesDidUpdateEventHandler value) {
  HOTFIX_STATIC(remove_locationServicesDidUpdate, value);
  locationServicesDidUpdate.remove(value);
}
void CoreLocationManager::add_locationServicesDidFailed(LocationServicesDidFailedEventHandler value) {
  HOTFIX_STATIC(add_locationServicesDidFailed, value);
  locationServicesDidFailed.add(value);
}
void CoreLocationManager::remove_locationServicesDidFailed(LocationServicesDidFailedEventHandler value) {
  HOTFIX_STATIC(remove_locationServicesDidFailed, value);
  locationServicesDidFailed.remove(value);
}

void CoreLocationManager::Awake() {
  HOTFIX(Awake);
  // Messages such as those of android_host::post find their receiver by the scene object's name,
  // so senders depend on this one.
  owner().set_name("CoreLocationManager");
}

void CoreLocationManager::locationServicesDidUpdateLocation(std::string locationData) {
  HOTFIX(locationServicesDidUpdateLocation, locationData);
  const auto place = CoreLocationData::locationDataFromString(locationData);
  if (!place || place->empty()) {  // a broken message doesn't mean the place at 0, 0
    ClientLog::Instance->LogError("the location plug-in sent a message that can not be read");
    // lastLocationData keeps the previous place when a message can't be read. The handlers get
    // false, as for other errors that aren't a refusal.
    return locationServicesDidFailed(false);
  }
  // Stored before the event, so handlers that look at lastLocationData find the new place.
  lastLocationData = place;
  // The player's place is written to the log in development versions only.
  if (CommonDefines::IsDevVersion()) ClientLog::Instance->LogEx(place->ToString());
  locationServicesDidUpdate(place);
}
void CoreLocationManager::didFailWithError(std::string error) {
  // Handlers learn only that it wasn't a refusal; the error text isn't passed on to them.
  HOTFIX(didFailWithError, error);
  locationServicesDidFailed(false);
}
void CoreLocationManager::didFailWithErrorDisallowed(std::string error) {
  HOTFIX(didFailWithErrorDisallowed, error);
  // true tells the handlers that the location was disallowed, unlike the false of the other
  // failures.
  locationServicesDidFailed(true);
}

MEMBERS(CoreLocationData) {
  return {FIELD(latitude), FIELD(longitude), FIELD(horizontalAccuracy), FIELD(verticalAccuracy), FIELD(altitude), FIELD(speed),
          FIELD(course), FIELD(administrativeArea), FIELD(locality), FIELD(subLocality), FIELD(thoroughfare),
          FIELD(subThoroughfare), METHOD(locationDataFromString), METHOD(ToString), CONSTRUCTOR()};
}
// Each event is listed twice, as an EVENT and as a hidden field, so renaming one means changing
// both entries.
MEMBERS(CoreLocationManager) {
  return {FIELD(lastLocationData), METHOD(GetLocationData), EVENT(locationServicesDidUpdate), EVENT(locationServicesDidFailed),
          METHOD(locationServicesDidUpdateLocation), METHOD(didFailWithError), METHOD(didFailWithErrorDisallowed),
          HIDDEN(Awake), HIDDEN_FIELD(locationServicesDidUpdate), HIDDEN_FIELD(locationServicesDidFailed), HOST_CONSTRUCTOR};
}
MEMBERS(CoreLocationBinding) {
  return {METHOD(isCompassAvailable), METHOD(getMagneticHeading), METHOD(getTrueHeading), METHOD(setDistanceFilter),
          METHOD(setHeadingFilter), METHOD(startUpdatingLocation), METHOD(stopUpdatingLocation), METHOD(startUpdatingHeading),
          METHOD(stopUpdatingHeading)};
}
MEMBERS(CoreLocationGUIManager) { return {HOST_CONSTRUCTOR}; }

}  // namespace dance
