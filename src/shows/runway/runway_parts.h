// What stands on a runway: signs on its path points say what the dancer does there, and when.
#pragma once
#include "luahost/script_class.h"
#include "stage/actors/dance_player.h"

namespace dance {

ENUM(FashionShowType, NONE, SHOW, ROTATION, PLAYACTION, INPUTDATA, SHOWTIME, CHANGEAVATAR, HANDUP, CAMERA, GLOBALCAMERA,
     STOPGLOBALCAMERA, MIXROTATION, FLASHLIGHT, PLAYSCENEEFFECT, ChangeDefaultParameter, GotoNextPoint, DispatchEvent,
     LineNumber);
ENUM(SubFashionShowType, ACTION, SHOWACTION);
ENUM(EFashionShowEventType, None, PlayStory, CreateItem, DeleteItem, GotoKeyFrame);

/// The C++ part of the script component FashionShowSign: what the runway itself needs. In a scene file, on a path point:
///
///   {"class": "FashionShowSign", "mType": "PLAYACTION", "mOffsetTime": 0.5, "mTime": 2, "mActionIdList": [3]}
class RunwaySign : public LuaBehaviour {
  CLASS(RunwaySign, LuaBehaviour)
 public:
  FashionShowType mType = FashionShowType::NONE;
  float mOffsetTime = 0, mTime = 1;  // in seconds: when it is due after the point, and how long it lasts
  std::vector<int> mActionIdList{0};
  int mDefaultWalkAction = -1, mDefaultIdleAction = -1;
  int mLineNumber = -1;
  Handle<DancePlayer> mDancePlayer;
  Handle<SceneObject> mContainer;  // the runway's marker, which carries the dancer

  void BindHero(DancePlayer* dancePlayer, SceneObject* container);
};

}  // namespace dance
