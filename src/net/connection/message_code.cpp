/*
 * Changes the bodies of outgoing frames with byte functions that take turns.
 * Recv_MessageKeyFromLua sets the key and the list, EncryptData uses one function for a whole
 * frame and moves on, and ClearEncryptOnRelogin returns to unchanged frames. The turn has to keep
 * step with the server, so frames must pass through the shared instance once each, in sending
 * order.
 */
#include "net/connection/message_code.h"

namespace dance {

namespace {
constexpr std::size_t headerSize = 4;
}

MessageCode* MessageCode::GetInstance() {
  HOTFIX_STATIC(GetInstance);
  static const auto instance = make<MessageCode>();
  return instance;
}

MessageCode::EncryptFunction MessageCode::GetEncryptByIndex(int number) {
  HOTFIX(GetEncryptByIndex, number);
#define FUNCTION(n) &EncryptFunction::to<&MessageCode::Encrypt##n, MessageCode>
  constexpr EncryptFunction (*all[])(MessageCode*) = {FUNCTION(0), FUNCTION(1), FUNCTION(2), FUNCTION(3),
                                                      FUNCTION(4), FUNCTION(5), FUNCTION(6), FUNCTION(7),
                                                      FUNCTION(8), FUNCTION(9)};
#undef FUNCTION
  // The table has the numbers 0 to 9, so 12 or a negative number gets function 0.
  return all[number >= 0 && number < int(std::size(all)) ? number : 0](this);
}

void MessageCode::Recv_MessageKeyFromLua(int selfKey, std::vector<int> keyIndex) {
  HOTFIX(Recv_MessageKeyFromLua, selfKey, keyIndex);
  if (selfKey < 0 || keyIndex.empty()) return ClearEncryptOnRelogin();
  m_bSelfKey = std::uint8_t(selfKey);
  m_iEncryptIndex = 0;
  m_EncryptFunction = make<List<EncryptFunction>>();
  // Only the low byte of a number counts: 259 picks function 3, and -1 becomes 255, which falls
  // back to function 0.
  for (const int index : keyIndex) m_EncryptFunction->Add(GetEncryptByIndex(index & 0xff));
}

void MessageCode::EncryptData(Ref<Bytes> bData) {
  HOTFIX(EncryptData, bData);
  Bytes& frame = bData.value;
  const int count = m_EncryptFunction ? m_EncryptFunction->get_Count() : 0;
  // A frame that is left unchanged here does not use up a turn.
  if (!count || frame.size() < headerSize) return;
  if (m_iEncryptIndex >= count) m_iEncryptIndex = 0;
  const EncryptFunction image = m_EncryptFunction->get_Item(m_iEncryptIndex);
  // With three functions the turns go 0, 1, 2, 0.
  m_iEncryptIndex = (m_iEncryptIndex + 1) % count;
  for (std::size_t i = headerSize; i < frame.size(); ++i) frame[i] = image(frame[i]);
}

void MessageCode::ClearEncryptOnRelogin() {
  HOTFIX(ClearEncryptOnRelogin);
  m_EncryptFunction = nullptr;
  m_bSelfKey = 0;
  m_iEncryptIndex = 0;
}

MEMBERS(MessageCode) {
  return {METHOD(GetInstance), METHOD(Recv_MessageKeyFromLua), METHOD(EncryptData), METHOD(ClearEncryptOnRelogin),
          HIDDEN(Encrypt0), HIDDEN(Encrypt1), HIDDEN(Encrypt2), HIDDEN(Encrypt3), HIDDEN(Encrypt4), HIDDEN(Encrypt5),
          HIDDEN(Encrypt6), HIDDEN(Encrypt7), HIDDEN(Encrypt8), HIDDEN(Encrypt9), HIDDEN(GetEncryptByIndex),
          HIDDEN_FIELD(m_EncryptFunction), HIDDEN_FIELD(m_bSelfKey), HIDDEN_FIELD(m_iEncryptIndex), CONSTRUCTOR()};
}

}  // namespace dance
