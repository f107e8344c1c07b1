/*
 * Shows one message box at a time and keeps the others waiting in the order of their creation. The
 * Create methods for boxes fill an element and end in add, which numbers it and either shows it or
 * queues it. answer runs the callback of the shown box and then moves on, and Update cancels a
 * shown box whose time is up. m_CurMessageBox decides all of this: while it is set, new boxes
 * wait. Callbacks may create, close or drop boxes, so the code looks at the current box and the
 * list again after it has called one.
 */
#include "luahost/message_box.h"

#include <ranges>

#include "engine/binding/short_overload.h"
#include "engine/clock.h"
#include "engine/guard_call.h"
#include "engine/next_number.h"
#include "foundation/calls/script_calls.h"
#include "foundation/events/walk_timers.h"
#include "foundation/log/client_log.h"
#include "foundation/switches/common_defines.h"
#include "foundation/text/tolerant_parsing.h"
#include "luahost/script_class.h"

namespace dance {

const Shared<MessageBox> MessageBox::s_Insance = make<MessageBox>();

void MessageBox::Init() {
  HOTFIX(Init);
  // Update ignores fadeout times until this is set.
  m_bInited = true;
  const auto time =
      ScriptCalls::CSCallLua("GetDataLoader", "GetDefaultIniFloat", false, {"sysinfo_tip_time", "lev2", 3.f});
  // The result is read through its text, so a number and a numeric string both work. Without a
  // result the time is 0.
  m_fSysTipLev2Time = time && !time->empty() ? TolerantParsing::ParseFloat(time->front().toText()) : 0;
}

void MessageBox::Update() {
  HOTFIX(Update);
  // A time of 0 or less means that the box has no time limit. This also keeps a box that has run
  // out from being cancelled again by the next Update.
  if (!m_bInited || !m_CurMessageBox || m_CurMessageBox->fFadeoutTime <= 0) return;
  // Only the shown box loses time; waiting ones keep theirs in full. Example: with 0.05 left and
  // frames of 0.03, the first frame leaves 0.02 and the second goes below 0 and cancels.
  m_CurMessageBox->fFadeoutTime -= gameClock.delta;
  if (m_CurMessageBox->fFadeoutTime <= 0) Cancel();
}

// ---- new boxes

int MessageBox::CreateMessageBox(std::string strInfo, MsgBoxCallback Callback, MsgBoxInfoCallback InfoCallback,
                                 MsgBoxCheckCallback CheckCallback, bool bOnlyOkBtn, bool bTipBox, float fFadeoutTime,
                                 Any param, MessageBoxType Type, MessageBoxMode Mode, MESSAGE_ID btnOKLabelTextID,
                                 MESSAGE_ID btnCancelLabelTextID) {
  HOTFIX(CreateMessageBox, strInfo, Callback, InfoCallback, CheckCallback, bOnlyOkBtn, bTipBox, fFadeoutTime, param, Type, Mode,
         btnOKLabelTextID, btnCancelLabelTextID);
  // 0 tells the caller that no box was made; the callbacks are not called then.
  if (!IsEnableMsgBox()) return 0;
  const auto box = make<MessageBoxElement>();
  box->strInfo = strInfo;
  box->Callback = Callback;
  box->InfoCallback = InfoCallback;
  box->CheckCallback = CheckCallback;
  box->bOnlyOkBtn = bOnlyOkBtn;
  box->bTipBox = bTipBox;
  box->fFadeoutTime = fFadeoutTime;
  box->userData = param;
  box->MsgBoxType = Type;
  box->msgBoxMode = Mode;
  box->btnOKLabelTextID = btnOKLabelTextID;
  box->btnCancelLabelTextID = btnCancelLabelTextID;
  return add(box);
}

bool MessageBox::IsEnableMsgBox() {
  HOTFIX(IsEnableMsgBox);
  if (!CanShowBox) ClientLog::Instance->Log("MessageBox: now can't pop msgbox");
  return CanShowBox;
}

int MessageBox::add(Shared<MessageBoxElement> box) {
  // The id is given before the box is shown or queued, as CloseMessageBox_NoCallback finds boxes
  // by it. It also becomes the starting point for the next one.
  const int id = box->iMsgBoxId = m_iMsgBoxCountId = nextNumber(m_iMsgBoxCountId);
  if (m_CurMessageBox)
    m_listMessageBox->Add(box);
  else
    show(box);
  return id;
}

int MessageBox::CreateMsgBox(std::string strInfo, MsgBoxCallback Callback, Any param, MessageBoxType Type) {
  HOTFIX(CreateMsgBox, strInfo, Callback, param, Type);
  // The fadeout time of 0 makes the box wait for an answer. The shorter forms below pass it for
  // the same reason.
  return CreateMessageBox(strInfo, Callback, nullptr, nullptr, false, false, 0, param, Type);
}
int MessageBox::CreateMsgBox(std::string strInfo, MsgBoxCallback Callback, MsgBoxInfoCallback InfoCallback, Any param) {
  HOTFIX(CreateMsgBox, strInfo, Callback, InfoCallback, param);
  return CreateMessageBox(strInfo, Callback, InfoCallback, nullptr, false, false, 0, param);
}
int MessageBox::CreateMsgBoxOnlyBtn(std::string strInfo, MsgBoxCallback Callback, Any param) {
  HOTFIX(CreateMsgBoxOnlyBtn, strInfo, Callback, param);
  return CreateMessageBox(strInfo, Callback, nullptr, nullptr, true, false, 0, param);
}
int MessageBox::CreateMsgBoxCheck(std::string strInfo, MsgBoxCallback Callback, MsgBoxCheckCallback CheckCallback, Any param) {
  HOTFIX(CreateMsgBoxCheck, strInfo, Callback, CheckCallback, param);
  return CreateMessageBox(strInfo, Callback, nullptr, CheckCallback, false, false, 0, param);
}
// Fills the element itself, because CreateMessageBox has no parameters for the kind and amount of
// money. Fields that are not set here keep the element's defaults.
int MessageBox::CreateMoneyCostMsgBox(std::string strInfo, NumberType moneyType, int montyCount, MsgBoxCallback Callback,
                                      MsgBoxInfoCallback InfoCallback, MsgBoxCheckCallback CheckCallback, Any param) {
  HOTFIX(CreateMoneyCostMsgBox, strInfo, moneyType, montyCount, Callback, InfoCallback, CheckCallback, param);
  const auto box = make<MessageBoxElement>();
  box->strInfo = strInfo;
  box->Callback = Callback;
  box->InfoCallback = InfoCallback;
  box->CheckCallback = CheckCallback;
  box->userData = param;
  box->msgBoxMode = MessageBoxMode::Money;
  box->moneyType = moneyType;
  box->moneyCount = montyCount;
  return add(box);
}
int MessageBox::CreateDebugMsgBox(std::string strInfo, MsgBoxCallback Callback, Any param) {
  HOTFIX(CreateDebugMsgBox, strInfo, Callback, param);
  // Other builds only log the text. They return 0, and the callback is not called.
  if (CommonDefines::IsDevVersion()) return CreateMsgBox(strInfo, Callback, param);
  ClientLog::Instance->Log(strInfo);
  return 0;
}

// ---- message ids, whose texts are empty here

int MessageBox::CreateMessageIdBox(int iMessageId, MsgBoxCallback Callback, Any param) {
  HOTFIX(CreateMessageIdBox, iMessageId, Callback, param);
  // The id does not reach the box, so what the caller gets is an ordinary box with a callback and
  // a parameter.
  return CreateMsgBox("", Callback, param);
}
int MessageBox::CreateMessageIdBox(MESSAGE_ID ID, MsgBoxCallback Callback, Any param) {
  HOTFIX(CreateMessageIdBox, ID, Callback, param);
  return CreateMessageIdBox(int(ID), Callback, param);
}
int MessageBox::CreateMessageIdBox(MESSAGE_ID iMessageId, int iMessageId1, bool use, MsgBoxCallback Callback, Any param) {
  HOTFIX(CreateMessageIdBox, iMessageId, iMessageId1, use, Callback, param);
  return CreateMsgBox("", Callback, param);
}
int MessageBox::CreateMessageIdBox(MESSAGE_ID ID, MsgBoxCallback Callback, Any param, Rest args) {
  HOTFIX(CreateMessageIdBox, ID, Callback, param, args);
  // The arguments meant for the text are not used.
  return CreateMsgBox("", Callback, param);
}
int MessageBox::CreateMessageIdBox(MESSAGE_ID ID, MsgBoxCallback Callback, Any param, MessageBoxType Type, Rest args) {
  HOTFIX(CreateMessageIdBox, ID, Callback, param, Type, args);
  // The type is kept, so RemoveMessageBoxByType can still find the box.
  return CreateMsgBox("", Callback, param, Type);
}
int MessageBox::CreateMessageIdBoxOnlyOk(int iMessageId, MsgBoxCallback Callback, Any param) {
  HOTFIX(CreateMessageIdBoxOnlyOk, iMessageId, Callback, param);
  return CreateMsgBoxOnlyBtn("", Callback, param);
}
int MessageBox::CreateMessageIdBoxOnlyOk(MESSAGE_ID ID, MsgBoxCallback Callback, Any param) {
  HOTFIX(CreateMessageIdBoxOnlyOk, ID, Callback, param);
  return CreateMessageIdBoxOnlyOk(int(ID), Callback, param);
}
int MessageBox::CreateMessageIdBoxOnlyOk(MESSAGE_ID ID, MsgBoxCallback Callback, Any param, Rest args) {
  HOTFIX(CreateMessageIdBoxOnlyOk, ID, Callback, param, args);
  return CreateMsgBoxOnlyBtn("", Callback, param);
}
int MessageBox::CreateMessageIdWithFormatBoxOnlyOk(MESSAGE_ID ID, MsgBoxCallback Callback, Rest args) {
  HOTFIX(CreateMessageIdWithFormatBoxOnlyOk, ID, Callback, args);
  // There is no parameter to pass on, so the callback gets an empty value.
  return CreateMsgBoxOnlyBtn("", Callback, {});
}
int MessageBox::CreateMoneyCostMsgIdBox(MESSAGE_ID msgId, NumberType moneyType, int moneyCount, MsgBoxCallback Callback,
                                        Any param, Rest args) {
  HOTFIX(CreateMoneyCostMsgIdBox, msgId, moneyType, moneyCount, Callback, param, args);
  // The kind and amount of money still reach the box; only the text is empty.
  return CreateMoneyCostMsgBox("", moneyType, moneyCount, Callback, nullptr, nullptr, param);
}

void MessageBox::CreateTipIdBox(MESSAGE_ID nMsgId, float fFadeoutTime, Rest args) {
  HOTFIX(CreateTipIdBox, nMsgId, fFadeoutTime, args);
  CreateTipIdBox(int(nMsgId), fFadeoutTime, args);
}
void MessageBox::CreateTipBox(MESSAGE_ID MsgId) {
  HOTFIX(CreateTipBox, MsgId);
  CreateTipBox(int(MsgId), "", false);
}

// ---- the box that is shown

void MessageBox::show(Shared<MessageBoxElement> box) {
  // Set before the view is told, so code that runs from there already finds the new box as the
  // current one. With null nothing is current any more, and the next box that is added is shown at
  // once.
  m_CurMessageBox = box;
  if (box)
    ShowMessageBoxUI(true, box->moneyType, box->moneyCount, box->btnOKLabelTextID);
  else
    ShowMessageBoxUI(false);
}

void MessageBox::ShowNextMessageBox() {
  HOTFIX(ShowNextMessageBox);
  auto& waiting = m_listMessageBox->items;
  if (waiting.empty()) return show(nullptr);
  const auto next = waiting.front();
  // Taken off the list before it is shown, so the box is never both waiting and current, and boxes
  // added meanwhile cannot disturb the removal.
  waiting.erase(waiting.begin());
  show(next);
}

/// The box stays the current one while its callback runs, so boxes that the callback adds wait behind it. The callback may also
/// close the box, or drop all but the waiting tips.
void MessageBox::answer(bool ok) {
  // A reference of its own, because the callback may close the box and so drop it as the current
  // one.
  const auto box = m_CurMessageBox;
  if (box)
    if (const MsgBoxCallback callback = std::exchange(box->Callback, nullptr))  // an answer is given once
      guardCall([&] { callback(ok, box->userData); }, "message box");
  // Moves on if the box is still current, or if the callback cleared everything but some waiting
  // tips. If the callback has already brought up another box, that one stays. Example: box 1 is
  // shown and its callback creates box 2, which has to wait; box 1 is still current afterwards, so
  // box 2 is shown now.
  if (m_CurMessageBox == box || (!m_CurMessageBox && m_listMessageBox->get_Count())) ShowNextMessageBox();
}

void MessageBox::Hide() {
  HOTFIX(Hide);
  // Only a tip can be closed this way, and its callback is not called. Any other box waits for an
  // answer.
  if (m_CurMessageBox && m_CurMessageBox->bTipBox) ShowNextMessageBox();
}

void MessageBox::CloseMessageBox_NoCallback(int iMsgBoxId) {
  HOTFIX(CloseMessageBox_NoCallback, iMsgBoxId);
  // Closing the shown box brings up the next one at once. An id that is neither shown nor waiting
  // changes nothing.
  if (m_CurMessageBox && m_CurMessageBox->iMsgBoxId == iMsgBoxId) return ShowNextMessageBox();
  removeFirst(m_listMessageBox->items, [=](auto& box) { return box.iMsgBoxId == iMsgBoxId; });
}

void MessageBox::ForceHideAll(bool cancelAll) {
  HOTFIX(ForceHideAll, cancelAll);
  // With no current box nothing happens, and the waiting list is left alone even when cancelAll is
  // set.
  if (!m_CurMessageBox) return;
  ShowMessageBoxUI(false);
  // Without cancelAll only the view is hidden. The box stays the current one, so new boxes go on
  // waiting behind it.
  if (!cancelAll) return;
  // Tips survive in the list; the other waiting boxes go without their callbacks being called.
  std::erase_if(m_listMessageBox->items, [](auto& box) { return !box->bTipBox; });
  m_CurMessageBox = nullptr;
}

// Looks only at waiting boxes; a shown box of this type stays.
void MessageBox::RemoveMessageBoxByType(MessageBoxType Type, bool bDoCancelCallback) {
  HOTFIX(RemoveMessageBoxByType, Type, bDoCancelCallback);
  const auto waiting = m_listMessageBox->items;  // callbacks may add and close boxes
  for (auto& box : waiting | std::views::reverse) {
    // Remove fails when an earlier callback has already taken the box away, so such a box is
    // skipped and its callbacks are not called from here. The type is tested first, so boxes of
    // other types are not removed.
    if (box->MsgBoxType != Type || !m_listMessageBox->Remove(box) || !bDoCancelCallback) continue;
    // The check callback runs before the answer callback, and both are told no. Each is guarded on
    // its own.
    if (box->CheckCallback) guardCall([&] { box->CheckCallback(false, false, box->userData); }, "message box");
    if (box->Callback) guardCall([&] { box->Callback(false, box->userData); }, "message box");
  }
}

void MessageBox::CheckReloginMsgBox() {
  HOTFIX(CheckReloginMsgBox);
  // The first waiting box takes the place of the shown one, whose callback is not called. If
  // nothing waits, the shown box stays.
  if (m_listMessageBox->get_Count()) ShowNextMessageBox();
}

/// The fourth argument is the type only if it is a MessageBoxType. A plain number there is a value for the message's text.
static int fitTyped(lua_State* L, int first) {
  // Counting from first, the fourth argument is at first + 3. It is tested before the whole
  // signature, so a call with a plain number there is left to the form that takes only a Rest.
  if (Type<MessageBox::MessageBoxType>::fit(L, first + 3) < 3) return 0;
  return thunks::fit<MESSAGE_ID, MessageBox::MsgBoxCallback, Any, MessageBox::MessageBoxType, Rest>(L, first);
}

MEMBERS(MessageBox::MessageBoxElement) {
  return {FIELD(iMsgBoxId), FIELD(Callback), FIELD(CheckCallback), FIELD(InfoCallback), FIELD(userData), FIELD(strInfo),
          FIELD(bTipBox), FIELD(bOnlyOkBtn), FIELD(fFadeoutTime), FIELD(MsgBoxType), FIELD(msgBoxMode), FIELD(btnOKLabelTextID),
          FIELD(btnCancelLabelTextID), HIDDEN_FIELD(moneyType), HIDDEN_FIELD(moneyCount), CONSTRUCTOR()};
}
MEMBERS(MessageBox) {
  using Text = std::string;
  using Answer = MsgBoxCallback;
  return {READONLY(Instance), FIELD(CanShowBox), METHOD(Init), METHOD(Update), METHOD(CreateMsgBoxOnlyBtn),
          METHOD(CreateMsgBoxCheck), METHOD(CreateMoneyCostMsgBox), METHOD(CreateDebugMsgBox),
          METHOD(CreateMessageIdWithFormatBoxOnlyOk), METHOD(CreateMoneyCostMsgIdBox), METHOD(OK), METHOD(Cancel), METHOD(Hide),
          METHOD(CloseMessageBox_NoCallback), METHOD(ForceHideAll), METHOD(RemoveMessageBoxByType), METHOD(CheckReloginMsgBox),
          SHORT_OVERLOAD((MessageBoxType::None), CreateMsgBox, Text, Answer, Any, MessageBoxType),
          OVERLOAD(CreateMsgBox, Text, Answer, MsgBoxInfoCallback, Any), OVERLOAD(CreateMessageIdBox, int, Answer, Any),
          OVERLOAD(CreateMessageIdBox, MESSAGE_ID, Answer, Any),
          OVERLOAD(CreateMessageIdBox, MESSAGE_ID, int, bool, Answer, Any),
          OVERLOAD(CreateMessageIdBox, MESSAGE_ID, Answer, Any, Rest),
          thunks::method<thunks::Pick<Self, MESSAGE_ID, Answer, Any, MessageBoxType, Rest>{}(&Self::CreateMessageIdBox)>(
              "CreateMessageIdBox", true, SLOT_("CreateMessageIdBox"), fitTyped),
          OVERLOAD(CreateMessageIdBoxOnlyOk, int, Answer, Any), OVERLOAD(CreateMessageIdBoxOnlyOk, MESSAGE_ID, Answer, Any),
          OVERLOAD(CreateMessageIdBoxOnlyOk, MESSAGE_ID, Answer, Any, Rest), OVERLOAD(CreateTipIdBox, int, float, Rest),
          OVERLOAD(CreateTipIdBox, MESSAGE_ID, float, Rest), SHORT_OVERLOAD((false), CreateTipBox, Text, Any, bool),
          OVERLOAD(CreateTipBox, int, Text, bool), OVERLOAD(CreateTipBox, MESSAGE_ID),
          HIDDEN(CreateMessageBox, MessageBoxType::None, MessageBoxMode::Text, MESSAGE_ID::MESSAGEBOX_BTNOK_SURE, MESSAGE_ID::MESSAGEBOX_BTNCANCEL_CANCEL),
          HIDDEN(IsEnableMsgBox), HIDDEN(ShowNextMessageBox),
          HIDDEN(ShowMessageBoxUI, NumberType(), 0, MESSAGE_ID::MESSAGEBOX_BTNOK_SURE), HIDDEN(OnlyOkMsgBoxCallback),
          HIDDEN_FIELD(s_Insance), HIDDEN_FIELD(m_bInited), HIDDEN_FIELD(m_iMsgBoxCountId), HIDDEN_FIELD(m_CurMessageBox),
          HIDDEN_FIELD(m_listMessageBox), HIDDEN_FIELD(m_fSysTipLev2Time), HOST_CONSTRUCTOR};
}

/// Receives the clicks on the box's buttons.
static const ScriptClass view{.name = "MessageBoxEvent", .handlers = {"OnOK", "OnCancel", "OnHide"}};

}  // namespace dance
