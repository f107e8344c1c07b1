// An external controller that reports its buttons as letters, one when a button goes down and another when it comes up. Scripts
// or a plug-in pass the buttons' state to this class, which calls its listeners with the letter:
//
//   local buttons = Host.iCadeInput
//   buttons.AddICadeButtonDownCallback(function(letter) if buttons.CheckKeyCode(letter, 32) then jump() end end)
#pragma once
#include "engine/binding/map.h"
#include "engine/component.h"

namespace dance {

class iCadeInput : public Component {
  CLASS(iCadeInput, Component)
 public:
  using Letter = char16_t;
  using ButtonCallback = Callback<void(Letter)>;

  iCadeInput() { HOTFIX_NEW(); }

  // The letters of the buttons 0 to 11.
  static constexpr const char* OnStates = "wdxayhujikol";
  static constexpr const char* OffStates = "eczqtrfnmpgv";
  inline static bool isActived = false;
  /// Maps each letter to the key that it stands for.
  static Shared<Map> get_iCadeButtonDict();
  static void set_iCadeButtonDict(Shared<Map> keys);

  static bool IsActive();
  static void Activate(bool state);
  /// Returns the letter of the highest button that is down, or 0 if there is none.
  static Letter GetButton(int state);
  static void EngineButtonDownCallBack(int button);
  static void AddICadeButtonDownCallback(ButtonCallback callback);
  static void RemoveICadeButtonDownCallback(ButtonCallback callback);
  static void ClearICadeButtonDownCallbacks();
  static bool CheckKeyCode(Letter button, int keyBind);
  static void RequireInputFocus() { HOTFIX_STATIC(RequireInputFocus); }

 private:
  /// The first call makes the controller's scene object. If that exists already, the map of the keys stays empty.
  static Map& keys();

  inline static Shared<Map> iCadeButtonDict;
  inline static Event<void(Letter)> _userButtonDownCallbacks;
  inline static ButtonCallback _userButtonUpCallbacks;
  inline static Callback<void(int)> _userEventCallbacks;
};

}  // namespace dance
