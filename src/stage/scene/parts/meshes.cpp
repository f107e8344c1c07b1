// Components that set up the meshes of a scene or a model when it starts.
#include "engine/drawing/renderer.h"
#include "engine/scene_object.h"

namespace dance {

namespace {

/// Gives surfaces their baked light: each is assigned a picture of the scene's Lightmaps, and a part of it. In a scene file:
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

/// Marks objects that never move, so that their meshes can be joined. This client doesn't join them, as it would look the same.
class Batching : public Component {
  CLASS(Batching, Component)
 public:
  Batching() { HOTFIX_NEW(); }
  void Awake() override { HOTFIX(Awake); }
};

/// Joins an avatar's meshes into one, which the first of its renderers shows. They have to share one origin.
class MeshCombineEditorView : public Component {
  CLASS(MeshCombineEditorView, Component)
 public:
  MeshCombineEditorView() { HOTFIX_NEW(); }
  Handle<SceneObject> PlayerModel, SkinModel;  // when not set, the component's own object

  void Start() override {
    HOTFIX(Start);
    if (!PlayerModel) PlayerModel = &owner();
    if (!SkinModel) SkinModel = &owner();

    std::vector<MeshPart> parts;
    std::vector<Handle<MeshRenderer>> joined;  // handles, as scripts may destroy some while others are switched off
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
