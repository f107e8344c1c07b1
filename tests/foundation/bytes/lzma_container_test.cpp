/*
 * Packs made-up content into containers and back, first in memory, then through SevenZipUtility
 * with byte ranges, streams and files. A container is a header of 19 bytes, which ends in the
 * unpacked size, followed by the packed data. Bad ranges and damaged headers are answered with
 * false, and a failed unpacking leaves its output file as it was.
 */
#include "foundation/bytes/lzma_container.h"

#include "foundation/bytes/byte_reader.h"
#include "foundation/bytes/file_io.h"
#include "foundation/bytes/seven_zip_utility.h"
#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

// Strings together the digits of i * i % 1009 (0, 1, 4, 9, 16 and so on), which gives repeatable
// content that is neither uniform nor random. The last number may go past size, so the end is cut
// off.
Bytes words(std::size_t size) {
  Bytes bytes;
  for (unsigned i = 0; bytes.size() < size; ++i)
    for (char c : std::to_string(i * i % 1009)) bytes.push_back(std::uint8_t(c));
  bytes.resize(size);
  return bytes;
}

TEST(LzmaContainer, KeepsItsContent) {
  for (const std::size_t size : {0, 1, 19, 5000, 300000}) {
    const Bytes content = words(size), container = lzma_container::pack(content);
    EXPECT_EQ(lzma_container::unpack(container), content) << size;
    Bytes header{0x64, 0xA8, 0xD2, 0x63, 0x58, 0x42, 0x5D, 0, 0, 0x80, 0};
    appendNumber(header, std::int64_t(size));
    EXPECT_EQ(Bytes(container.begin(), container.begin() + 19), header);
  }
  const Bytes zeros(8 << 20);  // zeros are compressed as far as the format allows
  EXPECT_EQ(lzma_container::unpack(lzma_container::pack(zeros)), zeros);
}

TEST(LzmaContainer, RefusesWhatIsNone) {
  auto& zip = *SevenZipUtility::get_Instance();
  Bytes good = zip.CompressData(words(5000), 5000);
  const int size = int(good.size());
  EXPECT_TRUE(zip.DecompressData(good, 0, size));
  EXPECT_FALSE(zip.DecompressData(good, 0, size + 1));
  // The offset plus the size would overflow an int.
  EXPECT_FALSE(zip.DecompressData(good, 0x7fffffff, size));
  EXPECT_FALSE(zip.DecompressData(good, 0, 19));
  EXPECT_FALSE(zip.DecompressData(good, 0, size / 2)) << "cut short";
  auto stream = make<MemoryStream>();
  EXPECT_TRUE(zip.DecompressDataNoAlloc(good, 0, 19, stream));
  EXPECT_EQ(stream->get_Length(), 0);
  EXPECT_TRUE(zip.DecompressDataNoAlloc(good, 0, size, stream));
  EXPECT_EQ(stream->get_Length(), 5000);
  // Bytes 11 to 18 hold the size, lowest byte first: 0x80 in byte 18 makes it negative, and 0x7f
  // in byte 15 claims about 508 GiB.
  for (const auto& [at, value] : {std::pair(18, 0x80), std::pair(15, 0x7f), std::pair(6, 0xff), std::pair(0, 0)}) {
    Bytes bad = good;
    bad[std::size_t(at)] = std::uint8_t(value);
    EXPECT_FALSE(zip.DecompressData(bad, 0, size)) << at;
  }
}

TEST(LzmaContainer, FilesArePackedOntoThemselves) {
  const TempFolder folder;
  auto& files = *FileIO::get_Instance();
  auto& zip = *SevenZipUtility::get_Instance();
  files.WriteToFile(folder / "a", words(5000));
  EXPECT_TRUE(zip.CompressFile(folder / "a", folder / "a"));
  EXPECT_FALSE(zip.DecompressFile(folder / "a", folder / "a"));
  EXPECT_TRUE(zip.DecompressFile(folder / "a", folder / "b"));
  EXPECT_EQ(files.ReadFromFile(folder / "b"), words(5000));
  EXPECT_FALSE(zip.DecompressFile(folder / "b", folder / "a")) << "no container: the output stays as it was";
  EXPECT_TRUE(zip.DecompressFile(folder / "a", folder / "b"));
  EXPECT_THROW(zip.CompressFile(folder / "none", folder / "a"), std::exception);
  // Only a and b are left, so no temporary file stays behind, even after the failures.
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.path), {}), 2);
}

}  // namespace
}  // namespace dance
