// What is done to the meshes of a scene or a model when it begins.
#include "engine/drawing/renderer.h"
#include "engine/scene_object.h"

namespace dance {

namespace {

/// Gives surfaces the light that was painted for them: their part of a picture of the scene's Lightmaps. In a scene file:
///
///   {"class": "SceneLightMapInfo", "m_LightMapInfo": [{"class": "SceneLightMapInfo.SaveLightMapInfo",
///     "TheRenderer": "@/Hall/Wall:MeshRenderer", "LightMapIndex": 0, "LightMapScaleOffset": [0.5, 0.5, 0, 0.5]}]}
class SceneLightMapInfo : public Component {
  CLASS(SceneLightMapInfo, Component)
 public:
  class SaveLightMapInfo : public Record {
    CLASS(SaveLightMapInfo, Record)
   public:
    SaveLightMapInfo() { HOTFIX_NEW(); }
    Handle<MeshRenderer> TheRenderer;
    int LightMapIndex = 0;
    Vector4 LightMapScaleOffset;
  };

  SceneLightMapInfo() { HOTFIX_NEW(); }
  void Start() override {
    HOTFIX(Start);
    for (const auto& info : m_LightMapInfo)
      if (info && info->TheRenderer) {
        info->TheRenderer->lightmap = info->LightMapIndex;
        info->TheRenderer->lightmapPlace = info->LightMapScaleOffset;
      }
  }

 private:
  std::vector<Shared<SaveLightMapInfo>> m_LightMapInfo;
};

/// Marks what never moves. Such meshes are drawn like any others: it would look the same if they were joined.
class Batching : public Component {
  CLASS(Batching, Component)
 public:
  Batching() { HOTFIX_NEW(); }
  void Awake() override { HOTFIX(Awake); }
};

/// Makes one mesh of an avatar's, for the first of them to show. They have to share one origin.
class MeshCombineEditorView : public Component {
  CLASS(MeshCombineEditorView, Component)
 public:
  MeshCombineEditorView() { HOTFIX_NEW(); }
  Handle<SceneObject> PlayerModel, SkinModel;  // its own object without them

  void Start() override {
    HOTFIX(Start);
    if (!PlayerModel) PlayerModel = &owner();
    if (!SkinModel) SkinModel = &owner();

    std::vector<MeshPart> parts;
    std::vector<Handle<MeshRenderer>> joined;  // scripts hear who is switched off, and may destroy others
    for (auto* each : SkinModel->componentsBelow<MeshRenderer>()) {
      if (!each->mesh) continue;
      joined.push_back(each);
      for (int part = 0; part < each->mesh->get_partCount(); ++part)
        parts.push_back({each->mesh.get(), part, {}, {1, 1, 1}, {}});
    }
    if (joined.empty()) return;
    const auto whole = make<Mesh>();
    whole->Join(parts);
    joined.front()->mesh = whole;
    for (std::size_t i = 1; i < joined.size(); ++i)
      if (joined[i]) joined[i]->owner().SetActive(false);
  }
};

MEMBERS(SceneLightMapInfo::SaveLightMapInfo) {
  return {FIELD(TheRenderer), FIELD(LightMapIndex), FIELD(LightMapScaleOffset), CONSTRUCTOR()};
}
MEMBERS(SceneLightMapInfo) { return {HIDDEN(Start), DESIGNED_FIELD(m_LightMapInfo), HOST_CONSTRUCTOR}; }
MEMBERS(Batching) { return {HIDDEN(Awake), HOST_CONSTRUCTOR}; }
MEMBERS(MeshCombineEditorView) { return {FIELD(PlayerModel), FIELD(SkinModel), HIDDEN(Start), HOST_CONSTRUCTOR}; }

}  // namespace
}  // namespace dance
