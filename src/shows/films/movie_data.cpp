/*
 * Holds the plan of a film as nodes, events and actions, and keeps the lists as long as the counts
 * set for them. The count setters first ask FilmPart for room, because all films share one limit,
 * and then append new parts or cut off the last ones. An event hands its target and start time
 * down to its actions, where BaseAction::ReadField picks them up, so both have to be set before an
 * action is played.
 */
#include "shows/films/movie_data.h"

#include <set>

#include "foundation/calls/script_calls.h"

namespace dance {

void FilmPart::checkRoom(int more) {
  constexpr int most = 100'000;
  // With 99,990 parts in use, 10 more pass and 11 throw. The room never counts as less than 0, so
  // shrinking a list, which gives a negative number here, passes even when the limit is exceeded.
  if (more > std::max(most - sum_, 0)) throw std::length_error("all films together have up to " + std::to_string(most) + " parts");
}

std::vector<int> ActionData::GetActionIDList() {
  HOTFIX(GetActionIDList);
  std::vector<int> ids{actionID, moveEndActionID};
  // 0 stands for "no action" and is dropped. Equal ids are both kept, so 5 and 5 give two entries.
  std::erase(ids, 0);
  return ids;
}
float ActionData::GetTimeForStartToEnd() {
  HOTFIX(GetTimeForStartToEnd);
  // Written as a negated comparison so that a speed that is not a number also gives 0. Otherwise
  // the result matches the travel time in Action_MoveToTarget: 6 apart at speed 2 takes 3.
  if (!startPoint || !endPoint || !(moveSpeed > 0)) return 0;
  return glm::distance(glm::vec3(startPoint->get_position()), glm::vec3(endPoint->get_position())) / moveSpeed;
}
LuaTableRef ActionData::GetAction() {
  HOTFIX(GetAction);
  LuaTableRef action;
  ScriptCalls::CSCallLuaAs<LuaTableRef>("GetLuaMgrInstance", "GetLuaAction", true, action, {actionType});
  return action;
}

void ActionEventData::set_targetObj(SceneObject* value) {
  HOTFIX(set_targetObj, value);
  tobj = value;
  // Reaches only the actions that exist now. Those that set_ActionCount appends later start
  // without this target, so set the count first and the target after it.
  for (auto& action : actionDatas)
    if (action) action->target = value;
}
void ActionEventData::set_ActionCount(int value) {
  HOTFIX(set_ActionCount, value);
  // Negative counts are ignored. The comparison is with the stored count, not with the length of
  // the list.
  if (value < 0 || value == actionCount) return;
  // Asked before anything changes, so if it throws, the count and the list are as before. Only the
  // difference counts: going from 3 actions to 5 asks for 2.
  FilmPart::checkRoom(value - int(actionDatas.size()));
  actionCount = value;
  while (int(actionDatas.size()) < value) actionDatas.push_back(make<ActionData>());
  // After the loop above this matters only for shrinking: from 5 to 3 it drops the last two
  // actions and keeps the others with their data.
  actionDatas.resize(std::size_t(value));
}
std::vector<int> ActionEventData::GetActionIDList() {
  HOTFIX(GetActionIDList);
  std::vector<int> ids;
  for (auto& action : actionDatas)
    if (action) std::ranges::copy(action->GetActionIDList(), std::back_inserter(ids));
  return ids;
}
void ActionEventData::SetActionStartTime(float movieNodeStartTime) {
  HOTFIX(SetActionStartTime, movieNodeStartTime);
  // An event at 2 in a node that starts at 10 gives its actions a start of 12. The sum is
  // assigned, not added to the old value, so this can be repeated after either time has changed.
  for (auto& action : actionDatas)
    if (action) action->actionStartTime = happenTime + movieNodeStartTime;
}

int ActionNodeDataComparer::Compare(Shared<ActionEventData> x, Shared<ActionEventData> y) {
  HOTFIX(Compare, x, y);
  // Gives the sign of the difference: 3 against 5 is 0 - 1 = -1, 5 against 3 is 1, equal times are
  // 0. A null on either side also gives 0.
  return x && y ? (x->happenTime > y->happenTime) - (x->happenTime < y->happenTime) : 0;
}

void MovieData::set_AllMovieNodeCount(int value) {
  HOTFIX(set_AllMovieNodeCount, value);
  if (value < 0 || value == mAllMovieNodeCount) return;
  FilmPart::checkRoom(value - int(movieNodeData.size()));
  static int number = 0;  // the list's length would repeat a number after a node has been removed
  // The counter begins at 0 in each run of the program, while the list may already hold named
  // nodes, so their names have to be avoided as well.
  std::set<std::string> taken;
  for (auto& node : movieNodeData)
    if (node) taken.insert(node->nodeName);
  while (int(movieNodeData.size()) < value) {
    const auto node = make<MovieNodeData>();
    // With Movie_1 and Movie_2 taken and the counter at 0, this goes on to Movie_3. New names
    // needn't be added to the set, because the counter only rises.
    do node->nodeName = "Movie_" + std::to_string(++number);
    while (taken.contains(node->nodeName));
    movieNodeData.push_back(node);
  }
  movieNodeData.resize(std::size_t(value));
  // The selected node may be among those just cut off, so the selection is cleared on each change
  // of the count, growth included.
  curSelectMovieNode = nullptr;
  mAllMovieNodeCount = value;
}

MEMBERS(ActionData) {
  return {FIELD(target), FIELD(actionType), FIELD(enumIndex), FIELD(actionStartTime), FIELD(actionID), FIELD(moveSpeed),
          FIELD(startPoint), FIELD(endPoint), FIELD(moveEndActionID), FIELD(isUseRotation), FIELD(rotationValue),
          FIELD(rotationTime), FIELD(initTran), FIELD(groupName), FIELD(name), FIELD(cameraTime), FIELD(offsetPos),
          FIELD(targetIndex), FIELD(effectID), FIELD(effectDurTime), FIELD(effectPos), FIELD(effectRot), FIELD(effectScale),
          FIELD(effectRootTran), FIELD(boneName), FIELD(storyID), FIELD(storyTime), FIELD(nextStepId), FIELD(editForLoadObj),
          FIELD(avataID), FIELD(loadItem_Pos), FIELD(loadItem_Rot), FIELD(loadItem_ItemOwnerKey), FIELD(deletItem_ItemOwnerKey),
          FIELD(waitTimeForThrowBall), FIELD(offsetWithTarget), FIELD(throw_FromThrowWaitTimeForToJump), FIELD(jumpActionID),
          FIELD(waitTimeForTakeBall), FIELD(waitTimeForIdle), FIELD(idleActionID), FIELD(piapiaActionID), FIELD(ballOwnerKey),
          FIELD(throw_ballTime), FIELD(throw_angle), FIELD(throw_limitAngle), FIELD(rotateSpeed), FIELD(rotateTime),
          FIELD(throw_targetIndex), METHOD(GetActionIDList), METHOD(GetTimeForStartToEnd), METHOD(GetAction), CONSTRUCTOR()};
}
MEMBERS(ActionEventData) {
  return {FIELD(happenTime), FIELD(tobj), PROPERTY(targetObj), FIELD(eventTargetName), FIELD(eventTargetIndex),
          FIELD(actionDatas), FIELD(isGlobalEvent), FIELD(actionCount), PROPERTY(ActionCount), METHOD(GetActionIDList),
          METHOD(SetActionStartTime), CONSTRUCTOR()};
}
MEMBERS(ActionNodeDataComparer) { return {METHOD(Compare), CONSTRUCTOR()}; }
MEMBERS(MovieNodeData) {
  return {FIELD(movieTimeLength), FIELD(movieTimeStartTime), FIELD(sliderValue), FIELD(nodeName), FIELD(eventDataList),
          CONSTRUCTOR()};
}
MEMBERS(PersonInfo) {
  return {FIELD(name), FIELD(sex), FIELD(color), FIELD(model), FIELD(tempName), CONSTRUCTOR(std::string, Color),
          CONSTRUCTOR(std::string, Color, bool)};
}
MEMBERS(AllPersonData) {
  return {FIELD(mAllEventTargetCount), FIELD(personInfoList), FIELD(diyEventTargetNames), FIELD(mFixEventTarget),
          FIELD(mFixEventColor), FIELD(AllEventName), CONSTRUCTOR()};
}
// The list follows the count only through set_AllMovieNodeCount; a changed mAllMovieNodeCount
// alone adds or removes no nodes.
MEMBERS(MovieData) {
  return {FIELD(personData), FIELD(movieNodeData), FIELD(curSelectMovieNode), FIELD(mAllMovieNodeCount),
          PROPERTY(AllMovieNodeCount), CONSTRUCTOR()};
}

}  // namespace dance
