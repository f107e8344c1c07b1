// Receives what the publisher's SDK reports, and passes it on to scripts. It belongs on the object that was named in
// quenby_setCallbackModule. The phone's side sends at most one text. Handlers that take a code are called by scripts, which
// have read it out of such a text.
#include "foundation/switches/game_ids.h"
#include "luahost/script_class.h"

namespace dance {

namespace {

ScriptHandler coded(const char* name, Arg value) { return hidden(name).takes(Arg::Int, value); }

const ScriptClass publisherReceiver{
    .name = "SdkCallbackMessage",
    .handlers = {on("OnSdkMsgCallback").takes(Arg::Text), coded("OnQuerySkuDetails", Arg::Text),
                 hidden("OnRealnameVerifyDone").takes(Arg::Int), coded("OnFinishInit", Arg::Text),
                 on("OnLoginDone").takes(Arg::Int, Arg::Text), hidden("LoginSuccess"),
                 on("checkRedPoint").takes(Arg::Any), hidden("reLogoin"),
                 hidden("showLoginErr").takes(Arg::Int).first([](AnyList& id) { id = {MESSAGE_ID(id[0].as<int>())}; }),
                 on("OnLogoutDone").takes(Arg::Int, Arg::Text), coded("OnLeaveSdk", Arg::Text),
                 coded("OnOrderCheck", Arg::Any), coded("OnContinue", Arg::Text), coded("OnExitView", Arg::Text),
                 coded("OnQueryFriendList", Arg::Any), coded("OnQueryAvailablesInvitees", Arg::Any),
                 coded("OnQueryMyAccount", Arg::Any), coded("OnApplyFriend", Arg::Bool),
                 coded("OnIsDarenUpdated", Arg::Bool), coded("OnReceivedNotification", Arg::Bool),
                 coded("OnShare", Arg::Bool), coded("OnQueryRank", Arg::Any), hidden("log").takes(Arg::Text),
                 hidden("OnExtendFuncCall").takes(Arg::Text),
                 executed({allHidden("QUENBY_NOTIFICATION_REGISTER", "QUENBY_NOTIFICATION_LOGIN", "QUENBY_NOTIFICATION_LOGOUT",
                                     "QUENBY_NOTIFICATION_CLOSE_MANAGERVIEW", "QUENBY_NOTIFICATION_CLOSE_PAYVIEW",
                                     "QUENBY_NOTIFICATION_CLOSE_PAUSEVIEW", "QUENBY_NOTIFICATION_FINISH_INIT",
                                     "QUENBY_NOTIFICATION_FINSIH_SHARE")}),
                 on("OnDoctorCallback").takes(Arg::Text), on("OnReceiveRealTimeVoiceMsg").takes(Arg::Text)}};

}  // namespace
}  // namespace dance
