// Shows which of several pages is the current one: a dot for each, and a marker on its dot. In a scene file:
//
//   {"class": "UIDotScrollBar", "mBG": "@/Songs/Dot:Sprite", "mFG": "@/Songs/Marker:Sprite", "mSize": 5}
//
// Dots are copies of the template, centred on the parent's origin: in a row at the template's height, or in a column at its x.
#pragma once
#include "widgets/sprites/sprite.h"

namespace dance {

class UIDotScrollBar : public Component {
  CLASS(UIDotScrollBar, Component)
 public:
  NESTED_ENUM(UIDotScrollBar, Direction, Horizontal, Vertical);
  using OnScrollBarChange = Callback<void(UIDotScrollBar*)>;

  UIDotScrollBar() { HOTFIX_NEW(); }

  OnScrollBarChange onChange;  // called when the page, the number of dots or their spacing has changed

  Sprite* get_background();
  void set_background(Sprite* value);
  Sprite* get_foreground();
  void set_foreground(Sprite* value);
  Direction get_direction();
  void set_direction(Direction value);
  /// The current page, counted from 0.
  int get_scrollValue();
  void set_scrollValue(int value);
  int get_barSize();
  void set_barSize(int value);
  int get_dotPadding();
  void set_dotPadding(int value);
  float get_alpha();
  void set_alpha(float value);
  /// Puts everything in place at once.
  void ForceUpdate();

  void Start() override;
  void Update() override;

 private:
  void RebuildDots();
  void OnScrollEnd(int page);

  /// Returns whether the value has changed.
  template <class T>
  bool change(T& value, const std::type_identity_t<T>& to);
  void tell();
  void hideAll();
  /// Puts the sprite there, on whole pixels.
  void put(Sprite& sprite, Vector3 place);

  Handle<Sprite> mBG, mFG;  // the template and the marker
  Direction mDir = Direction::Horizontal;
  int mScroll = 0, mSize = 1, mPadding = 10;
  std::vector<Handle<Sprite>> mListDots;
  bool mIsDirty = false;
};

}  // namespace dance
