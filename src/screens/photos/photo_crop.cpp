/*
 * Fits a photo into a clip frame, lets it be turned and zoomed there, and cuts icons, album photos
 * and thumbnails out of it. Setting the picture or its turn runs ResetTexture, which works out the
 * smallest size, and then TweenScaleTexture, which eases the scale into its limits. Local scales
 * lie along the picture's own axes and frames along the screen's, and turnedSize converts between
 * the two. Head icons take two steps: a record setter stores frame, size and turn, and the
 * matching getter later cuts from that record.
 */
#include "screens/photos/photo_crop.h"

#include "engine/binding/hidden_property.h"
#include "foundation/events/event_mgr.h"
#include "foundation/log/client_log.h"
#include "foundation/math_utility.h"
#include "ui/layout/root/ui_auto_align_root.h"
#include "ui/motion/tweens/transform_tweens.h"
#include "ui/tools/global_script_instance_mgr.h"

namespace dance {

namespace {

Vector2 turnedSize(Vector2 size, bool onItsSide) { return onItsSide ? Vector2{size.y, size.x} : size; }
Vector2 oriented(Texture& texture, bool onItsSide) {
  return turnedSize({float(texture.get_width()), float(texture.get_height())}, onItsSide);
}

// No separate flag says that a frame was recorded: the range itself does. All zeros mean an empty
// record, and the squared length is compared with 1e-10 to tolerate rounding.
bool isRecorded(const Vector4& range) {
  return range.x * range.x + range.y * range.y + range.z * range.z + range.w * range.w >= 1e-10f;
}
Vector2 rootSize() {
  auto* const root = GlobalScriptInstanceMgr::Instance->get__UIAutoAlignRoot();
  return root ? Vector2{float(root->GetRootWidth()), float(root->GetRootHeight())} : Vector2{};
}

}  // namespace

// ---- the picture

void PhotoPickHandleCtrl::set_isLoading(bool value) {
  HOTFIX(set_isLoading, value);
  loading = value;
  if (objLoadingWaitUI) objLoadingWaitUI->SetActive(value);
}

float PhotoPickHandleCtrl::get_Rotate() {
  HOTFIX(get_Rotate);
  return photoTexture ? photoTexture->get_transform()->get_localEulerAngles().z : 0;
}
void PhotoPickHandleCtrl::set_Rotate(float value) {
  HOTFIX(set_Rotate, value);
  if (!photoTexture) return;
  // The turn has to be set first, since ResetTexture reads it back through get_Rotate to choose
  // the picture's orientation.
  photoTexture->get_transform()->set_localEulerAngles({0, 0, value});
  ResetTexture();
}

Shared<Picture> PhotoPickHandleCtrl::get_photoSource() {
  HOTFIX(get_photoSource);
  return dynamic_cast<Picture*>(shown());
}
void PhotoPickHandleCtrl::set_photoSource(Shared<Picture> value) {
  HOTFIX(set_photoSource, value);
  if (!photoTexture) return;
  ClientLog::Instance->LogErrorEx(std::string("photoSource============>>") + (value ? "False" : "True"));
  photoTexture->set_mainTexture(value);
  // The frame becomes square again before ResetTexture fits the picture to it. Otherwise a picture
  // set after an icon was recorded would be fitted to the half-high frame. The old records go too,
  // because they belong to the previous picture.
  if (get_bClip()) set_headClipRangeQuad(true);
  vHeadClipRange = vHeadTopOneClipRange = {};
  ResetTexture();
}

void PhotoPickHandleCtrl::UpdateTex() {
  HOTFIX(UpdateTex);
  if (!photoTexture) return;
  photoTexture->set_enabled(false);
  // The handler holds the widget rather than this controller, and tests it, because the widget may
  // be gone by the time the event runs.
  EventMgr::get_Instance()->PushEvent(HandleEvent([photo = photoTexture](const Any&) {
                                        if (photo) photo->set_enabled(true);
                                      }),
                                      {});
}

// ---- sizes

Vector2 PhotoPickHandleCtrl::GetShowHeadIconMinSize(Texture* texture, int nRotate, float refWidth, float refHeight) {
  HOTFIX_STATIC(GetShowHeadIconMinSize, texture, nRotate, refWidth, refHeight);
  const bool side = onItsSide(float(nRotate));
  const Vector2 size = oriented(present(texture), side);
  const float factor = MathUtility::GetPhotoSizeToAspectScale(size, nRotate, refWidth, refHeight);
  // Measured as seen, but returned along the picture's own axes to serve as a local scale. With a
  // factor of 0.5, a 1024 by 768 picture turned by 90 degrees counts as 768 by 1024, shrinks to
  // 384 by 512 and is returned as 512 by 384.
  return turnedSize({size.x * factor, size.y * factor}, side);
}
// Unlike GetShowHeadIconMinSize, this returns the size as seen, so callers turn it before using it
// as a local scale. Pictures that aren't wide are measured against a square of the root's height.
Vector2 PhotoPickHandleCtrl::GetShowPhotoMinSize(Texture* texture, int nRotate) {
  HOTFIX_STATIC(GetShowPhotoMinSize, texture, nRotate);
  const Vector2 size = oriented(present(texture), onItsSide(float(nRotate))), root = rootSize();
  const float factor = MathUtility::GetPhotoSizeToAspectScale(size, nRotate, size.x > size.y ? root.x : root.y, root.y);
  return {size.x * factor, size.y * factor};
}
Vector2 PhotoPickHandleCtrl::GetShowPhotoMinSizeByRoot(Texture* texture, int nRotate) {
  HOTFIX_STATIC(GetShowPhotoMinSizeByRoot, texture, nRotate);
  return oriented(present(texture), onItsSide(float(nRotate)));
}

// The height follows from the texture's own proportions, so a width is enough: 600 for a 1024 by
// 768 picture gives 600 by 450.
Vector2 PhotoPickHandleCtrl::GetUniformScale(float width) {
  HOTFIX(GetUniformScale, width);
  auto* const picture = shown();
  return picture ? Vector2{width, width * float(picture->get_height()) / float(picture->get_width())} : Vector2{};
}

void PhotoPickHandleCtrl::ResetTexture() {
  HOTFIX(ResetTexture);
  auto* const picture = shown();
  if (!picture || !clipPanel) return;
  const float turn = get_Rotate();
  if (get_bClip()) {
    const Vector2 size = GetShowHeadIconMinSize(picture, wholeDegrees(turn), float(get_clipWidth()), float(get_clipHeight()));
    photoTexture->get_transform()->set_localScale({size.x, size.y, 0});
  } else {
    const Vector2 size = GetShowPhotoMinSize(picture, wholeDegrees(turn)), root = rootSize();
    clipPanel->clipRange = {0, 0, size.x <= size.y ? root.y : root.x, root.y};
    clipPanel->get_transform()->set_localPosition({});
    const Vector2 own = turnedSize(size, onItsSide(turn));
    photoTexture->get_transform()->set_localScale({own.x, own.y, 0});
  }
  TweenScaleTexture();
}

void PhotoPickHandleCtrl::OnDragScale(Vector2 delta) {
  HOTFIX(OnDragScale, delta);
  if (!shown() || !get_bClip()) return;
  Transform& place = *photoTexture->get_transform();
  const Vector3 old = place.get_localScale();
  // Only the horizontal part of the drag counts, and the width is cut to whole units: 400 dragged
  // by 12.7 gives 412. No limit is applied here, since TweenScaleTexture then eases the width back
  // into its range.
  const Vector2 size = GetUniformScale(float(saturate<int>(std::trunc(old.x + delta.x))));
  place.set_localScale({size.x, size.y, old.z});
  TweenScaleTexture();
}

void PhotoPickHandleCtrl::TweenScaleTexture() {
  HOTFIX(TweenScaleTexture);
  auto* const picture = shown();
  if (!picture) return;
  const int turn = wholeDegrees(get_Rotate());
  float least;
  if (get_bClip())
    least = GetShowHeadIconMinSize(picture, turn, float(get_clipWidth()), float(get_clipHeight())).x;
  else
    least = turnedSize(GetShowPhotoMinSize(picture, turn), onItsSide(float(turn))).x;
  const Vector3 now = photoTexture->get_transform()->get_localScale();
  // With a least width of 400, a width of 1500 eases to 1200 and one of 300 to 400. Taking the
  // maximum with 0 keeps the upper limit from falling below a negative lower one, which std::clamp
  // doesn't allow.
  const Vector2 size = GetUniformScale(std::clamp(now.x, least, 3 * std::max(least, 0.f)));
  const auto keepInside = [panel = dragPanel](UITweener*) { if (panel) panel->RestrictWithinBounds(true, true); };
  TweenScale::Begin(&photoTexture->owner(), 0.1f, Vector3(size.x, size.y, now.z), keepInside, {});
}

// ---- the frames

Vector2 PhotoPickHandleCtrl::get_ClipCenter() {
  HOTFIX(get_ClipCenter);
  Panel* const panel = dragPanel ? dragPanel->get_panel() : nullptr;
  return panel ? Vector2{panel->clipRange.x, panel->clipRange.y} : Vector2{};
}
void PhotoPickHandleCtrl::set_ClipCenter(Vector2 value) {
  HOTFIX(set_ClipCenter, value);
  if (Panel* const panel = dragPanel ? dragPanel->get_panel() : nullptr)
    panel->clipRange.x = value.x, panel->clipRange.y = value.y;
}
Vector2 PhotoPickHandleCtrl::get_ClipSize() {
  HOTFIX(get_ClipSize);
  Panel* const panel = dragPanel ? dragPanel->get_panel() : nullptr;
  return panel ? Vector2{panel->clipRange.z, panel->clipRange.w} : Vector2{};
}
void PhotoPickHandleCtrl::set_ClipSize(Vector2 value) {
  HOTFIX(set_ClipSize, value);
  if (Panel* const panel = dragPanel ? dragPanel->get_panel() : nullptr)
    panel->clipRange.z = value.x, panel->clipRange.w = value.y;
}

void PhotoPickHandleCtrl::set_headClipRangeQuad(bool value) {
  HOTFIX(set_headClipRangeQuad, value);
  if (!clipPanel) return;
  // The width is the root's height in both cases, and only the height changes: a root 640 high
  // gives 640 by 640 or 640 by 320.
  const float side = rootSize().y;
  clipPanel->clipRange.z = side;
  clipPanel->clipRange.w = value ? side : side / 2;
}
Vector4 PhotoPickHandleCtrl::get_photoPanelClipRect() {
  HOTFIX(get_photoPanelClipRect);
  auto* const picture = shown();
  const Vector2 size = picture ? GetShowPhotoMinSize(picture, wholeDegrees(get_Rotate())) : Vector2{};
  return {0, 0, size.x > size.y ? 1024.f : 640.f, 640};
}

// ---- what is cut out

Vector2 PhotoPickHandleCtrl::shownSize() {
  const Vector3 scale = photoTexture->get_transform()->get_localScale();
  // The local scale lies along the picture's axes, while the frame lies along the screen's.
  // Swapping here makes the recorded size match the recorded range.
  return turnedSize({scale.x, scale.y}, get_isRotate());
}

bool PhotoPickHandleCtrl::get_recordHeadClipRange() {
  HOTFIX(get_recordHeadClipRange);
  return isRecorded(vHeadClipRange);
}
void PhotoPickHandleCtrl::set_recordHeadClipRange(bool value) {
  HOTFIX(set_recordHeadClipRange, value);
  if (!photoTexture) return;
  vHeadClipSize = value ? shownSize() : Vector2{};
  // The range has to be copied before set_headClipRangeQuad halves the frame below, or the icon
  // would lose half of what the player saw. Without a clip panel the range stays empty, and the
  // getter keeps answering false.
  vHeadClipRange = value && clipPanel ? clipPanel->clipRange : Vector4{};
  fHeadClipRot = get_Rotate();
  set_headClipRangeQuad(false);
}
bool PhotoPickHandleCtrl::get_recordHeadTopOneClipRange() {
  HOTFIX(get_recordHeadTopOneClipRange);
  return isRecorded(vHeadTopOneClipRange);
}
// The second icon has its own record and leaves the frame alone, so it can be taken from the
// half-high frame that set_recordHeadClipRange leaves behind.
void PhotoPickHandleCtrl::set_recordHeadTopOneClipRange(bool value) {
  HOTFIX(set_recordHeadTopOneClipRange, value);
  if (!photoTexture) return;
  vHeadTopOneClipSize = value ? shownSize() : Vector2{};
  vHeadTopOneClipRange = value && clipPanel ? clipPanel->clipRange : Vector4{};
  fHeadTopOneClipRot = get_Rotate();
}

Shared<Picture> PhotoPickHandleCtrl::cut(const Region& region, int width, int height) {
  if (!textureRender) return nullptr;
  return textureRender->TransformTexture2DStretch(get_photoSource(), region.size, region.range, onItsSide(region.turn),
                                                  region.turn, width, height);
}
Shared<Picture> PhotoPickHandleCtrl::getClipHeadTexture(int destWidth, int destHeight) {
  HOTFIX(getClipHeadTexture, destWidth, destHeight);
  return cut({fHeadClipRot, vHeadClipSize, vHeadClipRange}, destWidth, destHeight);
}
Shared<Picture> PhotoPickHandleCtrl::getClipHeadTopOneTexture(int destWidth, int destHeight) {
  HOTFIX(getClipHeadTopOneTexture, destWidth, destHeight);
  return cut({fHeadTopOneClipRot, vHeadTopOneClipSize, vHeadTopOneClipRange}, destWidth, destHeight);
}

bool PhotoPickHandleCtrl::getClipPhotoTexture(Out<Shared<Picture>> clipPhoto, Out<Shared<Picture>> clipPhotoThumbnail,
                                              int thumbnailWidth, int thumbnailHeight) {
  HOTFIX(getClipPhotoTexture, clipPhoto, clipPhotoThumbnail, thumbnailWidth, thumbnailHeight);
  const auto picture = get_photoSource();
  if (!picture || !textureRender) return false;
  const float turn = get_Rotate();
  const Vector2 size = GetShowPhotoMinSizeByRoot(picture, wholeDegrees(turn));
  const Vector4 panel = get_photoPanelClipRect();

  // Wide pictures are at most 1024 wide, all others at most 640 high.
  const float aspect = size.x / size.y;
  // The two limits meet at 1.6, which is 1024 / 640. A picture of 2000 by 1000 has an aspect of 2
  // and becomes 1024 by 512; one of 3000 by 4000 has 0.75 and becomes 480 by 640. Smaller ones
  // keep their size, since std::min only lowers.
  const float width = aspect >= 1.6f ? std::min(size.x, 1024.f) : aspect * std::min(size.y, 640.f);
  const float height = aspect >= 1.6f ? width / aspect : std::min(size.y, 640.f);
  // Passing the picture's own size as the range keeps all of it in the cut. Only the panel's x and
  // y are used, the centre, which get_photoPanelClipRect sets to zero.
  clipPhoto.value = cut({turn, size, {panel.x, panel.y, size.x, size.y}}, int(width), int(height));
  const float side = std::min(size.x, size.y);
  clipPhotoThumbnail.value = cut({turn, size, {panel.x, panel.y, side, side}}, thumbnailWidth, thumbnailHeight);
  return clipPhoto.value && clipPhotoThumbnail.value;
}

// ---- the script

void PhotoPickHandleCtrl::InitLuaFunc() {
  HOTFIX(InitLuaFunc);
  Super::InitLuaFunc();
  // The public methods of the same names only pass their arguments on to these script functions,
  // and do nothing while a callback is empty.
  bind(luaSetClipCenter, "SetClipCenter");
  bind(luaSetClipSize, "SetClipSize");
  bind(luaOnDragMove, "OnDragMove");
}
void PhotoPickHandleCtrl::Dispose() {
  HOTFIX(Dispose);
  Super::Dispose();
  luaSetClipCenter = luaSetClipSize = {};
  luaOnDragMove = {};
}

MEMBERS(PhotoPickHandleCtrl) {
  return {FIELD(textureRender), PROPERTY(isLoading), PROPERTY(Rotate), READONLY(isRotate), PROPERTY(photoSource),
          READONLY(photoTextureWidget), PROPERTY(ClipCenter), PROPERTY(ClipSize), METHOD(SetClipCenter), METHOD(SetClipSize),
          METHOD(OnDragMove), METHOD(OnDragScale), METHOD(UpdateTex), PROPERTY(recordHeadClipRange),
          PROPERTY(recordHeadTopOneClipRange), METHOD(getClipHeadTexture), METHOD(getClipHeadTopOneTexture),
          METHOD(getClipPhotoTexture), METHOD(GetShowHeadIconMinSize), METHOD(GetShowPhotoMinSize),
          METHOD(GetShowPhotoMinSizeByRoot), hidden(READONLY(clipWidth)), hidden(READONLY(clipHeight)), hidden(READONLY(bClip)),
          hidden(WRITEONLY(headClipRangeQuad)), hidden(READONLY(photoPanelClipRect)), HIDDEN(GetUniformScale),
          HIDDEN(ResetTexture), HIDDEN(TweenScaleTexture), DESIGNED_FIELD(photoTexture), DESIGNED_FIELD(photoCollider),
          DESIGNED_FIELD(objLoadingWaitUI), DESIGNED_FIELD(vLoadingWaitUIPos), DESIGNED_FIELD(clipPanel),
          DESIGNED_FIELD(dragPanel), HIDDEN_FIELD(loading), HIDDEN_FIELD(fHeadClipRot), HIDDEN_FIELD(fHeadTopOneClipRot),
          HIDDEN_FIELD(vHeadClipSize), HIDDEN_FIELD(vHeadTopOneClipSize), HIDDEN_FIELD(vHeadClipRange),
          HIDDEN_FIELD(vHeadTopOneClipRange), HIDDEN_FIELD(vOrigClipRange), HIDDEN(GetLuaScript), BASE_CALL(GetLuaScript),
          HIDDEN(InitLuaFunc), BASE_CALL(InitLuaFunc), HIDDEN(Dispose), BASE_CALL(Dispose), HOST_CONSTRUCTOR};
}

}  // namespace dance
