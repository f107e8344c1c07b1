// Messages of the game server that host code uses: mails with their prizes, and a player's card.
#pragma once
#include "data/records/structure.h"
#include "foundation/protocol_enums.h"

namespace dance::MusicCodec {

// Each entry gives a field's number, wire type and name. The number and type identify the field in
// the serialized bytes, so changing either breaks the exchange with the other side. The name
// counts too where old files are read, since StoredObjects::restore looks fields up by it.
STRUCTURE(ItemPrize, Message,
    {1, i32, "itemId"}, {2, i32, "count"}, {3, u8, "validTimeType"}, {4, i32, "remainTime"}, {5, u8, "bindStatus"},
    {6, i32, "effectId"}, {7, i16, "weight"});
STRUCTURE(NumberPrize, Message,
    {1, i32, "messageId"}, {2, enumeration<NumberType>, "numbertype"}, {3, i32, "count"}, {4, i32, "effectId"},
    {5, i16, "weight"});
// Number 2 is left out here and in the next two structures. The later numbers mustn't move up to
// close the gap. Numbers belong to each structure alone: effectId is 4 here, but 6 in ItemPrize.
STRUCTURE(BadgePrize, Message, {1, i32, "badgeId"}, {3, u8, "validTimeType"}, {4, i32, "effectId"}, {5, i16, "weight"});
STRUCTURE(TitlePrize, Message, {1, i32, "titleId"}, {3, u8, "validTimeType"}, {4, i32, "effectId"}, {5, i16, "weight"});
STRUCTURE(FashionPrize, Message, {1, i32, "fashionId"}, {3, u8, "validTimeType"}, {4, i32, "effectId"}, {5, i16, "weight"});
STRUCTURE(BuffData, Message,
    {1, i32, "buffType"}, {2, i32, "PropertyType"}, {3, i32, "ValueType"}, {4, i32, "targetValue"}, {5, i32, "oper"},
    {6, i32, "buffId"});
// The structures named in the lists have to be declared above this one.
STRUCTURE(PrizeInfo, Message,
    {1, list(record<NumberPrize>), "numberPrizes"}, {2, list(record<BadgePrize>), "badgePrizes"},
    {3, list(record<FashionPrize>), "fashionPrizes"}, {4, list(record<ItemPrize>), "itemPrizes"},
    {5, list(record<TitlePrize>), "titlePrizes"}, {6, list(record<BuffData>), "buffDatas"});

STRUCTURE(Mail, Message,
    {1, i64, "charId"}, {2, text, "headIconId"}, {3, text, "name"}, {4, enumeration<MailType>, "type"}, {5, i32, "createTime"},
    {6, text, "title"}, {7, text, "content"}, {8, i32, "contentId"}, {9, list(text), "contentParams"}, {10, i64, "mailId"},
    {11, u8, "sex"}, {12, boolean, "hasAward"}, {13, boolean, "hasRead"}, {14, i32, "switchUIID"}, {15, i32, "switchUIIDSubID"},
    {16, text, "spriteParam"});
// This one is Plain, so restore looks for its fields under their property names. For a Message
// such as Mail it puts an underscore in front, as in "_title". With the wrong family, the values
// in old mail files wouldn't be found.
STRUCTURE(SCShowMailInfoMsg, Plain,
    {1, text, "title"}, {2, text, "content"}, {3, i32, "contentId"}, {4, list(text), "contentParams"}, {5, i64, "mailId"},
    {6, record<PrizeInfo>, "prizeInfos"}, {7, i32, "switchUIID"}, {8, i32, "switchUIIDSubID"}, {9, text, "spriteParam"});
// Old chat records hold this structure as fromPlayer. The spelling of teacherStudentTaskMaxCoun
// has to stay, as restore searches the file for "_teacherStudentTaskMaxCoun".
STRUCTURE(PlayerBaseInfo, Message,
    {1, i64, "charId"}, {2, text, "name"}, {3, u8, "sex"}, {4, text, "headIcon"}, {5, i32, "level"}, {6, i16, "popLevel"},
    {7, u8, "vipLevel"}, {8, i16, "tagId"}, {9, i64, "guildId"}, {10, text, "guildName"}, {11, map(u8, i32), "baseFashionIds"},
    {12, text, "fbId"}, {13, i64, "battleTeamId"}, {14, text, "battleTeamName"}, {15, i16, "teacherLevel"},
    {16, i32, "teacherStudentTime"}, {17, i16, "teacherStudentTaskMaxCoun"}, {18, i16, "teacherStudentTaskCurrCount"});

}  // namespace dance::MusicCodec
