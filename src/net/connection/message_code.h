// Makes outgoing frames harder to read. Scripts give a key and a list of functions, which take turns frame by frame, and the
// server undoes them. This is not encryption.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class MessageCode : public Object {
  CLASS(MessageCode, Object)
 public:
  MessageCode() { HOTFIX_NEW(); }
  static MessageCode* GetInstance();

  /// Sets how frames are changed, from the next one on. A negative key or an empty list leaves them as they are.
  void Recv_MessageKeyFromLua(int selfKey, std::vector<int> keyIndex);
  /// Changes everything but the header.
  void EncryptData(Ref<Bytes> bData);
  void ClearEncryptOnRelogin();

 private:
  using EncryptFunction = Callback<std::uint8_t(std::uint8_t)>;
  /// Returns the function with that number, or the first one when there is none.
  EncryptFunction GetEncryptByIndex(int number);

  // Client and server have agreed on these. Each can be undone: no two bytes become the same one.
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
  int m_iEncryptIndex = 0;  // for the next frame
};

}  // namespace dance
