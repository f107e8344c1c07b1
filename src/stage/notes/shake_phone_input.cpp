/*
 * Reads the vertical acceleration at intervals and tells the listeners how much it changed since
 * the last reading. Update does it all on the frame clock, and old_y carries the reading over to
 * the next one.
 */
#include "stage/notes/shake_phone_input.h"

#include "engine/binding/script_event.h"
#include "engine/clock.h"
#include "engine/drawing/input.h"
#include "foundation/log/client_log.h"
#include "foundation/switches/common_defines.h"

namespace dance {

void ShakeSensor::add_shakePhoneEvent(BackShakeForce value) {
  HOTFIX(add_shakePhoneEvent, value);
  shakePhoneEvent.add(std::move(value));
}
void ShakeSensor::remove_shakePhoneEvent(BackShakeForce value) {
  HOTFIX(remove_shakePhoneEvent, value);
  shakePhoneEvent.remove(value);
}

void ShakeSensor::Awake() {
  HOTFIX(Awake);
  // Starts with a full interval, so the first Update in which time has passed takes a reading at
  // once.
  timer = time;
}
void ShakeSensor::Update() {
  HOTFIX(Update);
  timer += gameClock.delta;
  if (!(timer > time)) return;
  timer = 0;
  // Must come before old_y is overwritten. The first reading is compared with 0: at -1 it reports
  // -1.
  offset_y = input.acceleration.y - old_y;
  old_y = new_y = input.acceleration.y;
  if (offset_y == 0) return;
  if (CommonDefines::IsDevVersion()) ClientLog::Instance->Log("shakeforce.y:::" + Any(offset_y).toText());
  if (const auto hears = shakePhoneEvent) hears(offset_y);
}

MemberList ShakeSensor::members() {
  return {FIELD(time),  FIELD(timer), FIELD(old_y),  FIELD(new_y),  FIELD(offset_y),
          FIELD(max_y), FIELD(min_y), FIELD(thisGo), HIDDEN(Awake), BASE_CALL(Awake),
          HIDDEN(Update), EVENT(shakePhoneEvent), HIDDEN_FIELD(shakePhoneEvent)};
}

static const ScriptClass shaken{.name = "ShakePhoneInput", .base = extends<ShakeSensor>(), .hooks = {"ResetTimer"}};

}  // namespace dance
