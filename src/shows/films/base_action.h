// The actions of a film. Scripts make an object for each, play it when its time has come, and update it if it asks for that:
//
//   local turn = Host.Action_Rotation()
//   if turn:Play(data) then ... turn:Update(time) ... end
//
// The kinds of actions are in the files next to this one. Update is given the film's time, so an action that begins late
// catches up.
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
  float mCurTime = 0, lastRunTimeInFullMovie = 0;  // how long the action has played, and the film's time at its last update

  /// Starts the action. Returns whether it has to be updated from now on.
  virtual bool Play(Data data);
  /// Returns whether the action has ended.
  virtual bool Update(float moviePassTime);

  // These call the functions of the same names in the scripts' table BaseActionEx.
  static int GetWeddingVoiceId(WeddingDataType dataType, int srcId, WeddingPlayerType type);
  static void PlayAnimation(LuaTableRef player, int iAnimId, float fCrossFadeTime, ANIM_TAB_TYPE eType);

 protected:
  BaseAction() { HOTFIX_NEW(); }
  virtual void ReadField(Data data);
  /// Only binds the dancer's script: how dancers move is up to the scripts.
  void PlayAction(SceneObject* targetPlayer, int actionId);

  /// Logs what is missing in a film, for its designer. The film goes on.
  void complain(const std::string& reason) const;

  float delTime = 0;  // film time between the last two updates

 private:
  static bool findScripts();
  inline static LuaTableRef scripts;
  inline static LuaFunctionRef luaGetWeddingVoiceId, luaPlayAnimation;
};

}  // namespace dance
