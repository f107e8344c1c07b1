/*
 * Wraps the step cipher so that callers pass whole arrays and lengths, which are checked here
 * before raw pointers reach the cipher. A key of the wrong length throws, while arrays that are
 * too short make a call do nothing. One shared object is made from the build's key.
 */
#include "foundation/bytes/my_aes.h"

#include "foundation/build_settings.h"

namespace dance {

namespace {
// Bits192, the second size, needs 16 + 8 * 1 = 24 bytes. This runs in the initialiser, before the
// cipher sees the key.
const Bytes& checked(MyAes::KeySize size, const Bytes& key) {
  if (key.size() != 16 + 8 * std::size_t(size)) throw std::invalid_argument("the key does not have the length of its size");
  return key;
}
// The sign is tested first, as a negative length would turn into a huge one in the cast.
bool holds(const Bytes& bytes, int length) { return length >= 0 && bytes.size() >= std::size_t(length); }
}  // namespace

Bytes MyAESHelper::GetKeyBytes() {
  HOTFIX_STATIC(GetKeyBytes);
  return {build_settings::cipherKey.begin(), build_settings::cipherKey.end()};
}

MyAes::MyAes(KeySize keySize, Bytes keyBytes) : cipher(checked(keySize, keyBytes)) { HOTFIX_NEW(keySize, keyBytes); }

MyAes* MyAes::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  static const auto instance = make<MyAes>(KeySize::Bits192, MyAESHelper::GetKeyBytes());
  return instance;
}

void MyAes::Decode(const Bytes& input, int iDecodeLen, Ref<Bytes> output, int iDecodeStep) {
  HOTFIX(Decode, input, iDecodeLen, output, iDecodeStep);
  // The output is never resized, so the caller has to allocate it beforehand.
  if (holds(input, iDecodeLen) && holds(output.value, iDecodeLen))
    cipher.decipher({input.data(), std::size_t(iDecodeLen)}, output.value.data(), iDecodeStep);
}

void MyAes::Encode(const Bytes& input, int iEncodeLen, Ref<Bytes> output, int iEncodeStep) {
  HOTFIX(Encode, input, iEncodeLen, output, iEncodeStep);
  if (holds(input, iEncodeLen) && holds(output.value, iEncodeLen))
    cipher.encipher({input.data(), std::size_t(iEncodeLen)}, output.value.data(), iEncodeStep);
}

FACADE(MyAESHelper) { return {HOST_CONSTRUCTOR, METHOD(GetKeyBytes)}; }
MEMBERS(MyAes) { return {READONLY(Instance), METHOD(Decode), METHOD(Encode), HOST_CONSTRUCTOR}; }

}  // namespace dance
