/*
 * Makes hexadecimal hashes of passwords and tokens. A sealed password is a salt of 32 digits
 * followed by 64 digits of key, so isPassword() can take the salt from its front, seal the typed
 * password with it and compare. newToken() supplies both tokens and salts.
 */
#include "passwords.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <stdexcept>

namespace server {

namespace {

constexpr std::size_t saltSize = 32;  // digits

std::string hexadecimal(const unsigned char* bytes, std::size_t size) {
  std::string out;
  for (std::size_t i = 0; i < size; ++i) out += {"0123456789abcdef"[bytes[i] >> 4], "0123456789abcdef"[bytes[i] & 15]};
  return out;
}

std::string sealedWith(const std::string& salt, const std::string& password) {
  unsigned char key[32];
  const auto* const bytes = reinterpret_cast<const unsigned char*>(salt.data());
  // scrypt needs 128 * 8 * 16384 bytes here, 16 MiB, which is within the limit of 64 MiB. Another
  // `work` gives other keys, so passwords sealed before would no longer match.
  constexpr int work = 1 << 14, memory = 1 << 26;
  if (!EVP_PBE_scrypt(password.data(), password.size(), bytes, salt.size(), work, 8, 1, memory, key, sizeof key))
    throw std::runtime_error("the password can't be hashed");
  return salt + hexadecimal(key, sizeof key);
}

}  // namespace

std::string newToken() {
  unsigned char bytes[saltSize / 2];
  if (RAND_bytes(bytes, sizeof bytes) != 1) throw std::runtime_error("no random numbers available");
  return hexadecimal(bytes, sizeof bytes);
}

std::string digestOf(const std::string& token) {
  unsigned char digest[32];
  if (!EVP_Digest(token.data(), token.size(), digest, nullptr, EVP_sha256(), nullptr))
    throw std::runtime_error("the token can't be hashed");
  return hexadecimal(digest, sizeof digest);
}

std::string sealedPassword(const std::string& password) { return sealedWith(newToken(), password); }

bool isPassword(const std::string& typed, const std::string& sealed) {
  if (sealed.size() <= saltSize) return false;
  const std::string again = sealedWith(sealed.substr(0, saltSize), typed);
  // The sizes come first because the comparison reads sealed.size() bytes of both. It takes
  // equally long wherever they differ.
  return again.size() == sealed.size() && !CRYPTO_memcmp(again.data(), sealed.data(), sealed.size());
}

}  // namespace server
