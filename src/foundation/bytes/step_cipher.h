// The cipher of the client's protected files. Data is divided into steps of `step` AES blocks. Only the first block of each
// whole step is enciphered, everything else stays plain. With a step of 0 or 1, every block is enciphered.
#pragma once
#include <openssl/types.h>

#include <cstdint>
#include <memory>
#include <span>

namespace dance {

/// One object serves one thread at a time.
class StepCipher {
 public:
  /// The key has 16, 24 or 32 bytes.
  explicit StepCipher(std::span<const std::uint8_t> key);

  /// `to` needs room for as many bytes as `from`, and may be the same memory.
  void encipher(std::span<const std::uint8_t> from, std::uint8_t* to, int step) { run(*encipher_, from, to, step); }
  void decipher(std::span<const std::uint8_t> from, std::uint8_t* to, int step) { run(*decipher_, from, to, step); }

 private:
  struct Free {
    void operator()(EVP_CIPHER_CTX* context) const;
  };
  using Context = std::unique_ptr<EVP_CIPHER_CTX, Free>;
  static Context open(std::span<const std::uint8_t> key, bool forward);
  static void run(EVP_CIPHER_CTX& context, std::span<const std::uint8_t> from, std::uint8_t* to, int step);

  Context encipher_, decipher_;
};

}  // namespace dance
