// The card that shows a player to others, and its sections.
#include "engine/binding/hidden_property.h"
#include "foundation/events/event_mgr.h"
#include "foundation/scene/shader_cache.h"
#include "luahost/mono_to_script.h"
#include "luahost/script_class.h"
#include "ui/lists/grid/ui_grid.h"
#include "ui/text/label/ui_label.h"
#include "ui/textures/ui_texture.h"
#include "widgets/panel.h"
#include "widgets/sprites/sprite.h"

namespace dance {

/// Shows a few of the player's photos. A picture that has arrived stays hidden until DelayShowWidget, which scripts replace.
class GroupPhotoWidget : public LuaBehaviour {
  CLASS(GroupPhotoWidget, LuaBehaviour)
 public:
  /// One photo.
  class PlayerPhotoSummary : public Object {
    CLASS(PlayerPhotoSummary, Object)
   public:
    PlayerPhotoSummary() { HOTFIX_NEW(); }
    Handle<UITexture> texWidget;
    Handle<SceneObject> objReward;
    Handle<MonoToScriptNoParamEvent> monoEvt;
    // Does nothing unless a script replaces it. The member list has it under this spelling, so
    // scripts have to use the same one.
    void Destory() { HOTFIX(Destory); }
  };
  // Given to scripts as a field. OnLoadCallBack doesn't check it and takes any widget it is given.
  static constexpr int MAX_SHOW_WIDGET_COUNT = 3;

  // Keeps nothing, and the property can't be read. A script has to replace the setter for the
  // value to have an effect.
  void set_showSelfPhotoTip(bool value) { HOTFIX(set_showSelfPhotoTip, value); }
  // Takes a photo that has been loaded. It puts the picture on its widget, hides the widget and
  // leaves the showing to an event. Without a picture the widget keeps its old one, but is hidden
  // and reported all the same.
  void OnLoadCallBack(UITexture* texWidget, Shared<Texture> tex2D, Shared<Texture> tex2DAlpha) {
    HOTFIX(OnLoadCallBack, texWidget, tex2D, tex2DAlpha);
    // Without a widget there is nothing to show later, so no event is pushed either.
    if (!texWidget) return;
    if (tex2D) {
      // The shader depends on the photo as well as on the widget: whether the alpha comes as a
      // texture of its own, and whether the widget is drawn as a circle. It is therefore chosen
      // again for each picture, as a widget may have shown one of the other kind before.
      const auto shader = ShaderCache::GetUITextureShader(bool(tex2DAlpha), texWidget->GetUseCircleStyle());
      texWidget->set_shader(ShaderCache::FindShader(shader));
      texWidget->set_mainTexture(tex2D);
      // Set even when it is empty. Otherwise the alpha of an earlier photo would be applied to
      // this one.
      texWidget->set_mainTextureAlpha(tex2DAlpha);
      // Makes the widget draw itself with the new shader and textures.
      texWidget->MarkAsChanged();
    }
    texWidget->owner().SetActive(false);
    // The widget travels along as the event's parameter, because one handler serves all photos and
    // has to know which of them to show.
    EventMgr::get_Instance()->PushEvent(HandleEvent::to<&Self::DelayShowWidget>(this), texWidget);
  }
  // The parameter is the widget that OnLoadCallBack has hidden. A replacement has to activate it
  // again, or the photo stays invisible.
  void DelayShowWidget(const Any& param) { HOTFIX(DelayShowWidget, param); }
};
MEMBERS(GroupPhotoWidget::PlayerPhotoSummary) {
  return {FIELD(texWidget), FIELD(objReward), FIELD(monoEvt), METHOD(Destory), CONSTRUCTOR()};
}
MemberList GroupPhotoWidget::members() {
  return {FIELD(MAX_SHOW_WIDGET_COUNT), WRITEONLY(showSelfPhotoTip), HIDDEN(OnLoadCallBack), HIDDEN(DelayShowWidget)};
}

/// Shows a few of the presents that a player got or gave.
class PresentSection : public LuaBehaviour {
  CLASS(PresentSection, LuaBehaviour)
 public:
  // GroupPresentWidget and, by way of SentPresents, GroupSendPresentWidget both get the limit from
  // here, so a change affects the two of them.
  static constexpr int MAX_SHOW_WIDGET_COUNT = 3;
};
MemberList PresentSection::members() { return {FIELD(MAX_SHOW_WIDGET_COUNT)}; }

// Adds a tip for the case that there are no presents. The tip is a native field because the setter
// needs it. GroupSendPresentWidget therefore leaves objNoPresentTip out of its fields in the
// table, while GroupPresentWidget, which doesn't extend this class, declares one for its script.
class SentPresents : public PresentSection {
  CLASS(SentPresents, PresentSection)
 public:
  Handle<SceneObject> objNoPresentTip;
  void set_ShowNoPresentTip(bool value) {
    HOTFIX(set_ShowNoPresentTip, value);
    // Switches the tip alone; the list of presents isn't touched. Without a tip object the value
    // is lost, as it isn't stored.
    if (objNoPresentTip) objNoPresentTip->SetActive(value);
  }
};
MemberList SentPresents::members() { return {FIELD(objNoPresentTip), hidden(WRITEONLY(ShowNoPresentTip))}; }

// The two present widgets have nearly the same fields, but only GroupPresentWidget has txtTitle
// and its own objNoPresentTip. queryCharId is written as std::int64_t(0) because the default gives
// the field its type, and a plain 0 would be an int. Lists start empty except iconNameArr, where
// PlayerTag003 comes before PlayerTag002, so the order matters to whoever reads it by index.
static const ScriptClass profileScreens[] = {
    {.name = "CityEditorCtrlEvent", .fields = {{"keepSecret", false}}, .hooks = {"OnClick"}},
    {.name = "BusinessCardEditor", .handlers = {"OnEditDone"}},
    {.name = "BusinessCardEditorEvent",
     .handlers = {allHidden("OnChangeHeadIcon", "TestCard", "OnEditBtnClick", "OnEditDoneBtnClick", "OnEditCancelBtnClick",
                            "OnAddFriendClick", "OnDonateClick", "OnMakeWishClick", "OnMyWishClick", "OnMyPresentClick",
                            "OnMyCompetitionClick", "OnClickBuyAllAvatarBtn", "OnOpenPopularity", "OnClickInviteGuild",
                            "OnFollowBtnClick", "OnClickShareBtn"),
                  hidden("OnActivate").takes(Arg::Bool), hidden("OnSubmitMoodMessage").takes(Arg::Text)},
     .hooks = {"OnVipBtnClick"}},
    {.name = "BusinessCardEvent",
     .handlers = {hidden("OnMoveJewelryGrid").takes(Arg::Int), hidden("OnMoveRelationGrid").takes(Arg::Int)}},
    {.name = "BusinessCardInfoDetail", .base = extends<LuaBehaviourUpdate>(), .hooks = {"OnUpdateAvtShow"}},
    {"BusinessCardPanel"},
    {.name = "BusinessCardPhotoAlbumEvent", .handlers = {hidden("OnPhotoAlbumClick")}},
    {"BusinessCardSummary"},
    {.name = "PopularityEvent", .handlers = {allHidden("OnClose", "OnReward")}},
    {.name = "AgeEditorCtrlEvent", .handlers = {hidden("OnAgeClick")}},
    {.name = "ConstellationEditorCtrlEvent", .script = nullptr},
    {.name = "PlayerRotationSliderEvent", .base = extends<LuaBehaviourUpdate>(),
     .handlers = {hidden("OnPress").takes(Arg::Bool), hidden("CastBodyTouch")}},
    {.name = "GroupPhotoWidget", .base = extends<GroupPhotoWidget>(),
     .fields = {{"panel", Handle<Panel>()}, {"queryCharId", std::int64_t(0)}, {"isQueried", false},
                {"listPlayerPhotoSummary", std::vector<Shared<GroupPhotoWidget::PlayerPhotoSummary>>()}},
     .hooks = {"UpdatePhotoList"}},
    {.name = "GroupPresentWidget", .base = extends<PresentSection>(),
     .fields = {{"panel", Handle<Panel>()}, {"queryCharId", std::int64_t(0)}, {"isQueried", false},
                {"listPresentSimpleSummary", std::vector<Handle<LuaBehaviour>>()}, {"m_moreBtn", Handle<SceneObject>()},
                {"m_grid", Handle<UIGrid>()}, {"txtTitle", Handle<UILabel>()}, {"txtNoPresentTip", Handle<UILabel>()},
                {"spPresentTip", Handle<Sprite>()}, {"objNoPresentTip", Handle<SceneObject>()}},
     .handlers = {on("ShowDetail").takes(Arg::Any).passesNothing()}},
    {.name = "GroupSendPresentWidget", .base = extends<SentPresents>(),
     .fields = {{"panel", Handle<Panel>()}, {"queryCharId", std::int64_t(0)}, {"isQueried", false},
                {"listPresentSimpleSummary", std::vector<Handle<LuaBehaviour>>()}, {"m_moreBtn", Handle<SceneObject>()},
                {"m_grid", Handle<UIGrid>()}, {"txtNoPresentTip", Handle<UILabel>()}, {"spPresentTip", Handle<Sprite>()}},
     .handlers = {on("ShowDetail").takes(Arg::Any).passesNothing()}},
    {.name = "GroupRankWidget",
     .fields = {{"iconNameArr", std::vector<std::string>{"PlayerTag003", "PlayerTag002"}}, {"m_noRankStr", "-"},
                {"m_hasUpdate", false}}},
    {"GroupCompetionWidget"},
    {"GroupGiveGiftWidget"},
    {"GroupRecvGiftWidget"},
    {"GroupRelationWidget"},
    {"GroupSimpleWidget"},
    {.name = "GroupJewelryBoxWidget", .script = nullptr},
};

}  // namespace dance
