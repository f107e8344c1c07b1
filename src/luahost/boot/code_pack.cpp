/*
 * Deciphers and unpacks code packs into named modules, and reads lists of file checksums. Both
 * readCodePack and isWholePack go through `unpacked`, which throws when a pack is damaged; the one
 * turns this into a message, the other into false. No state is kept between calls.
 */
#include "luahost/boot/code_pack.h"

#include <charconv>

#include "foundation/build_settings.h"
#include "foundation/bytes/byte_reader.h"
#include "foundation/bytes/lzma_container.h"
#include "foundation/bytes/step_cipher.h"
#include "foundation/text/parse.h"

namespace dance {

namespace {
/// The memory that the modules of one pack may take; all scripts of a game together need less.
constexpr std::size_t mostMemory = 32 << 20;

Bytes unpacked(Bytes stored) {
  // Deciphers in place, so `stored` holds the plain container when it is unpacked.
  StepCipher(build_settings::cipherKey).decipher(stored, stored.data(), codeCipherStep);
  auto content = lzma_container::unpack(stored, mostMemory);
  if (!content) throw std::runtime_error("it is no LZMA container");
  return std::move(*content);
}
}  // namespace

CodePack readCodePack(Bytes stored) {
  CodePack pack;
  try {
    const Bytes content = unpacked(std::move(stored));
    std::size_t taken = 0;  // memory in use; a small record takes more than its bytes
    for (ByteReader records(content); records.left();) {
      // A record is a byte with the name's length, the name, a 32-bit length and the body. The
      // reader moves on with each call, so these reads have to keep their order.
      auto name = records.text(records.number<std::uint8_t>());
      const auto body = records.take(records.number<std::int32_t>());
      // Counting the CodeModule itself also limits packs of tiny records: an empty one is only 5
      // bytes long in the pack.
      taken += sizeof(CodeModule) + name.size() + body.size();
      if (taken > mostMemory) throw std::runtime_error("its modules take too much memory");
      pack.modules.push_back({std::move(name), {body.begin(), body.end()}});
    }
  } catch (const std::exception& failure) {
    // Modules read before the damage stay in the pack, so callers have to look at `damage` before
    // they take it for complete.
    pack.damage = failure.what();
  }
  return pack;
}

bool isWholePack(Bytes stored, bool isCode) {
  // For code the records are read as well, so a pack that unpacks but has a broken record isn't
  // whole.
  if (isCode) return readCodePack(std::move(stored)).damage.empty();
  try {
    unpacked(std::move(stored));
    return true;
  } catch (const std::exception&) {
    return false;
  }
}

ChecksumList readChecksums(std::string_view text) {
  ChecksumList list;
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);  // a byte order mark
  while (!text.empty()) {
    const auto end = std::min(text.find_first_of("\r\n"), text.size());
    const auto line = text.substr(0, end);
    if (line.empty()) break;
    // The last line may have no line end, and remove_prefix must not go beyond the text.
    text.remove_prefix(std::min(end + (text.substr(end, 2) == "\r\n" ? 2 : 1), text.size()));

    const auto space = line.find(' ');
    if (space == line.npos || line.find(' ', space + 1) != line.npos) continue;
    const auto name = trimmed(line.substr(0, space)), number = trimmed(line.substr(space + 1));
    std::uint32_t crc = 0;
    const auto read = std::from_chars(number.data(), number.data() + number.size(), crc);
    // The number has to be decimal and fill its field: "12ab" and values above 4294967295 are
    // skipped, and so is 0.
    if (name.empty() || read.ec != std::errc() || read.ptr != number.data() + number.size() || crc == 0) continue;
    // The first checksum of a file is kept, even if a later line gives another.
    if (!list.files.emplace(name, crc).second) list.doubled = true;
  }
  return list;
}

}  // namespace dance
