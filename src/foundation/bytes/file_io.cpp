/*
 * Gives host code and scripts one object for whole-file work. Reads and writes run inside logged,
 * which turns an exception into a log entry and an empty result, while the other operations let it
 * through. Files that are replaced, copied or renamed are also handed to storeSoon afterwards.
 * ReadFromFile looks into unstored before it goes to the disk.
 */
#include "foundation/bytes/file_io.h"

#include <filesystem>

#include "foundation/bytes/store_soon.h"
#include "foundation/log/client_log.h"
#include "foundation/text/text_file.h"

namespace dance {

namespace fs = std::filesystem;

namespace {

// The result type comes from the work itself and must have an empty value: false for a bool,
// nullopt for an optional. That is why the readers wrap their result in std::optional, which keeps
// an empty file apart from a failed read.
template <class F>
auto logged(const F& work) -> decltype(work()) {
  try {
    return work();
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogError(failure.what());
    return {};
  }
}

/// Whether there is something to do: the source exists, and the destination is another file.
bool movable(const std::string& from, const std::string& to) {
  // The paths are compared by the file they lead to, not by spelling, so a link or a relative path
  // to the same file counts as the same. The destination must be checked first, as there may be
  // nothing to compare with yet.
  return isFile(from) && !(isFile(to) && fs::equivalent(from, to));
}

}  // namespace

FileIO* FileIO::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  static const auto instance = make<FileIO>();
  return instance;
}

bool FileIO::CheckOrCreateDirectory(std::string szDir) {
  HOTFIX(CheckOrCreateDirectory, szDir);
  if (szDir.empty()) return false;
  // Missing parent folders are made too. A folder that exists already counts as success.
  if (!fs::is_directory(szDir)) fs::create_directories(szDir);
  return true;
}

bool FileIO::WriteToFile(std::string szFileName, const Bytes& bytes, int mode) {
  HOTFIX(WriteToFile, szFileName, bytes, mode);
  if (bytes.empty() || szFileName.empty()) return false;
  return logged([&] {
    // Only Create replaces the whole file; the other modes write into the file as OpenFile opens
    // it.
    if (FileMode(mode) == FileMode::Create)
      replaceFile(szFileName, bytes), storeSoon(szFileName);
    else
      OpenFile(szFileName, FileMode(mode), OpenFile::writing, OpenFile::nobody).write(bytes);
    return true;
  });
}

bool FileIO::WriteToFile2(std::string szFileName, int wwwId) {
  HOTFIX(WriteToFile2, szFileName, wwwId);
  // Calling an empty std::function would throw, so an unset one is treated like a download that
  // isn't there.
  const auto bytes = downloaded ? downloaded(wwwId) : std::nullopt;
  return bytes && WriteToFile(szFileName, *bytes);
}

std::optional<Bytes> FileIO::ReadFromFile(std::string szFileName) {
  HOTFIX(ReadFromFile, szFileName);
  if (szFileName.empty()) return std::nullopt;
  // The key is the path as text, so another spelling of the same path goes past this entry to the
  // disk.
  if (const auto found = unstored.find(szFileName); found != unstored.end()) return found->second;
  return logged([&] { return std::optional(readFile(szFileName)); });
}

std::optional<std::vector<std::string>> FileIO::ReadAllLines(std::string szFileName) {
  HOTFIX(ReadAllLines, szFileName);
  if (!isFile(szFileName)) return std::nullopt;
  return logged([&] { return std::optional(readLines(szFileName)); });
}

std::optional<std::string> FileIO::ReadAllText(std::string szFileName) {
  HOTFIX(ReadAllText, szFileName);
  // A missing file reads as an empty text here, but ReadAllLines returns nullopt for it. Nullopt
  // from this method means that reading failed.
  if (!isFile(szFileName)) return "";
  return logged([&] { return std::optional(readText(szFileName)); });
}

void FileIO::RenameFile(std::string szSrcFile, std::string szDstFile) {
  HOTFIX(RenameFile, szSrcFile, szDstFile);
  if (!movable(szSrcFile, szDstFile)) return;
  std::error_code error;
  fs::rename(szSrcFile, szDstFile, error);
  // A rename can't cross file systems, so the contents are copied instead. The source is removed
  // only after storing has returned; if that throws, the source is still there.
  if (error == std::errc::cross_device_link) {
    storeFile(szDstFile, readFile(szSrcFile));
    fs::remove(szSrcFile);
  } else if (error) {
    throw fs::filesystem_error("rename", szSrcFile, szDstFile, error);
  } else {
    storeSoon(szDstFile);
  }
}

void FileIO::CopyFile(std::string szSrcFile, std::string szDstFile) {
  HOTFIX(CopyFile, szSrcFile, szDstFile);
  if (movable(szSrcFile, szDstFile)) replaceFile(szDstFile, readFile(szSrcFile)), storeSoon(szDstFile);
}

Shared<FileStream> FileIO::Open(std::string path, int mode, std::optional<int> access, int share) {
  HOTFIX(Open, path, mode, access, share);
  if (path.empty()) return nullptr;
  const int usual = FileMode(mode) == FileMode::Append ? OpenFile::writing : OpenFile::reading | OpenFile::writing;
  return make<FileStream>(OpenFile(path, FileMode(mode), access.value_or(usual), share));
}

void FileIO::Close(Shared<FileStream> TheStream) {
  HOTFIX(Close, TheStream);
  if (TheStream) TheStream->Close();
}
void FileIO::Close(Shared<TextWriter> TheStream, std::string szPath) {
  HOTFIX(Close, TheStream, szPath);
  if (TheStream) TheStream->Close();
}

MEMBERS(FileIO) {
  return {READONLY(Instance), METHOD(CheckOrCreateDirectory), METHOD(WriteToFile, int(FileMode::Create)), METHOD(WriteToFile2),
          METHOD(ReadFromFile), METHOD(ReadAllLines), METHOD(ReadAllText), METHOD(RenameFile), METHOD(CopyFile),
          METHOD(Open, std::optional<int>(), int(OpenFile::nobody)), OVERLOAD(Close, Shared<FileStream>),
          OVERLOAD(Close, Shared<TextWriter>, std::string), HOST_CONSTRUCTOR};
}

}  // namespace dance
