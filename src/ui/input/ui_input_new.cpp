/*
 * Shifts a text field's label sideways so that it fits the panel's width. The shift is worked out
 * again after each update and each caret flash, starting from initPosX and not from the label's
 * last position, so it can't add up. ClipText and RevertClipText put a panel on a parent object or
 * remove it, and then redraw the label.
 */
#include "ui/input/ui_input_new.h"

namespace dance {

void UIInputNew::Awake() {
  HOTFIX(Awake);
  UIInput::Awake();
  if (label && !std::exchange(copied_, false)) initPosX = label->get_transform()->get_localPosition().x;
  // From here on initPosX counts as read, so later copies take it over.
  begun_ = true;
}
void UIInputNew::RepeatingFlashCarat() {
  HOTFIX(RepeatingFlashCarat);
  UIInput::RepeatingFlashCarat();
  CalculatePosition();
}
void UIInputNew::Update() {
  HOTFIX(Update);
  UIInput::Update();
  CalculatePosition();
}

void UIInputNew::CalculatePosition() {
  HOTFIX(CalculatePosition);
  if (!label) return;
  const float room = label->get_panel()->clipRange.z;
  // A panel without a width leaves nothing to fit the text into, so the label stays where it is.
  if (!(room > 0)) return;
  const float width = label->get_realTextSizeWithRightTextSpace().x;
  Transform& at = *label->get_transform();
  const Vector3 place = at.get_localPosition();
  // With room 200 and initPosX 10, a text of width 150 stays at 10, while one of width 260 goes to
  // -60 and so ends at 200.
  at.set_localPosition({room < width + initPosX ? room - width : initPosX, place.y, place.z});
}

void UIInputNew::ClipText(float offset, SceneObject* parent, Panel* totalPanel) {
  HOTFIX(ClipText, offset, parent, totalPanel);
  if (!label || !parent || !totalPanel) return;
  Panel* own = parent->component<Panel>();
  // A panel that is already there is used again and only gets new values.
  if (!own) own = &parent->add<Panel>();
  own->clipping = totalPanel->clipping;
  own->clipSoftness = totalPanel->clipSoftness;
  const float width = totalPanel->clipRange.z - offset;
  // The first two numbers are the centre: a width of 200 puts it at 100, so the area runs from 0
  // to 200.
  own->clipRange = {width / 2, 0, width, totalPanel->clipRange.w};
  drawAnew();
}
void UIInputNew::RevertClipText(SceneObject* parent) {
  HOTFIX(RevertClipText, parent);
  if (parent) SceneObject::destroy(parent->component<Panel>());
  drawAnew();
}
void UIInputNew::drawAnew() {
  if (!label) return;
  label->set_enabled(false);
  label->set_enabled(true);
}

/// The original's label may have moved with its text, so a copy keeps initPosX instead of reading it from the label.
void UIInputNew::beginAs(const UIInputNew& original, const CloneMap&) { copied_ = original.begun_ || original.copied_; }

MEMBERS(UIInputNew) {
  return {FIELD(initPosX), CLONED(beginAs), METHOD(CalculatePosition), METHOD(ClipText), METHOD(RevertClipText), HIDDEN(Awake),
          HIDDEN(RepeatingFlashCarat), HIDDEN(Update), BASE_CALL(Awake), BASE_CALL(RepeatingFlashCarat), BASE_CALL(Update),
          HOST_CONSTRUCTOR};
}

}  // namespace dance
