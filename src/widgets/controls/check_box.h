// A box that is on or off. Each click changes it, and each change sends a message. In a scene file, on an object with a
// collider:
//
//   {"class": "CheckBox", "mark": "@/Box/Tick:Sprite", "isChecked": true, "functionName": "OnShowNames"}
#pragma once
#include "widgets/widget.h"

namespace dance {

class CheckBox : public Component {
  PLAIN_CLASS(CheckBox, Component)
 public:
  Handle<Widget> mark;                // visible while the box is on
  Handle<SceneObject> eventReceiver;  // gets the message; when not set, the box's own object
  std::string functionName = "OnActivate";
  bool turnsByClick = true;  // false: clicks do nothing, and only code changes the box

  bool get_isChecked() const { return checked_; }
  void set_isChecked(bool checked);
  void OnClick();
  void Start() override { show(); }

 private:
  void show();
  bool checked_ = false;
};

}  // namespace dance
