#include "foundation/bytes/file_io.h"

#include <unicode/ucnv.h>
#include <unicode/unistr.h>

#include <filesystem>

#include "foundation/log/client_log.h"

namespace dance {

namespace fs = std::filesystem;

namespace {

template <class F>
auto logged(const F& work) -> decltype(work()) {
  try {
    return work();
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogError(failure.what());
    return {};
  }
}

/// UTF-8, unless the mark at the beginning names another encoding.
std::string textOf(const Bytes& bytes) {
  const char* data = reinterpret_cast<const char*>(bytes.data());
  const int size = int(bytes.size());
  std::int32_t mark = 0;
  UErrorCode error = U_ZERO_ERROR;
  const char* encoding = ucnv_detectUnicodeSignature(data, size, &mark, &error);
  if (!encoding || std::string_view(encoding) == "UTF-8") return std::string(data + mark, data + size);
  std::string text;
  return icu::UnicodeString(data + mark, size - mark, encoding).toUTF8String(text);
}

std::vector<std::string> linesOf(std::string_view text) {
  std::vector<std::string> lines;
  while (!text.empty()) {
    const auto end = std::min(text.find_first_of("\r\n"), text.size());
    lines.emplace_back(text.substr(0, end));
    text.remove_prefix(text.substr(end).starts_with("\r\n") ? end + 2 : std::min(end + 1, text.size()));
  }
  return lines;
}

/// Whether there is something to do: a source, and a destination that is another file.
bool movable(const std::string& from, const std::string& to) {
  return fs::exists(from) && !(fs::exists(to) && fs::equivalent(from, to));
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
  if (!fs::is_directory(szDir)) fs::create_directories(szDir);
  return true;
}

bool FileIO::WriteToFile(std::string szFileName, const Bytes& bytes, int mode) {
  HOTFIX(WriteToFile, szFileName, bytes, mode);
  if (bytes.empty() || szFileName.empty()) return false;
  return logged([&] {
    if (FileMode(mode) == FileMode::Create)
      replaceFile(szFileName, bytes);
    else
      OpenFile(szFileName, FileMode(mode), OpenFile::writing, OpenFile::nobody).write(bytes);
    return true;
  });
}

bool FileIO::WriteToFile2(std::string szFileName, int wwwId) {
  HOTFIX(WriteToFile2, szFileName, wwwId);
  const auto bytes = downloaded ? downloaded(wwwId) : std::nullopt;
  return bytes && WriteToFile(szFileName, *bytes);
}

std::optional<Bytes> FileIO::ReadFromFile(std::string szFileName) {
  HOTFIX(ReadFromFile, szFileName);
  if (szFileName.empty()) return std::nullopt;
  return logged([&] { return std::optional(readFile(szFileName)); });
}

std::optional<std::vector<std::string>> FileIO::ReadAllLines(std::string szFileName) {
  HOTFIX(ReadAllLines, szFileName);
  if (szFileName.empty() || !fs::exists(szFileName)) return std::nullopt;
  return logged([&] { return std::optional(linesOf(textOf(readFile(szFileName)))); });
}

std::optional<std::string> FileIO::ReadAllText(std::string szFileName) {
  HOTFIX(ReadAllText, szFileName);
  if (szFileName.empty() || !fs::exists(szFileName)) return "";
  return logged([&] { return std::optional(textOf(readFile(szFileName))); });
}

void FileIO::RenameFile(std::string szSrcFile, std::string szDstFile) {
  HOTFIX(RenameFile, szSrcFile, szDstFile);
  if (!movable(szSrcFile, szDstFile)) return;
  std::error_code error;
  fs::rename(szSrcFile, szDstFile, error);
  if (error == std::errc::cross_device_link) {
    replaceFile(szDstFile, readFile(szSrcFile));
    fs::remove(szSrcFile);
  } else if (error) {
    throw fs::filesystem_error("rename", szSrcFile, szDstFile, error);
  }
}

void FileIO::CopyFile(std::string szSrcFile, std::string szDstFile) {
  HOTFIX(CopyFile, szSrcFile, szDstFile);
  if (movable(szSrcFile, szDstFile)) replaceFile(szDstFile, readFile(szSrcFile));
}

Shared<FileStream> FileIO::Open(std::string path, int mode, std::optional<int> access, int share) {
  HOTFIX(Open, path, mode, access, share);
  if (path.empty()) return nullptr;
  const int usual = FileMode(mode) == FileMode::Append ? OpenFile::writing : OpenFile::reading | OpenFile::writing;
  return make<FileStream>(OpenFile(path, FileMode(mode), access.value_or(usual), share));
}

void FileIO::Close(Shared<FileStream> TheStream, std::string szPath) {
  HOTFIX(Close, TheStream, szPath);
  if (TheStream) TheStream->Close();
}

MEMBERS(FileIO) {
  return {READONLY(Instance), METHOD(CheckOrCreateDirectory), METHOD(WriteToFile, int(FileMode::Create)), METHOD(WriteToFile2),
          METHOD(ReadFromFile), METHOD(ReadAllLines), METHOD(ReadAllText), METHOD(RenameFile), METHOD(CopyFile),
          METHOD(Open, std::optional<int>(), int(OpenFile::nobody)), METHOD(Close, std::string()), HOST_CONSTRUCTOR};
}

}  // namespace dance
