// Is on or off, turns with each click and tells it by a message. In a scene file, on an object with a
// collider:
//
//   {"class": "CheckBox", "mark": "@/Box/Tick:Sprite", "isChecked": true, "functionName": "OnShowNames"}
#pragma once
#include "widgets/widget.h"

namespace dance {

class CheckBox : public Component {
  PLAIN_CLASS(CheckBox, Component)
 public:
  Handle<Widget> mark;                // seen while it is on
  Handle<SceneObject> eventReceiver;  // its own object, unless another is set
  std::string functionName = "OnActivate";
  bool turnsByClick = true;  // else only its owner turns it

  bool get_isChecked() const { return checked_; }
  void set_isChecked(bool checked);
  void OnClick();
  void Start() override { show(); }

 private:
  void show();
  bool checked_ = false;
};

}  // namespace dance
