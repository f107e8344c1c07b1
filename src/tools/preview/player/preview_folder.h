// The folder that the authors' tools fill for the preview: where its files are, and how clips and cameras are loaded from its
// bundles. When a bundle can't be loaded, or lacks its clip, the log says so.
#pragma once
#include "engine/routine.h"
#include "tools/preview/dancer/preview_dancers.h"

namespace dance {

class PreviewFolder : public PreviewDancers {
  CLASS(PreviewFolder, PreviewDancers)
 public:
  std::string m_pathDanceIni, m_pathMusic, m_pathActionList, m_pathMusicList, m_pathCameraList;
  std::string m_pathAniBundle, m_pathCameraBundle;  // folders
  int m_bundleCount = 0;         // being loaded
  int m_defultAniClipIndex = 0;  // clips are named after their bundles, with this number at the end

  /// The folder lies beside the installed package.
  void SetFilePath();
  std::string GetAniPath(std::string name);
  std::string clipOf(const std::string& name) const { return name + std::to_string(m_defultAniClipIndex); }

  int LoadAnimationAsset(std::string name, int index, bool male) override;
  Shared<Routine> LoadAnimationAssetBundle(std::string name, bool male);
  /// Puts all objects of the bundle below the parent.
  Shared<Routine> LoadCameraAssetBundle(std::string path, SceneObject* parent);
  void LoadCameraAssetByName(SceneObject* parent);
};

}  // namespace dance
