// Whole files for host code and scripts. Reading and writing log their failures; opening, renaming, copying and
// making folders hand them to the caller.
#pragma once
#include <functional>
#include <map>

#include "foundation/bytes/streams.h"
#include "foundation/text/text_writer.h"

namespace dance {

class FileIO : public Object {
  CLASS(FileIO, Object)
 public:
  FileIO() { HOTFIX_NEW(); }
  static FileIO* get_Instance();

  /// The bytes of a finished download, by its id. The download manager sets this.
  inline static std::function<std::optional<Bytes>(int wwwId)> downloaded;

  /// Files for which the device had no room, by their paths: ReadFromFile answers these.
  inline static std::map<std::string, Bytes> unstored;

  bool CheckOrCreateDirectory(std::string szDir);
  /// False for no bytes or no name. Modes are those of FileMode.
  bool WriteToFile(std::string szFileName, const Bytes& bytes, int mode = int(FileMode::Create));
  bool WriteToFile2(std::string szFileName, int wwwId);
  std::optional<Bytes> ReadFromFile(std::string szFileName);
  std::optional<std::vector<std::string>> ReadAllLines(std::string szFileName);
  std::optional<std::string> ReadAllText(std::string szFileName);
  void RenameFile(std::string szSrcFile, std::string szDstFile);
  void CopyFile(std::string szSrcFile, std::string szDstFile);

  /// Without `access` for reading and writing, or for writing alone where it appends. Nothing for an empty path.
  Shared<FileStream> Open(std::string path, int mode, std::optional<int> access = {}, int share = OpenFile::nobody);
  void Close(Shared<FileStream> TheStream);
  /// The same for one that is written as text.
  void Close(Shared<TextWriter> TheStream, std::string szPath);
};

}  // namespace dance
