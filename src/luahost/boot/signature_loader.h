// Script modules reach the VM only through this loader, which checks each module's signature and removes it. Chunks of script
// data need no signature, and neither do the loose files that development and test editions may load.
#pragma once
#include <openssl/types.h>

#include <memory>
#include <span>

#include "engine/binding/lua_host.h"

namespace dance {

/// The public half of the key that modules are signed with: RSASSA-PKCS1-v1_5 with SHA-1.
class SignatureKey {
 public:
  /// From Base64 text of an RSA public key blob.
  explicit SignatureKey(std::string_view publicKey);
  bool verifies(std::span<const std::uint8_t> signature, std::span<const std::uint8_t> body) const;

 private:
  struct Free {
    void operator()(EVP_PKEY* key) const;
  };
  std::unique_ptr<EVP_PKEY, Free> key_;
};

class SignatureLoader {
 public:
  static constexpr std::size_t signatureSize = 128;
  using DecodeHandler = std::function<void(const Bytes& from, int length, Ref<Bytes> to, int step)>;

  SignatureLoader(std::string_view publicKey, ModuleLoader loader, DecodeHandler luaDataDecodeHandler, int decodeStep)
      : key(publicKey),
        userLoader(std::move(loader)),
        decodeHandler(std::move(luaDataDecodeHandler)),
        iDecodeStep(decodeStep) {}

  /// Fails when a module is not signed, or was changed after it was signed.
  std::optional<Bytes> load_and_verify(std::string& filepath) const;

 private:
  SignatureKey key;
  ModuleLoader userLoader;
  DecodeHandler decodeHandler;
  int iDecodeStep;
};

}  // namespace dance
