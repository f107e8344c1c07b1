#include "foundation/bytes/step_cipher.h"

#include <openssl/evp.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <stdexcept>

namespace dance {

void StepCipher::Free::operator()(EVP_CIPHER_CTX* context) const { EVP_CIPHER_CTX_free(context); }

StepCipher::StepCipher(std::span<const std::uint8_t> key) : encipher_(open(key, true)), decipher_(open(key, false)) {}

StepCipher::Context StepCipher::open(std::span<const std::uint8_t> key, bool forward) {
  const EVP_CIPHER* cipher = key.size() == 16   ? EVP_aes_128_ecb()
                             : key.size() == 24 ? EVP_aes_192_ecb()
                             : key.size() == 32 ? EVP_aes_256_ecb()
                                                : throw std::invalid_argument("a cipher key has 16, 24 or 32 bytes");
  Context context(EVP_CIPHER_CTX_new());
  if (!context || !EVP_CipherInit_ex(context.get(), cipher, nullptr, key.data(), nullptr, forward))
    throw std::runtime_error("the cipher is not available");
  EVP_CIPHER_CTX_set_padding(context.get(), 0);
  return context;
}

// The enciphered blocks of many steps go to the cipher in one call, which keeps its hardware busy.
void StepCipher::run(EVP_CIPHER_CTX& context, std::span<const std::uint8_t> from, std::uint8_t* to, int step) {
  constexpr std::size_t block = 16, most = 128;
  std::array<std::uint8_t, most * block> firsts;
  const std::size_t stride = block * std::size_t(std::max(step, 1));
  while (from.size() >= stride) {
    const std::size_t steps = std::min(from.size() / stride, most);
    for (std::size_t i = 0; i < steps; ++i) std::memcpy(&firsts[i * block], &from[i * stride], block);
    int done = 0;
    if (!EVP_CipherUpdate(&context, firsts.data(), &done, firsts.data(), int(steps * block)))
      throw std::runtime_error("the cipher failed");
    if (to != from.data()) std::memcpy(to, from.data(), steps * stride);
    for (std::size_t i = 0; i < steps; ++i) std::memcpy(to + i * stride, &firsts[i * block], block);
    from = from.subspan(steps * stride);
    to += steps * stride;
  }
  if (!from.empty() && to != from.data()) std::memcpy(to, from.data(), from.size());
}

}  // namespace dance
