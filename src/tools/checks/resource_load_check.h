// Loads asset bundles endlessly, to see whether a phone can take it: up to 100 of a list at once, then the same ones in batches.
// Then it frees everything and starts again. Each step of such a cycle has a manager, which loads the step's bundles.
#pragma once
#include "engine/asset.h"
#include "engine/binding/script_event.h"
#include "engine/bundle.h"
#include "engine/requests/web_request.h"
#include "engine/routine.h"

namespace dance {

/// One load of a bundle.
class LoadResInfo : public Object {
  CLASS(LoadResInfo, Object)
 public:
  LoadResInfo() { HOTFIX_NEW(); }
  std::string resName;
  int resType = 0;  // the bundle's category, as a number for GetAssetTypeName
  int resUniqueID = 0;
  Shared<AssetBundle> assetBundle;

  void StartLoadAsset();
  /// Whether the bundle has arrived, or has turned out to be missing.
  bool IsDone();
  void LoadAllAsset();
  void UnLoadAsset(bool all);

 private:
  Shared<WebRequest> request_;
  Shared<BundleRequest> opening_;
  Shared<UntypedList> assets_;
};

class ResourceLoadManager : public Object {
  CLASS(ResourceLoadManager, Object)
 public:
  using Finished = Callback<void(int step)>;
  ResourceLoadManager() { HOTFIX_NEW(); }
  int followId = 0;
  std::vector<Shared<LoadResInfo>> wwwLoadResInfos, wwwLoadResInfoFinish;  // those still loading, and those that have ended
  bool isFinish = false;
  Finished onFinish;

  void LoadAsset(std::vector<std::string> names, Finished finished);
  void LoadAssetFinish();
  /// Unloads the bundles, and with `all` also the assets that were loaded from them.
  void UnLoadAsset(bool all);
  void Update();

 private:
  Callback<void()> update_;  // keeps the manager alive until its loads have ended
};

class ResourceLoadCheck : public Component {
  CLASS(ResourceLoadCheck, Component)
 public:
  /// This tool's own list of asset categories, and the folders of their bundles.
  class AssetPath : public Object {
    CLASS(AssetPath, Object)
   public:
    AssetPath() { HOTFIX_NEW(); }
    static std::string GetAssetTypeName(int type);
    static std::string GetAssetInstallDirectory(int type);
  };

  ResourceLoadCheck() { HOTFIX_NEW(); }
  inline static Handle<ResourceLoadCheck> Instance;
  inline static Event<void()> updateEvent;
  inline static int WWWUniqueID = 0, folowId = 0;
  Shared<TextAsset> playerTextAsset;  // the bundles' names, one per line

  static int GetWWWUniqueID();
  static int GetFollowId();
  int GetMaxLoadCount();
  std::vector<std::string> GetResArray(int count);
  std::vector<std::string> GetResArray(int from, int to);
  void CreateFollow();
  void StopFollow();

  void Awake() override;
  void Start() override;
  void Update() override;

 private:
  /// A step of the cycle: once its loads have ended, it waits, calls `end` if there is one, and the next step begins.
  struct Step : Object {
    PLAIN_CLASS(Step, Object)
   public:
    Shared<ResourceLoadManager> manager = make<ResourceLoadManager>();
    std::function<void()> start;
    float delay = 0;
    bool done = false;
    Shared<Routine> waiting;
  };
  void add(float delay, std::vector<std::string> names, std::function<void()> end);
  void begin(int index);
  void finish(Step& step, std::function<void()> end);
  Shared<Routine> wait(Handle<Step> step, std::function<void()> end);

  std::vector<std::string> resourceLists;
  std::string inputPerInterval = "0.5", inputMaxLoadCount = "100", inputPerLoadCount = "20";
  std::vector<Shared<Step>> loadFollows;
  int currentFollowIndex = 0;
};

}  // namespace dance
