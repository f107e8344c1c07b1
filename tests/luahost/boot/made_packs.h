// Helpers that build code packs in the form in which the client receives them.
#pragma once
#include "foundation/build_settings.h"
#include "foundation/bytes/byte_reader.h"
#include "foundation/bytes/lzma_container.h"
#include "foundation/bytes/step_cipher.h"
#include "luahost/boot/code_pack.h"

namespace dance {

/// Appends a record that claims this length for its body.
inline void append(Bytes& records, std::string_view name, std::string_view body, int length) {
  records.push_back(std::uint8_t(name.size()));
  records.insert(records.end(), name.begin(), name.end());
  appendNumber(records, std::int32_t(length));
  records.insert(records.end(), body.begin(), body.end());
}
inline Bytes enciphered(Bytes bytes) {
  StepCipher(build_settings::cipherKey).encipher(bytes, bytes.data(), codeCipherStep);
  return bytes;
}

}  // namespace dance
