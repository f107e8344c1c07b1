/*
 * Switches a widget between a normal, a selected and a disabled look. Whichever comes first, Awake
 * or a state change, runs begin, which records the object's own place, scale and depth and shows
 * the default state. The state methods then paint that state's values and place the object
 * relative to what was recorded, so switching back and forth doesn't add up. nowState decides
 * which changes are let through, and a copy first undoes the look of its original.
 */
#include "ui/buttons/ui_state_contents.h"

#include "engine/scene_object.h"
#include "ui/layout/snapshots/ui_auto_align.h"
#include "ui/text/label/widget_start.h"

namespace dance {

/// The values of one state.
struct UIStateContents::Look {
#define VALUE(type, name, first) const type& name;
#include "ui/buttons/state_looks.inc"
#undef VALUE
};
UIStateContents::Look UIStateContents::look(State state) const {
  const auto pick = [state](auto& normal, auto& selected, auto& disabled) -> auto& {
    return state == State::Normal ? normal : state == State::Selected ? selected : disabled;
  };
// The initializers must be in the order of Look's members, which holds because both lists come
// from state_looks.inc.
#define VALUE(type, name, first) pick(normal##name, selected##name, disable##name),
  return {
#include "ui/buttons/state_looks.inc"
  };
#undef VALUE
}

UIStateContents::UIStateContents() {
  normalAtlasName = "";
  HOTFIX_NEW();
}

void UIStateContents::begin() {
  // Set before anything else, because the state methods at the end call begin again and would
  // otherwise recurse without end.
  if (std::exchange(begun_, true)) return;
  // The position and scale recorded next are the base for all looks, so before Awake the layout is
  // applied first.
  if (!woken_) UIAutoAlign::applyTo(owner());
  mOldPosition = get_transform()->get_localPosition();
  mOldScale = get_transform()->get_localScale();
  m_Sprite = owner().component<Sprite>();
  m_Texture = owner().component<UITexture>();
  m_Label = owner().component<UILabel>();
  if (!woken_ && m_Label) m_Label->takeOwnStyle();  // now, or it would replace this look when the label wakes
  if (!m_Sprite && !m_Texture && !m_Label) m_Object = get_sceneObject();
  if (m_Sprite) {
    // Only copies can have a raisedDepth_. If the sprite still has that depth, it goes back to the
    // original's old one; any other depth was set since and becomes the new base. With 6 raised
    // and 5 old, a sprite at 6 returns to 5 and one at 20 stays at 20.
    if (m_Sprite->get_depth() == std::exchange(raisedDepth_, {})) m_Sprite->set_depth(mOldDepth);
    mOldDepth = m_Sprite->get_depth();
    // States without an atlas or sprite name of their own take the sprite's current ones. This has
    // to come before the first paint, which would replace them.
    for (auto* atlas : {&normalAtlas, &selectedAtlas, &disableAtlas})
      if (!*atlas) *atlas = m_Sprite->get_atlas();
    for (auto* name : {&normalSprite, &selectedSprite, &disableSprite})
      if (name->empty()) *name = m_Sprite->get_spriteName();
  }
  if (defaultState == State::Disable) return OnDisableState(true);
  defaultState == State::Selected ? OnSelectedState() : OnNormalState();
}

void UIStateContents::Awake() {
  // If a state was set earlier, begin has already run and does nothing here, so that state stays.
  woken_ = true;
  HOTFIX(Awake);
  begin();
}
void UIStateContents::UpdateDefaultState() {
  HOTFIX(UpdateDefaultState);
  // This comes first because it alone leads out of the disabled state: the other two methods
  // return at once while nowState is Disable.
  OnDisableState(defaultState == State::Disable);
  if (defaultState != State::Disable) defaultState == State::Selected ? OnSelectedState() : OnNormalState();
}

void UIStateContents::OnNormalState() {
  HOTFIX(OnNormalState);
  begin();
  if (nowState == State::Disable) return;
  paint(State::Normal, normalColorStyle);
  showNormal();
  nowState = State::Normal;
}
void UIStateContents::OnSelectedState() {
  HOTFIX(OnSelectedState);
  begin();
  // Besides a disabled object, this turns away one that is already selected. The depth is raised
  // from its current value, so with the default scale two calls would take 5 to 6 and then to 7.
  if (nowState != State::Normal) return;
  paint(State::Selected, selectedColorStyle);
  nowState = State::Selected;
  place(selectedPosition, selectedScale);
  if (m_Sprite) m_Sprite->set_depth(m_Sprite->get_depth() + saturate<std::int16_t>(selectedScale.z));
}
void UIStateContents::OnDisableState(bool bDisable) {
  HOTFIX(OnDisableState, bDisable);
  begin();
  // disableColorStyle also decides whether the normal look uses its style when the object is enabled again. Before
  // it wakes it keeps its style, though: screens that set up their tabs early also enable those that were never disabled.
  const bool keepsStyle = !woken_ && !bDisable && disableColorStyle == LabelColorStyle::None;
  paint(bDisable ? State::Disable : State::Normal, keepsStyle ? normalColorStyle : disableColorStyle);
  showNormal();
  nowState = bDisable ? State::Disable : State::Normal;
}

void UIStateContents::paint(State state, LabelColorStyle style) {
  if (!setData) return;
  const Look look = this->look(state);
  if (m_Sprite) {
    m_Sprite->set_atlas(look.Atlas);
    m_Sprite->set_spriteName(look.Sprite);
    m_Sprite->set_color(look.SpriteColor);
  }
  if (m_Texture) m_Texture->set_color(look.SpriteColor);
  if (!m_Label) return;
  // The style passed in only decides between a preset and the single values; which preset is
  // applied depends on the state. Enabling an object that has a disableColorStyle thus applies
  // normalColorStyle.
  if (style != LabelColorStyle::None) {
    if (state == State::Normal) ApplyNormalColorStyle();
    if (state == State::Selected) ApplySelectedColorStyle();
    if (state == State::Disable) ApplyDisableColorStyle();
  } else {
    m_Label->set_effectStyle(look.EffectStyle);
    m_Label->set_effectColor(look.EffectColor);
    m_Label->set_effectColor2(look.EffectColor2);
    m_Label->set_applyGradient(look.Gradient);
    m_Label->set_gradientTop(look.GradientTop);
    m_Label->set_gradientBottom(look.GradientBottom);
    m_Label->set_color(look.Color);
    m_Label->set_effectDistance(look.EffectDistance);
    m_Label->set_effectDistance2(look.EffectDistance2);
  }
  // An ID of 0 leaves the label's text as it is, while an ID without a text empties it.
  if (look.MessageID) m_Label->set_text(WidgetStart::GetMsgTxt(look.MessageID).value_or(u""));
}

// Works from the recorded values, not the current ones, so repeated calls give the same result. At
// a recorded scale of 2, a factor of 1.1 gives 2.2 for a widget, while an object without one is
// set to 1.1.
void UIStateContents::place(Vector3 offset, Vector3 scale) {
  get_transform()->set_localPosition(glm::vec3(mOldPosition) + glm::vec3(offset));
  get_transform()->set_localScale(m_Object ? scale : Vector3(glm::vec3(mOldScale) * glm::vec3(scale)));
}
void UIStateContents::showNormal() {
  place(normalPosition, normalScale);
  if (m_Sprite) m_Sprite->set_depth(mOldDepth);
}

void UIStateContents::applyStyle(LabelColorStyle style) {
  if (m_Label && style > LabelColorStyle::None && style < LabelColorStyle::Max)
    m_Label->set_ColorStyle(style);
}
// Before begin has found the label, a setter only stores the style for a later paint to use.
#define STATE(state, field)                                                     \
  UIStateContents::LabelColorStyle UIStateContents::get_##state##ColorStyle() { \
    HOTFIX(get_##state##ColorStyle);                                            \
    return field;                                                               \
  }                                                                             \
  void UIStateContents::set_##state##ColorStyle(LabelColorStyle value) {        \
    HOTFIX(set_##state##ColorStyle, value);                                     \
    field = value;                                                              \
    Apply##state##ColorStyle();                                                 \
  }                                                                             \
  void UIStateContents::Apply##state##ColorStyle() {                            \
    HOTFIX(Apply##state##ColorStyle);                                           \
    applyStyle(field);                                                          \
  }
STATE(Normal, normalColorStyle)
STATE(Selected, selectedColorStyle)
STATE(Disable, disableColorStyle)
#undef STATE

UIStateContents::State UIStateContents::get_NowState() {
  HOTFIX(get_NowState);
  return nowState;
}
Handle<Atlas> UIStateContents::get_SpriteAtlas() {
  HOTFIX(get_SpriteAtlas);
  return m_Sprite ? m_Sprite->get_atlas() : nullptr;
}
std::string UIStateContents::get_SpriteName() {
  HOTFIX(get_SpriteName);
  return m_Sprite ? m_Sprite->get_spriteName() : "";
}

/// Undoes what the original's look has changed, as the copy starts with the look of its defaultState.
void UIStateContents::beginAs(const UIStateContents& original, const CloneMap&) {
  // Copied even if the original hasn't begun, as it may itself be a copy whose sprite is still
  // raised.
  raisedDepth_ = original.raisedDepth_, mOldDepth = original.mOldDepth;
  if (!original.begun_) return;
  const bool selected = original.nowState == State::Selected;
  // The default normalScale isn't undone, and neither is an offset of zero below: the copy then
  // keeps the scale or position it has, even if something else has set it since.
  if (selected || original.normalScale != Vector3(1, 1, 1)) get_transform()->set_localScale(original.mOldScale);
  if ((selected ? original.selectedPosition : original.normalPosition) != Vector3())
    get_transform()->set_localPosition(original.mOldPosition);
  if (selected && original.m_Sprite) raisedDepth_ = original.m_Sprite->get_depth();
}

MEMBERS(UIStateContents) {
  return {
      HIDDEN_FIELD(mOldScale), CLONED(beginAs),
#define VALUE(type, name, first) FIELD(normal##name), FIELD(selected##name), FIELD(disable##name),
#include "ui/buttons/state_looks.inc"
#undef VALUE
#define STATE(state) PROPERTY(state##ColorStyle), METHOD(Apply##state##ColorStyle)
      STATE(Normal),           STATE(Selected),         STATE(Disable),
#undef STATE
      FIELD(normalPosition),   FIELD(selectedPosition), FIELD(normalScale),
      FIELD(selectedScale),    FIELD(defaultState),     FIELD(setData),
      FIELD(manualControl),    FIELD(showAnim),         METHOD(OnNormalState),
      METHOD(OnSelectedState), METHOD(OnDisableState),  METHOD(UpdateDefaultState),
      READONLY(NowState),      READONLY(SpriteAtlas),   READONLY(SpriteName),
      HIDDEN(Awake),           HIDDEN_FIELD(m_Sprite),  HIDDEN_FIELD(m_Texture),
      HIDDEN_FIELD(m_Label),   HIDDEN_FIELD(m_Object),  HIDDEN_FIELD(mOldPosition),
      HIDDEN_FIELD(mOldDepth), HIDDEN_FIELD(nowState),  HOST_CONSTRUCTOR};
}

}  // namespace dance
