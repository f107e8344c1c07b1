// How the rows of a grid come in, and how they tell odd from even. Both stand on the rows' template. In a scene file:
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
  Vector3 MoveOffet, ScaleOffet;  // where it begins; the scale is a factor
  float RotationSpeed = 0;        // seconds for a turn
  float Delay = 0, DelayOffset = 0.1f;  // of the first row, and for each row more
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
  /// The grid has another cell for it. Answers whether it is on its way, and will end there.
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

  /// Once it is set, the row keeps that look.
  bool get_BeSpecial();
  void set_BeSpecial(bool value);
  std::string get_SpriteName();
  void Start() override;

 private:
  void look(const std::string& sprite, Color color);
};

}  // namespace dance
