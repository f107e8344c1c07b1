// Structures as bytes in the compact protocol, and as Base64 text.
#pragma once
#include "data/records/structure.h"

namespace dance::MusicCodec {

struct ClientThriftSerialize {
  CLASS(ClientThriftSerialize, void)
 public:
  static std::optional<Bytes> Serialize(Structure* tbase);
  /// Overwrites the fields that the bytes contain, and keeps the others. Malformed bytes throw.
  static void DeSerialize(Structure* tbase, const std::optional<Bytes>& bytes);
  static void DeSerialize(Structure* tbase, const std::optional<Bytes>& bytes, int iStartOffset, int iLength);
  /// These two log a failure instead of throwing it.
  static std::optional<std::string> SerializeToBase64String(Structure* tbase);
  static void DeSerializeFromBase64String(Structure* tbase, const std::optional<std::string>& szMsg);
  /// Overwrites in `dst` the fields that `src` would write, and keeps the others.
  static void CopyClass(Structure* src, Structure* dst);
};

}  // namespace dance::MusicCodec
