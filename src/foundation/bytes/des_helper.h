// Short texts under a key of 8 bytes, in Base64: what the activity pages on the web take.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class DESHelper : public Object {
  CLASS(DESHelper, Object)
 public:
  /// Any key will do for the constructor; with one of another length the operations fail.
  explicit DESHelper(std::string skey) : key_(std::move(skey)) { HOTFIX_NEW(key_); }

  // Both answer the empty text when they fail, with an error line.
  std::string ToDESEncrypt(std::string encryptString);
  std::string ToDESDecrypt(std::string decryptString);

 private:
  Bytes passed(std::span<const std::uint8_t> input, bool encrypts) const;

  std::string key_;
};

}  // namespace dance
