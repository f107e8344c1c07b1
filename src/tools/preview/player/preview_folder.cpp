/*
 * Works out where the authors' files lie and loads dancers' clips and camera objects out of
 * bundles there. SetFilePath has to run before the loads, because GetAniPath and
 * LoadCameraAssetByName build on the folders it stores. Both loaders are routines around
 * openBundle, which reads a file, opens it as a bundle, hands it to a callback and unloads it.
 * Meanwhile m_bundleCount tells how many loads are running.
 */
#include "tools/preview/player/preview_folder.h"

#include "engine/bundle.h"
#include "engine/guard_call.h"
#include "engine/requests/web_request.h"
#include "engine/scene_file.h"
#include "engine/system_facts.h"

namespace dance {

namespace {

/// Counts a load for as long as it runs, however it ends.
class LoadCount {
 public:
  explicit LoadCount(Handle<PreviewFolder> folder) : folder_(folder) { ++folder_->m_bundleCount; }
  ~LoadCount() {
    // The folder may be destroyed while a load waits, so the count is only lowered if it is still
    // there.
    if (folder_) --folder_->m_bundleCount;
  }
  // A copy would lower the count a second time for the same load.
  LoadCount(const LoadCount&) = delete;
  LoadCount& operator=(const LoadCount&) = delete;

 private:
  const Handle<PreviewFolder> folder_;
};

/// Scripts may run this routine on another object, so it can outlive the preview.
Shared<Routine> openBundle(Handle<PreviewFolder> folder, std::string path, std::function<void(AssetBundle&)> take) {
  // Lives in the routine's own frame, so every early return below lowers the count too.
  const LoadCount count(folder);
  const auto request = WebRequest::send({.url = "file://" + path});
  co_await until([&] { return request->done(); });
  if (!request->succeeded()) {
    engine_log::error(request->error());
    co_return;
  }
  const auto opening = AssetBundle::openFromMemory(request->bytes(), path);
  co_await until([&] { return opening->get_isDone(); });
  const Shared<AssetBundle> bundle(opening->get_assetBundle());
  if (!bundle) co_return;
  guardCall([&] { take(*bundle); }, path);
  // With false, objects already loaded from the bundle stay usable, such as a clip that a dancer
  // has just got.
  bundle->Unload(false);
}

}  // namespace

void PreviewFolder::SetFilePath() {
  HOTFIX(SetFilePath);
  // Cuts the data path after its last slash: "/games/dance/app" gives "/games/dance/EditerData/".
  // Without a slash, rfind's npos plus 1 wraps to 0 and the root becomes relative.
  const std::string root = systemFacts.dataPath.substr(0, systemFacts.dataPath.rfind('/') + 1) + "EditerData/";
  const std::string data = root + "DanceData/";
  m_pathDanceIni = data + "DanceEditor.ini";
  m_pathMusic = data + "DynamicMusicData_TxtPKG.txt";
  m_pathActionList = data + "ActionList_TxtPKG.bytes";
  m_pathMusicList = data + "MusicList_TxtPKG.bytes";
  m_pathCameraList = data + "CameraList_TxtPKG.bytes";
  m_pathAniBundle = root + "AnimationBundle/";
  m_pathCameraBundle = root + "CameraBundle/";
}

std::string PreviewFolder::GetAniPath(std::string name) {
  HOTFIX(GetAniPath, name);
  return m_pathAniBundle + name + ".bytes";
}

int PreviewFolder::LoadAnimationAsset(std::string name, int index, bool male) {
  HOTFIX(LoadAnimationAsset, name, index, male);
  // The result 1 only means that a load was started. Whether the clip arrives is known later, in
  // the routine.
  if (name.empty() || name == "0") return 0;
  startRoutine(LoadAnimationAssetBundle(name, male));
  return 1;
}

Shared<Routine> PreviewFolder::LoadAnimationAssetBundle(std::string name, bool male) {
  HOTFIX(LoadAnimationAssetBundle, name, male);
  return openBundle(this, GetAniPath(name), [folder = Handle(this), name, male](AssetBundle& bundle) {
    const Any asset(bundle.get_mainAsset());
    if (!asset) engine_log::error("---   AssetBundle.mainAsset is Null!!! AssetBundle Name : " + name);
    // The clip is registered as clipOf(name): "walk" becomes "walk0" while the number is 0. An
    // asset of another type is passed over without a log entry.
    if (auto* clip = asset.object<AnimationClip>()) folder->InitPlayerAnim(clip, folder->clipOf(name), male);
  });
}

Shared<Routine> PreviewFolder::LoadCameraAssetBundle(std::string path, SceneObject* parent) {
  HOTFIX(LoadCameraAssetBundle, path, parent);
  return openBundle(this, path, [group = Handle(parent)](AssetBundle& bundle) {
    for (const std::string& file : bundle.names()) {
      if (!file.ends_with(".json")) continue;
      // The template goes by the file name without its ending, so "cam_01.json" is loaded as
      // "cam_01", and the object gets that name as well.
      const std::string name = file.substr(0, file.rfind('.'));
      auto* object = loadTemplate(name, group);
      // One template that can't be loaded doesn't stop the others.
      if (!object) continue;
      object->set_name(name);
      object->SetActive(true);
    }
  });
}

void PreviewFolder::LoadCameraAssetByName(SceneObject* parent) {
  HOTFIX(LoadCameraAssetByName, parent);
  startRoutine(LoadCameraAssetBundle(m_pathCameraBundle + "cameralist_playerpkg.bytes", parent));
}

MemberList PreviewFolder::members() {
  return {HIDDEN_FIELD(m_pathDanceIni), HIDDEN_FIELD(m_pathMusic), HIDDEN_FIELD(m_pathActionList),
          HIDDEN_FIELD(m_pathMusicList), HIDDEN_FIELD(m_pathCameraList), HIDDEN_FIELD(m_pathAniBundle),
          HIDDEN_FIELD(m_pathCameraBundle), HIDDEN_FIELD(m_bundleCount), HIDDEN_FIELD(m_defultAniClipIndex),
          HIDDEN(SetFilePath), HIDDEN(GetAniPath), METHOD(LoadAnimationAsset), METHOD(LoadAnimationAssetBundle),
          METHOD(LoadCameraAssetBundle), HIDDEN(LoadCameraAssetByName)};
}

}  // namespace dance
