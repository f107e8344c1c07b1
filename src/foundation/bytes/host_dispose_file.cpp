/*
 * Joins files into one pack and takes them apart again. A pack is a 32-bit length, an index of
 * that length, and then the contents back to back. The index holds names, sizes and checksums but
 * no usable offsets, so UnZipFile must read the contents in the order in which CreatZipFile added
 * them. Both catch exceptions and log them.
 */
#include "foundation/bytes/host_dispose_file.h"

#include <filesystem>

#include "foundation/bytes/byte_reader.h"
#include "foundation/bytes/crc_utility.h"
#include "foundation/bytes/nrbf.h"
#include "foundation/bytes/open_file.h"
#include "foundation/log/client_log.h"

namespace dance {

namespace {

/// Names come out of the pack, and must not lead out of its folder.
void checkName(const std::string& name) {
  // The length 3 is needed because the set includes a null character, at which a plain literal
  // would end.
  if (name.empty() || name == "." || name == ".." || name.find_first_of(std::string_view("/\\\0", 3)) != name.npos)
    throw std::runtime_error("\"" + name + "\" is no plain file name");
}

}  // namespace

void HostDisposeFile::CreatZipFile(std::vector<std::string> filesPath, std::string zipFilePath) {
  HOTFIX_STATIC(CreatZipFile, filesPath, zipFilePath);
  if (filesPath.empty() || zipFilePath.empty()) return;
  try {
    // Links are positions in the graph: node 0 is the head, and node 1 is the array that gets one
    // link for each file.
    nrbf::Graph index{{"MyFileItem", {"fileCount", "fileDetailArray"}, {std::int32_t(filesPath.size()), nrbf::Link{1}}}, {}};
    Bytes contents;
    for (auto& path : filesPath) {
      const Bytes content = readFile(path);
      if (contents.size() + content.size() > most) throw std::length_error("the files are too large for one pack");
      contents.insert(contents.end(), content.begin(), content.end());
      // The link is made before its node is added, so size() is the position that node will take:
      // 2 for the first file, 3 for the second. Swapping these two steps would make each link
      // point one too far.
      index[1].values.push_back(nrbf::Link{index.size()});
      // The start index stays 0 for each file, and unpacking doesn't read it.
      index.push_back({"MyFileStruct",
                       {"name", "size", "startIndex", "crc"},
                       {std::filesystem::path(path).filename().string(), std::int64_t(content.size()), std::int32_t(0),
                        std::int64_t(crc32Of(content))}});
    }
    const Bytes written = nrbf::write(index);
    Bytes pack;
    appendNumber(pack, std::int32_t(written.size()));
    pack.insert(pack.end(), written.begin(), written.end());
    pack.insert(pack.end(), contents.begin(), contents.end());
    replaceFile(zipFilePath, pack);
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogErrorEx("merge file fail error" + std::string(failure.what()));
  }
}

bool HostDisposeFile::UnZipFile(std::string fileFullPath) {
  HOTFIX_STATIC(UnZipFile, fileFullPath);
  if (!isFile(fileFullPath)) return false;
  try {
    const Bytes pack = readFile(fileFullPath);
    ByteReader in(pack);
    // The length is read first, which moves the reader past it, and take rejects a negative or too
    // large one. After this the reader stands at the first file's content: with an index of 300
    // bytes, at byte 304.
    const auto index = nrbf::read(in.take(in.number<std::int32_t>()));
    const auto folder = std::filesystem::path(fileFullPath).parent_path();
    for (auto& entry : index.at(index[0].get<nrbf::Link>("fileDetailArray").node).values) {
      const auto& file = index.at(std::get<nrbf::Link>(entry).node);
      const auto& name = file.get<std::string>("name");
      checkName(name);
      // Taking the content moves the reader on to the next file, so no entry may be skipped
      // without taking its bytes.
      const auto content = in.take(file.get<std::int64_t>("size"));
      // The checksum is compared before the file is written. On a mismatch the unpacking stops,
      // but files written earlier in the loop remain in the folder.
      if (file.get<std::int64_t>("crc") != std::int64_t(crc32Of(content))) {
        ClientLog::Instance->LogError(name + "unCompress crc num fail");
        return false;
      }
      replaceFile(folder / name, content);
    }
    return true;
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogErrorEx("UnMerge file fail error" + std::string(failure.what()));
    return false;
  }
}

FACADE(HostDisposeFile) { return {HOST_CONSTRUCTOR, METHOD(CreatZipFile), METHOD(UnZipFile)}; }

}  // namespace dance
