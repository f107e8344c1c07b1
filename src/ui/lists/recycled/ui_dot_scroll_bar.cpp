/*
 * Shows pages as dots cloned from a template sprite and moves a marker sprite onto the dot of the
 * current page. The setters for sprites, direction, page, size and spacing go through change,
 * which marks the bar dirty, and the next Update lays it out in ForceUpdate. A new size or spacing
 * also rebuilds the dots at once, before the listener is told. Start rebuilds first and lays out
 * second, since the layout works on the dots that exist.
 */
#include "ui/lists/recycled/ui_dot_scroll_bar.h"

#include <cmath>

#include "foundation/scene/tree_tools.h"

namespace dance {

// T is deduced from the field alone, so a plain Sprite pointer can be compared with a Handle and
// stored in it. An equal value leaves mIsDirty as it is, because an earlier change may still be
// waiting for Update.
template <class T>
bool UIDotScrollBar::change(T& value, const std::type_identity_t<T>& to) {
  if (value == to) return false;
  value = to;
  return mIsDirty = true;
}
void UIDotScrollBar::tell() {
  if (onChange) onChange(this);
}

Sprite* UIDotScrollBar::get_background() {
  HOTFIX(get_background);
  return mBG;
}
void UIDotScrollBar::set_background(Sprite* value) {
  HOTFIX(set_background, value);
  change(mBG, value);
}
Sprite* UIDotScrollBar::get_foreground() {
  HOTFIX(get_foreground);
  return mFG;
}
void UIDotScrollBar::set_foreground(Sprite* value) {
  HOTFIX(set_foreground, value);
  change(mFG, value);
}
UIDotScrollBar::Direction UIDotScrollBar::get_direction() {
  HOTFIX(get_direction);
  return mDir;
}
void UIDotScrollBar::set_direction(Direction value) {
  HOTFIX(set_direction, value);
  change(mDir, value);
}
int UIDotScrollBar::get_scrollValue() {
  HOTFIX(get_scrollValue);
  return mScroll;
}
void UIDotScrollBar::set_scrollValue(int value) {
  HOTFIX(set_scrollValue, value);
  if (change(mScroll, value)) tell();
}
void UIDotScrollBar::OnScrollEnd(int page) {
  HOTFIX(OnScrollEnd, page);
  set_scrollValue(page);
}
int UIDotScrollBar::get_barSize() {
  HOTFIX(get_barSize);
  return mSize;
}
void UIDotScrollBar::set_barSize(int value) {
  HOTFIX(set_barSize, value);
  if (!change(mSize, value)) return;
  // The listener hears of the new size after the rebuild, but before the next Update has placed
  // the dots.
  RebuildDots();
  tell();
}
int UIDotScrollBar::get_dotPadding() {
  HOTFIX(get_dotPadding);
  return mPadding;
}
void UIDotScrollBar::set_dotPadding(int value) {
  HOTFIX(set_dotPadding, value);
  if (!change(mPadding, value)) return;
  // Spacing doesn't alter the number of dots, so this just replaces missing ones. The new
  // distances show after the next ForceUpdate.
  RebuildDots();
  tell();
}

float UIDotScrollBar::get_alpha() {
  HOTFIX(get_alpha);
  return mFG ? mFG->get_alpha() : mBG ? mBG->get_alpha() : 0;
}
void UIDotScrollBar::set_alpha(float value) {
  HOTFIX(set_alpha, value);
  if (mSize <= 0) return hideAll();
  const auto fade = [value](const Handle<Sprite>& sprite) {
    if (!sprite) return;
    sprite->set_alpha(value);
    sprite->owner().SetActive(value > 0.001f);
  };
  fade(mFG);
  if (mBG) mBG->owner().SetActive(false);
  // The loop runs over a copy, so its iterators stay valid even if mListDots changes meanwhile.
  for (const auto& dot : std::vector(mListDots)) fade(dot);
}
void UIDotScrollBar::hideAll() {
  for (const auto& sprite : {mFG, mBG})
    if (sprite) sprite->owner().SetActive(false);
}

void UIDotScrollBar::RebuildDots() {
  HOTFIX(RebuildDots);
  if (!mBG) return;
  // A negative size would turn into a huge unsigned number, so it counts as 0.
  const auto wanted = std::size_t(std::max(mSize, 0));
  for (; mListDots.size() > wanted; mListDots.pop_back())
    if (mListDots.back()) TreeTools::Destroy(&mListDots.back()->owner());
  // Growing adds empty handles, which the loop below fills with clones beside the template. Dots
  // that still exist keep their objects.
  mListDots.resize(wanted);
  auto& form = mBG->owner();
  for (auto& dot : mListDots)
    if (!dot) dot = form.clone(form.parent()).component<Sprite>();
  if (wanted == 0) hideAll();
}

void UIDotScrollBar::put(Sprite& sprite, Vector3 place) {
  const float along = mDir == Direction::Horizontal ? place.x : place.y;
  sprite.set_pivot(WidgetPivot::Center);
  sprite.get_transform()->set_localPosition(place);
  // Four dots with a spacing of 15 start at -22.5, so they need the correction; five with a
  // spacing of 10 start at -20 and don't.
  if (std::ceil(along) != along) sprite.MakePixelPerfect();
}
void UIDotScrollBar::ForceUpdate() {
  HOTFIX(ForceUpdate);
  // Cleared first, so that a change made while the layout runs leads to another one.
  mIsDirty = false;
  if (mBG) mBG->owner().SetActive(false);
  if (!mBG || !mFG || mSize <= 0) return;
  mFG->owner().SetActive(true);
  // With 5 dots, page 7 becomes 4. The result is written back without calling onChange.
  mScroll = std::clamp(mScroll, 0, mSize - 1);
  Vector3 place = mBG->get_transform()->get_localPosition();
  float& along = mDir == Direction::Horizontal ? place.x : place.y;
  along = -float(mPadding) * float(int(mListDots.size()) - 1) / 2;
  for (const auto& dot : std::vector(mListDots)) {
    if (dot) {
      put(*dot, place);
      dot->owner().SetActive(true);
    }
    // Advances for a missing dot too, so the others keep their places.
    along += float(mPadding);
  }
  const auto page = std::size_t(mScroll);
  // Without a dot for the page, the marker stays where it is.
  const auto* current = page < mListDots.size() ? mListDots[page].get() : nullptr;
  put(*mFG, (current ? current : mFG.get())->get_transform()->get_localPosition());
}

void UIDotScrollBar::Start() {
  HOTFIX(Start);
  RebuildDots();
  ForceUpdate();
}
void UIDotScrollBar::Update() {
  HOTFIX(Update);
  if (mIsDirty) ForceUpdate();
}

MEMBERS(UIDotScrollBar) {
  return {FIELD(onChange), PROPERTY(background), PROPERTY(foreground), PROPERTY(direction), PROPERTY(scrollValue),
          PROPERTY(barSize), PROPERTY(dotPadding), PROPERTY(alpha), METHOD(ForceUpdate), HIDDEN(RebuildDots),
          HIDDEN(OnScrollEnd), HIDDEN(Start), HIDDEN(Update), DESIGNED_FIELD(mBG), DESIGNED_FIELD(mFG), DESIGNED_FIELD(mDir),
          DESIGNED_FIELD(mScroll), DESIGNED_FIELD(mSize), DESIGNED_FIELD(mPadding), DESIGNED_FIELD(mListDots),
          HIDDEN_FIELD(mIsDirty), HOST_CONSTRUCTOR};
}

}  // namespace dance
