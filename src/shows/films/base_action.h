// What happens in a film: an object for each action that plays. The scripts make them, play them when their time has come, and
// update those that ask for it:
//
//   local turn = Host.Action_Rotation()
//   if turn:Play(data) then ... turn:Update(time) ... end
//
// The kinds are in the files beside this one. They know the film's time alone, so one that begins late catches up.
#pragma once
#include "shows/films/movie_data.h"

namespace dance {

ENUM(WeddingDataType, StoryId = 1, ActionId, BackGroundName, WeddingBookName);
ENUM(WeddingPlayerType, General, Male, Femina);
ENUM(ANIM_TAB_TYPE, ANIM_TAB_TYPE_MALE, ANIM_TAB_TYPE_FEMALE);

class BaseAction : public Object {
  CLASS(BaseAction, Object)
 public:
  using Data = Shared<ActionData>;

  Handle<SceneObject> targetObj;
  float mCurTime = 0, lastRunTimeInFullMovie = 0;  // of the action, and of the film

  /// Whether it has to be updated from now on.
  virtual bool Play(Data data);
  /// Whether it has ended.
  virtual bool Update(float moviePassTime);

  // What the table BaseActionEx of the scripts answers and does.
  static int GetWeddingVoiceId(WeddingDataType dataType, int srcId, WeddingPlayerType type);
  static void PlayAnimation(LuaTableRef player, int iAnimId, float fCrossFadeTime, ANIM_TAB_TYPE eType);

 protected:
  BaseAction() { HOTFIX_NEW(); }
  virtual void ReadField(Data data);
  /// Only binds the dancer's script, which knows how dancers move.
  void PlayAction(SceneObject* targetPlayer, int actionId);

  /// Designers make the films: what one of them has lost is told, and the film goes on.
  void complain(const std::string& reason) const;
  /// Straight from one rotation to the other.
  static Quaternion turned(const glm::quat& from, const glm::quat& to, float part);

  float delTime = 0;  // that passed in the film with the last update

 private:
  static bool findScripts();
  inline static LuaTableRef scripts;
  inline static LuaFunctionRef luaGetWeddingVoiceId, luaPlayAnimation;
};

}  // namespace dance
