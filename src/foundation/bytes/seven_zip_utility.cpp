/*
 * Offers the LZMA container to host code and scripts, for arrays as well as for files. Offsets and
 * lengths are turned into a view by `range` before anything is packed or unpacked. Damage is
 * reported in two ways: the methods for arrays log it and return nothing or false, while the one
 * for files lets the exception through.
 */
#include "foundation/bytes/seven_zip_utility.h"

#include "foundation/bytes/lzma_container.h"
#include "foundation/log/client_log.h"

namespace dance {

namespace {
/// The range, or nothing if it isn't inside the array.
std::span<const std::uint8_t> range(const Bytes& bytes, std::int64_t start, std::int64_t length) {
  // The parameters are 64 bits wide, so the sum of two ints can't overflow. In 10 bytes, start 8
  // and length 3 reach 11, which gives an empty range.
  if (start < 0 || length < 0 || start + length > std::int64_t(bytes.size())) return {};
  return std::span(bytes).subspan(std::size_t(start), std::size_t(length));
}

/// Nothing for a damaged container, which is logged.
std::optional<Bytes> unpacked(std::span<const std::uint8_t> container) {
  try {
    return lzma_container::unpack(container);
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogError(failure.what());
    return std::nullopt;
  }
}
}  // namespace

SevenZipUtility* SevenZipUtility::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  static const auto instance = make<SevenZipUtility>();
  return instance;
}
// Despite the name, the object isn't bound to a thread. Each of the three getters has one object
// of its own and returns it to every caller.
SevenZipUtility* SevenZipUtility::GetThreadInstance1() {
  HOTFIX_STATIC(GetThreadInstance1);
  static const auto instance = make<SevenZipUtility>();
  return instance;
}
SevenZipUtility* SevenZipUtility::GetThreadInstance2() {
  HOTFIX_STATIC(GetThreadInstance2);
  static const auto instance = make<SevenZipUtility>();
  return instance;
}

Bytes SevenZipUtility::CompressData(const Bytes& bData, int iLen) {
  HOTFIX(CompressData, bData, iLen);
  // Checked here because `range` would return an empty view, which would then be packed as if it
  // were the content.
  if (iLen < 0 || std::size_t(iLen) > bData.size()) throw std::out_of_range("the array is shorter than the length");
  return lzma_container::pack(range(bData, 0, iLen));
}

bool SevenZipUtility::CompressFile(std::string szInFile, std::string szOutFile) {
  HOTFIX(CompressFile, szInFile, szOutFile);
  if (szInFile.empty() || szOutFile.empty()) return false;
  const Bytes content = readFile(szInFile);
  // An empty file isn't packed, and the output file is left as it was. A file that can't be read
  // throws.
  if (content.empty()) return false;
  replaceFile(szOutFile, lzma_container::pack(content));
  return true;
}

std::optional<Bytes> SevenZipUtility::DecompressData(const Bytes& bInData, int iStartOffset, int iInLength) {
  HOTFIX(DecompressData, bInData, iStartOffset, iInLength);
  // This only looks at the magic number. If the length reaches beyond the array, `range` comes out
  // empty and the result is nothing.
  if (!IsCompressFile(bInData, iStartOffset, iInLength)) return std::nullopt;
  return unpacked(range(bInData, iStartOffset, iInLength));
}

bool SevenZipUtility::DecompressDataNoAlloc(const Bytes& bInData, int iStartOffset, int iInLength,
                                            Shared<MemoryStream> outStream) {
  HOTFIX(DecompressDataNoAlloc, bInData, iStartOffset, iInLength, outStream);
  if (!outStream) return false;
  // Cleared before any check of the input, so the stream holds no old data when this returns
  // false.
  outStream->bytes.clear();
  outStream->set_Position(0);
  const auto container = range(bInData, iStartOffset, iInLength);
  if (container.empty() || !IsCompressFile(bInData, iStartOffset, iInLength)) return false;
  // A container that ends with its header counts as empty content here, whereas DecompressData
  // returns nothing for it.
  if (container.size() <= lzma_container::headerSize) return true;
  const auto content = unpacked(container);
  if (content) outStream->Write(asText(*content));
  return content.has_value();
}

bool SevenZipUtility::DecompressFile(std::string szInFile, std::string szOutFile) {
  HOTFIX(DecompressFile, szInFile, szOutFile);
  if (szInFile == szOutFile || szInFile.empty() || szOutFile.empty()) return false;
  // Unpacks completely before the output is touched, so a damaged container leaves an existing
  // file alone.
  const auto content = lzma_container::unpack(readFile(szInFile));
  if (content) replaceFile(szOutFile, *content);
  return content.has_value();
}

bool SevenZipUtility::IsCompressFile(const Bytes& bData, int iStartOffset, int iLength) {
  HOTFIX(IsCompressFile, bData, iStartOffset, iLength);
  // Compares just the first 6 bytes from the offset. If the array ends before them, `range` is
  // empty and the answer is false. The rest of `iLength` isn't checked against the array.
  return iLength >= int(sizeof lzma_container::magic) &&
         lzma_container::is(range(bData, iStartOffset, sizeof lzma_container::magic));
}

MEMBERS(SevenZipUtility) {
  return {READONLY(Instance), METHOD(GetThreadInstance1), METHOD(GetThreadInstance2), METHOD(CompressData),
          METHOD(CompressFile), METHOD(DecompressData), METHOD(DecompressDataNoAlloc), METHOD(DecompressFile),
          HIDDEN(IsCompressFile), HOST_CONSTRUCTOR};
}

}  // namespace dance
