// Walls and screens of a scene that show a picture of the stage. There is one such picture at a time, of this size:
//
//   {"class": "ScreenToObject", "m_TextureSize": 512}
//
// The component stands beside the renderer whose material shows the picture. Further renderers have a UseScreenTexture. Scripts
// draw the picture: the main camera's ScreenToTexture tells them where to draw it, and how often.
#pragma once
#include "engine/drawing/renderer.h"

namespace dance {

class ScreenToTexture : public Component {
  CLASS(ScreenToTexture, Component)
 public:
  ScreenToTexture() { HOTFIX_NEW(); }
  Handle<SceneObject> TargetObject;  // the object that shows the picture
  Shared<RenderTarget> TargetTexture;
  float UpdateTime = 2, UpdateTime2 = 0.4f;
  float fFrameTime = 0;
  int iChange = 0;

  void SetParam(SceneObject* Obj, Shared<RenderTarget> Tex, float Time1, float Time2);
};

class ScreenToObject : public Component {
  CLASS(ScreenToObject, Component)
 public:
  ScreenToObject() { HOTFIX_NEW(); }
  int m_TextureSize = 256;  // width and height, rounded up to a power of two
  float m_UpdateTime1 = 2, m_UpdateTime2 = 0.4f;
  Handle<Renderer> TheRender;

  static Shared<RenderTarget> GetRenderTexture();
  /// When two components ask for different sizes, the picture is made again for each, right before that one is drawn.
  void CreateRenderTarget();
  /// Removes the picture wherever it is shown. The next ScreenToObject that is drawn makes another.
  void DestroyRenderTarget();

  void Start() override;
  void BeforeDrawn() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  void tell(Shared<RenderTarget> texture);
  inline static Shared<RenderTarget> m_RenderTarget;
  inline static int m_OldRenderTargetSize = 0;
};

class UseScreenTexture : public Component {
  CLASS(UseScreenTexture, Component)
 public:
  UseScreenTexture() { HOTFIX_NEW(); }
  Shared<RenderTarget> m_RenderTarget;
  Handle<Renderer> TheRender;

  void Start() override;
  void BeforeDrawn() override;
};

}  // namespace dance
