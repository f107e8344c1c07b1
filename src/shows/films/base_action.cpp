/*
 * Gives the actions of a film their shared clock, their target and their calls into the scripts.
 * Play resets the clock and goes through the virtual ReadField, so a derived kind copies its own
 * fields from the data in the same step, and Update then advances the clock from the film time it
 * is given. Play has to come before Update, because ReadField sets the time from which the first
 * step is measured.
 */
#include "shows/films/base_action.h"

#include "engine/binding/lua_host.h"
#include "shows/films/movie_controller.h"
#include "stage/actors/dance_player.h"

namespace dance {

bool BaseAction::Play(Data data) {
  HOTFIX(Play, data);
  mCurTime = 0;
  ReadField(data);
  return false;
}
void BaseAction::ReadField(Data data) {
  HOTFIX(ReadField, data);
  targetObj = data->target;
  lastRunTimeInFullMovie = data->actionStartTime;
}
bool BaseAction::Update(float moviePassTime) {
  HOTFIX(Update, moviePassTime);
  // The first step counts from the planned start, not from the first update: with a start at 10
  // and a first update at 12, delTime and mCurTime are both 2.
  delTime = moviePassTime - lastRunTimeInFullMovie;
  mCurTime += delTime;
  lastRunTimeInFullMovie = moviePassTime;
  return true;
}
void BaseAction::PlayAction(SceneObject* targetPlayer, int actionId) {
  HOTFIX(PlayAction, targetPlayer, actionId);
  // A null target, or one without a DancePlayer, is passed over silently.
  if (auto* dancer = targetPlayer ? targetPlayer->component<DancePlayer>() : nullptr) dancer->InitFromLuaGet();
}

void BaseAction::complain(const std::string& reason) const {
  const auto* film = MovieController::instance.get();
  engine_log::error((film ? film->owner().path() + ", " : "") + std::string(classInfo().name) +
                    (targetObj ? " of " + targetObj->get_name() : "") + ": " + reason);
}

bool BaseAction::findScripts() {
  // Only a successful lookup is kept. While the table is missing, each call looks for it again, so
  // it may be loaded late.
  if (scripts) return true;
  const auto found = LuaHost::Instance().RunChunk("return BaseActionEx");
  const auto* table = found.empty() ? nullptr : found.front().exactly<LuaTableRef>();
  if (!table) return false;
  scripts = *table;
  luaGetWeddingVoiceId = scripts.Get<LuaFunctionRef>("GetWeddingVoiceId");
  luaPlayAnimation = scripts.Get<LuaFunctionRef>("PlayAnimation");
  return true;
}
int BaseAction::GetWeddingVoiceId(WeddingDataType dataType, int srcId, WeddingPlayerType type) {
  HOTFIX_STATIC(GetWeddingVoiceId, dataType, srcId, type);
  // 0 stands for "no voice" when the table or its function is missing.
  return findScripts() && luaGetWeddingVoiceId ? luaGetWeddingVoiceId.operator()<int>(dataType, srcId, type) : 0;
}
void BaseAction::PlayAnimation(LuaTableRef player, int iAnimId, float fCrossFadeTime, ANIM_TAB_TYPE eType) {
  HOTFIX_STATIC(PlayAnimation, player, iAnimId, fCrossFadeTime, eType);
  if (findScripts() && luaPlayAnimation) luaPlayAnimation(player, iAnimId, fCrossFadeTime, eType);
}

MEMBERS(BaseAction) {
  return {FIELD(targetObj), FIELD(mCurTime), FIELD(lastRunTimeInFullMovie), HIDDEN_FIELD(delTime), METHOD(Play), METHOD(Update),
          HIDDEN(ReadField), HIDDEN(PlayAction), METHOD(GetWeddingVoiceId), METHOD(PlayAnimation), HOST_CONSTRUCTOR};
}

}  // namespace dance
