// Structures as bytes in the compact protocol, and as Base64 text.
#pragma once
#include "data/records/structure.h"

namespace dance::MusicCodec {

struct ClientThriftSerialize {
  CLASS(ClientThriftSerialize, void)
 public:
  static std::optional<Bytes> Serialize(Structure* tbase);
  /// Lays the fields in the bytes over what the structure holds. What is malformed throws.
  static void DeSerialize(Structure* tbase, const std::optional<Bytes>& bytes);
  static void DeSerialize(Structure* tbase, const std::optional<Bytes>& bytes, int iStartOffset, int iLength);
  /// These two log what fails.
  static std::optional<std::string> SerializeToBase64String(Structure* tbase);
  static void DeSerializeFromBase64String(Structure* tbase, const std::optional<std::string>& szMsg);
  /// Lays the fields that `src` would write over those of `dst`.
  static void CopyClass(Structure* src, Structure* dst);
};

}  // namespace dance::MusicCodec
