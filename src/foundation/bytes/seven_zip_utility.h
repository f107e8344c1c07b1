// The LZMA container as host code and scripts know it.
#pragma once
#include "foundation/bytes/streams.h"

namespace dance {

class SevenZipUtility : public Object {
  CLASS(SevenZipUtility, Object)
 public:
  SevenZipUtility() { HOTFIX_NEW(); }
  static SevenZipUtility* get_Instance();
  // Instances keep nothing between calls; there are three because callers on worker threads ask for theirs.
  static SevenZipUtility* GetThreadInstance1();
  static SevenZipUtility* GetThreadInstance2();

  Bytes CompressData(const Bytes& bData, int iLen);
  /// False, with the output as it was, for an empty path or input. The paths may be the same.
  bool CompressFile(std::string szInFile, std::string szOutFile);
  /// Nothing for bytes that are no container, and for a damaged one, which is logged.
  std::optional<Bytes> DecompressData(const Bytes& bInData, int iStartOffset, int iInLength);
  /// Whether the bytes are a container; its content is then in the stream, unless there was none.
  bool DecompressDataNoAlloc(const Bytes& bInData, int iStartOffset, int iInLength, Shared<MemoryStream> outStream);
  bool DecompressFile(std::string szInFile, std::string szOutFile);

 private:
  bool IsCompressFile(const Bytes& bData, int iStartOffset, int iLength);
};

}  // namespace dance
