// Records how a note looked when it was made, so that scripts can restore it before it is used again. In scripts:
//
//   Host.PoolComponentList.SaveParam(note)
//   ... each.localPosition = saved.localPositionParamDic[each]
#pragma once
#include "engine/binding/map.h"
#include "engine/drawing/renderer.h"
#include "stage/notes/note_events.h"
#include "ui/buttons/ui_button_message.h"
#include "ui/text/label/ui_label.h"
#include "widgets/sprites/filled_sprite.h"

namespace dance {

/// The C++ part of the script component PoolComponentList.
class NoteSnapshot : public LuaBehaviourUpdate {
  CLASS(NoteSnapshot, LuaBehaviourUpdate)
 public:
  // The components of these types on the object and on all below it, even hidden ones.
  std::vector<Handle<Transform>> TransformList;
  std::vector<Handle<UITweener>> UITweenerList;
  std::vector<Handle<HoldNote>> DynHoldEventList;
  std::vector<Handle<SlideStretch>> DynSliderChildEventList;
  std::vector<Handle<SlideNote>> DynSliderEventList;
  std::vector<Handle<ValueSlider>> UISliderList;
  std::vector<Handle<FilledSprite>> UIFilledSpriteList;
  std::vector<Handle<Sprite>> UISpriteList;
  // The scripts fill these.
  std::vector<Handle<UILabel>> UILabelList;
  std::vector<Handle<Renderer>> RendererList;
  std::vector<Handle<LuaBehaviour>> TweenFinishEventList;
  std::vector<Handle<UIButtonMessage>> UIButtonMessageList;
  std::vector<Handle<BoxCollider>> BoxColliderList;

  // The keys are the transforms, sliders and sprites.
  Shared<Map> localPositionParamDic = make<Map>(), localRotationParamDic = make<Map>(), localScaleParamDic = make<Map>();
  Shared<Map> ActiveParamDic = make<Map>();
  Shared<Map> UISlider_ValueParamDic = make<Map>(), UIFilledSprite_FillAmountParamDic = make<Map>(),
              UISprite_ColorParamDic = make<Map>();

  /// Records the values in a new component on the object. Each call adds another one.
  static void SaveParam(SceneObject* go);

 private:
  void record();
};

}  // namespace dance
