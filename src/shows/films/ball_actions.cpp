// The ball of a film: one player holds it and throws it, another catches it with the same hand, and the others cheer. The
// holder of an item is listed under a number that the designer chooses.
#include "engine/binding/short_overload.h"
#include "foundation/events/event_mgr.h"
#include "shows/films/base_action.h"
#include "shows/films/movie_controller.h"
#include "stage/actors/dance_player.h"

namespace dance {

// One entry in the list of holders: who has the item, and the item itself.
// Action_BindingItemToBone makes it, the scripts add the ball, and Action_ThrowBall looks it up by
// its number when the throw begins.
class BindItemInfo : public Object {
  CLASS(BindItemInfo, Object)
 public:
  BindItemInfo() { HOTFIX_NEW(); }
  Handle<DancePlayer> dance;
  // Zero counts as no holder: Action_ThrowBall::Play then schedules no throw.
  int avataID = 0;
  Handle<SceneObject> ball;  // set by the scripts, which put it into the dancer's hand
};

// Enters the film's dancer as the holder of an item. Play makes the entry but doesn't touch the
// model or hang it on a bone; the fields for that are copied from the film's data.
class Action_BindingItemToBone : public BaseAction {
  CLASS(Action_BindingItemToBone, BaseAction)
 public:
  Action_BindingItemToBone() { HOTFIX_NEW(); }
  // Shared by all actions, and not tied to one film. An entry stays until Action_DeletItem,
  // DeletObjByID or DeletAllObj removes it.
  inline static Shared<Map> dic = make<Map>();
  Handle<SceneObject> model;
  int avataID = 0, itemOwnerKey = 0;
  Vector3 loadItem_Pos, loadItem_Rot;

  bool Play(Data data) override {
    HOTFIX(Play, data);
    Super::Play(data);
    auto* dancer = targetObj ? targetObj->component<DancePlayer>() : nullptr;
    // The first holder keeps the number: if 5 is taken, a second dancer with 5 is ignored until
    // the entry is deleted.
    if (!dancer || dic->ContainsKey(itemOwnerKey)) return false;
    const auto info = make<BindItemInfo>();
    info->dance = dancer;
    info->avataID = avataID;
    dic->set_Item(itemOwnerKey, info);
    return false;
  }
  // Null if nothing is listed under the number, so callers must check.
  static Shared<BindItemInfo> GetGameObjectByID(int itemOwnerKey) {
    HOTFIX_STATIC(GetGameObjectByID, itemOwnerKey);
    return dic->find(itemOwnerKey).object<BindItemInfo>();
  }
  static void DeletObjByID(int id) { HOTFIX_STATIC(DeletObjByID, id); dic->Remove(id); }
  static void DeletAllObj() { HOTFIX_STATIC(DeletAllObj); dic->Clear(); }

 protected:
  void ReadField(Data data) override {
    HOTFIX(ReadField, data);
    Super::ReadField(data);
    model = data->editForLoadObj;
    avataID = data->avataID;
    itemOwnerKey = data->loadItem_ItemOwnerKey;
    loadItem_Pos = data->loadItem_Pos;
    loadItem_Rot = data->loadItem_Rot;
  }
};

// Frees a holder's number for the next binding. Only the entry goes; the item's scene object isn't
// destroyed here.
class Action_DeletItem : public BaseAction {
  CLASS(Action_DeletItem, BaseAction)
 public:
  Action_DeletItem() { HOTFIX_NEW(); }
  int itemOwnerKey = 0;

  bool Play(Data data) override {
    HOTFIX(Play, data);
    Super::Play(data);
    Action_BindingItemToBone::DeletObjByID(itemOwnerKey);
    return false;
  }

 protected:
  void ReadField(Data data) override {
    HOTFIX(ReadField, data);
    Super::ReadField(data);
    itemOwnerKey = data->deletItem_ItemOwnerKey;
  }
};

/// Makes a ball fly to its goal. How it flies is up to its script class.
class MoveToTargetPosByTime : public LuaBehaviourUpdate {
  CLASS(MoveToTargetPosByTime, LuaBehaviourUpdate)
 public:
  MoveToTargetPosByTime() { HOTFIX_NEW(); }

  // Sets up a flight and starts the count from zero, also when the component has flown before.
  // Nothing moves the ball along its way here.
  void StartMove(Vector3 fromPos, Vector3 target, float seconds, float limitAngle, float angle, Action finished) {
    HOTFIX(StartMove, fromPos, target, seconds, limitAngle, angle, finished);
    finishCallBack = std::move(finished);
    targetPos = target;
    allTime = seconds;
    curTime = 0;
    // Mind the names: p_angle gets the limit, and p_up the angle itself.
    p_angle = limitAngle;
    p_up = angle;
    get_transform()->set_position(fromPos);
    // Measured after the ball has been put at its start, as it is read back from the transform.
    // From (0, 0, 0) to (3, 4, 0) it is 5.
    distance = glm::distance(glm::vec3(get_transform()->get_position()), glm::vec3(targetPos));
    // Set last, when all values of the new flight are in place.
    isRun = true;
  }
  void StartMove(Transform* fromTran, Vector3 target, float seconds, float limitAngle, float angle) {
    HOTFIX(StartMove, fromTran, target, seconds, limitAngle, angle);
    // Takes the transform's position at this moment, so later moves of that object don't shift the
    // start. Without a transform, no flight begins.
    if (fromTran) StartMove(fromTran->get_position(), target, seconds, limitAngle, angle, nullptr);
  }
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "MoveToTargetPosByTime"; }
  /// Unlike the base class's Awake, this makes no script object. InitFromLuaGet does, when the ball is thrown.
  void Awake() override { HOTFIX(Awake); cachTran = get_transform(); }

 private:
  Vector3 targetPos;
  float allTime = 0, curTime = 0;
  float p_angle = 0, p_up = 0, distance = 0;
  Handle<Transform> cachTran;
  bool isRun = false;
  Action finishCallBack;
};

/// A chain of steps, timed by the game's clock and not by the film's. So they still run after the film has stopped, when the
/// objects that they need may be gone.
class Action_ThrowBall : public BaseAction {
  CLASS(Action_ThrowBall, BaseAction)
 public:
  Action_ThrowBall() { HOTFIX_NEW(); }
  // Chosen by Play from the film's players and the list of holders, not read from the film's data.
  // As handles, they are checked again by the steps that run later.
  Handle<SceneObject> bride, ball, target;  // who throws what to whom
  float waitTimeForThrowBall = 0;
  Vector3 offsetWithTarget;
  float fromThrowWaitTimeForToJump = 0;
  int jumpActionID = 0;
  float waitTimeForTakeBall = 0, waitTimeForIdle = 0;
  int idleActionID = 0, piapiaActionID = 0;
  int ballOwnerKey = 0;
  float ballMoveTime = 10, angle = 45, limitAngle = 42;
  // Set by Cheer and cleared by Play: Update turns nobody before it is set.
  bool isStartRotate = false;
  float rotateSpeed = 3, rotateTime = 1.5f;
  std::string leftHandBoneName;  // the bone that the ball hangs on, and its place there
  Vector3 localPos;
  Quaternion localRot{0, 0, 0, 0};
  Vector3 localScal;

  bool Play(Data data) override;
  bool Update(float moviePassTime) override;
  void WaitForThrowBall(Any obj);

 protected:
  void ReadField(Data data) override;
  /// Does nothing, but scripts can replace it to load a dancer's moves beforehand.
  void LoadAction(SceneObject* obj, int actionID) { HOTFIX(LoadAction, obj, actionID); }
  void JumpToTakeBall(Any obj);
  void TakeBall(Any obj);
  void Cheer(Any obj);

 private:
  // The player's index that is used if the designer leaves the target at 0. Index 0 is the
  // thrower, so it can't be chosen as a target.
  static constexpr int usualCatcher = 3;
  void after(float seconds, void (Action_ThrowBall::*step)(Any));
  /// Returns all players but the catcher.
  std::vector<Handle<SceneObject>> others() const;
};

// Schedules the next step, counted from the call and not from the start of the film. With waits of
// 1 for the throw, 0.5 for the jump, 2 for the catch and 3 for the cheer, the steps come at 1,
// 1.5, 3.5 and 4.5 seconds.
void Action_ThrowBall::after(float seconds, void (Action_ThrowBall::*step)(Any)) {
  // The step holds a share of the action, so the action lives until the timer has run, even if the
  // film has dropped it.
  const auto run = [action = Shared(this), step](const Any& value) { (*action.*step)(value); };
  // Seconds become whole milliseconds, 1.5 giving 1500. A wait too long for an int is held at the
  // limit instead of overflowing.
  EventMgr::get_Instance()->PushTimeEvent(HandleEvent(run), {}, saturate<int>(seconds * 1000), false);
}
// Asked anew each time, so it reflects the players of the moment. The thrower is among them, and
// without a film the list is empty. If the catcher is gone, nobody is left out.
std::vector<Handle<SceneObject>> Action_ThrowBall::others() const {
  std::vector<Handle<SceneObject>> found;
  if (const auto* film = MovieController::instance.get())
    for (auto& [index, player] : film->allPlayer->items)
      if (auto* object = player.object<SceneObject>(); object && target != object) found.emplace_back(object);
  return found;
}

void Action_ThrowBall::ReadField(Data data) {
  HOTFIX(ReadField, data);
  Super::ReadField(data);
  waitTimeForThrowBall = data->waitTimeForThrowBall;
  offsetWithTarget = data->offsetWithTarget;
  fromThrowWaitTimeForToJump = data->throw_FromThrowWaitTimeForToJump;
  jumpActionID = data->jumpActionID;
  waitTimeForTakeBall = data->waitTimeForTakeBall;
  waitTimeForIdle = data->waitTimeForIdle;
  idleActionID = data->idleActionID;
  piapiaActionID = data->piapiaActionID;
  ballOwnerKey = data->ballOwnerKey;
  ballMoveTime = data->throw_ballTime;
  angle = data->throw_angle;
  limitAngle = data->throw_limitAngle;
  rotateSpeed = data->rotateSpeed;
  rotateTime = data->rotationTime;
}

bool Action_ThrowBall::Play(Data data) {
  HOTFIX(Play, data);
  Super::Play(data);
  // The action may be played again, and the turning of the last time must not go on before the new
  // cheer.
  isStartRotate = false;
  const auto film = MovieController::instance;
  bride = film ? film->GetTargetPlayerByIndex(0) : nullptr;
  // Without a thrower nothing is scheduled.
  if (!bride) return false;
  target = film->GetTargetPlayerByIndex(data->throw_targetIndex ? data->throw_targetIndex : usualCatcher);

  LoadAction(target, jumpActionID);
  LoadAction(target, idleActionID);
  for (auto& player : others()) LoadAction(player, piapiaActionID);

  // The holder must have been listed under the same number before this action plays, or there is
  // no throw.
  const auto held = Action_BindingItemToBone::GetGameObjectByID(ballOwnerKey);
  if (!held || held->avataID == 0) return false;
  // If the scripts have put no ball into the hand, a new object takes its place, so the steps that
  // follow have something to throw.
  ball = held->ball ? held->ball.get() : &SceneObject::create("Ball");
  after(waitTimeForThrowBall, &Action_ThrowBall::WaitForThrowBall);
  return true;
}

void Action_ThrowBall::WaitForThrowBall(Any obj) {
  HOTFIX(WaitForThrowBall, obj);
  if (!ball) return;
  // The bone's name and the ball's place on it have to be read before the ball is detached,
  // because they are relative to that parent. TakeBall uses them to hang the ball the same way on
  // the catcher.
  const auto& held = *ball->get_transform();
  leftHandBoneName = ball->parent() ? ball->parent()->get_name() : "";
  localPos = held.get_localPosition();
  localRot = held.get_localRotation();
  localScal = held.get_localScale();
  // From here the ball no longer follows the thrower's hand.
  ball->setParent(nullptr);
  after(fromThrowWaitTimeForToJump, &Action_ThrowBall::JumpToTakeBall);  // before the mover is set up, as its script may fail

  Handle mover = ball->component<MoveToTargetPosByTime>();  // there is one already if nobody caught the last throw
  if (!mover) mover = &ball->add<MoveToTargetPosByTime>();
  mover->InitFromLuaGet();
  // The goal is fixed at the moment of the throw. A catcher at (2, 0, 5) with an offset of (0, 1,
  // 0) gives (2, 1, 5). Without a catcher the goal is the ball's own position, with no offset, so
  // the distance is zero.
  const glm::vec3 goal = (target ? target : ball)->get_transform()->get_position();
  const Vector3 beside = target ? offsetWithTarget : Vector3();
  mover->StartMove(ball->get_transform(), goal + glm::vec3(beside), ballMoveTime, limitAngle, angle);
}
void Action_ThrowBall::JumpToTakeBall(Any obj) {
  HOTFIX(JumpToTakeBall, obj);
  PlayAction(target, jumpActionID);
  // Both waits start with the jump, not one after the other. If the wait for idling is the shorter
  // one, the cheer comes before the catch.
  after(waitTimeForTakeBall, &Action_ThrowBall::TakeBall);
  after(waitTimeForIdle, &Action_ThrowBall::Cheer);
}
void Action_ThrowBall::TakeBall(Any obj) {
  HOTFIX(TakeBall, obj);
  if (!ball || !target) return;
  auto* hand = SceneSearch::FindChild(leftHandBoneName, target->get_transform());
  // A catcher without a bone of that name doesn't catch. The ball then keeps its mover, which the
  // next throw uses again.
  if (!hand) return;
  SceneObject::destroyAtOnce(ball->component<MoveToTargetPosByTime>());  // or it would still move the ball in this frame
  ball->setParent(&hand->owner(), false);
  auto& caught = *ball->get_transform();
  // Set after the new parent, since these values are relative to the catcher's bone.
  caught.set_localPosition(localPos);
  caught.set_localRotation(localRot);
  caught.set_localScale(localScal);
}
void Action_ThrowBall::Cheer(Any obj) {
  HOTFIX(Cheer, obj);
  PlayAction(target, idleActionID);
  for (auto& player : others()) {
    PlayAction(player, piapiaActionID);
    // Inside the loop, so the turning begins only if there is somebody to turn. The clock restarts
    // here, which makes rotateTime count from the cheer.
    isStartRotate = true;
    mCurTime = 0;
  }
}

// Turns the cheering players a little on each call. It returns false until the cheer has begun,
// and true once rotateTime has passed.
bool Action_ThrowBall::Update(float moviePassTime) {
  HOTFIX(Update, moviePassTime);
  Super::Update(moviePassTime);
  if (!isStartRotate) return false;
  // Without the catcher there is no middle to turn around, so the action ends early.
  if (!target) return true;
  const glm::vec3 middle = target->get_transform()->get_position();
  for (auto& player : others()) {
    auto& at = *player->get_transform();
    // The direction runs from the catcher to the player: a player at (3, 0, 0) and a catcher at
    // (1, 0, 0) give (2, 0, 0).
    const Quaternion away = lookRotation(glm::vec3(at.get_position()) - middle);
    // Goes part of the remaining way, so the turn slows down towards its end: a speed of 3 and a
    // step of 0.02 seconds cover 0.06 of it.
    at.set_rotation(lerp(at.get_rotation(), away, rotateSpeed * delTime));
  }
  return mCurTime > rotateTime;
}

MEMBERS(BindItemInfo) { return {FIELD(dance), FIELD(avataID), FIELD(ball), CONSTRUCTOR()}; }
MEMBERS(Action_BindingItemToBone) {
  return {FIELD(dic), FIELD(model), FIELD(avataID), FIELD(itemOwnerKey), FIELD(loadItem_Pos), FIELD(loadItem_Rot), METHOD(Play),
          METHOD(GetGameObjectByID), METHOD(DeletObjByID), METHOD(DeletAllObj), HIDDEN(ReadField), BASE_CALL(Play),
          BASE_CALL(ReadField), CONSTRUCTOR()};
}
MEMBERS(Action_DeletItem) {
  return {FIELD(itemOwnerKey), METHOD(Play), HIDDEN(ReadField), BASE_CALL(Play), BASE_CALL(ReadField), CONSTRUCTOR()};
}
MEMBERS(MoveToTargetPosByTime) {
  // The values in brackets fill in for trailing arguments that a script leaves out, in the order
  // of the parameters: the limit of 42 comes before the angle of 45. Action_ThrowBall starts with
  // the same two numbers, so keep them in step.
  return {SHORT_OVERLOAD((42.f, 45.f, Action()), StartMove, Vector3, Vector3, float, float, float, Action),
          SHORT_OVERLOAD((42.f, 45.f), StartMove, Transform*, Vector3, float, float, float), METHOD(GetLuaScript),
          HIDDEN(Awake), BASE_CALL(GetLuaScript), BASE_CALL(Awake), HIDDEN_FIELD(targetPos), HIDDEN_FIELD(allTime),
          HIDDEN_FIELD(curTime), HIDDEN_FIELD(p_angle), HIDDEN_FIELD(p_up), HIDDEN_FIELD(distance), HIDDEN_FIELD(cachTran),
          HIDDEN_FIELD(isRun), HIDDEN_FIELD(finishCallBack), HOST_CONSTRUCTOR};
}
MEMBERS(Action_ThrowBall) {
  return {FIELD(bride), FIELD(ball), FIELD(target), FIELD(waitTimeForThrowBall), FIELD(offsetWithTarget),
          FIELD(fromThrowWaitTimeForToJump), FIELD(jumpActionID), FIELD(waitTimeForTakeBall), FIELD(waitTimeForIdle),
          FIELD(idleActionID), FIELD(piapiaActionID), FIELD(ballOwnerKey), FIELD(ballMoveTime), FIELD(angle), FIELD(limitAngle),
          FIELD(isStartRotate), FIELD(rotateSpeed), FIELD(rotateTime), FIELD(leftHandBoneName), FIELD(localPos),
          FIELD(localRot), FIELD(localScal), METHOD(Play), METHOD(Update), METHOD(WaitForThrowBall), HIDDEN(LoadAction),
          HIDDEN(JumpToTakeBall), HIDDEN(TakeBall), HIDDEN(Cheer), HIDDEN(ReadField), BASE_CALL(Play), BASE_CALL(Update),
          BASE_CALL(ReadField), CONSTRUCTOR()};
}

}  // namespace dance
