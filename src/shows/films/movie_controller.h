// A film in the scene, with its players and its current position. Its script class runs it: in each frame it starts the actions
// that are due, and updates those that are still going on.
#pragma once
#include "engine/binding/map.h"
#include "luahost/lua_behaviour_update.h"
#include "shows/films/movie_data.h"

namespace dance {

class MovieController : public LuaBehaviourUpdate {
  CLASS(MovieController, LuaBehaviourUpdate)
 public:
  using UpdateHandle = Callback<bool(float moviePassTime)>;

  MovieController() { HOTFIX_NEW(); }

  inline static Handle<MovieController> instance;  // the film that is playing; scripts set it
  Shared<MovieData> movieData = make<MovieData>();
  Shared<Map> allPlayer = make<Map>();  // scene objects by their index

  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "MovieController"; }
  MovieData* GetMovieData() { HOTFIX(GetMovieData); return movieData; }
  void StartMovie();
  void PauseMovie() { HOTFIX(PauseMovie); isPause = true; }
  void ContinueMovie() { HOTFIX(ContinueMovie); isPause = false; }
  void StopMovie();
  SceneObject* GetTargetPlayerByIndex(int index);
  /// Collects the remaining nodes in `photoNodes`, from the current one on.
  void GetAllPhotoMovieNode();

 private:
  // The methods above use some of these; the others are the script class's own state.
  bool isRuning = false, isPause = false;
  std::vector<UpdateHandle> updateActionList;
  float curMovieNodeTime = 0, curAllTime = 0;
  int movieNodeIndex = 0, actionIndex = 0, selectMovieNodeIndex = 0;
  std::vector<std::string> movieNodeNames;
  bool isAllPlayerLoadDoneAnim = false, isNeedPause = false;
  Shared<Map> actionIdDic = make<Map>(), oldPosMap = make<Map>();  // by dancer
  std::vector<Shared<MovieNodeData>> photoNodes;
  std::vector<int> unusedIndex;
  float targetTime = 0;
};

}  // namespace dance
