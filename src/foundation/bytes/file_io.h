// Reads and writes whole files for host code and scripts. Failures of reading and writing are logged. Opening, renaming,
// copying and making folders throw instead.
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

  /// Returns the bytes of a finished download by its id. The download manager sets this function.
  inline static std::function<std::optional<Bytes>(int wwwId)> downloaded;

  /// New schemas that couldn't be stored, such as on a full device: their contents by path. ReadFromFile returns these instead.
  inline static std::map<std::string, Bytes> unstored;

  bool CheckOrCreateDirectory(std::string szDir);
  /// False without bytes or a name, and when writing fails. `mode` is a FileMode.
  bool WriteToFile(std::string szFileName, const Bytes& bytes, int mode = int(FileMode::Create));
  bool WriteToFile2(std::string szFileName, int wwwId);
  std::optional<Bytes> ReadFromFile(std::string szFileName);
  std::optional<std::vector<std::string>> ReadAllLines(std::string szFileName);
  std::optional<std::string> ReadAllText(std::string szFileName);
  void RenameFile(std::string szSrcFile, std::string szDstFile);
  void CopyFile(std::string szSrcFile, std::string szDstFile);

  /// Without `access` the file is opened for reading and writing, or only for writing if it appends. Null for an empty path.
  Shared<FileStream> Open(std::string path, int mode, std::optional<int> access = {}, int share = OpenFile::nobody);
  void Close(Shared<FileStream> TheStream);
  /// The same for a file that is written as text.
  void Close(Shared<TextWriter> TheStream, std::string szPath);
};

}  // namespace dance
