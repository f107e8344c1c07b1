// Friends and other players: lists, search, details, and the badges of new messages.
#include "engine/routine.h"
#include "luahost/lua_mgr.h"
#include "luahost/script_class.h"
#include "ui/items/count_tip.h"

namespace dance {

/// One player's details, with buttons to send a present, write a message and so on.
class FriendInfoDetail : public LuaBehaviour {
  CLASS(FriendInfoDetail, LuaBehaviour)
 public:
  Handle<SceneObject> btnSendPresent, btnCard, btnWhipsper, btnKickGuild, btnBuyAll, btnCloseFriend, btnLover, m_appointBtn,
      m_dissmissBtn;
  void set_SendPresentVisible(bool value) { HOTFIX(set_SendPresentVisible, value); show(btnSendPresent, value); }
  void set_CardVisible(bool value) { HOTFIX(set_CardVisible, value); show(btnCard, value); }
  void set_WhisperVisible(bool value) { HOTFIX(set_WhisperVisible, value); show(btnWhipsper, value); }
  void set_GuildKickVisible(bool value) { HOTFIX(set_GuildKickVisible, value); show(btnKickGuild, value); }
  void set_BuyAllVisible(bool value) { HOTFIX(set_BuyAllVisible, value); show(btnBuyAll, value); }
  void set_CloseFriendVisible(bool value) { HOTFIX(set_CloseFriendVisible, value); show(btnCloseFriend, value); }
  void set_LoverVisible(bool value) { HOTFIX(set_LoverVisible, value); show(btnLover, value); }
  void set_appointBtnVisible(bool value) { HOTFIX(set_appointBtnVisible, value); show(m_appointBtn, value); }
  void set_dismissBtnVisible(bool value) { HOTFIX(set_dismissBtnVisible, value); show(m_dissmissBtn, value); }
  std::int64_t get_CharId() { HOTFIX(get_CharId); return nCharId; }
  void set_CharId(std::int64_t value) { HOTFIX(set_CharId, value); nCharId = value; }
  bool get_Visible() { HOTFIX(get_Visible); return owner().get_activeInHierarchy(); }
  void set_Visible(bool value) { HOTFIX(set_Visible, value); owner().SetActive(value); }

  void OnBecomCloseFriend(Any param) {
    HOTFIX(OnBecomCloseFriend, param);
    set_CloseFriendVisible(param.as<std::int64_t>() != get_CharId());
  }
  void OnBecomLover(Any param) { HOTFIX(OnBecomLover, param); set_LoverVisible(false); }
  void OnUpdateDeputyResult(Any param) {
    HOTFIX(OnUpdateDeputyResult, param);
    set_appointBtnVisible(!param.as<bool>());
    set_dismissBtnVisible(param.as<bool>());
  }

 private:
  static void show(SceneObject* button, bool visible) { if (button) button->SetActive(visible); }

  std::int64_t nCharId = 0;
  Handle<LuaBehaviour> playerAvatarBodyCtrl, RotaScript;
};
MemberList FriendInfoDetail::members() {
  return {WRITEONLY(SendPresentVisible), WRITEONLY(CardVisible), WRITEONLY(WhisperVisible), WRITEONLY(GuildKickVisible),
          WRITEONLY(BuyAllVisible), WRITEONLY(CloseFriendVisible), WRITEONLY(LoverVisible), WRITEONLY(appointBtnVisible),
          WRITEONLY(dismissBtnVisible), DESIGNED_FIELD(btnSendPresent), DESIGNED_FIELD(btnCard), DESIGNED_FIELD(btnWhipsper),
          DESIGNED_FIELD(btnKickGuild), DESIGNED_FIELD(btnBuyAll), DESIGNED_FIELD(btnCloseFriend), DESIGNED_FIELD(btnLover),
          DESIGNED_FIELD(m_appointBtn), DESIGNED_FIELD(m_dissmissBtn), PROPERTY(CharId), PROPERTY(Visible),
          METHOD(OnBecomCloseFriend), METHOD(OnBecomLover), METHOD(OnUpdateDeputyResult), HIDDEN_FIELD(nCharId),
          DESIGNED_FIELD(playerAvatarBodyCtrl), DESIGNED_FIELD(RotaScript)};
}

class FriendListPanel : public LuaBehaviour {
  CLASS(FriendListPanel, LuaBehaviour)
 public:
  bool get_Visible() { HOTFIX(get_Visible); return cboFriendListCtrl && cboFriendListCtrl->owner().get_activeInHierarchy(); }
  void set_Visible(bool value) {
    HOTFIX(set_Visible, value);
    if (cboFriendListCtrl) cboFriendListCtrl->owner().SetActive(value);
  }

 private:
  Handle<LuaBehaviour> cboFriendListCtrl;
};
MemberList FriendListPanel::members() { return {PROPERTY(Visible), DESIGNED_FIELD(cboFriendListCtrl)}; }

/// A badge that doesn't call Start and OnDestroy of its script class. It is a template, so that scripts can replace the two
/// methods for each badge on its own.
template <class Badge>
class QuietBadge : public CountTip {
  CLASS(QuietBadge, CountTip)
 public:
  void Start() override { HOTFIX(Start); }
  void OnDestroy() override {
    HOTFIX(OnDestroy);
    LuaMgr::get_Instance()->RemoveLuaBehaviour(this);
    LuaDispose();
  }
};
template <class Badge>
MemberList QuietBadge<Badge>::members() { return {METHOD(Start), HIDDEN(OnDestroy), BASE_CALL(Start), BASE_CALL(OnDestroy)}; }

class NewFriendMsgCountTip : public QuietBadge<NewFriendMsgCountTip> {
  CLASS(NewFriendMsgCountTip, QuietBadge<NewFriendMsgCountTip>)
 public:
  void CheckNewMsgCount() {
    HOTFIX(CheckNewMsgCount);
    set_Count(0);
    set_Visible(get_Count() > 0);
  }
  void OnUpdateNewVoiceMailCount(Any param) { HOTFIX(OnUpdateNewVoiceMailCount, param); CheckNewMsgCount(); }
};
MemberList NewFriendMsgCountTip::members() { return {HIDDEN(CheckNewMsgCount), HIDDEN(OnUpdateNewVoiceMailCount)}; }

class NewFriendVoiceMailCountTip : public QuietBadge<NewFriendVoiceMailCountTip> {
  CLASS(NewFriendVoiceMailCountTip, QuietBadge<NewFriendVoiceMailCountTip>)
 public:
  void CheckNewVoiceMailCount() { HOTFIX(CheckNewVoiceMailCount); }
  void OnUpdateNewVoiceMailCount(Any param) { HOTFIX(OnUpdateNewVoiceMailCount, param); CheckNewVoiceMailCount(); }
};
MemberList NewFriendVoiceMailCountTip::members() { return {HIDDEN(CheckNewVoiceMailCount), HIDDEN(OnUpdateNewVoiceMailCount)}; }

/// Checks for friends' news every five seconds, even while the badge is hidden, so that it can show itself again.
class NewFriendDynamicCountTip : public CountTip {
  CLASS(NewFriendDynamicCountTip, CountTip)
 public:
  void Start() override { HOTFIX(Start); startRoutine(look()); }
  void CheckNewDynamicCount() { HOTFIX(CheckNewDynamicCount); }

 private:
  Shared<Routine> look() {
    for (;; co_await seconds(5))
      if (get_enabled()) CheckNewDynamicCount();
  }
};
MemberList NewFriendDynamicCountTip::members() { return {METHOD(Start), BASE_CALL(Start), HIDDEN(CheckNewDynamicCount)}; }

static const ScriptClass friendScreens[] = {
    {.name = "FriendUIBtnEvent",
     .handlers = {allHidden("OnClickFriendBtn", "OnClickAttentionBtn", "OnClickRelationBtn", "OnClickSearchBtn",
                            "OnClickCloseFriendBtn", "OnClickLoverBtn", "OnClickMentorBtn", "OnClickCharPushBtn",
                            "OnClickDelFriendBtn", "OnClickSendPresent", "OnClickBusinessCard", "OnClickPhotoAlbum",
                            "OnClickAddCloseFriend", "OnClickAddLover", "OnClickAddTeacherBtn", "OnClickAddStudentBtn",
                            "OnClickBuyAllAvatarBtn", "OnRandomSearchCharacter", "OnNearSearchCharacter", "OnSearchByName",
                            "OnSearchByTag", "OnSelectMyTag", "OnClickBlackBtn")},
     .hooks = {"OnDelFriedCallback", "OnClickAddCloseFriendConfirm", "OnClickAddLoverConfirm", "OnSearchByNameSubmit"}},
    {.name = "FriendInfoDetail", .base = extends<FriendInfoDetail>(), .hooks = {"UpdateFriendDetail"}},
    {.name = "FriendListPanel", .base = extends<FriendListPanel>(),
     .hooks = {"SetFriendListVisible", "ResetListPosition", "ClearList", "OnFriendClick", "OnPartnerClick", "OnBlackClick",
               "OnUpdateBlackListState", "OnUpdateRelationOnlineState", "OnRefreshFriendList", "OnUpdatePlayerIntimacy",
               "OnUpdateFriendInfo", "OnUpdatePlayerOnlineState", hook("GetSummaryObjectByIndex").answers(nullptr)}},
    {.name = "FriendListCtrl", .handlers = {on("SelectFriendSummary").takes(Arg::Any, Arg::Bool).passesNothing()}},
    {.name = "FriendInfoSummary", .handlers = {allHidden("OnClickFollowFriendRoom", "OnDelFriend")}},
    {.name = "FriendInfoExtSummary", .base = extends("FriendInfoSummary")},
    {.name = "FriendListUIEvent", .handlers = {hidden("OnButtonClick")}, .hooks = {"OnClose"}},
    {.name = "FriendMainBtnEvent", .handlers = {"OnClick"}},
    {"FriendQueryStranger"},
    {"FriendSearchPanel"},
    {.name = "NewFriendDynamicCountTip", .base = extends<NewFriendDynamicCountTip>()},
    {.name = "NewFriendMsgCountTip", .base = extends<NewFriendMsgCountTip>()},
    {.name = "NewFriendVoiceMailCountTip", .base = extends<NewFriendVoiceMailCountTip>()},
    {.name = "NewRandomCharacterMsgTip", .script = "NewFriendVoiceMailCountTip", .base = extends<LuaBehaviourUpdate>()},
};

}  // namespace dance
