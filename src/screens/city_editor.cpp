#include "screens/city_editor.h"

#include "engine/binding/utf16.h"
#include "engine/routine.h"
#include "engine/system_facts.h"
#include "foundation/calls/script_calls.h"
#include "foundation/log/client_log.h"
#include "luahost/message_box.h"
#include "luahost/script_class.h"
#include "net/connection/client_network.h"
#include "platform/location/core_location_android.h"
#include "stage/actors/player_control.h"

namespace dance {

std::string CityEditor::get_City() {
  HOTFIX_STATIC(get_City);
  if (!locationData) return "";
  const auto area = locationData->administrativeArea.value_or("");
  return area.empty() ? locationData->locality.value_or("") : area;
}
void CityEditor::set_Location(std::string value) {
  HOTFIX_STATIC(set_Location, value);
  if (txtLocation) txtLocation->set_text(toUtf16(value));
}
void CityEditor::set_isUpdate(bool value) {
  HOTFIX_STATIC(set_isUpdate, value);
  if (objWaiting) objWaiting->SetActive(value);
}

Shared<Routine> CityEditor::refuseLater() {
  co_await seconds(2);
  receive("ServiceDisallowed", {});
}
void CityEditor::ManualStartUpdatingLocation() {
  HOTFIX(ManualStartUpdatingLocation);
  set_Location("");
  set_isUpdate(true);
  if (systemFacts.onPhone())
    StartUpdatingLocation();
  else
    startRoutine(refuseLater());
}
void CityEditor::StartUpdatingLocation() {
  HOTFIX_STATIC(StartUpdatingLocation);
  CoreLocationManager::add_locationServicesDidUpdate(updated);
  CoreLocationManager::add_locationServicesDidFailed(failed);
  CoreLocationAndroid::startUpdatingLocation();
}
void CityEditor::StopUpdatingLocation() {
  HOTFIX_STATIC(StopUpdatingLocation);
  CoreLocationManager::remove_locationServicesDidUpdate(updated);
  CoreLocationManager::remove_locationServicesDidFailed(failed);
  CoreLocationAndroid::stopUpdatingLocation();
}

void CityEditor::LocationServicesDidUpdateEventHandler(Shared<CoreLocationData> _locationData) {
  HOTFIX_STATIC(LocationServicesDidUpdateEventHandler, _locationData);
  ClientLog::Instance->LogWarningEx("==================>> LocationServicesDidUpdateEventHandler");
  StopUpdatingLocation();
  DoChangeLocation(_locationData);
}
void CityEditor::DoChangeLocation(Shared<CoreLocationData> _locationData) {
  HOTFIX_STATIC(DoChangeLocation, _locationData);
  locationData = _locationData;
  set_Location(get_City());
  set_isUpdate(false);
  auto* network = ClientNetwork::current();
  auto* player = PlayerControl::GetInstance();
  if (!network || !network->IsConnected() || !player || !player->get_ControlPlayer()) return;
  if (!player->GetControlPlayerCharId()) return;
  const AnyList place{get_City(), get_Latitude(), get_Longitude()};
  ScriptCalls::CSCallLua("GetBusinessCardMgr", "SendBusinessCardLoacationMsg", true, place);
}
void CityEditor::LocationServicesDidFailedEventHandler(bool serviceDisallowed) {
  HOTFIX_STATIC(LocationServicesDidFailedEventHandler, serviceDisallowed);
  set_Location("");
  set_isUpdate(false);
  locationData = nullptr;
  StopUpdatingLocation();
  ClientLog::Instance->LogWarningEx("==================>> LocationServicesDidFailedEventHandler");
  if (!serviceDisallowed || !get_isBusinessCardEditNow()) return;
  isShowTip = true;
  MessageBox::Instance->CreateTipIdBox(MESSAGE_ID::CORE_LOCATION_SERVICE_DISALLOWED, 3);
}

MemberList CityEditor::members() {
  return {FIELD(locationData), FIELD(txtLocation), FIELD(objWaiting), FIELD(isShowTip), READONLY(LocationData),
          READONLY(isDetect), READONLY(City), READONLY(Latitude), READONLY(Longitude), METHOD(ManualStartUpdatingLocation),
          METHOD(StartUpdatingLocation), METHOD(StopUpdatingLocation), HIDDEN(get_isBusinessCardEditNow), HIDDEN(set_Location),
          HIDDEN(set_isUpdate), HIDDEN(LocationServicesDidUpdateEventHandler), HIDDEN(DoChangeLocation),
          HIDDEN(LocationServicesDidFailedEventHandler)};
}
static const ScriptClass city{
    .name = "CityEditorCtrl", .base = extends<CityEditor>(), .handlers = {hidden("ServiceDisallowed")}};

}  // namespace dance
