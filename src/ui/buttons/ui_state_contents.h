// Gives an object three looks: normal, selected, disabled. It belongs on a sprite, texture or label inside a tab, a radio
// button or anything else that scripts select. In a scene file:
//
//   {"class": "UIStateContents", "selectedSprite": "tab-on", "selectedScale": [1.1, 1.1, 1],
//   "disableSpriteColor": [0.5, 0.5, 0.5, 1]}
//
// state_looks.inc lists what can be set for each state: normalSprite, selectedSprite, disableSprite, and so on.
#pragma once
#include "ui/text/label/ui_label.h"
#include "ui/textures/ui_texture.h"
#include "widgets/sprites/sprite.h"

namespace dance {

class UIStateContents : public Component {
  CLASS(UIStateContents, Component)
 public:
  NESTED_ENUM(UIStateContents, State, Normal, Selected, Disable);
  using LabelColorStyle = UILabel::LabelColorStyle;
  UIStateContents();

#define VALUE(type, name, first) type normal##name = first, selected##name = first, disable##name = first;
#include "ui/buttons/state_looks.inc"
#undef VALUE
  // Offsets from the position that the object had when it woke, and factors for its scale (without a widget: the scale itself).
  // A disabled object uses the normal ones. The whole part of selectedScale.z is also added to the depth of a selected sprite.
  Vector3 normalPosition, selectedPosition, normalScale{1, 1, 1}, selectedScale{1, 1, 1};

  State defaultState = State::Normal;
  bool setData = true;         // false: a state only changes the place, size and depth
  bool manualControl = false;  // tabs leave this look to the scripts
  bool showAnim = false;       // used by scripts only

  /// These two do nothing while the object is disabled.
  void OnNormalState();
  void OnSelectedState();
  /// Disables the object, or enables it again, with the normal look.
  void OnDisableState(bool bDisable);
  void UpdateDefaultState();

  State get_NowState();
  Handle<Atlas> get_SpriteAtlas();
  std::string get_SpriteName();
#define STATE(state)                                   \
  LabelColorStyle get_##state##ColorStyle();           \
  void set_##state##ColorStyle(LabelColorStyle value); \
  void Apply##state##ColorStyle();
  STATE(Normal)
  STATE(Selected) STATE(Disable)
#undef STATE

      void Awake() override;

 private:
  struct Look;
  Look look(State state) const;
  /// Finds the widget, records its place and scale, and shows the first state. Runs in Awake, or earlier if a state is set.
  void begin();
  void beginAs(const UIStateContents& original, const CloneMap& map);
  void paint(State state, LabelColorStyle style);
  void place(Vector3 offset, Vector3 scale);
  void showNormal();
  void applyStyle(LabelColorStyle style);

  Handle<Sprite> m_Sprite;
  Handle<UITexture> m_Texture;
  Handle<UILabel> m_Label;
  Handle<SceneObject> m_Object;  // its own object, if that has no widget
  Vector3 mOldPosition, mOldScale;
  int mOldDepth = 1;
  std::optional<int> raisedDepth_;  // on the copy of a selected sprite: its raised depth, which `begin` lowers again
  State nowState = State::Normal;
  bool begun_ = false, woken_ = false;
};

}  // namespace dance
