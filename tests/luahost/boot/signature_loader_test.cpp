#include "luahost/boot/signature_loader.h"

#include <gtest/gtest.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/rsa.h>

#include "foundation/bytes/my_aes.h"
#include "foundation/text/base64.h"
#include "luahost/boot/lua_code_loader.h"

namespace dance {
namespace {

struct Signer {
  EVP_PKEY* key = EVP_RSA_gen(1024);
  ~Signer() { EVP_PKEY_free(key); }

  std::string publicKey() const {
    BIO* out = BIO_new(BIO_s_mem());
    i2b_PublicKey_bio(out, key);
    const char* data;
    const auto size = std::size_t(BIO_get_mem_data(out, &data));
    const std::string text = toBase64({data, size});
    BIO_free(out);
    return text;
  }
  Bytes sign(std::string_view body) const {
    Bytes signedBody(SignatureLoader::signatureSize);
    std::size_t size = signedBody.size();
    EVP_MD_CTX* digest = EVP_MD_CTX_new();
    EVP_DigestSignInit(digest, nullptr, EVP_sha1(), nullptr, key);
    EVP_DigestSign(digest, signedBody.data(), &size, reinterpret_cast<const std::uint8_t*>(body.data()), body.size());
    EVP_MD_CTX_free(digest);
    signedBody.insert(signedBody.end(), body.begin(), body.end());
    return signedBody;
  }
};

struct SignatureLoaders : testing::Test {
  Signer signer;
  std::optional<Bytes> stored;
  std::string ending;
  SignatureLoader loader{signer.publicKey(),
                         [this](std::string& path) { path += ending; return stored; },
                         [](const Bytes& from, int length, Ref<Bytes> to, int step) { MyAes::get_Instance()->Decode(from, length, to, step); },
                         LuaCodeLoader::LUA_DATA_ENCODE_STEP};

  std::string load() {
    std::string path = "Lua/A.lua";
    try {
      const auto body = loader.load_and_verify(path);
      return body ? std::string(body->begin(), body->end()) : "none";
    } catch (const std::exception& failure) {
      return failure.what();
    }
  }
};

TEST_F(SignatureLoaders, TakeOnlyWhatWasSigned) {
  EXPECT_EQ(load(), "none");
  stored = signer.sign("return 1");
  EXPECT_EQ(load(), "return 1");
  stored->back() ^= 1;
  EXPECT_EQ(load(), "Lua/A.lua has invalid signature!");
  stored = Signer().sign("return 1");
  EXPECT_EQ(load(), "Lua/A.lua has invalid signature!");
  stored = signer.sign("");
  EXPECT_EQ(load(), "");
  stored->pop_back();
  EXPECT_EQ(load(), "Lua/A.lua length less than 128!");
}

TEST_F(SignatureLoaders, DecipherDataButTakeNoCompiledCode) {
  ending = LuaCodeLoader::dataEnding;
  const auto encipher = [](std::string_view text) {
    const Bytes plain(text.begin(), text.end());
    Bytes data(plain.size());
    MyAes::get_Instance()->Encode(plain, int(plain.size()), data, LuaCodeLoader::LUA_DATA_ENCODE_STEP);
    return data;
  };
  const std::string text = "return {" + std::string(1100, ' ') + "}";
  stored = encipher(text);
  EXPECT_EQ(load(), text);
  stored = encipher(LUA_SIGNATURE + text);
  EXPECT_EQ(load(), "Lua/A.lua_luadata is compiled code!");
}

}  // namespace
}  // namespace dance
