/*
 * Brings a grid's rows into place one after another, and colors them by their number. Play records
 * where the row belongs, puts it at its starting point and begins the tweens. When a move or scale
 * tween ends, its callback sets the recorded value again, so OldPos, OldScale and OldRotation must
 * stay correct while a row is moving. UIListBackColor finds its grid, sprite and row in Start and
 * chooses the look there.
 */
#include "ui/items/list_rows.h"

namespace dance {

using Way = UIListObjectAnimation::EListObjAnim;

// A tween that exists but is disabled counts as finished.
static bool onItsWay(const UITweener* tween) { return tween && tween->get_enabled(); }

bool UIListObjectAnimation::findGrid() {
  if (!Grid) Grid = owner().componentAbove<UIGrid>();
  return bool(Grid);
}
void UIListObjectAnimation::Awake() {
  HOTFIX(Awake);
  playsAtStart_ = PlayAwake;  // waits for Start, as a new row wakes before the grid gives it a cell
}
void UIListObjectAnimation::Start() {
  HOTFIX(Start);
  if (std::exchange(playsAtStart_, false)) Play();
}
void UIListObjectAnimation::Play() {
  HOTFIX(Play);
  // The number is looked up by the row's name, so rows that share a name can't be told apart here.
  if (findGrid()) Play(Grid->GetObjectIndex(owner().get_name()));
}
void UIListObjectAnimation::Play(int iIndex) {
  HOTFIX(Play, iIndex);
  if (!findGrid()) return;
  auto& at = *get_transform();
  // While the row is still moving, it belongs to the place that was recorded before.
  if (!onItsWay(moves_)) OldPos = at.get_localPosition();
  if (!onItsWay(grows_)) OldScale = at.get_localScale();
  if (!onItsWay(tweenRotation)) OldRotation = at.get_localRotation();

  // With Delay 0 and DelayOffset 0.05, row 1 waits 0.05 seconds and row 4 waits 0.2.
  const float delay = Delay + DelayOffset * float(iIndex);
  const auto isOneOf = [this](auto... ways) { return (... || (Type == ways)); };
  const bool moves = isOneOf(Way::Move, Way::MoveAndScale, Way::MoveAndRotation, Way::MoveAndScaleAndRotation);
  const bool grows = isOneOf(Way::MoveAndScale, Way::ScaleAndRotation, Way::MoveAndScaleAndRotation);
  const bool turns = isOneOf(Way::MoveAndRotation, Way::ScaleAndRotation, Way::MoveAndScaleAndRotation);
  if (moves) {
    // Moved away at once, as the tween only begins after the delay and the row would be seen in
    // its final place until then. With a MoveOffet of (400, 0, 0), a row that belongs at x 20
    // waits at 420.
    at.set_localPosition(glm::vec3(OldPos) + glm::vec3(MoveOffet));
    moves_ = TweenPosition::Begin(&owner(), Time, delay, OldPos,
                                  UITweener::OnFinished::to<&UIListObjectAnimation::TweenPositionFinish>(this));
  }
  if (grows) {
    // Invisible during the delay. The tween then grows it from its starting size: with OldScale 1
    // and ScaleOffet 0.5, from 0.5 to 1.
    at.set_localScale({});
    grows_ = TweenScale::Begin(&owner(), Time, delay, glm::vec3(OldScale) * glm::vec3(ScaleOffet), OldScale,
                               UITweener::OnFinished::to<&UIListObjectAnimation::TweenScaleFinish>(this));
  }
  if (turns) {
    // In angles: as quaternions both ends are the same, and the row wouldn't turn.
    tweenRotation = TweenRotation::Begin(&owner(), RotationSpeed, Vector3(180, 180, 180), Vector3(-180, -180, -180), false);
    // A turn takes RotationSpeed seconds, whatever Time is, so it repeats until the end of the
    // move or the growth stops it.
    if (tweenRotation) tweenRotation->SetDelayTime(delay), tweenRotation->style = UITweener::Style::Loop;
  }
  // Without a duration, no tween runs that would report its end.
  if (Time > 0) return;
  if (moves) TweenPositionFinish(moves_);
  if (grows) TweenScaleFinish(grows_);
}
bool UIListObjectAnimation::redirect(Vector3 cell) {
  if (!onItsWay(moves_)) return false;
  // Both change together, because TweenPositionFinish puts the row at OldPos when the tween ends.
  // The depth stays the row's own; only x and y come from the cell.
  OldPos = moves_->to = {cell.x, cell.y, OldPos.z};
  return true;
}
// If a row both moves and grows, this runs at the end of each. The second call only sets the same
// rotation again.
void UIListObjectAnimation::stopTurning() {
  if (!tweenRotation) return;
  tweenRotation->set_enabled(false);
  get_transform()->set_localRotation(OldRotation);
}
/// The copy of a row that is still moving into the list begins at the row's final place.
void UIListObjectAnimation::rest(const UIListObjectAnimation& original, const CloneMap&) {
  // Asks the original's tween whether it is running, but switches off the one on the copy. The
  // result tells whether the copy was caught halfway and needs the final value.
  const auto stop = [this]<class Tween>(const Handle<Tween>& running) {
    if (!onItsWay(running.get())) return false;
    if (auto* copy = owner().component<Tween>()) copy->set_enabled(false);
    return true;
  };
  if (stop(original.moves_)) get_transform()->set_localPosition(original.OldPos);
  if (stop(original.grows_)) get_transform()->set_localScale(original.OldScale);
  if (stop(original.tweenRotation)) get_transform()->set_localRotation(original.OldRotation);
}
void UIListObjectAnimation::TweenPositionFinish(UITweener* tween) {
  HOTFIX(TweenPositionFinish, tween);
  get_transform()->set_localPosition(OldPos);
  stopTurning();
}
void UIListObjectAnimation::TweenScaleFinish(UITweener* tween) {
  HOTFIX(TweenScaleFinish, tween);
  get_transform()->set_localScale(OldScale);
  stopTurning();
}

// ---- odd and even

bool UIListBackColor::get_BeSpecial() {
  HOTFIX(get_BeSpecial);
  return SetSpecial;
}
void UIListBackColor::set_BeSpecial(bool value) {
  HOTFIX(set_BeSpecial, value);
  SetSpecial = value;
  // Without a Back, look does nothing. Start then applies the special look, as it checks the flag
  // once it has found the sprite.
  if (value) look(SpecialSprite, SpecialColor);
}
std::string UIListBackColor::get_SpriteName() {
  HOTFIX(get_SpriteName);
  return Back ? Back->get_spriteName() : std::string();
}
void UIListBackColor::look(const std::string& sprite, Color color) {
  if (!Back) return;
  Back->set_spriteName(sprite);
  Back->set_color(color);
}
void UIListBackColor::Start() {
  HOTFIX(Start);
  if (!Grid) Grid = owner().componentAbove<UIGrid>();
  if (!Back) Back = owner().component<Sprite>();
  // Unless a row was set, the sprite's parent is taken for it.
  if (!Father && Back) Father = Back->owner().parent();
  if (!Grid || !Back || !Father) return;
  // Row 3 counts as odd and row 4 as even.
  const bool odd = Grid->GetObjectIndex(Father) % 2;
  if (get_BeSpecial())
    look(SpecialSprite, SpecialColor);
  else
    look(odd ? OddSprite : EvenSprite, odd ? OddColor : EvenColor);
}

MEMBERS(UIListObjectAnimation) {
  return {CLONED(rest), FIELD(Type), FIELD(PlayAwake), FIELD(MoveOffet), FIELD(ScaleOffet), FIELD(RotationSpeed), FIELD(Delay),
          FIELD(DelayOffset), FIELD(Time), FIELD(Grid), FIELD(OldPos), FIELD(OldScale), FIELD(OldRotation),
          FIELD(tweenRotation), OVERLOAD(Play), OVERLOAD(Play, int), METHOD(TweenPositionFinish), METHOD(TweenScaleFinish),
          HIDDEN(Awake), HIDDEN(Start), HOST_CONSTRUCTOR};
}
MEMBERS(UIListBackColor) {
  return {FIELD(OddSprite), FIELD(EvenSprite), FIELD(OddColor), FIELD(EvenColor), FIELD(SetSpecial), FIELD(SpecialSprite),
          FIELD(SpecialColor), FIELD(Grid), FIELD(Father), FIELD(Back), PROPERTY(BeSpecial), READONLY(SpriteName),
          HIDDEN(Start), HOST_CONSTRUCTOR};
}

}  // namespace dance
