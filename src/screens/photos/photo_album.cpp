// The photo album on a player's card, and the screens on which a photo is picked.
#include "engine/binding/hidden_property.h"
#include "engine/binding/utf16.h"
#include "engine/routine.h"
#include "luahost/script_class.h"
#include "screens/photos/photo_crop.h"
#include "ui/items/count_tip.h"
#include "ui/lists/grid/ui_grid.h"
#include "ui/text/label/ui_label.h"
#include "widgets/controls/drag_contents.h"

namespace dance {

/// One photo in the album, with its count badge and its upload progress.
class PhotoAlbumSummary : public LuaBehaviour {
  CLASS(PhotoAlbumSummary, LuaBehaviour)
 public:
  // The label, the badge and the button are assigned from outside and may be absent, so each
  // setter in this class does nothing without its part.
  void set_TotalCount(int value) { HOTFIX(set_TotalCount, value); if (m_TotalCount) m_TotalCount->set_Count(value); }
  void set_TotalCountVisible(bool value) {
    HOTFIX(set_TotalCountVisible, value);
    if (m_TotalCount) m_TotalCount->set_Visible(value);
  }
  void set_ShowUploadProgress(bool value) {
    HOTFIX(set_ShowUploadProgress, value);
    // Switches the object that carries the label, so the text itself is kept while it is hidden.
    if (m_UpProgressLabel) m_UpProgressLabel->owner().SetActive(value);
  }
  void set_showDelBtn(bool value) { HOTFIX(set_showDelBtn, value); if (m_objDeleteBtn) m_objDeleteBtn->SetActive(value); }
  /// `fTimeMS` is in seconds, whatever its name says.
  void ShowUploadProgressDelay(bool show, float fTimeMS) {
    HOTFIX(ShowUploadProgressDelay, show, fTimeMS);
    // Returns at once; the change comes when the routine has waited.
    startRoutine(showLater(this, show, fTimeMS));
  }
  void OnThumbnailLoadOK() { HOTFIX(OnThumbnailLoadOK); }

 private:
  // Static and given a handle, because the photo can be destroyed during the wait and a plain this
  // would then dangle.
  static Shared<Routine> showLater(Handle<PhotoAlbumSummary> photo, bool show, float time) {
    co_await seconds(time);
    // Tested after the wait, as a test before it would say nothing about the photo now.
    if (photo) photo->set_ShowUploadProgress(show);
  }

  Handle<UILabel> m_UpProgressLabel;
  Handle<CountTip> m_TotalCount;
  Handle<SceneObject> m_objDeleteBtn;
  Handle<UITexture> m_ThumbnailTex;
};
// The four properties have setters but no getters, hence WRITEONLY.
MemberList PhotoAlbumSummary::members() {
  return {WRITEONLY(TotalCount), hidden(WRITEONLY(TotalCountVisible)), WRITEONLY(ShowUploadProgress), WRITEONLY(showDelBtn),
          METHOD(ShowUploadProgressDelay), HIDDEN(OnThumbnailLoadOK), DESIGNED_FIELD(m_UpProgressLabel),
          DESIGNED_FIELD(m_TotalCount), DESIGNED_FIELD(m_objDeleteBtn), DESIGNED_FIELD(m_ThumbnailTex)};
}

/// The album itself. The scripts fill it.
class PhotoAlbumListPanel : public LuaBehaviour {
  CLASS(PhotoAlbumListPanel, LuaBehaviour)
 public:
  // Asks about the whole hierarchy, while the setter switches only this object: after setting true
  // under an inactive parent, this still returns false.
  bool get_Visible() { HOTFIX(get_Visible); return owner().get_activeInHierarchy(); }
  void set_Visible(bool value) { HOTFIX(set_Visible, value); owner().SetActive(value); }
  // An absent wait object reads as not shown.
  bool get_showLoadWaitUI() { HOTFIX(get_showLoadWaitUI); return objLoadWaitUI && objLoadWaitUI->get_activeInHierarchy(); }
  void set_showLoadWaitUI(bool value) { HOTFIX(set_showLoadWaitUI, value); if (objLoadWaitUI) objLoadWaitUI->SetActive(value); }

  /// Does nothing for a photo that is not in the album.
  void DelePhoto(PhotoAlbumSummary* summary, bool refresh) {
    HOTFIX(DelePhoto, summary, refresh);
    const auto at = std::ranges::find(listPhotoSummary, summary, [](auto& each) { return each.get(); });
    // The test for null is needed besides the search: a null summary would match a handle whose
    // photo is gone, and the code below would then use a null pointer.
    if (!summary || at == listPhotoSummary.end()) return;
    // Taken off the list before the object is destroyed, so that nothing running during the
    // destruction finds a dying photo in it.
    listPhotoSummary.erase(at);
    // Destroys the whole object of the photo, not just this component.
    SceneObject::destroyAtOnce(&summary->owner());
    if (refresh) RefreshPhotoList(true);
  }

  void set_PlayerName(std::string value) { HOTFIX(set_PlayerName, value); if (txtName) txtName->set_text(toUtf16(value)); }
  void set_TotalPhotoCount(int value) { HOTFIX(set_TotalPhotoCount, value); }
  /// A hidden list stays active, but has no height.
  void HidePhotoList(bool isHide) {
    HOTFIX(HidePhotoList, isHide);
    // Works from the remembered scale, since the current height is 0 once the list is hidden. With
    // {1, 1, 1} hiding sets {1, 0, 1}, and showing sets {1, 1, 1} again.
    const Vector3 shown = m_photoListInitScale;
    if (panel) panel->get_transform()->set_localScale({shown.x, isHide ? 0 : shown.y, shown.z});
  }
  void RefreshPhotoList(bool bCheckLoadThumb) { HOTFIX(RefreshPhotoList, bCheckLoadThumb); }
  void ClearPhotoList() {
    HOTFIX(ClearPhotoList);
    while (!listPhotoSummary.empty()) {
      // DelePhoto normally shortens the list itself: 3 entries become 2 and the extra erase is
      // skipped. For an empty handle 3 stay 3, and the entry is dropped below.
      const auto before = listPhotoSummary.size();
      // Passes false so that the list is not refreshed for every single photo.
      DelePhoto(listPhotoSummary.front().get(), false);
      // Otherwise this loop might never end: DelePhoto ignores photos that no longer exist, and scripts can replace it.
      if (listPhotoSummary.size() >= before) listPhotoSummary.erase(listPhotoSummary.begin());
    }
  }
  // Hands the routine to the caller, unlike ShowUploadProgressDelay, which passes its own to
  // startRoutine.
  Shared<Routine> ChangePhotoListState() { HOTFIX(ChangePhotoListState); return showNext(this); }

 private:
  // Shows the list one frame later. The album may be gone by then, so it is held by a handle and
  // tested again.
  static Shared<Routine> showNext(Handle<PhotoAlbumListPanel> album) {
    co_await nextFrame();
    if (album) album->HidePhotoList(false);
  }

  inline static Handle<PhotoAlbumListPanel> This;
  Handle<UILabel> txtName, txtTotalCount;
  Handle<SceneObject> objUploadBtn, objDelPhotoBtn, objLoadWaitUI, objPrePhotoPicker;
  Handle<Panel> panel;
  Handle<UIDraggablePanel> dragPanel;
  Handle<UIGrid> gridSummaryList;
  Handle<PhotoAlbumSummary> cboPhotoSummaryTemplate;
  // Entries can turn empty when a photo is destroyed elsewhere, so code that walks the list has to
  // test them.
  std::vector<Handle<PhotoAlbumSummary>> listPhotoSummary;
  // Starts at full size, so HidePhotoList can show the list even if no other scale was ever
  // stored.
  Vector3 m_photoListInitScale{1, 1, 1};
};
MemberList PhotoAlbumListPanel::members() {
  return {PROPERTY(Visible), PROPERTY(showLoadWaitUI), METHOD(DelePhoto), hidden(WRITEONLY(PlayerName)),
          hidden(WRITEONLY(TotalPhotoCount)), HIDDEN(HidePhotoList), HIDDEN(RefreshPhotoList), HIDDEN(ClearPhotoList),
          HIDDEN(ChangePhotoListState), HIDDEN_FIELD(This),
          DESIGNED_FIELD(txtName), DESIGNED_FIELD(txtTotalCount), DESIGNED_FIELD(objUploadBtn), DESIGNED_FIELD(objDelPhotoBtn),
          DESIGNED_FIELD(objLoadWaitUI), DESIGNED_FIELD(objPrePhotoPicker), DESIGNED_FIELD(panel), DESIGNED_FIELD(dragPanel),
          DESIGNED_FIELD(gridSummaryList), DESIGNED_FIELD(cboPhotoSummaryTemplate), HIDDEN_FIELD(listPhotoSummary),
          HIDDEN_FIELD(m_photoListInitScale)};
}

// ReleaseLastShowSmallWidgetDelay is tied by calls to a function of another name,
// ReleaseLastBigWidgetDelay, so the two names must not be made to agree on one side only. Handlers
// with arguments declare their types: OnPress a bool, OnScroll a float, and OnDelMsgCallBack two
// values that are not passed on. In PickerHandleEvent the touch state is hidden, while ctrl is an
// ordinary field.
static const ScriptClass photoScreens[] = {
    {.name = "PhotoAlbumListPanel", .base = extends<PhotoAlbumListPanel>()},
    {.name = "PhotoAlbumSummary", .base = extends<PhotoAlbumSummary>(), .handlers = {"OnThumbnailClick", hidden("OnDelBtnClick")}},
    {.name = "PhotoAlbumDetailPanel",
     .handlers = {hidden("OnDragIndexChange").takes(Arg::Int).passesNothing(),
                  hidden("ReleaseLastShowSmallWidgetDelay").takes(Arg::Any).passesNothing().calls("ReleaseLastBigWidgetDelay")}},
    {.name = "PhotoAlbumBtnEvent", .handlers = {allHidden("OnUploadNewPhoto", "OnReadyDelPhoto", "OnReturnPhotoAlbum")}},
    {.name = "PhotoAlbumActionBtnEvent",
     .handlers = {allHidden("OnDelPhoto", "OnLike", "OnHate", "OnShare", "OnComment", "OnGift", "OnSetAsHeadIcon", "OnReport",
                            "OnAddFriend", "OnClickPhoto"),
                  hidden("OnDelMsgCallBack").takes(Arg::Bool, Arg::Any).passesNothing()}},
    {.name = "PhotoPickerEvent", .handlers = {allHidden("OnConfirm", "OnCancel", "OnReTake", "OnTestQuality")}},
    {.name = "PrePhotoPickerEvent",
     .fields = {{"photoType", 0}, {"callBack", LuaFunctionRef()}},
     .handlers = {allHidden("OnPrePickFromCamera", "OnPrePickFromAlbum", "OnPrePickCancel")}},
    {.name = "PickerHandleEvent",
     .base = extends<LuaBehaviourUpdate>(),
     .fields = {{"ctrl", Handle<PhotoPickHandleCtrl>()}, hidden("dragContents", Handle<DragContents>()), hidden("touchTwo", false),
                hidden("vLastTouchPos1", Vector2()), hidden("vLastTouchPos2", Vector2())},
     .handlers = {hidden("OnPress").takes(Arg::Bool), hidden("OnScroll").takes(Arg::Float)}}};

}  // namespace dance
