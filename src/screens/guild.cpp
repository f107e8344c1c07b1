// Guilds: the list of all, the player's own, and its members.
#include "engine/binding/utf16.h"
#include "foundation/protocol_enums.h"
#include "luahost/script_class.h"
#include "ui/text/label/ui_label.h"
#include "ui/textures/ui_texture.h"

namespace dance {

/// A line of the guild list. It finds its labels by their names.
class GuildInfoSummary : public LuaBehaviour {
  CLASS(GuildInfoSummary, LuaBehaviour)
 public:
  inline static Handle<GuildInfoSummary> lastSelectSummary;
  static std::int64_t get_LastSelectGuildId() { HOTFIX_STATIC(get_LastSelectGuildId); return lastSelectGuildId; }
  static void set_LastSelectGuildId(std::int64_t value) {
    HOTFIX_STATIC(set_LastSelectGuildId, value);
    lastSelectGuildId = value;
  }

  SceneObject* get_RootObj() { HOTFIX(get_RootObj); return groupRootObj.get(); }
  void set_RootObj(SceneObject* value) { HOTFIX(set_RootObj, value); groupRootObj = value; }
  bool get_Selected() { HOTFIX(get_Selected); return bSelected; }
  void set_Selected(bool value) { HOTFIX(set_Selected, value); bSelected = value; }
  UILabel* GetNameLabel() { HOTFIX(GetNameLabel); return groupName.get(); }

  void InitCtrl() {
    HOTFIX(InitCtrl);
    for (auto& [label, path] : std::initializer_list<std::pair<Handle<UILabel>&, const char*>>{
             {groupName, "GroupName"}, {lblLevel, "Level/Label"}, {lblMemberCount, "MemberCount/Label"},
             {lblNotice, "Notice/Label"}, {lblMemberLevel, "MemberLevel/Label"}, {lblHonor, "Honor/Label"},
             {lblVipEx, "VIPExp/Label"}, {lblPop, "Pop/Label"}})
      label = below<UILabel>(path);
    for (auto& [object, path] : std::initializer_list<std::pair<Handle<SceneObject>&, const char*>>{
             {objMemberLevel, "MemberLevel"}, {objHonor, "Honor"}, {objVipEx, "VIPExp"}, {objPop, "Pop"},
             {objApplyBtn, "ButtonGroup/ApplyJoinButton"}, {objNotApplyBtn, "ButtonGroup/CancelJoinButton"},
             {objSelectedBg, "SelectedBack"}})
      object = owner().child(path);
    photoTexture = below<UITexture>("Photo/PhotoTex");
  }
  void ClearInfo() {
    HOTFIX(ClearInfo);
    SetGuildName("---");
    SetMemberCount(1, 1);
    SetGuildLevel(1);
    SetNotice("...");
    SetMemberLevel(1);
    SetVipEx(0);
    SetPop(0);
    if (objApplyBtn) objApplyBtn->SetActive(false);
  }

 private:
  void SetGuildName(std::string name) { HOTFIX(SetGuildName, name); write(groupName, name); }
  void SetGuildLevel(int level) { HOTFIX(SetGuildLevel, level); write(lblLevel, "Lv " + std::to_string(level)); }
  void SetMemberCount(int nCount, int nMax) {
    HOTFIX(SetMemberCount, nCount, nMax);
    write(lblMemberCount, std::to_string(nCount) + "/" + std::to_string(nMax));
  }
  void SetMemberLevel(int nCount) { HOTFIX(SetMemberLevel, nCount); write(lblMemberLevel, std::to_string(nCount)); }
  void SetVipEx(int nCount) { HOTFIX(SetVipEx, nCount); write(lblVipEx, std::to_string(nCount)); }
  void SetPop(std::int64_t nCount) { HOTFIX(SetPop, nCount); write(lblPop, std::to_string(nCount)); }
  void SetNotice(std::string notice) { HOTFIX(SetNotice, notice); }

  template <class T>
  T* below(const char* path) const {
    auto* object = owner().child(path);
    return object ? object->component<T>() : nullptr;
  }
  static void write(const Handle<UILabel>& label, const std::string& text) {
    if (label) label->set_text(toUtf16(text));
  }

  inline static std::int64_t lastSelectGuildId = 0;
  bool bSelected = false;
  Handle<SceneObject> groupRootObj, objMemberLevel, objHonor, objVipEx, objPop, objApplyBtn, objNotApplyBtn, objSelectedBg;
  Handle<UILabel> groupName, lblLevel, lblMemberCount, lblNotice, lblMemberLevel, lblHonor, lblVipEx, lblPop;
  Handle<UITexture> photoTexture;
};
MemberList GuildInfoSummary::members() {
  return {FIELD(lastSelectSummary), HIDDEN_FIELD(lastSelectGuildId), PROPERTY(LastSelectGuildId), PROPERTY(RootObj),
          PROPERTY(Selected), METHOD(GetNameLabel), METHOD(InitCtrl), METHOD(ClearInfo), HIDDEN(SetGuildName),
          HIDDEN(SetGuildLevel), HIDDEN(SetMemberCount), HIDDEN(SetMemberLevel), HIDDEN(SetVipEx), HIDDEN(SetPop),
          HIDDEN(SetNotice), DESIGNED_FIELD(bSelected), DESIGNED_FIELD(groupRootObj), DESIGNED_FIELD(objMemberLevel),
          DESIGNED_FIELD(objHonor), DESIGNED_FIELD(objVipEx), DESIGNED_FIELD(objPop), DESIGNED_FIELD(objApplyBtn),
          DESIGNED_FIELD(objNotApplyBtn), DESIGNED_FIELD(objSelectedBg), DESIGNED_FIELD(groupName), DESIGNED_FIELD(lblLevel),
          DESIGNED_FIELD(lblMemberCount), DESIGNED_FIELD(lblNotice), DESIGNED_FIELD(lblMemberLevel), DESIGNED_FIELD(lblHonor),
          DESIGNED_FIELD(lblVipEx), DESIGNED_FIELD(lblPop), DESIGNED_FIELD(photoTexture)};
}

static const ScriptClass guildScreens[] = {
    {.name = "GuildMainEvent",
     .fields = {{"queryType", MusicCodec::GuildSortType::MemberCount}},
     .handlers = {allHidden("OpenGuildMainUI", "OnGuildListSortClick", "OnGuildApplyListClick", "OnMyGuildClick",
                            "OnGuildListClick", "OnNoticeEditOkClick", "OnQuitGuildClick", "OnGuildMemListClick",
                            "OnGuildHelpClick", "OnGuildTaskClick", "OnMyApplyGuildsClick", "OnBusinessCardClick",
                            "OnClickWhipsperBtn", "OnClickSendPresent", "OnClickBuyAllAvatarBtn", "OnClickKickMember",
                            "OnClickWorshipMember", "OnCreateGuildClick", "OnSureCreateGuildClick", "OnTransferClick",
                            "OnUploadGuildIconClick", "OnDonateAddGoldClick", "OnDonateAddDiamondClick", "OnSureDonateClick",
                            "OnSigninClick", "OnGuildExchangeClick", "OnGuildActivityClick", "OnSearchByName",
                            "OnInviteLabaClick", "OnClickRefreshMember", "OnClickRefreshShop", "OnClickCloseCreateGroup",
                            "OnClickCloseDonateGroup", "OnClickAppointBtn", "OnClickDismissBtn", "OnDonateUIClick"),
                  hidden("resumePreClick").takes(Arg::Any)},
     .hooks = {"OnGuildTaskAcceptClick", "OnGuildTaskAbordClick", "OnGuildTaskGotoClick", "OnGuildFlowTaskOwner"}},
    {.name = "GuildInfoSummary", .base = extends<GuildInfoSummary>(), .hooks = {"UpdateShowState"}},
    {.name = "GuildMemberInfoSummary", .handlers = {allHidden("OnAgreeJoinGuildClick", "OnDisAgreeJoinGuildClick")}},
    {"GuildListCtrl"},
    {"GuildMemberListCtrl"},
    {.name = "GuildMemberListCtrlNew", .base = extends("PanelListCtrl")},
};

}  // namespace dance
