/*
 * Runs a list of load steps one after the other, driven by the component's Update. CreateFollow
 * fills loadFollows through add and calls begin; a step's manager then starts its requests and is
 * polled through updateEvent until they have ended. It reports to finish, whose routine waits for
 * the delay and sets done, and Update then moves on. The last step unloads the bundles of the
 * whole cycle and calls CreateFollow again. Start has to have read the names before CreateFollow,
 * or the cycle has no bundles to load.
 */
#include "tools/checks/resource_load_check.h"

#include <sstream>

#include "engine/next_number.h"
#include "foundation/paths/installed_assets.h"
#include "foundation/text/parse.h"

namespace dance {

namespace {
// The index is the type's number. The empty names at 14 and 15 hold their places, so that
// UserSound stays 16.
constexpr const char* categories[] = {
    "Player", "Stage", "Music", "Sound", "UI", "FGUI", "Font", "Particle", "TxtData", "Icon", "MusicInfo", "Scene", "Video",
    "Playable", "", "", "UserSound", "UserPicture", "DownConfig", "ChatRecord", "Ext"};
}

std::string ResourceLoadCheck::AssetPath::GetAssetTypeName(int type) {
  HOTFIX_STATIC(GetAssetTypeName, type);
  // A number outside the table gives an empty name, and the install directory is then
  // installedAssets() alone.
  return type >= 0 && type < int(std::size(categories)) ? categories[type] : "";
}

std::string ResourceLoadCheck::AssetPath::GetAssetInstallDirectory(int type) {
  HOTFIX_STATIC(GetAssetInstallDirectory, type);
  return installedAssets() + GetAssetTypeName(type);
}

void LoadResInfo::StartLoadAsset() {
  HOTFIX(StartLoadAsset);
  engine_log::info("**********StartLoadAsset" + resName);
  // Dropped first, so that IsDone can't take an earlier load's bundle for this one's.
  opening_ = nullptr;
  request_ = WebRequest::send({.url = ResourceLoadCheck::AssetPath::GetAssetInstallDirectory(resType) + "/" + resName,
                               .finished = [this](WebRequest& sent) {
                                 if (sent.succeeded()) opening_ = AssetBundle::openFromMemory(sent.bytes(), resName);
                               }});
}

bool LoadResInfo::IsDone() {
  HOTFIX(IsDone);
  // A failed request leaves opening_ null and so counts as ended, while a load that was never
  // started does not.
  return request_ && request_->done() && (!opening_ || opening_->get_isDone());
}

void LoadResInfo::LoadAllAsset() {
  HOTFIX(LoadAllAsset);
  if (!opening_) return;
  assetBundle = opening_->get_assetBundle();
  if (!assetBundle) return;
  assets_ = assetBundle->LoadAllAssets();
  engine_log::info("LoadAllAsset" + resName);
}

void LoadResInfo::UnLoadAsset(bool all) {
  HOTFIX(UnLoadAsset, all);
  if (assetBundle) assetBundle->Unload(all);
  assetBundle = nullptr, assets_ = nullptr, opening_ = nullptr, request_ = nullptr;
}

void ResourceLoadManager::LoadAsset(std::vector<std::string> names, Finished finished) {
  HOTFIX(LoadAsset, names, finished);
  onFinish = std::move(finished);
  isFinish = false;
  wwwLoadResInfos.clear();
  wwwLoadResInfoFinish.clear();
  for (auto& name : names) {
    const auto load = make<LoadResInfo>();
    load->resUniqueID = ResourceLoadCheck::GetWWWUniqueID();
    load->resName = name;
    wwwLoadResInfos.push_back(load);
    load->StartLoadAsset();
  }
  if (update_) return;  // still registered, as an earlier load hasn't ended
  // The manager holds this callback and the callback holds the manager; LoadAssetFinish breaks the
  // circle by emptying update_.
  update_ = [self = Shared<ResourceLoadManager>(this)] { self->Update(); };
  ResourceLoadCheck::updateEvent.add(update_);
}

void ResourceLoadManager::Update() {
  HOTFIX(Update);
  if (isFinish) return;
  // Tested before the polling, so the finish comes one Update after the last load has ended. A
  // manager without names, or one emptied by UnLoadAsset, also leaves updateEvent this way.
  if (wwwLoadResInfos.empty()) return LoadAssetFinish();
  // Walks a reversed copy, since erase changes the list itself.
  for (auto& load : std::vector(wwwLoadResInfos.rbegin(), wwwLoadResInfos.rend()))
    if (load->IsDone() && std::erase(wwwLoadResInfos, load))
      wwwLoadResInfoFinish.push_back(load);  // unless a script has emptied the list
}

void ResourceLoadManager::LoadAssetFinish() {
  HOTFIX(LoadAssetFinish);
  // Removing the callback may drop the last other reference, so this one keeps the manager alive
  // to the end of the method.
  const Shared<ResourceLoadManager> self = this;
  ResourceLoadCheck::updateEvent.remove(std::exchange(update_, {}));
  isFinish = true;
  if (onFinish) onFinish(followId);
  // Comes after onFinish, so it works on what that callback has left in the list.
  for (auto& load : std::vector(wwwLoadResInfoFinish)) load->LoadAllAsset();
}

void ResourceLoadManager::UnLoadAsset(bool all) {
  HOTFIX(UnLoadAsset, all);
  for (auto& load : std::exchange(wwwLoadResInfoFinish, {})) load->UnLoadAsset(all);
  wwwLoadResInfos.clear();
  onFinish = {};
}

int ResourceLoadCheck::GetWWWUniqueID() {
  HOTFIX_STATIC(GetWWWUniqueID);
  return std::exchange(WWWUniqueID, nextNumber(WWWUniqueID));
}
int ResourceLoadCheck::GetFollowId() {
  HOTFIX_STATIC(GetFollowId);
  return std::exchange(folowId, nextNumber(folowId));
}

int ResourceLoadCheck::GetMaxLoadCount() {
  HOTFIX(GetMaxLoadCount);
  return std::max(parseInteger<int>(inputMaxLoadCount).value_or(100), 0);
}
std::vector<std::string> ResourceLoadCheck::GetResArray(int count) {
  HOTFIX(GetResArray, count);
  return {resourceLists.begin(), resourceLists.begin() + std::clamp(count, 0, int(resourceLists.size()))};
}
std::vector<std::string> ResourceLoadCheck::GetResArray(int from, int to) {
  HOTFIX(GetResArray, from, to);
  // With 30 names and a limit of 100, from 20 to 40 gives the names 20 to 29. A start past the end
  // gives none.
  const int end = std::clamp(std::min(to, GetMaxLoadCount()), 0, int(resourceLists.size()));
  return {resourceLists.begin() + std::clamp(from, 0, end), resourceLists.begin() + end};
}

void ResourceLoadCheck::Awake() { HOTFIX(Awake); Instance = this; }

void ResourceLoadCheck::Start() {
  HOTFIX(Start);
  resourceLists.clear();
  std::istringstream lines(playerTextAsset ? playerTextAsset->get_text() : "");
  for (std::string line; std::getline(lines, line);) {
    // getline splits at the line feed, so a text with CRLF line ends leaves the carriage return.
    if (line.ends_with('\r')) line.pop_back();
    if (!line.empty()) resourceLists.push_back(line);
  }
}

void ResourceLoadCheck::Update() {
  HOTFIX(Update);
  updateEvent();
  const auto at = std::size_t(currentFollowIndex);
  if (at < loadFollows.size() && loadFollows[at]->done) begin(currentFollowIndex + 1);
}

void ResourceLoadCheck::add(float delay, std::vector<std::string> names, std::function<void()> end) {
  Step& step = *loadFollows.emplace_back(make<Step>());
  step.delay = delay;
  step.manager->followId = GetFollowId();
  // Handles, not shared pointers: the step stores this function, so a shared pointer to the step
  // would keep it alive for good.
  step.start = [self = Handle<ResourceLoadCheck>(this), step = Handle<Step>(&step), names = std::move(names),
                end = std::move(end)] {
    step->manager->LoadAsset(names, [self, step, end](int) { if (self && step) self->finish(*step, end); });
  };
}

void ResourceLoadCheck::begin(int index) {
  currentFollowIndex = index;
  if (index >= int(loadFollows.size())) return;
  const auto step = loadFollows[std::size_t(index)];
  step->start();
  engine_log::info("**********启动流程 Id:" + std::to_string(step->manager->followId));
}

void ResourceLoadCheck::finish(Step& step, std::function<void()> end) {
  engine_log::info("**********停止流程 Id:" + std::to_string(step.manager->followId));
  step.waiting = startRoutine(wait(&step, std::move(end)));
}
/// `end` may start a new cycle, which drops this step.
Shared<Routine> ResourceLoadCheck::wait(Handle<Step> step, std::function<void()> end) {
  co_await seconds(step->delay);
  if (step && end) end();
  if (step) step->done = true;
}

void ResourceLoadCheck::CreateFollow() {
  HOTFIX(CreateFollow);
  WWWUniqueID = folowId = 0;
  loadFollows.clear();
  const int most = std::min(GetMaxLoadCount(), int(resourceLists.size()));
  // At least 1, or the loop below would never advance. With 45 names and batches of 20 it adds 0
  // to 19, 20 to 39 and 40 to 44.
  const int batch = std::clamp(parseInteger<int>(inputPerLoadCount).value_or(20), 1, std::max(most, 1));
  const float pause = parseNumber<float>(inputPerInterval).value_or(0);
  // Unloads the full load before the step counts as done, so the batches load the same bundles
  // afresh.
  add(1, GetResArray(most), [this] { loadFollows.front()->manager->UnLoadAsset(true); });
  for (int from = 0; from < most; from += batch) add(pause, GetResArray(from, std::min(from + batch, most)), {});
  add(pause, {}, {});
  auto& last = *loadFollows.back();
  // This step has no bundles, so its start goes straight to finish. It can refer to last directly,
  // as the step owns the function.
  last.start = [this, &last] {
    finish(last, [this] {
      for (auto& step : std::vector(loadFollows)) step->manager->UnLoadAsset(true);
      CreateFollow();
    });
  };
  begin(0);
}

void ResourceLoadCheck::StopFollow() {
  HOTFIX(StopFollow);
  // The list is emptied first, so Update has no step to move on from. Stopping the wait keeps the
  // last step from starting a new cycle.
  for (auto& step : std::exchange(loadFollows, {})) {
    if (step->waiting) stopRoutine(step->waiting);
    step->manager->UnLoadAsset(true);
  }
}

MemberList ResourceLoadCheck::Step::members() { return {}; }
MEMBERS(ResourceLoadCheck::AssetPath) { return {METHOD(GetAssetTypeName), METHOD(GetAssetInstallDirectory), CONSTRUCTOR()}; }
MEMBERS(LoadResInfo) {
  return {FIELD(resName), FIELD(resType), FIELD(resUniqueID), FIELD(assetBundle), METHOD(StartLoadAsset), METHOD(IsDone),
          METHOD(LoadAllAsset), METHOD(UnLoadAsset), CONSTRUCTOR()};
}
MEMBERS(ResourceLoadManager) {
  return {FIELD(followId), FIELD(wwwLoadResInfos), FIELD(wwwLoadResInfoFinish), FIELD(isFinish), FIELD(onFinish),
          METHOD(LoadAsset), METHOD(LoadAssetFinish), METHOD(UnLoadAsset), METHOD(Update), CONSTRUCTOR()};
}
MEMBERS(ResourceLoadCheck) {
  return {FIELD(Instance), FIELD(playerTextAsset), FIELD(updateEvent), FIELD(WWWUniqueID), FIELD(folowId),
          METHOD(GetWWWUniqueID), METHOD(GetFollowId), METHOD(GetMaxLoadCount), OVERLOAD(GetResArray, int),
          OVERLOAD(GetResArray, int, int), HIDDEN(CreateFollow), HIDDEN(StopFollow), HIDDEN(Awake), HIDDEN(Start),
          HIDDEN(Update), HIDDEN_FIELD(resourceLists), HIDDEN_FIELD(inputPerInterval), HIDDEN_FIELD(inputMaxLoadCount),
          HIDDEN_FIELD(inputPerLoadCount), HIDDEN_FIELD(currentFollowIndex), HOST_CONSTRUCTOR};
}

}  // namespace dance
