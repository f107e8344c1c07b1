// Enumerations of the game server's messages that several layers share. They travel as 32-bit numbers.
#pragma once
#include "engine/binding/enum_info.h"

namespace dance::MusicCodec {

// Gives each name its number by its place in the list: counting starts at 0, or at an explicit
// value, and goes up by one. In MailType, TEXT is 0, GIFT is 4 and ASSIST_TOUR_PASS_PRIZE is 43.
// Since messages carry the numbers, a name inserted or removed in the middle would shift those
// behind it and change what both sides understand. The closing names differ from list to list:
// some equal the count of the names before them, others have a fixed value, so look at the value
// before using one as a size.
ENUM(MailType,
    TEXT, SHOPING_DONATE, REQUEST_WISH, OVER_WISH, GIFT, EXCEPT_GIFT, SYSTEM_MAIL, PACK_DONATE, CREATE_PLAYER, RANK_PRIZE,
    MUSIC_PRIZE, USEWAN_ACTIVECODE, USEGAME_ACTIVECODE, GM_ACTIVE_PRIZE, USERGRADE_MAIL, WEDDING_THANK, POINT_WALL,
    CHAPTER_PRIZE, SIGN_IN_AWARD, GLOBAL_MAIL, DEPOSER_SUCCESS, DEPOSER_PASS, DEPOSER_FAIL, LUCKY_MONEY_PRIZE, BLACK_LIST,
    GUILD_TASK_PRIZE, FB_INVITE_DAILY, FB_RECORD_DAILY, FB_INVITE_SYSTEM, FB_RECALL_PRIZE, FB_ACCEPT_PRESEND_PRIZE,
    FB_LINE_SHARED, FB_INVITE_NUMBER_PRIZE, CLOSE_FRIEND_RING_BACK, OLD_VERSION_ITEM_CONVERT, YUEHUI_PRIZE, GROUND_BOX_PRIZE,
    TRYST_DANCE_PRIZE, COMPETITION_GUESS_PRIZE, COMPETITION_RANK_PRIZE, COMPETITION_POP_PRIZE, CLOTHING_SELECT_PRIZE,
    GROUND_TASK_AWARD, ASSIST_TOUR_PASS_PRIZE);
// LARGESSE is 22 and NONE jumps to 1000, which leaves room for new kinds before it. Zero does not
// mean "none" here: a field left at 0 reads as COUPON.
ENUM(NumberType,
    COUPON, IB, FREE_IB, EXP, POP, ANNOUNCE_IB, GUILD_IB, GUILD_EXP, COUPLES_SWEETY, CLOSED_FRIEND_INTIMACY, FRIEND_AMITY,
    GUILD_FUND, TROPHY, GUILD_DONATE, TRYST_TACIT, TRYST_FAVOR, TRYST_HAPPY, IB_POINT, FREEIB_POINT, DAILY_TASK_ACTIVE,
    GOLD_COUPON, DREAM_IB, LARGESSE, NONE = 1000);
// The order is not that of the durations: FOREVER is 4, FIFTEEN_DAY is 5 and FOURTEEN_DAY is 6.
// Comparing two values with < therefore does not tell which lasts longer. MAX is fixed at 99 and
// is not the count.
ENUM(EValidTimeType, ONE_DAY, THREE_DAY, WEEK, MONTH, FOREVER, FIFTEEN_DAY, FOURTEEN_DAY, EXPERIENCE_CARD, MAX = 99);
// MAX follows COMPETITION directly and so equals the number of channels, 7. A new channel goes
// just before it, which keeps the other numbers as they are.
ENUM(RoomChannel, FREE, WEDDING, PERFORMANCE, TOUR, ANNOUNCE, GROUND, COMPETITION, MAX);
ENUM(GuildSortType, MyApply, MemberCount, MemberLevel, MemberPopularity, VipExp, GuildLevel, Search, Honor, Max);
ENUM(LuckyMoneyType, PERSONAL, ALL_SERVER, GROUND, GUILD, ROOM, WEDDING_ROOM);
// Counting starts at 1, so 0 is no member of this list, and NONE is 7, not 0.
ENUM(EMusicShowElementType, DRESSING = 1, SCENE, POSE, FILTER, TAGS, FRIEND, NONE);
// The long barriers repeat the order of the single ones, four numbers later: UP_SINGLE_BARRIER is
// 1 and UP_LONG_BARRIER is 5. A change of order in one half has to be made in the other to keep
// this.
ENUM(EPetTrackBarrierType,
    UP_SINGLE_BARRIER = 1, DOWN_SINGLE_BARRIER, LEFT_SINGLE_BARRIER, RIGHT_SINGLE_BARRIER, UP_LONG_BARRIER, DOWN_LONG_BARRIER,
    LEFT_LONG_BARRIER, RIGHT_LONG_BARRIER);
// The first eight numbers match those of EPetTrackBarrierType, direction by direction: LEFT_LONG
// is 7 in both. SPEED_UP_OPERATION (9) and NONE_OPERATION (10) have no barrier of the same number.
ENUM(EPetTrackOperationType,
    UP_SINGLE_OPERATION = 1, DOWN_SINGLE_OPERATION, LEFT_SINGLE_OPERATION, RIGHT_SINGLE_OPERATION, UP_LONG_OPERATION,
    DOWN_LONG_OPERATION, LEFT_LONG_OPERATION, RIGHT_LONG_OPERATION, SPEED_UP_OPERATION, NONE_OPERATION);
ENUM(SmallSecretaryEffectTargetType, TOUR = 1);
ENUM(VersionUpdateType, None, NoForce, Force);
// BUSINESS_CARD_BG (4) and BUSINESS_CARD_BACKGROUND (23) are separate kinds, despite the similar
// names. Max is 26, the count of the kinds.
ENUM(FashionSubType,
    NAME_COLOR, INVITE_ROOM, HEAD_ICON_FRAME, BUSINESS_CARD_FRAME, BUSINESS_CARD_BG, BUSINESS_CARD_ROLE, CHAT_WORD_COLOR,
    CHAT_BUBBLE, SPEAKER_PANEL, CHAT_EXPRESSION_PKG, DANCE_ENTER_EFFECT, DANCE_ENTER_ACTION, DANCE_HAND_EFFECT,
    DANCE_FOOT_EFFECT, DJ_DESK, MARRY_BG_PANEL, MARRY_BG_EFFECT, MARRY_LUCKY_NUM_EFFECT, MARRY_ID_FONT, DANCE_INSIDE_FACE,
    CHAT_BIGHORN, ENGRAVE_SMALL, ENGRAVE_DETAIL, BUSINESS_CARD_BACKGROUND, DANCE_ROOM_BACKGROUND, DANCE_ROOM_HANGING, Max);
ENUM(OptionsType,
    FRIEND_INVITE, CLOSE_INVITE, LOVER_INVITE, STRANGER_ROOM_INVITE, STRANGER_SPRING_INVITE, STRANGER_GUILD_INVITE,
    STRANGER_SPORT_SPEAKER, STRANGER_GIFT_EFFECT, STRANGER_REDPACKET_EFFECT, SOCIAL_SPORT_SPEAKER, SOCIAL_GIFT_SPEAKER,
    SOCIAL_READPACKET_EFFECT, STEALTH_LINE, CARD_SHOW_MARRY, SPORT_FUNCTION_SHOW, QUICK_JOIN_CONFIRM_BUTTON,
    LOCATION_VISIABLE_TO_STRANGER, LOCATION_VISIABLE_TO_FRIEND, SOUND_TRANSFER_WORDS_AUTO, SOUND_ROOM_BROADCAST_AUTO,
    GROUND_PLAYER_VIEW, REPLAY_KIT, STRANGER_BATTLE_TEAM_INVITE, AUTO_FEVER_START, TEACHER_STUDENT_APPLY_SWITCH,
    ANGLE_REVERSE_OPTION, MAX);
// The numbers have gaps: LuckyMoneyPlaymate is 13 and Guild is set to 15, so 14 has no name.
// QuickDanceOpen is 118, while Max stays at 122 and does not move when a name is added before it.
// Related names need not be neighbours either: ClientUrl1 is 6, ClientUrl3 is 51 and ClientUrl2 is
// 106.
ENUM(ESystemSwitch,
    NotificationPush, SystemSettings, LuckyMoneyFriend, Activity, TurntableLottery, RechargeCheckTempAccount, ClientUrl1,
    Lottery, LuckyMoneyClosed, ConstellationSwap, VIP, RechargeAward, LuckyMoneyLovers, LuckyMoneyPlaymate, Guild = 15,
    MsgEncrypt, ScoreMallCheckCode, LoversMode, WeddingRoom, CloseFriend, Lover, SocreMall, CreateRole, PointWall, LimitBuy,
    FruitSlot, PicReview, ChatCD, PassModeMatchRoom, DMBanner, PassMode, Recharge, LuckyMoney, OneMoneyWin, Sign, Task, Market,
    DiamondMarket, FreeDiamondMarket, GiftMarket, Mail, Ground, PhoneBind, LuckyCat, CustomerSrevice, Help, CallBack, Notice,
    Share, LoverDiffSex, ClientUrl3, Vote, AutoPlayVoice, Recommend, WorldChatChannelUponHead, EnvironmentalSDK,
    PackageCodeAndroid, PackageCodeIOS, LuckyMoneyGuild, LuckyMoneyServer, LuckyMoneyRoom, LuckyMoneyGround, SdkSheildChat,
    LbsOpenByPlayer, DanceRoomTaskIcon, DanceRoomGuildDanceIcon, DanceRoomActicityCenterIcon, UpdateSDKWords,
    LimitShopCostBindDiamondTimes, ActivityChangeItem, LimitBuyPackage, ActivityPicture, FacebookFriends, GameNotice,
    FBFriendPrize, FBFriendSendPrize, FBFriendCallBack, FBRankPop, FBRankCharm, FBRankLevel, ACTIVITY_CALENDAR,
    AndroidSendItemToIOS, IOSSendItemToAndroid, IOSCanSeeServerLuckMoneyFromAndroid, AndroidCanSeeServerLuckMoneyFromIOS,
    AndroidSendPersonalLuckMoneyToIOS, IOSSendPersonalLuckMoneyToAndroid, AndroidSendGiftToIOS, IOSSendGiftToAndroid,
    LoversAndroidSendItemToIOS, LoversIOSSendItemToAndroid, LoversAndroidSendPersonalLuckMoneyToIOS,
    LoversIOSSendPersonalLuckMoneyToAndroid, LoversAndroidSendGiftToIOS, LoversIOSSendGiftToAndroid, RecallFuncSwitch, Forum,
    DepartmentCheck, Yuehui, GroundFlying, LimitPackagePersonal, LimitPackageServer, LuckyHouse, DanceSuperStar,
    DanceCanUsePetSkill, ClientUrl2, ClientUrl4, IBPointCanReplaceFreeIBPoint, TurntableCanClick, CompetitionGuess, ShareWay,
    ClothingSelect, BodyMody, SearchFunction, MonthCard, Fever, HighPlayLimitOpen, QuickDanceOpen, Max = 122);

}  // namespace dance::MusicCodec
