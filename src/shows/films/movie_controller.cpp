/*
 * Keeps the running state of a film and its position for the script class that plays it. Starting
 * only sets flags and leaves the position alone; stopping sets the times and indexes back to 0 and
 * drops the pending updates, so the next start begins at the first node.
 */
#include "shows/films/movie_controller.h"

namespace dance {

void MovieController::StartMovie() {
  HOTFIX(StartMovie);
  // Starting a film that already runs changes nothing, not even a pause: only ContinueMovie ends
  // that.
  if (isRuning) return;
  isRuning = true;
  isPause = false;
}
void MovieController::StopMovie() {
  HOTFIX(StopMovie);
  if (!isRuning) return;
  isRuning = false;
  curMovieNodeTime = curAllTime = 0;
  movieNodeIndex = actionIndex = 0;
  updateActionList.clear();
}
SceneObject* MovieController::GetTargetPlayerByIndex(int index) {
  HOTFIX(GetTargetPlayerByIndex, index);
  return allPlayer->find(index).object<SceneObject>();
}
void MovieController::GetAllPhotoMovieNode() {
  HOTFIX(GetAllPhotoMovieNode);
  photoNodes.clear();
  unusedIndex.clear();
  // A negative index counts as 0, and one past the last node leaves both lists empty.
  for (auto i = std::size_t(std::max(movieNodeIndex, 0)); i < movieData->movieNodeData.size(); ++i) {
    // These are positions in photoNodes, not in the film: at node 2 of 5, photoNodes gets nodes 2
    // to 4 and unusedIndex gets 0, 1, 2.
    unusedIndex.push_back(int(photoNodes.size()));
    photoNodes.push_back(movieData->movieNodeData[i]);
  }
}

MEMBERS(MovieController) {
  return {FIELD(instance), FIELD(movieData), FIELD(allPlayer), METHOD(GetLuaScript), BASE_CALL(GetLuaScript),
          METHOD(GetMovieData), METHOD(StartMovie), METHOD(PauseMovie), METHOD(ContinueMovie), METHOD(StopMovie),
          METHOD(GetTargetPlayerByIndex), METHOD(GetAllPhotoMovieNode), HIDDEN_FIELD(isRuning), HIDDEN_FIELD(isPause),
          HIDDEN_FIELD(updateActionList), HIDDEN_FIELD(curMovieNodeTime), HIDDEN_FIELD(curAllTime),
          HIDDEN_FIELD(movieNodeIndex), HIDDEN_FIELD(actionIndex), HIDDEN_FIELD(selectMovieNodeIndex),
          HIDDEN_FIELD(movieNodeNames), HIDDEN_FIELD(isAllPlayerLoadDoneAnim), HIDDEN_FIELD(isNeedPause),
          HIDDEN_FIELD(actionIdDic), HIDDEN_FIELD(oldPosMap), HIDDEN_FIELD(photoNodes), HIDDEN_FIELD(unusedIndex),
          HIDDEN_FIELD(targetTime), HOST_CONSTRUCTOR};
}

}  // namespace dance
