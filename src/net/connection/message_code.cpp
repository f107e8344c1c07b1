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
  using M = MessageCode;
  constexpr EncryptFunction all[] = {&M::Encrypt0, &M::Encrypt1, &M::Encrypt2, &M::Encrypt3, &M::Encrypt4,
                                     &M::Encrypt5, &M::Encrypt6, &M::Encrypt7, &M::Encrypt8, &M::Encrypt9};
  return all[number >= 0 && number < int(std::size(all)) ? number : 0];
}

void MessageCode::Recv_MessageKeyFromLua(int selfKey, std::vector<int> keyIndex) {
  HOTFIX(Recv_MessageKeyFromLua, selfKey, keyIndex);
  ClearEncryptOnRelogin();
  if (selfKey < 0 || keyIndex.empty()) return;
  m_bSelfKey = std::uint8_t(selfKey);
  for (const int index : keyIndex) {
    const EncryptFunction function = GetEncryptByIndex(index & 0xff);
    auto& images = m_EncryptFunction.emplace_back();
    for (int b = 0; b < 256; ++b) images[std::size_t(b)] = (this->*function)(std::uint8_t(b));
  }
}

void MessageCode::EncryptData(Ref<Bytes> bData) {
  HOTFIX(EncryptData, bData);
  Bytes& frame = bData.value;
  if (m_EncryptFunction.empty() || frame.size() < headerSize) return;
  const auto& images = m_EncryptFunction[m_iEncryptIndex % m_EncryptFunction.size()];
  m_iEncryptIndex = (m_iEncryptIndex + 1) % m_EncryptFunction.size();
  for (std::size_t i = headerSize; i < frame.size(); ++i) frame[i] = images[frame[i]];
}

void MessageCode::ClearEncryptOnRelogin() {
  HOTFIX(ClearEncryptOnRelogin);
  m_EncryptFunction.clear();
  m_bSelfKey = 0;
  m_iEncryptIndex = 0;
}

MEMBERS(MessageCode) {
  return {METHOD(GetInstance), METHOD(Recv_MessageKeyFromLua), METHOD(EncryptData), METHOD(ClearEncryptOnRelogin),
          HIDDEN(Encrypt0), HIDDEN(Encrypt1), HIDDEN(Encrypt2), HIDDEN(Encrypt3), HIDDEN(Encrypt4), HIDDEN(Encrypt5),
          HIDDEN(Encrypt6), HIDDEN(Encrypt7), HIDDEN(Encrypt8), HIDDEN(Encrypt9), HIDDEN_FIELD(m_bSelfKey),
          HIDDEN_FIELD(m_iEncryptIndex), CONSTRUCTOR()};
}

}  // namespace dance
