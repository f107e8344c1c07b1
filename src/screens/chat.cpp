// Where players talk.
#include "foundation/switches/game_enums.h"
#include "luahost/script_class.h"
#include "ui/text/label/ui_label.h"
#include "widgets/sprites/sprite.h"

namespace dance {

static const ScriptClass chatScreens[] = {
    {.name = "ChatMainUIEvent",
     .fields = {{"chatType", ERelationType::Friend}},
     .handlers = {allHidden("OnRoomLeaderBussCard", "OnRoomLeaderGift", "OnRoomLeaderChat", "OnRoomListBusiCard",
                            "OnRoomListChat", "OnRoomListGift", "OnRoomListFriend")}},
    {.name = "ChatMsgInputSelect", .handlers = {hidden("OnSelect").takes(Arg::Bool)}},
    {.name = "EmotionClick",
     .fields = {{"FrameAnimObj", Handle<Sprite>()}, {"LabelObj", Handle<UILabel>()}},
     .handlers = {hidden("OnClick")}},
    {.name = "OpenChatCtrl", .handlers = {allHidden("OnHoldChat", "OnHoldReleaseChat", "OnHoldFailChat")}},
};

}  // namespace dance
