// How a grid's rows move in, and how odd and even ones look. In the rows' template, the first component belongs on the row, the
// second on the sprite behind it. In a scene file:
//
//   {"class": "UIListObjectAnimation", "PlayAwake": true, "MoveOffet": [400, 0, 0], "Time": 0.3, "DelayOffset": 0.05}
//   {"class": "UIListBackColor", "OddSprite": "row", "EvenSprite": "row", "EvenColor": [0.9, 0.95, 1, 1]}
#pragma once
#include "ui/lists/grid/ui_grid.h"
#include "ui/motion/tweens/transform_tweens.h"
#include "widgets/sprites/sprite.h"

namespace dance {

class UIListObjectAnimation : public Component {
  CLASS(UIListObjectAnimation, Component)
 public:
  NESTED_ENUM(UIListObjectAnimation, EListObjAnim, Move, MoveAndScale, MoveAndRotation, ScaleAndRotation,
              MoveAndScaleAndRotation);
  UIListObjectAnimation() { HOTFIX_NEW(); }

  EListObjAnim Type = EListObjAnim::Move;
  bool PlayAwake = false;
  Vector3 MoveOffet, ScaleOffet;  // a row begins at this offset from its place, and at this fraction of its size
  float RotationSpeed = 0;        // seconds for a turn
  float Delay = 0, DelayOffset = 0.1f;  // seconds before a row moves: Delay + DelayOffset * the row's number, from 1
  float Time = 0;
  Handle<UIGrid> Grid;
  Vector3 OldPos, OldScale;  // where the row belongs
  Quaternion OldRotation;
  Handle<TweenRotation> tweenRotation;

  void Play();
  void Play(int iIndex);
  void TweenPositionFinish(UITweener* tween);
  void TweenScaleFinish(UITweener* tween);
  void Awake() override;
  void Start() override;
  /// If the row is still moving, lets it end in another cell, and returns true. Otherwise does nothing.
  bool redirect(Vector3 cell);

 private:
  bool findGrid();
  void stopTurning();
  void rest(const UIListObjectAnimation& original, const CloneMap& map);

  bool playsAtStart_ = false;
  Handle<TweenPosition> moves_;
  Handle<TweenScale> grows_;
};

class UIListBackColor : public Component {
  CLASS(UIListBackColor, Component)
 public:
  UIListBackColor() { HOTFIX_NEW(); }
  std::string OddSprite, EvenSprite;
  Color OddColor{1, 1, 1, 1}, EvenColor{0, 1, 1, 1};
  bool SetSpecial = false;
  std::string SpecialSprite;
  Color SpecialColor{0, 1, 1, 1};
  Handle<UIGrid> Grid;
  Handle<SceneObject> Father;  // the row
  Handle<Sprite> Back;

  /// Setting it gives the row its special look. Resetting it doesn't take that away.
  bool get_BeSpecial();
  void set_BeSpecial(bool value);
  std::string get_SpriteName();
  void Start() override;

 private:
  void look(const std::string& sprite, Color color);
};

}  // namespace dance
