// LZMA containers for host code and scripts.
#pragma once
#include "foundation/bytes/streams.h"

namespace dance {

class SevenZipUtility : public Object {
  CLASS(SevenZipUtility, Object)
 public:
  SevenZipUtility() { HOTFIX_NEW(); }
  static SevenZipUtility* get_Instance();
  // Instances have no state. There are three because scripts may ask for any of them.
  static SevenZipUtility* GetThreadInstance1();
  static SevenZipUtility* GetThreadInstance2();

  Bytes CompressData(const Bytes& bData, int iLen);
  /// False for an empty path or an empty input file; the output then stays as it was. The two paths may be the same.
  bool CompressFile(std::string szInFile, std::string szOutFile);
  /// Nothing if the bytes aren't a container, or if they are a damaged one, which is logged.
  std::optional<Bytes> DecompressData(const Bytes& bInData, int iStartOffset, int iInLength);
  /// Unpacks a container into the stream. Returns false, and leaves the stream empty, if the bytes aren't a container or it is
  /// damaged. One that ends after its header counts as empty.
  bool DecompressDataNoAlloc(const Bytes& bInData, int iStartOffset, int iInLength, Shared<MemoryStream> outStream);
  bool DecompressFile(std::string szInFile, std::string szOutFile);

 private:
  bool IsCompressFile(const Bytes& bData, int iStartOffset, int iLength);
};

}  // namespace dance
