// Rooms in which players meet to dance: lists, settings, and the room with its four seats.
#include "foundation/protocol_enums.h"
#include "luahost/script_class.h"
#include "stage/actors/dance_player.h"

namespace dance {

// Declares the script classes of the room screens: a name, then fields with their starting values,
// handlers, hooks and a base where needed. Members left out of an entry keep their defaults, and
// those given must follow the order in which ScriptClass declares them. A starting value also
// brings its C++ type, so PlayerIndex is written as a std::uint8_t and not as a plain 0. Actions
// for the four seats are spelled out once per seat with the suffixes 0 to 3, so a new seat action
// needs four names. A base is given either by script name, as for UIRoomStageItem, or by C++ type,
// as for SkillPowerMoveToTarget.
static const ScriptClass roomScreens[] = {
    {.name = "RoomListEvent",
     .fields = {{"RoomChannel", MusicCodec::RoomChannel::FREE}, {"RoomTagId", 0}, {"EnterRoomId", 0}},
     .handlers = {allHidden("OnJoinRoom", "OnCreateRoom", "OnCreateWeddingRoom", "OnClickRoom", "OnRefresh",
                            "OnSelectRoomChannel", "OnSelectRoomFilter", "OnSelectEnterRoom")},
     .hooks = {hook("OnReturn").onClass()}},
    {.name = "CreateRoomEvent",
     .fields = {{"RoomChannel", MusicCodec::RoomChannel::FREE}, {"RoomTag", 0}},
     .handlers = {allHidden("OnSelectRoomChannel", "OnRandPwd", "OnLockSwitch", "OnWatchSwitch")}},
    {.name = "RoomSettingEvent", .handlers = {allHidden("OnClose", "OnRand", "OnOK", "OnSwitchPwd")}},
    {.name = "RoomInstallUIEvent", .handlers = {hidden("OnClose")}, .hooks = {"OnRand", "OnLockSwitch", "OnWatchSwitch"}},
    {.name = "InviteRoomEvent",
     .fields = {{"PlayerIndex", std::uint8_t(0)}},
     .handlers = {allHidden("OnVisiableProps", "OnOpenSetting", "OnCompose", "OnCard0", "OnCard1", "OnCard2", "OnCard3",
                            "OnInvite", "OnHide", "OnClickWomanItem", "OnClickManItem", "OnClickWishSelectOkBtn",
                            "OnCloseWeddingWishUI")},
     .hooks = {"OnStandup0", "OnStandup1", "OnStandup2", "OnStandup3", "OnKick0", "OnKick1", "OnKick2", "OnKick3", "OnChat0",
               "OnChat1", "OnChat2", "OnChat3", "OnAddFriend0", "OnAddFriend1", "OnAddFriend2", "OnAddFriend3", "OnExpand0",
               "OnExpand1", "OnExpand2", "OnExpand3", "OnChangeTeam0", "OnChangeTeam1", "OnChangeTeam2", "OnChangeTeam3",
               "OnInstall0", "OnInstall1", "OnInstall2", "OnInstall3", "OnChapterDetail", "OnCloseChapterDetail", "OnSetting",
               "OnChangeMode", "OnChangeMusic", "OnWardrobe", "OnPlayAni", "OnOpenActPanel", "OnInviteWeddinger",
               "OnClickThanksOkBtn", "OnOpenWishUI"}},
    {.name = "ClickPlayerEvent", .fields = {{"mPlayer", Handle<DancePlayer>()}}, .handlers = {hidden("OnMouseDown")}},
    {.name = "OberverEvent", .handlers = {allHidden("OnClose", "OnOK")}},
    {.name = "InvitePlayerInfoStructure", .base = extends("OptListCtrl.OptListSummary")},
    {.name = "UIRoomStageItem", .base = extends("OptListCtrl.OptListSummary")},
    {.name = "SkillPowerMoveToTarget", .base = extends<LuaBehaviourUpdate>()},
};

}  // namespace dance
