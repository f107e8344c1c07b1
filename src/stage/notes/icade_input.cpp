/*
 * Turns the state of a controller's buttons into one letter and hands it to the listeners, who can
 * compare it with a key through CheckKeyCode. The listeners, the map of the keys and the active
 * flag are static, so there is one set for the whole program. keys() sets up the map and the scene
 * object on first use.
 */
#include "stage/notes/icade_input.h"

#include "engine/binding/script_event.h"
#include "engine/scene_object.h"

namespace dance {

Map& iCadeInput::keys() {
  if (iCadeButtonDict) return *iCadeButtonDict;
  // The map is stored before the object is made, so a call of keys() during that finds it and
  // returns at once.
  iCadeButtonDict = make<Map>();
  constexpr const char* name = "iCade Manager";
  if (!SceneObject::find(name)) {
    for (auto [letter, key] : {std::pair('w', 273), {'d', 275}, {'x', 274}, {'a', 276}, {'y', 32}})
      iCadeButtonDict->items[std::int64_t(letter)] = key;
    auto& manager = SceneObject::create(name);
    manager.keepAlive();
    manager.add<iCadeInput>();
  }
  return present(iCadeButtonDict.get());
}
Shared<Map> iCadeInput::get_iCadeButtonDict() { HOTFIX_STATIC(get_iCadeButtonDict); return &keys(); }
void iCadeInput::set_iCadeButtonDict(Shared<Map> keys) { HOTFIX_STATIC(set_iCadeButtonDict, keys); iCadeButtonDict = keys; }

// keys() is called only for its effect, the setup on first use; the flag is the result.
bool iCadeInput::IsActive() { HOTFIX_STATIC(IsActive); return keys(), isActived; }
void iCadeInput::Activate(bool state) {
  HOTFIX_STATIC(Activate, state);
  keys();
  isActived = state;
}

iCadeInput::Letter iCadeInput::GetButton(int state) {
  HOTFIX_STATIC(GetButton, state);
  // Each button has one bit, tested from the top: state 5 has bits 0 and 2 set and gives 'x'.
  for (int button = 11; button >= 0; --button)
    if (state >> button & 1) return Letter(OnStates[button]);
  return 0;
}
void iCadeInput::EngineButtonDownCallBack(int button) {
  HOTFIX_STATIC(EngineButtonDownCallBack, button);
  // `button` is the whole state here, not an index. The listeners are called through a copy, as
  // one of them may add or remove others meanwhile.
  if (const auto hears = _userButtonDownCallbacks) hears(GetButton(button));
}
void iCadeInput::AddICadeButtonDownCallback(ButtonCallback callback) {
  HOTFIX_STATIC(AddICadeButtonDownCallback, callback);
  keys();
  _userButtonDownCallbacks.add(std::move(callback));
}
void iCadeInput::RemoveICadeButtonDownCallback(ButtonCallback callback) {
  HOTFIX_STATIC(RemoveICadeButtonDownCallback, callback);
  _userButtonDownCallbacks.remove(callback);
}
void iCadeInput::ClearICadeButtonDownCallbacks() {
  HOTFIX_STATIC(ClearICadeButtonDownCallbacks);
  _userButtonDownCallbacks.clear();
}
bool iCadeInput::CheckKeyCode(Letter button, int keyBind) {
  HOTFIX_STATIC(CheckKeyCode, button, keyBind);
  const auto& known = keys().items;
  const auto found = known.find(std::int64_t(button));
  // A letter without an entry matches no key.
  return found != known.end() && found->second.as<int>() == keyBind;
}

MEMBERS(iCadeInput) {
  return {FIELD(OnStates), FIELD(OffStates), FIELD(isActived), PROPERTY(iCadeButtonDict), METHOD(IsActive), METHOD(Activate),
          METHOD(GetButton), METHOD(EngineButtonDownCallBack), METHOD(AddICadeButtonDownCallback),
          METHOD(RemoveICadeButtonDownCallback), METHOD(ClearICadeButtonDownCallbacks), METHOD(CheckKeyCode),
          METHOD(RequireInputFocus), HIDDEN_FIELD(_userButtonDownCallbacks), HIDDEN_FIELD(_userButtonUpCallbacks),
          HIDDEN_FIELD(_userEventCallbacks), HOST_CONSTRUCTOR};
}

}  // namespace dance
