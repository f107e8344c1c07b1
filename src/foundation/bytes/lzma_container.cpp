/*
 * Converts between plain content and the container by writing and parsing the header by hand and
 * leaving only the raw stream to liblzma. Both directions rely on the same layout after the magic
 * number: one property byte, four bytes of dictionary size, eight bytes of content size. Nothing
 * is kept between calls, and each result is a new array.
 */
#include "foundation/bytes/lzma_container.h"

#include <lzma.h>

#include <algorithm>
#include <cstring>

namespace dance::lzma_container {

namespace {
constexpr std::uint32_t dictionary = 8 << 20;

// 100 bytes of content get the minimum, 4096 bytes, whatever was declared.
std::uint32_t dictionaryFor(std::uint64_t content, std::uint32_t declared) {
  // Matches can't reach back beyond the beginning of the content, so a small one needs less memory.
  return std::uint32_t(std::min<std::uint64_t>(declared, std::max<std::uint64_t>(content, LZMA_DICT_SIZE_MIN)));
}

void check(lzma_ret result, const char* what) {
  if (result == LZMA_MEM_ERROR) throw std::bad_alloc();
  if (result != LZMA_OK) throw std::runtime_error(what);
}
}  // namespace

bool is(std::span<const std::uint8_t> bytes) {
  return bytes.size() >= sizeof magic && std::ranges::equal(bytes.first(sizeof magic), magic);
}

Bytes pack(std::span<const std::uint8_t> content) {
  lzma_options_lzma options{};
  options.dict_size = dictionaryFor(content.size(), dictionary);
  options.lc = 3;
  options.pb = 2;
  options.mode = LZMA_MODE_NORMAL;
  options.nice_len = 128;
  options.mf = LZMA_MF_BT4;
  // With its flags left at zero, the extended filter writes no end marker. Plain LZMA1 would
  // append one to a raw stream.
  const lzma_filter filters[] = {{LZMA_FILTER_LZMA1EXT, &options}, {LZMA_VLI_UNKNOWN, nullptr}};

  // Content that doesn't compress grows a little, and the encoder fails if the buffer is full. 300
  // bytes get 19 + 300 + 100 + 128 = 547.
  Bytes out(headerSize + content.size() + content.size() / 3 + 128);
  // With pb 2, lp 0 and lc 3 the property byte is (2 * 5 + 0) * 9 + 3 = 93. `unpack` reverses it:
  // 93 % 9 = 3, 93 / 9 % 5 = 0, 93 / 45 = 2.
  std::uint8_t* header = std::ranges::copy(magic, out.data()).out;
  *header = std::uint8_t((options.pb * 5 + options.lp) * 9 + options.lc);
  const std::int64_t size = std::int64_t(content.size());
  std::memcpy(header + 1, &dictionary, sizeof dictionary);
  std::memcpy(header + 5, &size, sizeof size);
  // The encoder appends at `end` and advances it, so the stream lands right behind the header.
  std::size_t end = headerSize;
  check(lzma_raw_buffer_encode(filters, nullptr, content.data(), content.size(), out.data(), &end, out.size()),
        "LZMA can not pack this");
  out.resize(end);
  return out;
}

std::optional<Bytes> unpack(std::span<const std::uint8_t> container, std::int64_t most) {
  if (!is(container) || container.size() <= headerSize) return std::nullopt;
  const std::uint8_t* header = container.data() + sizeof magic;
  const auto stream = container.subspan(headerSize);
  std::uint32_t declared;
  std::int64_t size;
  std::memcpy(&declared, header + 1, sizeof declared);
  std::memcpy(&size, header + 5, sizeof size);
  if (size < 0 || size > most) throw std::runtime_error("the LZMA container declares an impossible size");
  // LZMA never packs tighter than about 7,100 to 1. A container that declares more is damaged, and not worth the memory.
  if (std::uint64_t(size) / 8192 > stream.size()) throw std::runtime_error("the LZMA stream is too short for its size");

  lzma_options_lzma options{};
  // The declared dictionary size is capped by the content size, so a header can't demand a huge
  // dictionary for little content.
  options.dict_size = dictionaryFor(std::uint64_t(size), declared);
  options.lc = *header % 9;
  options.lp = *header / 9 % 5;
  // A property byte of 225 or more gives a pb above 4, which the decoder refuses when it is set
  // up.
  options.pb = *header / 45;
  const lzma_filter filters[] = {{LZMA_FILTER_LZMA1, &options}, {LZMA_VLI_UNKNOWN, nullptr}};

  Bytes out(static_cast<std::size_t>(size));
  struct Decoder : lzma_stream {
    ~Decoder() { lzma_end(this); }
  } decoder{LZMA_STREAM_INIT};
  check(lzma_raw_decoder(&decoder, filters), "the LZMA container has invalid properties");
  decoder.next_in = stream.data();
  decoder.avail_in = stream.size();
  decoder.next_out = out.data();
  decoder.avail_out = out.size();
  // There is no end marker: the content is complete when it has its size.
  const lzma_ret result = size ? lzma_code(&decoder, LZMA_RUN) : LZMA_OK;
  // Results above LZMA_STREAM_END are errors. Room left in the output means that the input ran out
  // early.
  if (result > LZMA_STREAM_END || decoder.avail_out) throw std::runtime_error("the LZMA stream is damaged");
  return out;
}

}  // namespace dance::lzma_container
