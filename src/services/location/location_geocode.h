// Province and city of a place, from a web map service:
//
//   LocationGeocode::GetInstance()->ConvertLocationData(place, [](Shared<CoreLocationData> place) { show(place->locality); });
//
// The service's address and key are in the scripts' configuration, section "OrlaneMapWebService".
#pragma once
#include "net/http/http_util.h"
#include "platform/location/core_location.h"

namespace dance {

class LocationGeocode : public Object {
  CLASS(LocationGeocode, Object)
 public:
  using LocationServicesDidUpdateEventHandler = CoreLocationManager::LocationServicesDidUpdateEventHandler;
  class CityData;
  class GeocodeData;

  LocationGeocode() { HOTFIX_NEW(); }
  static LocationGeocode* GetInstance();

  /// The callback gets the same record, with what was found. One request in two seconds is accepted; what is refused ends in a
  /// log line, without the callback.
  void ConvertLocationData(Shared<CoreLocationData> locationData, LocationServicesDidUpdateEventHandler callback);
  /// Null for anything but a city.
  Shared<CityData> ParseResult(Shared<Map> table);

 private:
  void GetLocationCallback(HttpStatusCode status, Shared<Map> table, Shared<List<Any>> list, Any param);

  std::string m_HttpRequestPrefix;
  std::string m_StatusKey = "status", m_ResultKey = "result", m_AddressKey = "addressComponent", m_ProvinceKey = "province",
              m_CityKey = "city";
  float m_fLastCovertTime = 0;  // from then on a request is accepted
};

class LocationGeocode::CityData : public Object {
  CLASS(CityData, Object)
 public:
  CityData() { HOTFIX_NEW(); }
  std::string province, city;
  std::string ToString() { HOTFIX(ToString); return province + " " + city; }
};

/// One request: the record to complete, and the callback that waits for it.
class LocationGeocode::GeocodeData : public Object {
  CLASS(GeocodeData, Object)
 public:
  GeocodeData() { HOTFIX_NEW(); }
  Shared<CoreLocationData> data;
  LocationServicesDidUpdateEventHandler callback;
  void SetCity(Shared<CityData> cityData);
  /// Only the first end of a request is told.
  void OnRequestFinish();
};

}  // namespace dance
