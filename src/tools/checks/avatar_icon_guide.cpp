// Shows how large an avatar has to appear to the camera that takes its icon: it has to fill the red frame.
#include "engine/drawing/camera.h"
#include "engine/drawing/gui.h"
#include "engine/drawing/material.h"
#include "engine/scene_object.h"
#include "engine/system_facts.h"

namespace dance {
namespace {

class RenderAvatarIconTexture : public Component {
  CLASS(RenderAvatarIconTexture, Component)
 public:
  class PathReplace : public Record {
    CLASS(PathReplace, Record)
   public:
    PathReplace() { HOTFIX_NEW(); }
    std::string AvatarPath, IconPath;
  };
  class ChangeBloomFactorMaterial : public Record {
    CLASS(ChangeBloomFactorMaterial, Record)
   public:
    ChangeBloomFactorMaterial() { HOTFIX_NEW(); }
    Shared<Material> Mat;
    float BloomFactor = 0;
  };

  RenderAvatarIconTexture() { HOTFIX_NEW(); }
  Shared<RenderTarget> TargetTexture;
  std::vector<Shared<PathReplace>> ReplacePath;
  float BoundPercent = 0.85f;  // the size of the red frame, as a fraction of a square screen

  void Start() override {
    HOTFIX(Start);
    m_Camera = owner().component<Camera>();
    if (TargetTexture) m_Texture = make<Picture>(TargetTexture->get_width(), TargetTexture->get_height());
  }
  void OnGUI() override {
    HOTFIX(OnGUI);
    needGui();
    const float width = float(systemFacts.screenWidth), height = float(systemFacts.screenHeight);
    if (guiButton("Render", {width * 0.85f, height * 0.93f, width * 0.15f, height * 0.07f})) RenderIconTexture();
    guiText("Icon不能小于红色边框,可以在MainCamera下RenderAvatarIconTexture中改变BoundPercent的值(0-1)调整红色边框的大小!",
            {width * 0.1f, height * 0.01f, width * 0.8f, height * 0.2f});
    const float gap = (1 - BoundPercent) * 0.5f;
    DrawBoxBound({gap * width, gap * width}, {(1 - gap) * height, (1 - gap) * height});
  }
  void DrawBoxBound(Vector2 start, Vector2 end) {
    HOTFIX(DrawBoxBound, start, end);
    needGui();
    const Vector2 corners[] = {start, {end.x, start.y}, end, {start.x, end.y}, start};
    for (int i = 0; i < 4; ++i) guiLine(corners[i], corners[i + 1], {1, 0, 0, 1});
  }
  /// Only the makers' scripts know where the icon goes, so they replace this.
  void RenderIconTexture() { HOTFIX(RenderIconTexture); }

 private:
  Handle<Camera> m_Camera;
  Shared<Picture> m_Texture;
};

MEMBERS(RenderAvatarIconTexture::PathReplace) { return {FIELD(AvatarPath), FIELD(IconPath), CONSTRUCTOR()}; }
MEMBERS(RenderAvatarIconTexture::ChangeBloomFactorMaterial) { return {FIELD(Mat), FIELD(BloomFactor), CONSTRUCTOR()}; }
MEMBERS(RenderAvatarIconTexture) {
  return {FIELD(TargetTexture), FIELD(ReplacePath), FIELD(BoundPercent), HIDDEN(Start), HIDDEN(OnGUI), HIDDEN(DrawBoxBound),
          HIDDEN(RenderIconTexture), HIDDEN_FIELD(m_Camera), HIDDEN_FIELD(m_Texture), HOST_CONSTRUCTOR};
}

}  // namespace
}  // namespace dance
