// Enumerations for scripts and data tables: kinds of items, attributes, sort orders, relations, channels. Max, MIN, MAX, BEGIN
// and END only mark ranges.
#pragma once
#include "engine/binding/enum_info.h"

namespace dance {

// Counts from 1, so 0 matches no kind. Here and below, a name without a number gets the previous
// value plus one: inserting one in the middle renumbers all that follow it, up to the next
// explicit number.
ENUM(EBagItemType, EBagItemType_BaseItem = 1, EBagItemType_BaseAvatar, EBagItemType_Exprience);
// The names begin with EBagItemType_ as above, but the values belong to this enumeration: 1 is the
// bag and 2 the storage.
ENUM(EBagItemSiteType, EBagItemType_Bag = 1, EBagItemType_Storage);
ENUM(EAvatarAdjust,
    EAvatarAdjust_Head, EAvatarAdjust_Shoulder, EAvatarAdjust_Arm, EAvatarAdjust_Chest, EAvatarAdjust_Waist, EAvatarAdjust_Hip,
    EAvatarAdjust_LegLen, EAvatarAdjust_LegWeight, EAvatarAdjust_Max);
// These are bit positions, not masks: Bit_CanFly is 2, so its mask is 1 << 2 = 4. They fit the
// iBit argument of CommonHeader::IsAtrribute. Position 6 has no name.
ENUM(EAvatarBitAttribute,
    Bit_CanDel, Bit_CanGive, Bit_CanFly, Bit_IsWing, Bit_IsPetTransform, Bit_IsPetNormal, Bit_Broadcast = 7, Bit_WardrobeShow);
ENUM(EInputResult,
    EInputResult_None, EInputResult_Miss, EInputResult_Good, EInputResult_Great, EInputResult_Perfect,
    EInputResult_MasterPerfect, EInputResult_Max);
// Max is 10, the number of attributes before it. VipLiveness is 7 here but 3 in ELevKind, so
// values must not be passed from one to the other.
ENUM(EAttrType, Coin, Diamond, Popular, Exp, Point, BindDiamond, Jewels, VipLiveness, Charm, Largesse, Max);
ENUM(ELevKind,
    PopularLev, Lev, CourseComplete, VipLiveness, VipLvl, GuildLvl, ChangeColorSuccess, SynthSuccess, EvolotionSuccess,
    CustomMadeSuccess, Transformusccess, DelayEffect);
// After Default, odd values sort upwards and even ones downwards: 1 and 2 for gold, 3 and 4 for
// Diamon, 5 and 6 for BindDiamon.
ENUM(EShopSort,
    Default, Gold_Low_High, Glod_High_Low, Diamon_Low_High, Diamon_High_Low, BindDiamon_Low_High, BindDiamon_High_Low, Max);
ENUM(EMusicSort, Default, Ascending, Descending);
ENUM(EShopUsage, Shopping, Donate, Wishing);
// The weekdays run from Sun = 1 to Sat = 7, one more than the C library's tm_wday, because Today
// takes 0.
ENUM(EDateStyle, Today, Sun, Mon, Tue, Wen, Thu, Fri, Sat, Tomorrow);
ENUM(EDateFormat, Dot_Year_Month_Day, Chinese_Year_Month_Day, Dot_Year_Month_Day_Hour_Minite_Second);
ENUM(EDynamicNotifyType, EFriend, EGift, ERank, ERace);
ENUM(ETutorialBtnType, NoBtn, NextBtn, FinishBtn, YesNoBtn);
ENUM(ItemOccasionType, ItemOccasionType_All, ItemOccasionType_OnRace, ItemOccasionType_OffRace);
ENUM(ItemTargetType, ItemTargetType_Selected, ItemTargetType_Self, ItemTargetType_All);
ENUM(ItemActionType, ItemActionType_Immediately, ItemActionType_OnRace);
// Starts at 1, so Max is 4 although there are three rankings; a loop has to begin at 1.
ENUM(ERankingMainType, ERankMain_Race = 1, ERankMain_Comprehensive, ERankMain_Social, ERankMain_Max);
ENUM(ItemCoolDownType, ItemCoolDownType_No, ItemCoolDownType_ByTime, ItemCoolDownType_ByBar);
ENUM(EItemNormal, Numerical, Max);
ENUM(EItemAthletics, Dynamic, Tradition, Battle, Max);
ENUM(EItemSocial, Pupularity, Friendship, Experience, Max);
ENUM(EItemCollect, SoloCard, MusicUnlock, RankCupCard, Max);
ENUM(EItemVIP, Vip, VVip, Max);
// Max is 0 here, so a loop that runs up to it does nothing.
ENUM(EItemLottery, Max);
ENUM(EItemPresentAttr, Double, Room, World, Max);
ENUM(EAddFriendUI, Unused, FriendSearch, PlayStat, OneMoneyWin, MeetByChance);
ENUM(ECourseAwardUIType, Current, Next);
ENUM(EVipTaskType, None, NoActive, Active, Complete, Received);
ENUM(ESysSettingsType, None, Vip, About, Normal, Help, OfficialForum, OfficialWeb);
ENUM(ComposeType, Normal, Guild, All, Max);
ENUM(EnchantType, Valid, Time);
ENUM(EOpenUIFrom, None, Shop, Lottery, TurntableLottery, LoverPanel, Chat, PetHome, PetInteractionUI);
ENUM(ESearchFrom, UISearchPlayer, UICollegeSearch);
ENUM(EMentorBookBtnType, DeleteBtn, CompleteBtn);
ENUM(WhereLoadingType, None, FirstEnterGame, Common_Dance_In, Common_Dance_Out, Pop_Dance_In, Pop_Dance_Out);
// DancePlayer is 16 and Test jumps to 20, which leaves 17 to 19 free; a name added right after
// DancePlayer takes 17 without moving Test or Max.
ENUM(EAssetResType,
    AnimClip, Material, Texture, AudioClip, TextAsset, Font, Prefab, Shader, Dependencies, PackedDepTexture, PlayableAsset,
    AvatarMask, Stage, NoClonePrefab, Character, DialogStage, DancePlayer, Test = 20, Max);
// All is 4 here, not 0 as in the wardrobe enumerations, so a zero means Chn and not "no filter".
ENUM(EMusicType, Chn, EurUsa, JpKor, Ele, All, Favorite, Hot, New, Activity, Task, Search, Max);
ENUM(EWardrobeFirstCategory, All, Avatar, Accessories, Item, MAX);
ENUM(EWardrobeSecondCategory, All, Avatar, Accessories, Item, MAX);
// GAME_MIN is 1 and GAME_MAX is 2000, which puts MUSIC_ID_MAX at 2001.
ENUM(MUSIC_ID, MUSIC_ID_NONE, MUSIC_ID_GAME_MIN, MUSIC_ID_GAME_MAX = 2000, MUSIC_ID_MAX);
ENUM(BusinessCardQueryType,
    BusinessCard, Friend, FriendSearch, Guild, GuildTaskOwner, SweetChurch, Present, Ranking, MusicShow);
ENUM(ECHAT_CHANNEL,
    CHAT_CHANNEL_NONE, CHAT_CHANNEL_WHISPER, CHAT_CHANNEL_WORLD, CHAT_CHANNEL_SPEAKER, CHAT_CHANNEL_ROOM, CHAT_CHANNEL_GUILD,
    CHAT_CHANNEL_SYSTEM, CHAT_CHANNEL_CORPS, CHAT_CHANNEL_MAX);
ENUM(ERelationType, Friend, Attention, CloseFriend, Lover, Mentor, Partner, Company, Search, Whisper, Corps, Black, Max);
ENUM(EAnimPlayType,
    UI, Scene_Stand, Scene_Move, Scene_Enter, Love_Succeed, Scene_Win, Scene_Win_Double, Scene_Action, Room_Enter);

}  // namespace dance
