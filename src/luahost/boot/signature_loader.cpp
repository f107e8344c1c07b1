/*
 * Reads a script module and lets its bytes through only after a check that depends on the kind of
 * file. Data chunks are decoded, loose debug files pass as they are, and the rest must begin with
 * a signature that SignatureKey confirms over the remaining bytes. An absent file gives nullopt,
 * while a failed check throws.
 */
#include "luahost/boot/signature_loader.h"

#include <openssl/evp.h>
#include <openssl/pem.h>

#include "foundation/text/base64.h"
#include "luahost/boot/lua_code_loader.h"

namespace dance {

void SignatureKey::Free::operator()(EVP_PKEY* key) const { EVP_PKEY_free(key); }

SignatureKey::SignatureKey(std::string_view publicKey) {
  const Bytes blob = fromBase64(publicKey);
  const unsigned char* at = blob.data();
  key_.reset(b2i_PublicKey(&at, long(blob.size())));
  if (!key_) throw std::invalid_argument("the key of the script modules is no RSA public key");
}

bool SignatureKey::verifies(std::span<const std::uint8_t> signature, std::span<const std::uint8_t> body) const {
  const std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)> digest(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  // OpenSSL returns 1 for success and 0 or a negative number for failure, so both results are
  // compared with 1 and not just tested as true.
  return EVP_DigestVerifyInit(digest.get(), nullptr, EVP_sha1(), nullptr, key_.get()) == 1 &&
         EVP_DigestVerify(digest.get(), signature.data(), signature.size(), body.data(), body.size()) == 1;
}

std::optional<Bytes> SignatureLoader::load_and_verify(std::string& filepath) const {
  auto bytes = userLoader(filepath);
  if (!bytes) return std::nullopt;
  if (filepath.ends_with(LuaCodeLoader::dataEnding)) {
    Bytes chunk(bytes->size());
    decodeHandler(*bytes, int(bytes->size()), chunk, iDecodeStep);
    // Data carries no signature, so it must be script text, which the VM checks, and not compiled code, which the VM trusts.
    if (!chunk.empty() && chunk.front() == LUA_SIGNATURE[0]) throw std::runtime_error(filepath + " is compiled code!");
    return chunk;
  }
  if (LuaCodeLoader::isLuaDebug(filepath)) return bytes;
  if (bytes->size() < signatureSize) throw std::runtime_error(filepath + " length less than 128!");
  // Both spans point into bytes, so the signature may be erased only after the check. A file of
  // 1128 bytes has 128 of signature and 1000 of body.
  const std::span signature = std::span(*bytes).first(signatureSize), body = std::span(*bytes).subspan(signatureSize);
  if (!key.verifies(signature, body)) throw std::runtime_error(filepath + " has invalid signature!");
  bytes->erase(bytes->begin(), bytes->begin() + signatureSize);
  return bytes;
}

}  // namespace dance
