// Questions and notices for the player. One box is shown at a time, the others wait for their turn:
//
//   MessageBox::Instance->CreateMsgBox("Leave the room?", [](bool bOK, Any) { if (bOK) leave(); }, {});
//
// The queue, the answers and the time limits are handled here. Only scripts know what boxes and tips look like, and which text
// a message id stands for: they replace ShowMessageBoxUI, the CreateMessageId... methods and the tips, and answer the current
// box with OK, Cancel or Hide.
#pragma once
#include "foundation/protocol_enums.h"
#include "foundation/singleton.h"
#include "foundation/switches/game_ids.h"

namespace dance {

class MessageBox : public Object {
  CLASS(MessageBox, Object)
 public:
  NESTED_ENUM(MessageBox, MessageBoxType, None, Room_Action);
  NESTED_ENUM(MessageBox, MessageBoxMode, Text, Money);  // a money box names a price as well
  NESTED_ENUM(MessageBox, MessageBoxStyle, MessageBox_None, MessageBox_OneButton, MessageBox_TowButton, MessageBox_ThreeButton);
  using MsgBoxCallback = Callback<void(bool bOK, Any param)>;
  using MsgBoxCheckCallback = Callback<void(bool bOK, bool bCheck, Any param)>;
  /// Gets the box's text, and returns the text to show instead.
  using MsgBoxInfoCallback = Callback<std::optional<std::string>(std::string szInfo, int iMsgBoxId)>;
  using NumberType = MusicCodec::NumberType;
  class MessageBoxElement;

  MessageBox() { HOTFIX_NEW(); }
  static MessageBox* get_Instance() { HOTFIX_STATIC(get_Instance); return s_Insance.get(); }
  static constexpr InstanceOf<MessageBox> Instance{};

  /// While this is off, the only new boxes are those that name a price.
  bool CanShowBox = true;

  /// The time limits of boxes only run after this call.
  void Init();
  /// The scripts call it once per frame.
  void Update();

  // Each of these returns the id of the new box, or 0 when there is none.
  int CreateMsgBox(std::string strInfo, MsgBoxCallback Callback, Any param, MessageBoxType Type = MessageBoxType::None);
  int CreateMsgBox(std::string strInfo, MsgBoxCallback Callback, MsgBoxInfoCallback InfoCallback, Any param);
  int CreateMsgBoxOnlyBtn(std::string strInfo, MsgBoxCallback Callback, Any param);
  int CreateMsgBoxCheck(std::string strInfo, MsgBoxCallback Callback, MsgBoxCheckCallback CheckCallback, Any param);
  int CreateMoneyCostMsgBox(std::string strInfo, NumberType moneyType, int montyCount, MsgBoxCallback Callback,
                            MsgBoxInfoCallback InfoCallback, MsgBoxCheckCallback CheckCallback, Any param);
  /// A box for developers only. In players' versions the text goes to the log instead.
  int CreateDebugMsgBox(std::string strInfo, MsgBoxCallback Callback, Any param);

  // The same with the text of a message id.
  int CreateMessageIdBox(int iMessageId, MsgBoxCallback Callback, Any param);
  int CreateMessageIdBox(MESSAGE_ID ID, MsgBoxCallback Callback, Any param);
  int CreateMessageIdBox(MESSAGE_ID iMessageId, int iMessageId1, bool use, MsgBoxCallback Callback, Any param);
  int CreateMessageIdBox(MESSAGE_ID ID, MsgBoxCallback Callback, Any param, Rest args);
  int CreateMessageIdBox(MESSAGE_ID ID, MsgBoxCallback Callback, Any param, MessageBoxType Type, Rest args);
  int CreateMessageIdBoxOnlyOk(int iMessageId, MsgBoxCallback Callback, Any param);
  int CreateMessageIdBoxOnlyOk(MESSAGE_ID ID, MsgBoxCallback Callback, Any param);
  int CreateMessageIdBoxOnlyOk(MESSAGE_ID ID, MsgBoxCallback Callback, Any param, Rest args);
  int CreateMessageIdWithFormatBoxOnlyOk(MESSAGE_ID ID, MsgBoxCallback Callback, Rest args);
  int CreateMoneyCostMsgIdBox(MESSAGE_ID msgId, NumberType moneyType, int moneyCount, MsgBoxCallback Callback, Any param,
                              Rest args);

  // Tips float above everything else and fade out by themselves.
  void CreateTipIdBox(int nMsgId, float fFadeoutTime, Rest args) { HOTFIX(CreateTipIdBox, nMsgId, fFadeoutTime, args); }
  void CreateTipIdBox(MESSAGE_ID nMsgId, float fFadeoutTime, Rest args = {});
  void CreateTipBox(std::string strInfo, Any msgData, bool isForce = false) { HOTFIX(CreateTipBox, strInfo, msgData, isForce); }
  void CreateTipBox(int MsgId, std::string strInfo, bool isForce) { HOTFIX(CreateTipBox, MsgId, strInfo, isForce); }
  void CreateTipBox(MESSAGE_ID MsgId);

  // These answer the current box, after which the next one is shown.
  void OK() { HOTFIX(OK); answer(true); }
  void Cancel() { HOTFIX(Cancel); answer(false); }
  /// Closes the current box if it is a tip.
  void Hide();

  void CloseMessageBox_NoCallback(int iMsgBoxId);
  /// Hides the current box, which can still be answered. `cancelAll` drops it, and all waiting boxes except tips.
  void ForceHideAll(bool cancelAll);
  /// Drops the waiting boxes of that type.
  void RemoveMessageBoxByType(MessageBoxType Type, bool bDoCancelCallback);
  /// Replaces the current box with the next one, if there is one.
  void CheckReloginMsgBox();

 private:
  int CreateMessageBox(std::string strInfo, MsgBoxCallback Callback, MsgBoxInfoCallback InfoCallback,
                       MsgBoxCheckCallback CheckCallback, bool bOnlyOkBtn, bool bTipBox, float fFadeoutTime, Any param,
                       MessageBoxType Type = MessageBoxType::None, MessageBoxMode Mode = MessageBoxMode::Text,
                       MESSAGE_ID btnOKLabelTextID = MESSAGE_ID::MESSAGEBOX_BTNOK_SURE,
                       MESSAGE_ID btnCancelLabelTextID = MESSAGE_ID::MESSAGEBOX_BTNCANCEL_CANCEL);
  bool IsEnableMsgBox();
  void ShowNextMessageBox();
  void ShowMessageBoxUI(bool bVisible, NumberType moneyType = {}, int montyCount = 0,
                        MESSAGE_ID btnOKLabelTextID = MESSAGE_ID::MESSAGEBOX_BTNOK_SURE) {
    HOTFIX(ShowMessageBoxUI, bVisible, moneyType, montyCount, btnOKLabelTextID);
  }
  void OnlyOkMsgBoxCallback(bool bOK, Any param) { HOTFIX(OnlyOkMsgBoxCallback, bOK, param); }
  int add(Shared<MessageBoxElement> box);
  void show(Shared<MessageBoxElement> box);
  void answer(bool ok);

  static const Shared<MessageBox> s_Insance;
  bool m_bInited = false;
  int m_iMsgBoxCountId = 0;  // the id of the newest box
  Shared<MessageBoxElement> m_CurMessageBox;
  const Shared<List<Shared<MessageBoxElement>>> m_listMessageBox = make<List<Shared<MessageBoxElement>>>();  // the oldest first
  float m_fSysTipLev2Time = 5;  // used by scripts only
};

class MessageBox::MessageBoxElement : public Object {
  CLASS(MessageBoxElement, Object)
 public:
  MessageBoxElement() { HOTFIX_NEW(); }
  int iMsgBoxId = 0;
  MsgBoxCallback Callback;
  MsgBoxCheckCallback CheckCallback;
  MsgBoxInfoCallback InfoCallback;
  Any userData;
  std::string strInfo;
  bool bTipBox = false, bOnlyOkBtn = false;
  float fFadeoutTime = 0;  // seconds left until it counts as declined; 0: it waits for ever
  MessageBoxType MsgBoxType = MessageBoxType::None;
  MessageBoxMode msgBoxMode = MessageBoxMode::Text;
  MESSAGE_ID btnOKLabelTextID = MESSAGE_ID::MESSAGEBOX_BTNOK_SURE,
             btnCancelLabelTextID = MESSAGE_ID::MESSAGEBOX_BTNCANCEL_CANCEL;
  NumberType moneyType = {};
  int moneyCount = 0;
};

}  // namespace dance
