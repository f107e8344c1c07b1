// Makes outgoing frames harder to read. The scripts give a key and a list of functions, which take turns, one for each
// frame; the server undoes them. This is no encryption.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class MessageCode : public Object {
  CLASS(MessageCode, Object)
 public:
  MessageCode() { HOTFIX_NEW(); }
  static MessageCode* GetInstance();

  /// From the next frame on. A negative key or an empty list leaves frames as they are.
  void Recv_MessageKeyFromLua(int selfKey, std::vector<int> keyIndex);
  /// All but the header.
  void EncryptData(Ref<Bytes> bData);
  void ClearEncryptOnRelogin();

 private:
  using EncryptFunction = Callback<std::uint8_t(std::uint8_t)>;
  /// The first for a number that none has.
  EncryptFunction GetEncryptByIndex(int number);

  // What client and server have agreed on: each takes every byte to another one.
#define ENCRYPT(n, image) \
  std::uint8_t Encrypt##n(std::uint8_t b) { HOTFIX(Encrypt##n, b); return std::uint8_t(image); }
  ENCRYPT(0, b ^ m_bSelfKey)
  ENCRYPT(1, b + m_bSelfKey)
  ENCRYPT(2, ~b)
  ENCRYPT(3, b << 3 | b >> 5)
  ENCRYPT(4, (b ^ 0x5a) + m_bSelfKey)
  ENCRYPT(5, b << 4 | b >> 4)
  ENCRYPT(6, m_bSelfKey - b)
  ENCRYPT(7, b * 7 + 13)
  ENCRYPT(8, ~(b ^ m_bSelfKey))
  ENCRYPT(9, (b << 1 | b >> 7) ^ m_bSelfKey)
#undef ENCRYPT

  Shared<List<EncryptFunction>> m_EncryptFunction;  // in the scripts' order
  std::uint8_t m_bSelfKey = 0;
  int m_iEncryptIndex = 0;  // of the next frame
};

}  // namespace dance
