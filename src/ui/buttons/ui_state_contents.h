// Gives an object three looks: normal, selected, disabled. It stands on a sprite, texture or label inside a tab, a radio button
// or whatever scripts switch. In a scene file:
//
//   {"class": "UIStateContents", "selectedSprite": "tab-on", "selectedScale": [1.1, 1.1, 1],
//   "disableSpriteColor": [0.5, 0.5, 0.5, 1]}
//
// What each state says is in state_looks.inc: normalSprite, selectedSprite, disableSprite, and so on.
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
  // Added to the place where it woke, and times its scale; disabled it stands as normal. A selected sprite also rises by the
  // whole part of z.
  Vector3 normalPosition, selectedPosition, normalScale{1, 1, 1}, selectedScale{1, 1, 1};

  State defaultState = State::Normal;
  bool setData = true;         // otherwise only place and size change
  bool manualControl = false;  // its tab leaves it to the scripts
  bool showAnim = false;       // for the scripts

  /// These two do nothing while it is disabled.
  void OnNormalState();
  void OnSelectedState();
  /// Enabled again it is normal.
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
  /// Finds its widget and how that stands, and takes its first state: when it wakes, or before that when it is told one.
  void begin();
  void beginAs(const UIStateContents& original, const CloneMap& map);
  void paint(State state, LabelColorStyle style);
  void place(Vector3 offset, Vector3 scale);
  void showNormal();
  void applyStyle(LabelColorStyle style);

  Handle<Sprite> m_Sprite;
  Handle<UITexture> m_Texture;
  Handle<UILabel> m_Label;
  Handle<SceneObject> m_Object;  // its own one when that has no widget
  Vector3 mOldPosition, mOldScale;
  int mOldDepth = 1;
  std::optional<int> raisedDepth_;  // that a copy takes over from a selected sprite, and gives back as it begins
  State nowState = State::Normal;
  bool begun_ = false;
};

}  // namespace dance
