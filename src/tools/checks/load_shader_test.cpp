// Measures how long a shader takes to load from a bundle in the package.
#include "engine/binding/any.h"
#include "engine/bundle.h"
#include "engine/clock.h"
#include "engine/drawing/gui.h"
#include "engine/requests/web_request.h"
#include "engine/routine.h"
#include "engine/system_facts.h"
#include "luahost/lua_behaviour_update.h"

namespace dance {
namespace {

/// A file's name, and when the file was requested.
class ABInfo : public Object {
  CLASS(ABInfo, Object)
 public:
  // The hook gets mName, as name has been moved from by then.
  explicit ABInfo(std::string name) : mName(std::move(name)), mTime(float(gameClock.realTime)) { HOTFIX_NEW(mName); }
  std::string mName;
  float mTime;  // real seconds since the start
};

// A press in OnGUI starts LoadTest, whose routine awaits request for the download, then opens the
// bundle and loads one shader from it. The request and the start time live in the object, where
// both routines find them.
class LoadShaderTest : public LuaBehaviourAll {
  CLASS(LoadShaderTest, LuaBehaviourAll)
 public:
  LoadShaderTest() { HOTFIX_NEW(); }

  // On a screen 1200 wide mWidth is 200, so the button in OnGUI spans 800 to 1000.
  void Start() override { HOTFIX(Start); mWidth = float(systemFacts.screenWidth) / 6; }
  void Update() override {
    HOTFIX(Update);
    if (!bLoadAssetAsync || !mAB || !mABRequest || !mABRequest->isDone) return;
    // Cleared here so that a finished request is reported once and not in each frame.
    bLoadAssetAsync = false;
    engine_log::info("LoadAssetAsync OK:" + taken());
  }
  void OnGUI() override {
    HOTFIX(OnGUI);
    needGui();
    if (!guiButton("LoadTest", {4 * mWidth, 0, mWidth, 100})) return;
    startRoutine(LoadTest("file://" + systemFacts.streamingAssetsPath + "/" + assetbundleTest.at(0),
                          "Unlit - Transparent Colored Circle (HardClip)" + std::to_string(indexTest) + ".shader"));
    // Goes round from 1 to 8: 7 % 8 + 1 is 8, and 8 % 8 + 1 is 1 again. The name above is built
    // before this, so the first press asks for number 1.
    indexTest = indexTest % 8 + 1;
  }

  Shared<Routine> LoadTest(std::string url, std::string resName) {
    HOTFIX(LoadTest, url, resName);
    return test(this, url, resName);
  }
  Shared<Routine> Load(std::string url) { HOTFIX(Load, url); return request(this, url); }
  int SortTime(ABInfo* A, ABInfo* B) {
    HOTFIX(SortTime, A, B);
    // Gives 1, 0 or -1, with the earlier time first: times 5 and 3 give 1 - 0 = 1, and 3 and 5
    // give 0 - 1 = -1.
    return (present(A).mTime > present(B).mTime) - (A->mTime < B->mTime);
  }
  void LogEx(Any message) { HOTFIX(LogEx, message); engine_log::info(message.toText()); }

 private:
  std::string taken() const { return Any(float(gameClock.realTime) - time).toText(); }
  // Scripts may run these two on another object, so they can outlive the tool.
  static Shared<Routine> request(Handle<LoadShaderTest> tool, std::string url) {
    if (!tool) co_return;
    tool->www = WebRequest::send({.url = url});
    // The wait also ends when the tool is gone, as there is no www to ask then.
    co_await until([&] { return !tool || tool->www->done(); });
    if (tool) engine_log::info(tool->www->succeeded() ? "WWW OK :" + tool->taken() : "WWW Error :" + tool->www->error());
  }
  static Shared<Routine> test(Handle<LoadShaderTest> tool, std::string url, std::string resName) {
    if (!tool) co_return;
    // Set before the download, so the time logged for the shader also covers the download and the
    // opening of the bundle.
    tool->time = float(gameClock.realTime);
    co_await request(tool, url);
    if (!tool || !tool->www->succeeded()) co_return;
    const auto opening = AssetBundle::openFromMemory(tool->www->bytes(), url);
    co_await until([&] { return opening->get_isDone(); });
    const Shared<AssetBundle> bundle = opening->get_assetBundle();
    if (!bundle) co_return;
    // The bundle is asked for the name first, so LoadAsset runs only for a file that it has.
    const bool found = bundle->file(resName) && bundle->LoadAsset(resName);
    if (tool) engine_log::info((found ? "Load OK :" : "Load Null OK :") + tool->taken() + "--" + resName);
    // Reached with or without the tool, since this routine opened the bundle itself.
    bundle->Unload(true);
  }

  Shared<WebRequest> www;
  float time = 0, mWidth = 0;
  std::vector<std::string> assetbundleTest{"shaderTest.bytes", "shaderTest1.bytes", "shaderTest2.bytes", "shaderTest3.bytes",
                                           "shaderTest4.bytes"};
  int indexTest = 1;
  std::vector<Shared<ABInfo>> mABInfoList, mABInfoListA;
  Shared<AssetBundle> mAB;
  Shared<AssetRequest> mABRequest;
  bool bLoadAssetAsync = false;
};

MEMBERS(ABInfo) { return {FIELD(mName), FIELD(mTime), CONSTRUCTOR(std::string)}; }
MEMBERS(LoadShaderTest) {
  return {METHOD(LoadTest), METHOD(Load), METHOD(SortTime), METHOD(LogEx), HIDDEN(Start), BASE_CALL(Start), HIDDEN(Update),
          BASE_CALL(Update), HIDDEN(OnGUI), HIDDEN_FIELD(time), HIDDEN_FIELD(mWidth), HIDDEN_FIELD(assetbundleTest),
          HIDDEN_FIELD(indexTest), HIDDEN_FIELD(mABInfoList), HIDDEN_FIELD(mABInfoListA), HIDDEN_FIELD(mAB),
          HIDDEN_FIELD(mABRequest), HIDDEN_FIELD(bLoadAssetAsync), HOST_CONSTRUCTOR};
}

}  // namespace
}  // namespace dance
