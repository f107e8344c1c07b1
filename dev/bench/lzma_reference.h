// Decodes one of the client's containers with liblzma alone, to compare the speed.
#pragma once
#include <lzma.h>

#include "foundation/bytes/lzma_container.h"

namespace dance {

/// Returns whether the container was whole.
inline bool decodeWithLzmaAlone(const Bytes& container, Bytes& out) {
  lzma_stream stream = LZMA_STREAM_INIT;
  if (lzma_alone_decoder(&stream, UINT64_MAX) != LZMA_OK) return false;
  stream.next_in = container.data() + sizeof lzma_container::magic;
  stream.avail_in = container.size() - sizeof lzma_container::magic;
  stream.next_out = out.data();
  stream.avail_out = out.size();
  const bool good = lzma_code(&stream, LZMA_RUN) == LZMA_STREAM_END;
  lzma_end(&stream);
  return good;
}

}  // namespace dance
