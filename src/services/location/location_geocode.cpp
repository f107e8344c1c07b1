/*
 * Turns a latitude and longitude into a province and city by one HTTP request, and writes them
 * into the caller's own record. ConvertLocationData limits the rate, builds the request and hands
 * it to the HTTP manager and to a timer. Whichever ends it first calls the callback. A reply goes
 * through GetLocationCallback to ParseResult, and SetCity copies the names that were found.
 * Failures are logged, and the callback then gets the record as it was.
 */
#include "services/location/location_geocode.h"

#include "engine/clock.h"
#include "foundation/calls/script_calls.h"
#include "foundation/events/event_mgr.h"
#include "foundation/log/client_log.h"
#include "foundation/text/format.h"
#include "foundation/text/parse.h"

namespace dance {

namespace {

constexpr float pause = 2;
/// The time limit in milliseconds, for requests that the HTTP manager never reports: those that fail before its own ten seconds
/// are over.
constexpr int patience = 11'000;

/// The objects in a reply are maps, or script tables if a script has passed the reply in.
Any part(const Any& object, const std::string& key) {
  // Anything that is neither a table nor a map gives an empty value, so nested lookups need no
  // check in between.
  if (auto* table = object.exactly<LuaTableRef>()) return table->Get<Any>(key);
  auto* map = object.object<Map>();
  return map ? map->find(key) : Any();
}

void complain(const std::string& why) { ClientLog::Instance->LogError("Location Geocode Error: " + why); }

std::string setting(const char* key) {
  std::string value;
  ScriptCalls::CSCallLuaAs<std::string>("GetDataLoader", "GetDefaultIniString", false, value, {"OrlaneMapWebService", key, ""});
  return value;
}

}  // namespace

LocationGeocode* LocationGeocode::GetInstance() {
  HOTFIX_STATIC(GetInstance);
  static const auto instance = make<LocationGeocode>();
  return instance;
}

void LocationGeocode::ConvertLocationData(Shared<CoreLocationData> locationData,
                                          LocationServicesDidUpdateEventHandler callback) {
  HOTFIX(ConvertLocationData, locationData, callback);
  ClientLog::Instance->LogEx("=====> Start ConvertLocationData...");
  // Checked before the time limit, so a null record doesn't use up the two seconds.
  if (!locationData) return ClientLog::Instance->LogError("=====> ConvertLocationData Error : locationData is null.");
  const auto now = float(gameClock.realTime);
  // A request accepted at 10.0 sets the limit to 12.0: a call at 11.5 is refused, one at 12.0 goes
  // through. A refusal leaves the limit as it is.
  if (m_fLastCovertTime > now) return ClientLog::Instance->LogError("=====> ConvertLocationData Cancel : Time limit.");
  m_fLastCovertTime = now + pause;

  const auto request = make<GeocodeData>();
  request->data = locationData;
  request->callback = callback;
  m_HttpRequestPrefix = setting("Request") + setting("Key") + setting("Location");
  if (m_HttpRequestPrefix.empty()) {
    complain("Empty Request");
    return request->OnRequestFinish();
  }
  const auto params = make<URLParams>();
  params->Param = request;
  // After a timeout, the callback doesn't get `Param`, so it holds the request itself.
  params->Callback = [this, request](HttpStatusCode status, Shared<Map> table, Shared<List<Any>> list, Any) {
    GetLocationCallback(status, table, list, request);
  };
  // The coordinates follow the prefix directly, latitude first: 31.5 and 121.5 append
  // "31.5,121.5".
  HttpUtil::Instance->RequestUrl(formatText("{0}{1},{2}", m_HttpRequestPrefix, locationData->latitude, locationData->longitude),
                                 params);
  // The timer isn't cancelled by a reply. It then finds the callback already taken and does
  // nothing.
  EventMgr::get_Instance()->PushTimeEvent([request](const Any&) { request->OnRequestFinish(); }, {}, patience, false);
}

void LocationGeocode::GetLocationCallback(HttpStatusCode status, Shared<Map> table, Shared<List<Any>> list, Any param) {
  HOTFIX(GetLocationCallback, status, table, list, param);
  const Shared<GeocodeData> request = param.object<GeocodeData>();
  if (!request) return;
  // Each branch leads on to OnRequestFinish, so the caller also hears of a failed request, without
  // waiting for the timer.
  if (status != HttpStatusCode::OK)
    complain(nameOf(status));
  else if (table)
    request->SetCity(ParseResult(table));
  else
    complain("Wrong data format");
  request->OnRequestFinish();
}

Shared<LocationGeocode::CityData> LocationGeocode::ParseResult(Shared<Map> table) {
  HOTFIX(ParseResult, table);
  if (!table) return nullptr;
  try {
    // Read by way of its text, so a number and a numeral in quotes both count. Zero is the status
    // that goes on; others are logged as failures.
    const auto status = parseInteger<int>(textOf(part(table, m_StatusKey)));
    if (!status || !table->ContainsKey(m_ResultKey)) return complain("Wrong data format"), nullptr;
    if (*status) return complain("Status " + std::to_string(*status)), nullptr;
    const Any address = part(part(table, m_ResultKey), m_AddressKey);
    // Without this check, part would find nothing below, and the caller would still get a CityData
    // as if the lookup had worked.
    if (!address.object<Map>() && !address.exactly<LuaTableRef>()) return complain("Wrong data format"), nullptr;
    const auto city = make<CityData>();
    city->province = part(address, m_ProvinceKey).toText();
    city->city = part(address, m_CityKey).toText();
    ClientLog::Instance->LogEx("Get location result: " + city->ToString());
    return city;
  } catch (const std::exception& failure) {
    // A failure must not leave this function, or GetLocationCallback would not reach
    // OnRequestFinish.
    complain(failure.what());
    return nullptr;
  }
}

void LocationGeocode::GeocodeData::SetCity(Shared<CityData> cityData) {
  HOTFIX(SetCity, cityData);
  if (!data || !cityData) return;
  // An empty name leaves what the record already had.
  if (!cityData->city.empty()) data->locality = cityData->city;
  if (!cityData->province.empty()) data->administrativeArea = cityData->province;
}

void LocationGeocode::GeocodeData::OnRequestFinish() {
  HOTFIX(OnRequestFinish);
  // The callback is taken out before it runs, so a second call finds none, even one made from
  // inside the callback.
  if (const auto waiting = std::exchange(callback, nullptr); waiting && data) waiting(data);
}

MEMBERS(LocationGeocode::CityData) { return {FIELD(province), FIELD(city), METHOD(ToString), CONSTRUCTOR()}; }
MEMBERS(LocationGeocode::GeocodeData) {
  return {FIELD(data), FIELD(callback), METHOD(SetCity), METHOD(OnRequestFinish), CONSTRUCTOR()};
}
MEMBERS(LocationGeocode) {
  return {METHOD(GetInstance), METHOD(ConvertLocationData), METHOD(ParseResult), HIDDEN(GetLocationCallback),
          HIDDEN_FIELD(m_HttpRequestPrefix), HIDDEN_FIELD(m_StatusKey), HIDDEN_FIELD(m_ResultKey), HIDDEN_FIELD(m_AddressKey),
          HIDDEN_FIELD(m_ProvinceKey), HIDDEN_FIELD(m_CityKey), HIDDEN_FIELD(m_fLastCovertTime), HOST_CONSTRUCTOR};
}

}  // namespace dance
