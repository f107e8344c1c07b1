// Actions for everything besides the players: effects, cameras, the steps of a ceremony.
#include "foundation/calls/script_calls.h"
#include "foundation/log/client_log.h"
#include "media/effects/effect_tools.h"
#include "shows/films/base_action.h"

namespace dance {

/// What both kinds of effect actions share. Each kind decides where its effect is attached, and whether the action ends it.
template <class Kind>
class EffectAction : public BaseAction {
  // Kind is the derived class itself and has to offer a public readPlace() and start(), which are
  // reached by static_cast and not by virtual calls. Play runs them in that order: readPlace() at
  // the end of ReadField, then start().
  CLASS(EffectAction, BaseAction)
 public:
  std::string effectID;
  float durTime = 0;
  Vector3 pos, rot, scale;
  int id = 0;  // the number of the effect that is playing

  bool Play(Data data) override {
    HOTFIX(Play, data);
    Super::Play(data);
    // Super::Play has already filled effectID through ReadField, so this tests the new data.
    // Without an effect nothing is started and no updates are asked for.
    return !effectID.empty() && static_cast<Kind*>(this)->start();
  }
  bool Update(float moviePassTime) override {
    HOTFIX(Update, moviePassTime);
    Super::Update(moviePassTime);
    // With durTime 2, an update at mCurTime 1.5 goes on, and the first one at 2 or later deletes
    // the effect and reports the end.
    if (mCurTime < durTime) return false;
    EffectTools::Instance->Delete(id);
    return true;
  }

 protected:
  void ReadField(Data data) override {
    HOTFIX(ReadField, data);
    Super::ReadField(data);
    effectID = data->effectID;
    durTime = data->effectDurTime;
    pos = data->effectPos;
    rot = data->effectRot;
    scale = data->effectScale;
    // Comes last, so the common fields are already set when the kind reads its place.
    static_cast<Kind*>(this)->readPlace(*data);
  }
  void show(Transform* parent) {
    const std::string asset = "Assets/ResData/ResParticle/ParticlePKG/GamePlayParticle/" + effectID + ".prefab";
    // Cleared first because the same object can be played again: if loading throws, id must not
    // keep the number of an earlier effect.
    id = 0;
    // A failed load is logged and goes no further, so one missing effect doesn't break off the
    // film. The caller isn't told, and start() returns what it would have returned anyway.
    try {
      id = EffectTools::Instance->AutoPlayAndDel(asset, make<EffLoadParam>(durTime, false, parent, scale, pos));
    } catch (const std::exception& failure) {
      ClientLog::Instance->LogError(failure.what());
    }
  }
};

class Action_BindEffectAndPlay : public EffectAction<Action_BindEffectAndPlay> {
  CLASS(Action_BindEffectAndPlay, EffectAction<Action_BindEffectAndPlay>)
 public:
  Action_BindEffectAndPlay() { HOTFIX_NEW(); }
  std::string boneName;

  void readPlace(const ActionData& data) { boneName = data.boneName; }
  // With durTime 3 this returns true and Update deletes the effect after 3; with -1 it returns
  // false, so no update is asked for and id is left alone. Without a target nothing is shown.
  bool start() {
    if (!targetObj) return false;
    show(SceneSearch::FindChild(boneName, targetObj->get_transform()));
    return durTime != -1;  // -1: this action doesn't end the effect
  }
};

class Action_PlayEffect : public EffectAction<Action_PlayEffect> {
  CLASS(Action_PlayEffect, EffectAction<Action_PlayEffect>)
 public:
  Action_PlayEffect() { HOTFIX_NEW(); }
  Handle<Transform> rootTran;

  void readPlace(const ActionData& data) { rootTran = data.effectRootTran; }
  // The comma discards nothing but show()'s empty result. The action asks for updates even if the
  // effect failed to load.
  bool start() { return show(rootTran), true; }
};

class Action_Camera : public BaseAction {
  CLASS(Action_Camera, BaseAction)
 public:
  Action_Camera() { HOTFIX_NEW(); }
  std::string groupName, name;
  float cameraTime = 0;
  Vector3 offsetPos;
  int targetIndex = 0;
  Handle<SceneObject> target;

  /// Left entirely to the scripts.
  bool Play(Data data) override {
    // Super::Play is not called here, so neither the clock nor the fields below are set by this
    // method. They change only when ReadField is called separately, for which the member list
    // offers it to the scripts. goesOn starts as false, so the action is over at once unless the
    // call sets it.
    HOTFIX(Play, data);
    bool goesOn = false;
    ScriptCalls::CSCallLuaAs<bool>("Action_Camera", "Play", false, goesOn, {data});
    return goesOn;
  }

 protected:
  void ReadField(Data data) override {
    HOTFIX(ReadField, data);
    Super::ReadField(data);
    groupName = data->groupName;
    name = data->name;
    cameraTime = data->cameraTime;
    offsetPos = data->offsetPos;
    targetIndex = data->targetIndex;
  }
};

class Action_PlayStory : public BaseAction {
  CLASS(Action_PlayStory, BaseAction)
 public:
  Action_PlayStory() { HOTFIX_NEW(); }
  int storyID = 0;
  float storyTime = 0;

  // The base method fills storyID and storyTime through the ReadField override and returns false,
  // so a story asks for no updates.
  bool Play(Data data) override { HOTFIX(Play, data); return Super::Play(data); }
  static void StopLastSound() { HOTFIX_STATIC(StopLastSound); }

 protected:
  void ReadField(Data data) override {
    HOTFIX(ReadField, data);
    Super::ReadField(data);
    storyID = data->storyID;
    storyTime = data->storyTime;
  }
};

class Action_Pause : public BaseAction {
  CLASS(Action_Pause, BaseAction)
 public:
  // Play and Update are inherited unchanged: the action takes its target and start time and is
  // over at once.
  Action_Pause() { HOTFIX_NEW(); }
};

class Action_ChangeStep : public BaseAction {
  CLASS(Action_ChangeStep, BaseAction)
 public:
  Action_ChangeStep() { HOTFIX_NEW(); }
  int step = 0;

  /// The first step begins by itself.
  bool Play(Data data) override {
    HOTFIX(Play, data);
    Super::Play(data);
    // Super::Play must run first, since it sets step from nextStepId; before that, step would
    // still hold its default or the value of an earlier play. A step of 3 is passed to the
    // scripts, and so is 0; only 1 is held back.
    if (step != 1) ScriptCalls::CSCallLua("GetWeddingProcessLogic", "QueryStartWeddingConditions", false, {step});
    return false;
  }

 protected:
  void ReadField(Data data) override {
    HOTFIX(ReadField, data);
    Super::ReadField(data);
    step = data->nextStepId;
  }
};

// Written once for both kinds of effect, whose own lists below add just the field that holds their
// place.
template <class Kind>
MemberList EffectAction<Kind>::members() {
  return {FIELD(effectID), FIELD(durTime), FIELD(pos), FIELD(rot), FIELD(scale), FIELD(id), METHOD(Play), METHOD(Update),
          HIDDEN(ReadField), BASE_CALL(Play), BASE_CALL(Update), BASE_CALL(ReadField)};
}
MEMBERS(Action_BindEffectAndPlay) { return {FIELD(boneName), CONSTRUCTOR()}; }
MEMBERS(Action_PlayEffect) { return {FIELD(rootTran), CONSTRUCTOR()}; }
MEMBERS(Action_Camera) {
  return {FIELD(groupName), FIELD(name), FIELD(cameraTime), FIELD(offsetPos), FIELD(targetIndex), FIELD(target), METHOD(Play),
          HIDDEN(ReadField), BASE_CALL(Play), BASE_CALL(ReadField), CONSTRUCTOR()};
}
MEMBERS(Action_PlayStory) {
  return {FIELD(storyID), FIELD(storyTime), METHOD(Play), METHOD(StopLastSound), HIDDEN(ReadField), BASE_CALL(Play),
          BASE_CALL(ReadField), CONSTRUCTOR()};
}
MEMBERS(Action_Pause) { return {CONSTRUCTOR()}; }
MEMBERS(Action_ChangeStep) {
  return {FIELD(step), METHOD(Play), HIDDEN(ReadField), BASE_CALL(Play), BASE_CALL(ReadField), CONSTRUCTOR()};
}

}  // namespace dance
