/*
 * Encrypts a text with DES and writes it as Base64, or goes the opposite way. Both public methods
 * run through passed, which throws on failure; they catch that, log it and return an empty text.
 */
#include "foundation/bytes/des_helper.h"

#include <openssl/evp.h>

#include "foundation/log/client_log.h"
#include "foundation/text/base64.h"

namespace dance {

/// The library keeps plain DES among its legacy ciphers. Triple DES with the same key three times gives the same result.
Bytes DESHelper::passed(std::span<const std::uint8_t> input, bool encrypts) const {
  if (key_.size() != 8) throw std::invalid_argument("the key does not have 8 bytes");
  const std::string key = key_ + key_ + key_;
  const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
  // Padding adds 1 to 8 bytes when encrypting, so a text of 8 bytes needs 16. Even an empty text
  // gives a whole block, so an empty result of ToDESEncrypt means failure.
  Bytes output(input.size() + 8);
  int most = 0, rest = 0;
  // The steps must run in this order, and the chain stops at the first that fails. The final step
  // writes the last block behind the `most` bytes that are already there.
  const bool good = EVP_CipherInit_ex(cipher.get(), EVP_des_ede3_ecb(), nullptr, asBytes(key).data(), nullptr, encrypts) &&
                    EVP_CipherUpdate(cipher.get(), output.data(), &most, input.data(), int(input.size())) &&
                    EVP_CipherFinal_ex(cipher.get(), output.data() + most, &rest);
  if (!good) throw std::invalid_argument("the text does not fit the key");
  // A text of 5 bytes has a buffer of 13 but fills only 8.
  output.resize(std::size_t(most + rest));
  return output;
}

std::string DESHelper::ToDESEncrypt(std::string encryptString) {
  HOTFIX(ToDESEncrypt, encryptString);
  try {
    return toBase64(asText(passed(asBytes(encryptString), true)));
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogError(std::string("des encrypt error : ") + failure.what());
    return {};
  }
}

std::string DESHelper::ToDESDecrypt(std::string decryptString) {
  HOTFIX(ToDESDecrypt, decryptString);
  try {
    // Malformed Base64 throws inside the try as well, so it ends like a wrong key.
    return std::string(asText(passed(fromBase64(decryptString), false)));
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogError(std::string("des decrypt error : ") + failure.what());
    return {};
  }
}

MEMBERS(DESHelper) { return {METHOD(ToDESEncrypt), METHOD(ToDESDecrypt), CONSTRUCTOR(std::string)}; }

}  // namespace dance
