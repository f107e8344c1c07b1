/*
 * Starts the script main loop and forwards the engine's calls to it. Awake loads the script
 * module, stores its functions, runs the script's Awake and then initialises the components that
 * waited; the forwarding methods skip a function that the script lacks. The update handlers and
 * the delayed calls live in static lists, apart from any instance, and the two Launch methods run
 * them. Those lists may change while they are being walked, so the loops find their place again
 * after a call. Failures of handlers and delayed calls are logged and do not reach the caller.
 */
#include "luahost/main_loop_script.h"

#include "engine/clock.h"
#include "engine/scene_object.h"
#include "foundation/log/client_log.h"
#include "foundation/state/global_value.h"
#include "foundation/switches/common_defines.h"
#include "luahost/boot/lua_code_loader.h"
#include "luahost/log_consoles.h"
#include "luahost/lua_log_uploader.h"
#include "luahost/lua_mgr.h"
#include "platform/reports/brova_log.h"

namespace dance {

namespace {

/// Handlers and delayed calls may add others while they run. One launch runs at most this many of those, and leaves the rest to
/// the next launch.
constexpr std::size_t mostAdded = 1000;

// Both launches call this from their catch blocks, so a failure of the script-side log must not
// escape from here either.
void logFailure(const std::exception& failure) {
  std::string text = failure.what();
  if (auto* script = dynamic_cast<const ScriptError*>(&failure); script && !script->trace.empty())
    text += "\n" + script->trace;
  try {
    ClientLog::get_Instance()->LogError(text);
  } catch (const std::exception& ofTheLog) {  // scripts can replace LogError
    // The engine log takes both the new failure and the text that could not be logged.
    engine_log::exception(ofTheLog, text);
  }
}

/// Calls every handler once, including those that are added meanwhile.
void callEach(List<MainLoopScript::UpdateHandler>& handlers, float elapsed) {
  // A reference to the live list, not a copy: a handler that another one removes is no longer
  // called, and one that is added still gets its turn.
  auto& list = handlers.items;
  std::vector<MainLoopScript::UpdateHandler> called;
  called.reserve(list.size());
  // Called handlers that stay are still first, in the order of their calls, so one pass skips them without a search for each.
  const auto firstWaiting = [&] {
    // Example: A, B and C are listed, and B removes itself when called. The list is now A, C and
    // called is A, B. A matches and moves i to 1, B does not match C, and C has not been called,
    // so the result is 1. Simply going on to index 2 would skip C.
    std::size_t i = 0;
    for (auto& h : called) i += i < list.size() && list[i] == h;
    while (i < list.size() && std::ranges::find(called, list[i]) != called.end()) ++i;  // these were added again
    return i;
  };
  // With 3 handlers at the start, at most 1003 calls are made. Without the limit, handlers that
  // keep adding new ones would hold the launch forever.
  const std::size_t most = list.size() + mostAdded;
  bool moved = false;  // a handler has removed itself or an earlier one
  for (std::size_t i = 0; i < list.size() && called.size() < most;) {
    // The call goes through this copy, so a handler can remove itself from the list while it runs.
    // An empty handler is recorded too, but not called.
    called.push_back(list[i]);
    if (called.back()) called.back()(elapsed);
    // The list may have shrunk, so the index is checked first. Once something has moved, the index
    // no longer tells which handlers were called, so moved stays true and each further step
    // searches.
    moved |= i >= list.size() || list[i] != called.back();
    i = moved ? firstWaiting() : i + 1;
  }
}

}  // namespace

MainLoopScript* MainLoopScript::get_Instance() { HOTFIX_STATIC(get_Instance); return m_Instance; }

void MainLoopScript::AddUpdateHandler(EUpdatePriority priority, UpdateHandler h) {
  HOTFIX_STATIC(AddUpdateHandler, priority, h);
  Any& list = mapUpdateHandler->items[std::int64_t(priority)];
  if (!list.object<UpdateHandlers>()) list = make<UpdateHandlers>();
  auto& handlers = *list.object<UpdateHandlers>();
  // A handler is listed once per priority, but the same one may be listed under several.
  if (!handlers.Contains(h)) handlers.Add(std::move(h));
}
// Takes the handler out of every priority. The lists stay in the map even when they become empty.
void MainLoopScript::DelUpdateHandler(UpdateHandler h) {
  HOTFIX_STATIC(DelUpdateHandler, h);
  for (auto& [priority, list] : mapUpdateHandler->items)
    if (auto* handlers = list.object<UpdateHandlers>()) handlers->Remove(h);
}

void MainLoopScript::LaunchUpdateHandler(EUpdatePriority priority) {
  HOTFIX_STATIC(LaunchUpdateHandler, priority);
  const auto found = mapUpdateHandler->items.find(std::int64_t(priority));
  // A priority that never had a handler does not collect time either.
  if (found == mapUpdateHandler->items.end()) return;
  try {
    const int at = int(priority);  // get_Item fails when this is not a priority
    const float elapsed = fElapseTime->get_Item(at);
    const bool everyFrame = priority == EUpdatePriority::Realtime;
    // Example with a check time of 0.1 and frames of 0.04: the first three launches only raise the
    // time to 0.04, 0.08 and 0.12. The fourth finds 0.12, runs the handlers with that value and
    // sets it back to 0. Realtime handlers skip this and get the frame's own time.
    if (!everyFrame && elapsed < fCheckTime->get_Item(at))
      return fElapseTime->set_Item(at, elapsed + gameClock.delta);
    // This reference keeps the list alive while the handlers run, even if its map entry is
    // replaced.
    const Shared<UpdateHandlers> handlers = found->second.object<UpdateHandlers>();
    if (handlers) callEach(*handlers, everyFrame ? gameClock.delta : elapsed);
    // Reached only when no handler failed. A failure ends the round and leaves the time as it is,
    // so the next launch of this priority runs the handlers again without waiting.
    fElapseTime->set_Item(at, 0);
  } catch (const std::exception& failure) {
    logFailure(failure);
  }
}

void MainLoopScript::AddNextFrameCallHandler(NextFrameCallHandler CallFunction, Any objParam, int iDelayFrame,
                                             bool bClearSameCall) {
  HOTFIX_STATIC(AddNextFrameCallHandler, CallFunction, objParam, iDelayFrame, bClearSameCall);
  auto& list = listNextFrameCallInfo->items;
  if (bClearSameCall) {
    // Only the function is compared, not the parameter, and only the oldest match goes.
    const auto same = std::find_if(list.begin(), list.end(), [&](auto& info) { return info->CallFunction == CallFunction; });
    if (same != list.end()) list.erase(same);
  }
  auto info = make<NextFrameCallInfo>();
  // A call that appends itself waits for the next frame, or the launch would not end.
  const bool itself = launched && launched->CallFunction == CallFunction;
  // Tells the launch that a successor exists, so that this call is dropped even if it fails
  // afterwards.
  if (itself) launched->appendedItself = true;
  // Counts from the frame of the latest launch. At frame 100 a delay of 3 gives 103. A delay of 0
  // gives 100, which is due within a running launch, but a call that appends itself gets 101. The
  // sum is made in double and clamped, so a huge delay cannot overflow int.
  info->iFrameCount = saturate<int>(double(mFrameCount) + (itself ? std::max(iDelayFrame, 1) : iDelayFrame));
  info->objParam = std::move(objParam);
  // Moved last, because the comparisons above still need the function.
  info->CallFunction = std::move(CallFunction);
  list.push_back(std::move(info));
}

void MainLoopScript::LaunchNextFrameHandler() {
  HOTFIX_STATIC(LaunchNextFrameHandler);
  mFrameCount = GlobalValue::GetFrameCount();
  const auto calls = listNextFrameCallInfo;  // a call may replace the list
  auto& list = calls->items;
  // A call may itself start a launch, so the outer call is remembered and put back after each
  // inner one.
  const auto outer = launched;
  // Entries that are not due yet count towards this limit as well.
  const std::size_t most = list.size() + mostAdded;
  for (std::size_t i = 0, passed = 0; i < list.size() && passed < most; ++passed) {
    // Holds the entry while it runs, since the call may remove it from the list.
    const auto info = list[i];
    if (info->iFrameCount > mFrameCount) {
      ++i;
      continue;
    }
    bool done = true;
    // Set before the call, because AddNextFrameCallHandler uses it to recognise a call that
    // appends itself.
    launched = info;
    try {
      if (info->CallFunction) info->CallFunction(info->objParam);
    } catch (const std::exception& failure) {
      logFailure(failure);
      done = info->appendedItself;  // otherwise the call stays, and the next launch tries it again
    }
    launched = outer;
    // The list may have changed: calls that were appended run in this launch, too, and others may have been removed.
    const auto at = std::find(list.begin(), list.end(), info);
    // A finished call is erased and a failed one stepped over. If the entry is already gone, i
    // stays: in a list of X and Y, when X removes itself at index 0, Y moves to 0 and is next.
    if (at != list.end()) i = std::size_t((done ? list.erase(at) : at + 1) - list.begin());
  }
}

void MainLoopScript::AddLateUpdateHandle(Action action) {
  HOTFIX_STATIC(AddLateUpdateHandle, action);
  // Duplicates are not checked here, unlike in AddUpdateHandler, so an action that is added twice
  // is listed twice.
  handles->Add(std::move(action));
}
void MainLoopScript::RemoveLateUpdateHandle(Action action) {
  HOTFIX_STATIC(RemoveLateUpdateHandle, action);
  handles->Remove(std::move(action));
}

bool MainLoopScript::MyRemoteCertificateValidationCallback(Any sender, Any certificate, Any chain, int sslPolicyErrors) {
  HOTFIX(MyRemoteCertificateValidationCallback, sender, certificate, chain, sslPolicyErrors);
  return sslPolicyErrors == 0;
}

void MainLoopScript::Awake() {
  HOTFIX(Awake);
  if (CommonDefines::IsDevVersion() || ExDefines::IsOurTestVersion()) owner().add<LuaLogConsole>();
  owner().add<LuaLogUploader>();
  // Set before the script module loads, so that scripts can already get the instance while they
  // start.
  m_Instance = this;
  LuaCodeLoader::serveModules();
  LuaHost::Instance().RunChunk("require 'Lua.MainLoop.MainLoopScript'");
  scriptEnv = LuaHost::Instance().Globals().Get<LuaTableRef>("MainLoopScript");
  BrovaLog::get_Instance()->ReportDot("0-8", "failed");
  // Ends here without the table: the ready flag stays false, and the waiting components are not
  // initialised.
  if (!scriptEnv) return engine_log::error("Lua Error: Not Find 'Lua.MainLoop.MainLoopScript.lua'");

  const std::pair<const char*, Action*> functions[] = {{"Awake", &luaAwake},           {"Start", &luaStart},
                                                       {"Update", &luaUpdate},         {"FixedUpdate", &luaFixedUpdate},
                                                       {"LateUpdate", &luaLateUpdate}, {"OnDestroy", &luaOnDestroy},
                                                       {"OnEnable", &luaOnEnable},     {"OnDisable", &luaOnDisable}};
  // A function that the script doesn't define leaves an empty Action, which the forwarding methods
  // test for.
  for (auto& [name, function] : functions) *function = scriptEnv.Get<Action>(name);
  if (luaAwake) luaAwake();
  // The flag is set after the script's Awake and before the waiting components are initialised, so
  // their Init already finds the main loop marked as ready.
  LuaBehaviourMgr::get_Instance()->m_IsInit = true;
  LuaMgr::get_Instance()->InitLuaBehaviour();
}

void MainLoopScript::Start() { HOTFIX(Start); if (luaStart) luaStart(); }
void MainLoopScript::Update() {
  HOTFIX(Update);
  if (!luaUpdate) return;
  // Counted before the call, so an update that fails counts too; frames without a script Update do
  // not.
  ++updateCount;
  luaUpdate();
}
void MainLoopScript::FixedUpdate() { HOTFIX(FixedUpdate); if (luaFixedUpdate) luaFixedUpdate(); }
void MainLoopScript::LateUpdate() { HOTFIX(LateUpdate); if (luaLateUpdate) luaLateUpdate(); }
void MainLoopScript::OnEnable() { HOTFIX(OnEnable); if (luaOnEnable) luaOnEnable(); }
void MainLoopScript::OnDisable() { HOTFIX(OnDisable); if (luaOnDisable) luaOnDisable(); }
void MainLoopScript::OnApplicationFocus(bool focus) { HOTFIX(OnApplicationFocus, focus); }
void MainLoopScript::OnDestroy() {
  HOTFIX(OnDestroy);
  const Action last = luaOnDestroy;
  // All functions are released before the last one runs, so engine calls that arrive meanwhile
  // find nothing to forward. The copy above keeps OnDestroy callable.
  luaAwake = luaStart = luaUpdate = luaFixedUpdate = luaLateUpdate = luaOnDestroy = luaOnEnable = luaOnDisable = nullptr;
  if (last) last();
}

MEMBERS(MainLoopScript::NextFrameCallInfo) { return {FIELD(iFrameCount), FIELD(objParam), FIELD(CallFunction), CONSTRUCTOR()}; }
MEMBERS(MainLoopScript) {
  return {READONLY(Instance), METHOD(AddUpdateHandler), METHOD(DelUpdateHandler), METHOD(AddNextFrameCallHandler),
          METHOD(AddLateUpdateHandle), METHOD(RemoveLateUpdateHandle), METHOD(MyRemoteCertificateValidationCallback),
          HIDDEN(LaunchUpdateHandler), HIDDEN(LaunchNextFrameHandler), HIDDEN(Awake), HIDDEN(Start), HIDDEN(Update),
          HIDDEN(FixedUpdate), HIDDEN(LateUpdate), HIDDEN(OnEnable), HIDDEN(OnDisable), HIDDEN(OnApplicationFocus),
          HIDDEN(OnDestroy), HIDDEN_FIELD(luaAwake), HIDDEN_FIELD(luaStart), HIDDEN_FIELD(luaUpdate),
          HIDDEN_FIELD(luaFixedUpdate), HIDDEN_FIELD(luaLateUpdate), HIDDEN_FIELD(luaOnDestroy), HIDDEN_FIELD(luaOnEnable),
          HIDDEN_FIELD(luaOnDisable), HIDDEN_FIELD(scriptEnv), HIDDEN_FIELD(m_Instance), HIDDEN_FIELD(mFrameCount),
          HIDDEN_FIELD(fCheckTime), HIDDEN_FIELD(fElapseTime), HIDDEN_FIELD(mapUpdateHandler),
          HIDDEN_FIELD(listNextFrameCallInfo), HIDDEN_FIELD(handles), HOST_CONSTRUCTOR};
}

}  // namespace dance
