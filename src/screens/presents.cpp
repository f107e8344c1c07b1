// Presents, and red packets.
#include "engine/binding/utf16.h"
#include "foundation/protocol_enums.h"
#include "luahost/script_class.h"
#include "ui/lists/grid/ui_grid.h"
#include "ui/lists/panel/ui_draggable_panel.h"
#include "ui/text/label/ui_label.h"
#include "ui/tools/widget_tools.h"
#include "widgets/controls/drag_contents.h"

namespace dance {

// The native part of the script class with the same name in the table below. It shows and hides
// the panel and connects the drag area with the list; filling and clearing the list is up to the
// script.
class PresentSendListPanel : public LuaBehaviour {
  CLASS(PresentSendListPanel, LuaBehaviour)
 public:
  Handle<DragContents> dragBack;
  // Tells whether the panel is really active in the scene, not what was set last: under an
  // inactive parent this is false even after set_Visible(true).
  bool get_Visible() { HOTFIX(get_Visible); return owner().get_activeInHierarchy(); }
  void set_Visible(bool value) {
    HOTFIX(set_Visible, value);
    owner().SetActive(value);
    // Connected each time the panel is shown, so a drag area that several panels share scrolls the
    // one shown last. Hiding the panel leaves the connection as it is.
    if (value && dragBack) dragBack->draggablePanel = dragPanel.get();
  }

 private:
  Handle<UIGrid> gridList;
  Handle<UIDraggablePanel> dragPanel;
  Handle<LuaBehaviour> cboPresentSendInfoSummary;
  std::vector<Handle<LuaBehaviour>> listPresentSendInfoSummary;
};
MemberList PresentSendListPanel::members() {
  return {FIELD(dragBack), PROPERTY(Visible), DESIGNED_FIELD(gridList), DESIGNED_FIELD(dragPanel),
          DESIGNED_FIELD(cboPresentSendInfoSummary), DESIGNED_FIELD(listPresentSendInfoSummary)};
}

/// Shows what a present does for its player: an icon, a charm value and a text. Its Awake doesn't make a script instance.
class PresentEffectSummary : public LuaBehaviour {
  CLASS(PresentEffectSummary, LuaBehaviour)
 public:
  void Awake() override {
    HOTFIX(Awake);
    // The parts are found by name, so the children in the scene have to keep the names Desc, Val
    // and Icon.
    txtDesc = child<UILabel>("Desc");
    txtCharmVal = child<UILabel>("Val");
    spIcon = child<Sprite>("Icon");
  }
  // A part whose handle is empty is skipped. Before Awake that goes for all three, and since the
  // values aren't stored, such a call has to be repeated later.
  void SetValue(int charmVal, std::string spriteName, std::string desc) {
    HOTFIX(SetValue, charmVal, spriteName, desc);
    if (txtDesc) txtDesc->set_text(toUtf16(desc));
    // Plain digits without grouping: 1200 is shown as "1200".
    if (txtCharmVal) txtCharmVal->set_text(toUtf16(std::to_string(charmVal)));
    if (spIcon) spIcon->set_spriteName(spriteName);
  }

 private:
  template <class T>
  T* child(const char* name) {
    // The cast isn't checked. It is right only because the search is for the very class that is
    // cast to, so both have to use the same T.
    return static_cast<T*>(WidgetTools::FindChildComponent(&owner(), name, &classOf<T>()));
  }
  Handle<UILabel> txtDesc, txtCharmVal;
  Handle<Sprite> spIcon;
};
MemberList PresentEffectSummary::members() {
  return {HIDDEN(Awake), BASE_CALL(Awake), METHOD(SetValue), HIDDEN_FIELD(txtDesc), HIDDEN_FIELD(txtCharmVal),
          HIDDEN_FIELD(spIcon)};
}

// Handlers with the same name can differ between classes: OnShopBuyTimeSeven takes a Bool in
// SendPresentBtnEvent and nothing in CommonSendPresentEvent. PresentSendListPanel and
// PresentEffectSummary extend the native classes above, so their native members aren't listed
// again here. PresentSimpleSummary names its base as a text instead of a native type.
static const ScriptClass presentScreens[] = {
    {.name = "PresentUIEvent", .script = nullptr},
    {.name = "PresentEvent",
     .handlers = {allHidden("OnPresentWidgetClick", "OnSendPresentWidgetClick", "OnPresentSimpleTipClick", "OnReturnClick",
                            "OnPresentSimpleClick")}},
    {.name = "PresentListUIEvent",
     .handlers = {allHidden("OnGoToWardrobe", "OnGoToMall", "OnMySendBtn", "OnMyGiftBtn", "OnMySendStatBtn")}},
    {"PresentDetailPanel"},
    {.name = "PresentItemSummary", .base = extends<LuaBehaviourUpdate>()},
    {"PresentSimpleTip"},
    {.name = "PresentSimpleSummary", .base = extends("OptListCtrl.OptListSummary")},
    {.name = "PresentRecvListPanel", .handlers = {hidden("ClearPresentList")}},
    {"PresentRecvInfoSummary"},
    {.name = "PresentSendListPanel", .base = extends<PresentSendListPanel>(),
     .handlers = {allHidden("ClearPresentList", "Reposition")}},
    {.name = "PresentSendDetailListPanel", .handlers = {hidden("ClearPresentList")}},
    {.name = "PresentSendInfoSummary", .handlers = {hidden("OnClick")}},
    {.name = "PresentEffectSummary", .base = extends<PresentEffectSummary>()},
    {.name = "SendPresentBtnEvent",
     .handlers = {allHidden("OnIncPresentCount", "OnDecPresentCount", "OnClose"),
                  hidden("OnShopBuyTimeSeven").takes(Arg::Bool).passesNothing(),
                  hidden("OnShopBuyTimeForever").takes(Arg::Bool).passesNothing(),
                  hidden("OnInputChanged").takes(Arg::Any).passesNothing()}},
    {.name = "CommonSendPresentEvent",
     .handlers = {allHidden("OnShopBuyTimeSeven", "OnShopBuyTimeThirty", "OnShopBuyTimeForever", "OnSendBtnClick",
                            "OnSendRaandomLsBtnClick", "OnClose")}},
    {.name = "GiftBoxUIEvent", .handlers = {allHidden("OnUse", "OnClose", "OnPrevAward", "OnNextAward")}},
    {.name = "RedPacketEvent",
     .fields = {{"Kind", MusicCodec::LuckyMoneyType::PERSONAL}, {"isSend", false}, {"isControlRedPacketBtnShow", true}},
     .handlers = {"ShowRedPacket", "SendRedPacket", on("TimeOutDispose").takes(Arg::Any).passesNothing()}},
};

}  // namespace dance
