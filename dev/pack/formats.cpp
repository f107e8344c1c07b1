/*
 * Turns modules into the code packs that clients load. A module is signed first, then joins the
 * records of a pack that its name selects, and the finished pack is compressed and enciphered as a
 * whole. Keys holds both keys and only reads them after construction, so several threads can seal
 * packs with one object. A list of checksums can then be made from the sealed packs.
 */
#include "formats.h"

#include <lzma.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <zlib.h>

#include <algorithm>
#include <atomic>
#include <bit>
#include <future>
#include <stdexcept>
#include <thread>
#include <vector>

#include "files.h"

namespace pack {

namespace {

constexpr int codePackCount = 100;
constexpr std::size_t cipherBlock = 16, cipherStep = 8 * cipherBlock;  // one block of each step is enciphered
constexpr std::size_t signatureSize = 128;

void need(bool good, const char* what) {
  if (!good) throw std::runtime_error(what);
}

/// Compresses the content: a magic number, then an ordinary .lzma file that tells its size and has no end marker.
Bytes container(const Bytes& content, bool quickly) {
  lzma_options_lzma options{};
  lzma_lzma_preset(&options, LZMA_PRESET_DEFAULT);
  options.nice_len = 128;
  options.mf = LZMA_MF_BT4;
  // A preset sets the match finder and `nice_len` as well, so the quick one replaces the two
  // choices above. The dictionary size must come after it for the same reason.
  if (quickly) lzma_lzma_preset(&options, 1);
  // The next power of two, within 4 KiB and 8 MiB: 5000 bytes get a dictionary of 8192, and 100
  // bytes get 4096.
  options.dict_size = std::clamp(std::uint32_t(std::bit_ceil(content.size())), 4096u, 8u << 20);
  options.ext_size_low = std::uint32_t(content.size());
  options.ext_size_high = std::uint32_t(std::uint64_t(content.size()) >> 32);

  Bytes out = "\x64\xA8\xD2\x63\x58\x42";
  // The three LZMA properties in one byte. With the usual pb = 2, lp = 0 and lc = 3 it is (2 * 5 +
  // 0) * 9 + 3 = 93.
  out += char((options.pb * 5 + options.lp) * 9 + options.lc);
  appendNumber(out, options.dict_size, 4);
  appendNumber(out, std::int64_t(content.size()), 8);

  const lzma_filter filters[] = {{LZMA_FILTER_LZMA1EXT, &options}, {LZMA_VLI_UNKNOWN, nullptr}};
  std::size_t end = out.size();
  // Makes room for the worst case. The encoder writes from `end`, behind the 19 bytes of header,
  // and moves `end` to where it stopped; the rest is cut off.
  out.resize(end + lzma_stream_buffer_bound(content.size()));
  need(lzma_raw_buffer_encode(filters, nullptr, reinterpret_cast<const std::uint8_t*>(content.data()), content.size(),
                              reinterpret_cast<std::uint8_t*>(out.data()), &end, out.size()) == LZMA_OK,
       "the compressor failed");
  out.resize(end);
  return out;
}

}  // namespace

Keys::Keys(const std::filesystem::path& cipher, const std::filesystem::path& signing) {
  const Bytes digits = read(cipher);
  // Stops at the first character that isn't a digit, such as the newline at the file's end.
  for (std::size_t i = 0; i + 1 < digits.size() && std::isxdigit(digits[i]); i += 2)
    cipher_ += char(std::stoi(digits.substr(i, 2), nullptr, 16));
  need(cipher_.size() == 24, "the cipher key is not 48 hexadecimal digits");

  const Bytes pem = read(signing);
  const std::unique_ptr<BIO, decltype(&BIO_free)> memory(BIO_new_mem_buf(pem.data(), int(pem.size())), BIO_free);
  signing_ = {PEM_read_bio_PrivateKey(memory.get(), nullptr, nullptr, nullptr), EVP_PKEY_free};
  // `sign` relies on this: its buffer has 128 bytes, which is 1024 bits.
  need(signing_ && EVP_PKEY_get_size(signing_.get()) == signatureSize, "the signing key is not a 1024-bit RSA key");
}

Bytes Keys::sign(const Bytes& module) const {
  const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  Bytes signature(signatureSize, 0);
  std::size_t size = signature.size();
  need(EVP_DigestSignInit(context.get(), nullptr, EVP_sha1(), nullptr, signing_.get()) == 1 &&
           EVP_DigestSign(context.get(), reinterpret_cast<unsigned char*>(signature.data()), &size,
                          reinterpret_cast<const unsigned char*>(module.data()), module.size()) == 1,
       "signing failed");
  return signature + module;
}

Bytes Keys::seal(const Bytes& content, bool quickly) const {
  Bytes data = container(content, quickly);
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
  need(EVP_EncryptInit_ex(context.get(), EVP_aes_192_ecb(), nullptr,
                          reinterpret_cast<const unsigned char*>(cipher_.data()), nullptr) == 1, "the cipher failed");
  EVP_CIPHER_CTX_set_padding(context.get(), 0);
  // ECB turns 16 bytes into 16, so each block is replaced in place and the length stays. In 300
  // bytes, the blocks at 0 and 128 are enciphered; the last 44 bytes don't fill a step and stay as
  // they are.
  for (std::size_t at = 0; at + cipherStep <= data.size(); at += cipherStep) {
    auto* block = reinterpret_cast<unsigned char*>(data.data() + at);
    int size = 0;
    need(EVP_EncryptUpdate(context.get(), block, &size, block, cipherBlock) == 1, "the cipher failed");
  }
  return data;
}

void appendNumber(Bytes& to, std::int64_t value, int bytes) {
  // The lowest byte goes first: 300 in four bytes is 44, 1, 0, 0.
  for (int i = 0; i < bytes; ++i) to += char(value >> 8 * i);
}

void appendName(Bytes& to, const std::string& name) {
  if (name.size() > 255) throw std::runtime_error("the name is too long: " + name);
  to += char(name.size());
  to += name;
}

Files codePacks(const Files& signedModules, const Keys& keys, bool quickly) {
  std::vector<Bytes> packs(codePackCount);
  for (auto& [name, body] : signedModules) {
    // The CRC of the name alone picks the pack. The map is sorted, so records are in order of name
    // and the same modules give the same pack.
    Bytes& records = packs[crc32(0, reinterpret_cast<const Bytef*>(name.data()), uInt(name.size())) % codePackCount];
    appendName(records, name);
    appendNumber(records, std::int64_t(body.size()), 4);
    records += body;
  }

  std::atomic<std::size_t> next = 0;
  // `hardware_concurrency` may return 0 if it doesn't know, but one worker is needed.
  std::vector<std::future<void>> workers(std::max(1u, std::thread::hardware_concurrency()));
  for (auto& worker : workers)
    worker = std::async(std::launch::async, [&] {
      // The counter gives each index to one worker, so no two touch the same pack and no lock is
      // needed.
      for (std::size_t i; (i = next++) < packs.size();) packs[i] = keys.seal(packs[i], quickly);
    });
  // Waits for the worker, and throws here what it threw.
  for (auto& worker : workers) worker.get();

  Files files;
  // Packs without modules are written too, so there are always 100 files.
  for (int i = 0; i < codePackCount; ++i) files["resource" + std::to_string(i) + "_txtpkg"] = std::move(packs[i]);
  return files;
}

Bytes crcList(const Files& packs) {
  Bytes list;
  // Ordered by name as text, so resource10 comes before resource2.
  for (auto& [name, data] : packs)
    list += name + ' ' + std::to_string(crc32(0, reinterpret_cast<const Bytef*>(data.data()), uInt(data.size()))) + '\n';
  return list;
}

}  // namespace pack
