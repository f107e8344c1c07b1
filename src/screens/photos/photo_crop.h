// The screen on which a player crops a photo. The picture lies in a panel behind the clip frame, where it can be moved, zoomed
// and turned by quarters. What the frame shows is cut out as a head icon, and as a second one half as high. An album photo is
// the whole picture, and comes with a thumbnail. Scripts handle the gestures.
#pragma once
#include "engine/physics/collider.h"
#include "media/pictures/texture_trandform_render.h"
#include "ui/lists/panel/ui_draggable_panel.h"
#include "ui/textures/ui_texture.h"

namespace dance {

class PhotoPickHandleCtrl : public LuaBehaviour {
  CLASS(PhotoPickHandleCtrl, LuaBehaviour)
 public:
  PhotoPickHandleCtrl() { HOTFIX_NEW(); }

  Handle<TextureTrandformRender> textureRender;

  bool get_isLoading() { HOTFIX(get_isLoading); return loading; }
  void set_isLoading(bool value);
  /// In degrees, counter-clockwise. Setting it also brings the picture back to its smallest size.
  float get_Rotate();
  void set_Rotate(float value);
  /// Whether the picture lies on its side.
  bool get_isRotate() { HOTFIX(get_isRotate); return onItsSide(get_Rotate()); }
  Shared<Picture> get_photoSource();
  void set_photoSource(Shared<Picture> value);
  UITexture* get_photoTextureWidget() { HOTFIX(get_photoTextureWidget); return photoTexture.get(); }
  // The drag panel's own rectangle, not the frame's.
  Vector2 get_ClipCenter();
  void set_ClipCenter(Vector2 value);
  Vector2 get_ClipSize();
  void set_ClipSize(Vector2 value);

  void SetClipCenter(float x, float y) { HOTFIX(SetClipCenter, x, y); if (luaSetClipCenter) luaSetClipCenter(scriptEnv, x, y); }
  void SetClipSize(float x, float y) { HOTFIX(SetClipSize, x, y); if (luaSetClipSize) luaSetClipSize(scriptEnv, x, y); }
  void OnDragMove(Vector2 delta) { HOTFIX(OnDragMove, delta); if (luaOnDragMove) luaOnDragMove(scriptEnv, delta); }
  void OnDragScale(Vector2 delta);
  /// Hides the picture until the event bus runs next, at most a frame later.
  void UpdateTex();

  /// True once what the frame shows is recorded for the head icon. Setting it also makes the frame half as high.
  bool get_recordHeadClipRange();
  void set_recordHeadClipRange(bool value);
  bool get_recordHeadTopOneClipRange();
  void set_recordHeadTopOneClipRange(bool value);
  Shared<Picture> getClipHeadTexture(int destWidth, int destHeight);
  Shared<Picture> getClipHeadTopOneTexture(int destWidth, int destHeight);
  /// Cuts out the whole picture as large as albums keep it, and the square in its middle as the thumbnail.
  bool getClipPhotoTexture(Out<Shared<Picture>> clipPhoto, Out<Shared<Picture>> clipPhotoThumbnail, int thumbnailWidth,
                           int thumbnailHeight);

  static Vector2 GetShowHeadIconMinSize(Texture* texture, int nRotate, float refWidth, float refHeight);
  static Vector2 GetShowPhotoMinSize(Texture* texture, int nRotate);
  static Vector2 GetShowPhotoMinSizeByRoot(Texture* texture, int nRotate);

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "PhotoPickHandleCtrl"; }
  void InitLuaFunc() override;
  void Dispose() override;

 private:
  /// What the frame showed, and how the picture was turned and scaled.
  struct Region {
    float turn;
    Vector2 size;
    Vector4 range;
  };
  static int wholeDegrees(float turn) { return saturate<int>(std::nearbyint(turn)); }
  static bool onItsSide(float turn) { return wholeDegrees(turn) / 90 % 2 != 0; }
  Shared<Picture> cut(const Region& region, int width, int height);
  Texture* shown() { return photoTexture ? photoTexture->get_mainTexture().get() : nullptr; }
  Vector2 shownSize();

  int get_clipWidth() { HOTFIX(get_clipWidth); return clipPanel ? saturate<int>(clipPanel->clipRange.z) : 0; }
  int get_clipHeight() { HOTFIX(get_clipHeight); return clipPanel ? saturate<int>(clipPanel->clipRange.w) : 0; }
  /// Whether the player crops the photo. If not, the frame is fitted to show all of it.
  bool get_bClip() { HOTFIX(get_bClip); return true; }
  void set_headClipRangeQuad(bool value);
  Vector4 get_photoPanelClipRect();
  Vector2 GetUniformScale(float width);
  void ResetTexture();
  /// Brings the picture to a size between its smallest and three times that, then back inside the panel.
  void TweenScaleTexture();

  Handle<UITexture> photoTexture;
  Handle<BoxCollider> photoCollider;
  Handle<SceneObject> objLoadingWaitUI;
  Vector3 vLoadingWaitUIPos;
  Handle<Panel> clipPanel;
  Handle<UIDraggablePanel> dragPanel;
  bool loading = false;
  float fHeadClipRot = 0, fHeadTopOneClipRot = 0;
  Vector2 vHeadClipSize, vHeadTopOneClipSize;
  Vector4 vHeadClipRange, vHeadTopOneClipRange, vOrigClipRange;

  Callback<void(LuaTableRef, float, float)> luaSetClipCenter, luaSetClipSize;
  Callback<void(LuaTableRef, Vector2)> luaOnDragMove;
};

}  // namespace dance
