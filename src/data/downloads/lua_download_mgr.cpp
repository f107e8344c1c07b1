/*
 * Gathers download events by asset name and hands them to script functions from Update. The Add
 * methods only store an event, replacing an earlier one for the same asset. Update then moves
 * progress into holders with a due time and completions into a list of their own, and tells the
 * scripts about due progress first and completions second. The holders come from a pool and return
 * to it.
 */
#include "data/downloads/lua_download_mgr.h"

#include "engine/clock.h"
#include "foundation/global_function.h"

namespace dance {

namespace {
constexpr float pause = 0.2f;
constexpr int poolStep = 20;
}  // namespace

LuaDownLoadMgr* LuaDownLoadMgr::GetInstance() {
  HOTFIX_STATIC(GetInstance);
  static const auto instance = make<LuaDownLoadMgr>();
  return instance;
}

void LuaDownLoadMgr::AddDownLoadChangeCB(std::string assetName, Shared<DownloadProgressEvent> args) {
  HOTFIX(AddDownLoadChangeCB, assetName, args);
  // Between two Updates the latest event wins. Events without arguments or without a name are
  // dropped.
  if (args && !assetName.empty()) m_DownChangeEventsList->items[assetName] = args;
}
void LuaDownLoadMgr::AddDownLoadCompleteCB(std::string assetName, Shared<DownloadCompletedEvent> args) {
  HOTFIX(AddDownLoadCompleteCB, assetName, args);
  if (args && !assetName.empty()) m_DownCompleteEventsList->items[assetName] = args;
}

void LuaDownLoadMgr::Update() {
  HOTFIX(Update);
  const auto now = float(gameClock.time);
  auto& held = m_HoldDownProgressEventList->items;
  for (auto& [name, event] : std::exchange(m_DownChangeEventsList->items, {})) {
    auto& holder = held[name];
    // Only a new holder gets a due time. Progress that first arrives at 10.0 is due at 10.2, and
    // an event at 10.1 replaces the values but not the time, so a steady stream of events can't
    // postpone the report.
    if (!holder) {
      const auto fresh = PopDownloadEventPool();
      fresh->EventAddTime = now + pause;
      holder = fresh;
    }
    holder.object<DownloadEventCustom>()->ProgressChangedArgs = event.object<DownloadProgressEvent>();
  }
  for (auto& [name, event] : std::exchange(m_DownCompleteEventsList->items, {})) {
    m_TmpDownCompleteEventsList->items[name] = event;
    // The asset has finished, so its held progress is discarded, including any that came in during
    // this same Update. Otherwise scripts could hear of progress after the completion.
    if (const auto overtaken = held.extract(name)) PushDownloadEventPool(overtaken.mapped().object<DownloadEventCustom>());
  }

  // An event is taken off its list before scripts get it. If they fail, this Update ends, and the next one continues with the
  // events that are left.
  const auto tell = [&](const std::string& function, const Any& event) {
    GlobalFunction::CSCallLua(m_CallLuaClass, function, false, {Any(), event});
  };
  // The due names are collected before any script runs, because the loop below takes entries out
  // of the map, which must not happen while iterating over it here.
  for (auto& [name, holder] : held)
    if (auto* due = holder.object<DownloadEventCustom>(); due && due->EventAddTime <= now)
      m_TmpNameList->Add(std::get<std::string>(name));
  // If a script fails, the names left over are lost with this temporary list, but their holders
  // are still in the map, and the next Update finds them due again.
  for (auto& name : std::exchange(m_TmpNameList->items, {})) {
    const auto entry = held.extract(name);
    if (!entry) continue;
    const Shared<DownloadEventCustom> due = entry.mapped().object<DownloadEventCustom>();
    // Has to be taken out before the holder is recycled, since Clear resets it. Recycling comes
    // before the call, so the holder is back in the pool even if the script fails.
    const Any event = due->ProgressChangedArgs;
    PushDownloadEventPool(due);
    tell(m_CallLuaChanged, event);
  }
  auto& completed = m_TmpDownCompleteEventsList->items;
  while (!completed.empty()) tell(m_CallLuaComplete, completed.extract(completed.begin()).mapped());
}

// An empty pool is refilled with 20 holders at once, so the first call leaves 19 for later ones.
Shared<LuaDownLoadMgr::DownloadEventCustom> LuaDownLoadMgr::PopDownloadEventPool() {
  HOTFIX(PopDownloadEventPool);
  auto& pool = m_EventPool->items;
  if (pool.empty())
    for (int i = 0; i < poolStep; ++i) pool.push_back(make<DownloadEventCustom>());
  const auto last = pool.back();
  pool.pop_back();
  return last;
}
void LuaDownLoadMgr::PushDownloadEventPool(Shared<DownloadEventCustom> recycle) {
  HOTFIX(PushDownloadEventPool, recycle);
  if (!recycle) return;
  // Drops the reference to the event, so that an idle holder doesn't keep it alive.
  recycle->Clear();
  m_EventPool->Add(recycle);
}

void LuaDownLoadMgr::DownloadEventCustom::Clear() {
  HOTFIX(Clear);
  ProgressChangedArgs = nullptr;
  EventAddTime = 0;
}

MEMBERS(LuaDownLoadMgr::DownloadEventCustom) {
  return {METHOD(Clear), FIELD(EventAddTime), FIELD(ProgressChangedArgs), CONSTRUCTOR()};
}

MEMBERS(LuaDownLoadMgr) {
  return {METHOD(GetInstance), METHOD(AddDownLoadChangeCB), METHOD(AddDownLoadCompleteCB), METHOD(Update), METHOD(HotFixTest),
          FIELD(m_DownChangeEventsList), FIELD(m_DownCompleteEventsList), HIDDEN(PopDownloadEventPool),
          HIDDEN(PushDownloadEventPool), HIDDEN_FIELD(m_HoldDownProgressEventList), HIDDEN_FIELD(m_TmpDownCompleteEventsList),
          HIDDEN_FIELD(m_TmpNameList), HIDDEN_FIELD(m_EventPool), HIDDEN_FIELD(m_CallLuaClass), HIDDEN_FIELD(m_CallLuaChanged),
          HIDDEN_FIELD(m_CallLuaComplete), HOST_CONSTRUCTOR};
}

}  // namespace dance
