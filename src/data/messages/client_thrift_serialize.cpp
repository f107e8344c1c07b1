/*
 * Lets a structure write itself to a TProtocol or read itself from one, and builds the Base64 and
 * copy functions on that. Serialize returns nothing for a null structure, and DeSerialize does
 * nothing when the structure or the bytes are missing. CopyClass relies on both, as it is a round
 * trip through bytes.
 */
#include "data/messages/client_thrift_serialize.h"

#include "data/messages/messages.h"  // including it somewhere makes the messages known to scripts
#include "foundation/bytes/byte_reader.h"
#include "foundation/log/client_log.h"
#include "foundation/text/base64.h"

namespace dance::MusicCodec {

std::optional<Bytes> ClientThriftSerialize::Serialize(Structure* tbase) {
  HOTFIX_STATIC(Serialize, tbase);
  if (!tbase) return std::nullopt;
  const auto protocol = make<TProtocol>();
  tbase->Write(protocol);
  return protocol->get_Written();
}

void ClientThriftSerialize::DeSerialize(Structure* tbase, const std::optional<Bytes>& bytes) {
  HOTFIX_STATIC(DeSerialize, tbase, bytes);
  if (tbase && bytes) tbase->Read(make<TProtocol>(*bytes));
}

void ClientThriftSerialize::DeSerialize(Structure* tbase, const std::optional<Bytes>& bytes, int iStartOffset, int iLength) {
  HOTFIX_STATIC(DeSerialize, tbase, bytes, iStartOffset, iLength);
  if (!tbase || !bytes) return;
  // The signs are checked before the conversion to size_t, so the sum can't wrap. Of 10 bytes,
  // offset 4 with length 6 is accepted and length 7 throws. An empty range at the very end is
  // accepted too.
  if (iStartOffset < 0 || iLength < 0 || std::size_t(iStartOffset) + std::size_t(iLength) > bytes->size())
    throw std::out_of_range("the bytes to read lie outside the array");
  const auto from = bytes->begin() + iStartOffset;
  tbase->Read(make<TProtocol>(Bytes(from, from + iLength)));
}

// The try block spans the whole function, so an exception from writing the structure is logged as
// well, and the caller gets nullopt.
std::optional<std::string> ClientThriftSerialize::SerializeToBase64String(Structure* tbase) try {
  HOTFIX_STATIC(SerializeToBase64String, tbase);
  const auto bytes = Serialize(tbase);
  // Serialize reports a null structure just by returning nothing; throwing here brings that case
  // into the log.
  if (!bytes) throw std::invalid_argument("there is no structure");
  return toBase64(asText(*bytes));
} catch (const std::exception& e) {
  ClientLog::Instance->LogError(std::string("SerializeToBase64String is exception, error : ") + e.what());
  return std::nullopt;
}

void ClientThriftSerialize::DeSerializeFromBase64String(Structure* tbase, const std::optional<std::string>& szMsg) try {
  HOTFIX_STATIC(DeSerializeFromBase64String, tbase, szMsg);
  if (!szMsg) throw std::invalid_argument("there is no text");
  DeSerialize(tbase, fromBase64(*szMsg));
} catch (const std::exception& e) {
  ClientLog::Instance->LogError(std::string("DeSerializeFromBase64String is exception, error : ") + e.what());
}

void ClientThriftSerialize::CopyClass(Structure* src, Structure* dst) {
  HOTFIX_STATIC(CopyClass, src, dst);
  // The values reach dst as bytes, so the two share no nested object afterwards.
  if (src && dst) DeSerialize(dst, Serialize(src));
}

// DeSerialize has two forms, so its bare name would be ambiguous; OVERLOAD picks each by its
// parameter types.
MEMBERS(ClientThriftSerialize) {
  return {HOST_CONSTRUCTOR, METHOD(Serialize), OVERLOAD(DeSerialize, Structure*, const std::optional<Bytes>&),
          OVERLOAD(DeSerialize, Structure*, const std::optional<Bytes>&, int, int), METHOD(SerializeToBase64String),
          METHOD(DeSerializeFromBase64String), METHOD(CopyClass)};
}

}  // namespace dance::MusicCodec
