// Encrypts and decrypts the short texts that the activity pages on the web take, in Base64 and with a key of 8 bytes.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class DESHelper : public Object {
  CLASS(DESHelper, Object)
 public:
  /// The constructor takes any key, but the methods fail if it doesn't have 8 bytes.
  explicit DESHelper(std::string skey) : key_(std::move(skey)) { HOTFIX_NEW(key_); }

  // Both return an empty text and log an error when they fail.
  std::string ToDESEncrypt(std::string encryptString);
  std::string ToDESDecrypt(std::string decryptString);

 private:
  Bytes passed(std::span<const std::uint8_t> input, bool encrypts) const;

  std::string key_;
};

}  // namespace dance
