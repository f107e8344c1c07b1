// Checksums, cipher and LZMA container, compared with the bare libraries that do the work.
#include <openssl/evp.h>
#include <zlib.h>

#include <cstring>

#include "bench.h"
#include "foundation/build_settings.h"
#include "foundation/bytes/crc_utility.h"
#include "foundation/bytes/step_cipher.h"
#include "lzma_reference.h"

namespace dance {
namespace {

/// Returns a text as large as a code pack, and as compressible.
const Bytes& pack() {
  static const Bytes text = [] {
    Bytes bytes;
    // The product wraps at 32 bits, which scatters the panel numbers but gives the same text in
    // every run: i = 0, 1 and 2 give Panel0, Panel761 and Panel4226. Whole lines are added, so the
    // text ends slightly above 200,000 bytes.
    for (unsigned i = 0; bytes.size() < 200'000; ++i)
      for (char c : "function Panel" + std::to_string(i * 2654435761u % 5000) + ":Open(id) self.count = self.count + " +
                        std::to_string(i) + " end\n")
        bytes.push_back(std::uint8_t(c));
    return bytes;
  }();
  return text;
}

// One operation is the whole text, not a byte. The comma drops the void result of keep and returns
// 1.
const bench::Row checksum{"crc32",
                          [] { return bench::keep(crc32Of(pack())), 1; },
                          [] { return bench::keep(::crc32(0, pack().data(), unsigned(pack().size()))), 1; }};

const bench::Row decipher{"decipher-step8",
                          [] {
                            static StepCipher cipher(build_settings::cipherKey);
                            static Bytes out(pack().size());
                            // Writes to a separate buffer, so the input stays the same for each
                            // run. The input was never enciphered. The output is therefore
                            // meaningless, and just the time counts.
                            cipher.decipher(pack(), out.data(), 8);
                            return bench::keep(out), 1;
                          },
                          [] {  // deciphers an eighth of the data in one go, and copies the rest
                            static EVP_CIPHER_CTX* const context = [] {
                              auto* made = EVP_CIPHER_CTX_new();
                              EVP_DecryptInit_ex(made, EVP_aes_192_ecb(), nullptr, build_settings::cipherKey.data(), nullptr);
                              // With padding on, OpenSSL would hold back the last block until a
                              // final call, which this code doesn't make.
                              EVP_CIPHER_CTX_set_padding(made, 0);
                              return made;
                            }();
                            static Bytes out(pack().size());
                            // Rounds down to whole AES blocks of 16 bytes. For 200,000 bytes,
                            // 200,000 / 128 is 1562, and times 16 that is 24,992, where a plain
                            // eighth would be 25,000 and end inside a block.
                            const std::size_t eighth = pack().size() / 128 * 16;
                            int done;
                            EVP_DecryptUpdate(context, out.data(), &done, pack().data(), int(eighth));
                            std::memcpy(out.data() + eighth, pack().data() + eighth, pack().size() - eighth);
                            return bench::keep(out), 1;
                          }};

const Bytes& container() {
  static const Bytes packed = lzma_container::pack(pack());
  return packed;
}
const bench::Row unpack{"lzma-container",
                        [] { return bench::keep(lzma_container::unpack(container())), 1; },
                        [] {
                          // Has exactly the size of the unpacked text, so the decoder can reach
                          // the end of the stream in one call.
                          static Bytes out(pack().size());
                          const bool good = decodeWithLzmaAlone(container(), out);
                          // A failed decode counts as 0 operations.
                          return bench::keep(out), long(good);
                        }};

}  // namespace
}  // namespace dance
