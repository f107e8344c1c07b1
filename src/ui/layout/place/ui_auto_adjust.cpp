/*
 * Lines up the active widgets of a list in a row and stretches a background behind them. Awake and
 * a timed Update both run AutoAdjust, which measures the widgets and hands them to aroundMiddle or
 * fromSide, depending on startPivot. Both place each widget from the one before it, so the order
 * of the list is the order of the row, and the length they return sets the background's scale.
 */
#include "ui/layout/place/ui_auto_adjust.h"

#include "engine/clock.h"
#include "ui/text/label/ui_label.h"

namespace dance {

namespace {

enum class Column { Left, Middle, Right };
// Relies on the pivots being numbered left, middle, right in each group of three: 4 % 3 is 1, the
// middle.
Column columnOf(WidgetPivot pivot) { return Column(int(pivot) % 3); }

float placeOf(const Widget& widget) { return widget.get_transform()->get_localPosition().x; }
void put(const Widget& widget, float x) {
  const Vector3 place = widget.get_transform()->get_localPosition();
  widget.get_transform()->set_localPosition({x, place.y, place.z});
}

}  // namespace

// One widget's measurements for a single layout. It refers to the widget and is gone when
// AutoAdjust returns.
struct UIAutoAdjust::Item {
  Widget& widget;
  float offset;
  float width;     // for a label, the width of its text
  float ownWidth;  // for a label, that width divided by its scale

  Item(Widget& widget, float offset) : widget(widget), offset(offset) {
    const float scale = widget.get_transform()->get_localScale().x;
    // For anything but a label, the horizontal scale is itself the width.
    width = ownWidth = scale;
    // This compares the exact class, so a class derived from UILabel would be measured by its
    // scale.
    if (&widget.classInfo() != &classOf<UILabel>()) return;
    width = static_cast<UILabel&>(widget).get_realTextSizeWithRightTextSpace().x;
    // A label with a text width of 60 and a scale of 20 gets 3; a scale of 0 must not be divided
    // by.
    ownWidth = scale != 0 ? width / scale : 0;
  }
};

void UIAutoAdjust::Awake() {
  HOTFIX(Awake);
  AutoAdjust();
}
void UIAutoAdjust::Update() {
  HOTFIX(Update);
  if (!(gameClock.time > double(mTick) + double(updateInterval))) return;
  AutoAdjust();
  mTick = float(gameClock.time);
}
float UIAutoAdjust::GetOffset(int index) {
  HOTFIX(GetOffset, index);
  return allOffset && std::size_t(index) < allOffset->items.size() ? allOffset->items[std::size_t(index)] : 0;
}

void UIAutoAdjust::AutoAdjust() {
  HOTFIX(AutoAdjust);
  if (!allWidget) return;
  std::vector<Item> row;
  // Offsets go by the index in allWidget, so a hidden widget takes no room in the row and doesn't
  // shift the offsets of the others.
  for (int i = 0; i < allWidget->get_Count(); ++i)
    if (auto* widget = allWidget->get_Item(i).get(); widget && widget->owner().get_activeSelf())
      row.emplace_back(*widget, GetOffset(i));
  const float length = columnOf(startPivot) == Column::Middle ? aroundMiddle(row) : fromSide(row);
  if (!backSprite) return;
  auto& back = *backSprite->get_transform();
  const Vector3 size = back.get_localScale();
  // With the row's pivot the background grows in the same direction as the row.
  backSprite->set_pivot(startPivot);
  put(*backSprite, backOffset);
  back.set_localScale({length + backLength, size.y, size.z});
}

float UIAutoAdjust::fromSide(const std::vector<Item>& row) {
  const Column start = columnOf(startPivot);
  const float side = start == Column::Left ? 1 : -1, space = side * mySpace;
  float length = 0;
  const Item* previous = nullptr;
  // The first widget stays where it is and anchors the rest.
  for (auto& item : row) {
    length += space + item.width + item.offset;
    if (previous) {
      // A widget reaches from its pivot to the opposite side, or from a pivot in the middle to both.
      const Column before = columnOf(previous->widget.get_pivot()), now = columnOf(item.widget.get_pivot());
      const float rest = before == Column::Middle ? previous->width : before == start ? side * previous->width : 0,
                  reach = now == Column::Middle ? item.ownWidth : now == start ? 0 : side * item.ownWidth;
      // With left pivots, a previous widget at 10 that is 50 wide and a space of 2, this one goes
      // to 62. The previous place is read after it was set, so the widgets must be handled in
      // order.
      put(item.widget, placeOf(previous->widget) + rest + reach + space + item.offset);
    }
    previous = &item;
  }
  return length;
}

float UIAutoAdjust::aroundMiddle(const std::vector<Item>& row) {
  float length = 0;
  for (auto& item : row) {
    length += item.width + mySpace + item.offset;
    // All widgets get a middle pivot here, so the places set below are their centres.
    item.widget.set_pivot(startPivot);
  }
  const Item* previous = nullptr;
  for (auto& item : row) {
    // Widths of 40 and 20 with a space of 2 make a length of 64: the first centre is -32 + 20 =
    // -12, the second -12 + 20 + 2 + 10 = 20.
    put(item.widget,
        item.width / 2 + (previous ? placeOf(previous->widget) + previous->width / 2 + mySpace + item.offset : -length / 2));
    previous = &item;
  }
  return length;
}

MEMBERS(UIAutoAdjust) {
  return {FIELD(startPivot), FIELD(mySpace), FIELD(backOffset), FIELD(backLength), FIELD(updateInterval), FIELD(backSprite),
          FIELD(allWidget), FIELD(allOffset), FIELD(mTick), HIDDEN(Awake), HIDDEN(Update), HIDDEN(OnDestroy),
          HIDDEN(AutoAdjust), HIDDEN(GetOffset), HOST_CONSTRUCTOR};
}

}  // namespace dance
