/*
 * Converts between bytes and Base64 text with OpenSSL's block functions, and checks the padding
 * itself before decoding.
 */
#include "foundation/text/base64.h"

#include <openssl/evp.h>

#include <algorithm>
#include <stdexcept>

#include "foundation/text/encodings.h"

namespace dance {

std::string toBase64(std::string_view bytes) {
  std::string text(4 * ((bytes.size() + 2) / 3) + 1, 0);  // the library adds a terminating zero
  text.resize(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                              reinterpret_cast<const unsigned char*>(bytes.data()), int(bytes.size())));
  return text;
}

Bytes fromBase64(std::string_view given) {
  std::string text;
  std::copy_if(given.begin(), given.end(), std::back_inserter(text), [](char c) { return !isSpace(c); });
  const auto body = text.find_last_not_of('=') + 1, padding = text.size() - body;
  Bytes bytes(text.size() / 4 * 3);
  // The length and padding tests come first, so the decoder only sees whole groups of four. It
  // turns padding into zero bytes, which are cut off below: "TQ==" decodes to three bytes, of
  // which 3 - 2 = 1 remains.
  if (text.size() % 4 || padding > 2 || text.find('=') < body ||
      EVP_DecodeBlock(bytes.data(), reinterpret_cast<const unsigned char*>(text.data()), int(text.size())) < 0)
    throw std::invalid_argument("not a Base64 text");
  bytes.resize(bytes.size() - padding);
  return bytes;
}

}  // namespace dance
