// Finds the province and city of a place through a web map service:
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

  /// The callback gets the same record, with what was found. Only one request every two seconds is accepted; a refused one is
  /// logged, and its callback isn't called.
  void ConvertLocationData(Shared<CoreLocationData> locationData, LocationServicesDidUpdateEventHandler callback);
  /// Null when the reply is a failure, or not in the expected format.
  Shared<CityData> ParseResult(Shared<Map> table);

 private:
  void GetLocationCallback(HttpStatusCode status, Shared<Map> table, Shared<List<Any>> list, Any param);

  std::string m_HttpRequestPrefix;
  std::string m_StatusKey = "status", m_ResultKey = "result", m_AddressKey = "addressComponent", m_ProvinceKey = "province",
              m_CityKey = "city";
  float m_fLastCovertTime = 0;  // despite the name: when the next request is accepted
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
  /// Calls back, but only the first time: both the reply and the time limit end a request.
  void OnRequestFinish();
};

}  // namespace dance
