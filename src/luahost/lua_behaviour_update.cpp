/*
 * Gives script components work to do in every frame: a script function of their own and a list of
 * named actions, run after a delay, repeatedly or per frame. Run, RunOnce and RunUpdate differ in
 * the flags they pass to `schedule`, which appends an entry to `_actions`; Update calls the script
 * function and then lets runActions work through the list. LuaBehaviourAll adds the fixed, late
 * and quit calls. Both classes bind their functions in InitLuaFunc and let go of them in Dispose,
 * with the base class first.
 */
#include "luahost/lua_behaviour_update.h"

#include "engine/clock.h"
#include "engine/engine.h"

namespace dance {

LuaBehaviourUpdate::LuaBehaviourUpdate() { HOTFIX_NEW(); }
LuaBehaviourUpdate::~LuaBehaviourUpdate() = default;
LuaBehaviourUpdate::SchedulerInfo::SchedulerInfo() { HOTFIX_NEW(); }
LuaBehaviourUpdate::SchedulerInfo::~SchedulerInfo() = default;
LuaBehaviourAll::LuaBehaviourAll() { HOTFIX_NEW(); }
LuaBehaviourAll::~LuaBehaviourAll() = default;

// `time` is the delay before the first call and `rate` the one between later calls: 2 and 0.5 give
// a call after 2 seconds and then one about every half second. Names are not checked for
// duplicates, and an empty action adds nothing.
void LuaBehaviourUpdate::schedule(std::string name, Action action, float time, float rate, bool once, bool everyFrame,
                                  bool realTime) {
  if (!action) return;
  auto info = make<SchedulerInfo>();
  info->actionName = std::move(name);
  info->action = std::move(action);
  info->isOnce = once;
  info->isUpdate = everyFrame;
  info->intervalTime = rate;
  info->countDown = time;
  info->isIgnoreTimeScale = realTime;
  _actions->items.push_back(std::move(info));
}
void LuaBehaviourUpdate::Run(std::string actionName, Action action, float time, float rate, bool isIgnoreTimeScale) {
  HOTFIX(Run, actionName, action, time, rate, isIgnoreTimeScale);
  schedule(std::move(actionName), std::move(action), time, rate, false, false, isIgnoreTimeScale);
}
void LuaBehaviourUpdate::RunOnce(std::string actionName, Action action, float time, bool isIgnoreTimeScale) {
  HOTFIX(RunOnce, actionName, action, time, isIgnoreTimeScale);
  schedule(std::move(actionName), std::move(action), time, 0, true, false, isIgnoreTimeScale);
}
void LuaBehaviourUpdate::RunUpdate(std::string actionName, Action action) {
  // Both times are 0 because runActions never looks at them for an entry of this kind.
  HOTFIX(RunUpdate, actionName, action);
  schedule(std::move(actionName), std::move(action), 0, 0, false, true, false);
}

/// Finds the first entry with that name; an empty name finds nothing.
std::vector<Shared<LuaBehaviourUpdate::SchedulerInfo>>::iterator LuaBehaviourUpdate::named(const std::string& actionName) {
  if (actionName.empty()) return _actions->items.end();
  // Entries are in the order they were added, so of two with the same name the older is found, and
  // the newer can be reached by name only once that one is gone. Entries without a name answer
  // just to the calls for all.
  return std::find_if(_actions->items.begin(), _actions->items.end(),
                      [&](auto& info) { return info->actionName == actionName; });
}
void LuaBehaviourUpdate::setAll(bool active) {
  for (auto& info : _actions->items) info->isActivity = active;
}

void LuaBehaviourUpdate::Pause(std::string actionName) {
  HOTFIX(Pause, actionName);
  // A paused entry isn't counted down, so with 0.4 seconds left it still has 0.4 when it is
  // resumed.
  if (const auto it = named(actionName); it != _actions->items.end()) (*it)->isActivity = false;
}
void LuaBehaviourUpdate::Resume(std::string actionName) {
  HOTFIX(Resume, actionName);
  if (const auto it = named(actionName); it != _actions->items.end()) (*it)->isActivity = true;
}
void LuaBehaviourUpdate::PauseAll() { HOTFIX(PauseAll); setAll(false); }
void LuaBehaviourUpdate::ResumeAll() { HOTFIX(ResumeAll); setAll(true); }
bool LuaBehaviourUpdate::IsHaveAction(std::string actionName) {
  HOTFIX(IsHaveAction, actionName);
  return named(actionName) != _actions->items.end();
}
void LuaBehaviourUpdate::Unschedule(std::string actionName) {
  HOTFIX(Unschedule, actionName);
  if (const auto it = named(actionName); it != _actions->items.end()) _actions->items.erase(it);
}
void LuaBehaviourUpdate::UnscheduleAll() { HOTFIX(UnscheduleAll); _actions->items.clear(); }

/// A script function that fails must not stop the others: if it failed in every frame, nobody could leave the screen.
void LuaBehaviourUpdate::Update() {
  HOTFIX(Update);
  if (luaUpdate) guardCallback(*this, [&] { luaUpdate(scriptEnv); });
  if (!_actions->items.empty()) runActions();
}

void LuaBehaviourUpdate::runActions() {
  // Goes from the newest entry to the oldest, over a copy, as actions may add, pause and remove entries. An entry that an
  // earlier action has removed is no longer called, and none is visited twice.
  const auto walked = _actions->items;
  // Entries that an action adds are not in the copy, so their countdown starts in the next frame.
  for (auto entry = walked.rbegin(); entry != walked.rend(); ++entry) {
    // Looked up in the live list for each entry, as an earlier action may have moved or removed
    // it.
    const auto listed = std::find(_actions->items.begin(), _actions->items.end(), *entry);
    if (listed == _actions->items.end() || !(*entry)->isActivity) continue;
    tmpInfo = *entry;
    const auto info = *entry;
    // Guards a single action, so after a failure the walk goes on and a repeating entry still gets
    // its new countdown.
    const auto act = [&] { guardCallback(*this, [&] { info->action(); }); };
    if (info->isUpdate) {
      act();
      continue;
    }
    // The unscaled clock keeps an entry going while the game time is slowed or stopped.
    info->countDown -= info->isIgnoreTimeScale ? gameClock.unscaledDelta : gameClock.delta;
    // With 0.05 seconds left and frames of 0.02 the value goes 0.03, 0.01, -0.01, and the third
    // frame makes the call. A delay of 0 is due at the first visit.
    if (info->countDown > 0) continue;
    if (info->isOnce) {
      // Erased before the call, for two reasons: the action may change the list, which would make
      // `listed` invalid, and it may schedule a new entry under the same name, which must not be
      // mixed up with this one.
      _actions->items.erase(listed);
      info->isActivity = false;
      act();
    } else {
      act();
      // Starts from the full interval and drops the overshoot, so a long frame causes one call and
      // not several. As it comes after the call, an interval that the action has changed applies
      // at once.
      info->countDown = info->intervalTime;
    }
  }
  tmpInfo = nullptr;
}

void LuaBehaviourUpdate::InitLuaFunc() {
  HOTFIX(InitLuaFunc);
  Super::InitLuaFunc();
  // The function is looked up once, here; one that the script assigns later is not noticed.
  bind(luaUpdate, "Update");
}
void LuaBehaviourUpdate::Dispose() {
  HOTFIX(Dispose);
  Super::Dispose();
  // Lets go of the actions, which may hold script functions. If an action causes the disposal,
  // runActions no longer finds the remaining entries in the list and skips them.
  UnscheduleAll();
  luaUpdate = {};
}

void LuaBehaviourAll::FixedUpdate() { HOTFIX(FixedUpdate); if (luaFixedUpdate) luaFixedUpdate(scriptEnv); }
void LuaBehaviourAll::LateUpdate() { HOTFIX(LateUpdate); if (luaLateUpdate) luaLateUpdate(scriptEnv); }
void LuaBehaviourAll::OnApplicationQuit() {
  HOTFIX(OnApplicationQuit);
  if (luaOnApplicationQuit) luaOnApplicationQuit(scriptEnv);
}
void LuaBehaviourAll::InitLuaFunc() {
  HOTFIX(InitLuaFunc);
  // Binds the Update function of the base class first, then the three that are added here.
  Super::InitLuaFunc();
  bind(luaFixedUpdate, "FixedUpdate");
  bind(luaLateUpdate, "LateUpdate");
  bind(luaOnApplicationQuit, "OnApplicationQuit");
}
void LuaBehaviourAll::Dispose() {
  HOTFIX(Dispose);
  // Clears the scheduled actions and the Update function before the handlers of this class.
  Super::Dispose();
  luaFixedUpdate = luaLateUpdate = luaOnApplicationQuit = {};
}

MEMBERS(LuaBehaviourUpdate::SchedulerInfo) {
  return {FIELD(actionName), FIELD(action), FIELD(isActivity), FIELD(isOnce), FIELD(isUpdate), FIELD(intervalTime),
          FIELD(countDown), FIELD(isIgnoreTimeScale), CONSTRUCTOR()};
}
MEMBERS(LuaBehaviourUpdate) {
  return {METHOD(Run), METHOD(RunOnce), METHOD(RunUpdate), METHOD(Pause), METHOD(PauseAll), METHOD(Resume), METHOD(ResumeAll),
          METHOD(IsHaveAction), METHOD(Unschedule), METHOD(UnscheduleAll), HIDDEN(Update), HIDDEN(InitLuaFunc), HIDDEN(Dispose),
          BASE_CALL(InitLuaFunc), BASE_CALL(Dispose), HIDDEN_FIELD(_actions), HIDDEN_FIELD(tmpInfo), HIDDEN_FIELD(luaUpdate),
          HOST_CONSTRUCTOR};
}
MEMBERS(LuaBehaviourAll) {
  return {HIDDEN(FixedUpdate), HIDDEN(LateUpdate), HIDDEN(OnApplicationQuit), HIDDEN(InitLuaFunc), HIDDEN(Dispose),
          BASE_CALL(InitLuaFunc), BASE_CALL(Dispose), HIDDEN_FIELD(luaFixedUpdate), HIDDEN_FIELD(luaLateUpdate),
          HIDDEN_FIELD(luaOnApplicationQuit), HOST_CONSTRUCTOR};
}

}  // namespace dance
