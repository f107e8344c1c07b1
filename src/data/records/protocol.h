// The stream that structures are read from and written to.
#pragma once
#include "data/codec/compact_protocol.h"
#include "engine/binding/class_table.h"

namespace dance {

/// The compact protocol over a stream in memory.
class TProtocol : public Object {
  PLAIN_CLASS(TProtocol, Object)
  Bytes stream_;

 public:
  CompactReader in;
  CompactWriter out;

  explicit TProtocol(Bytes stream = {}) : stream_(std::move(stream)), in(stream_) {}
  /// The bytes that have been written so far.
  Bytes get_Written() const { return {out.bytes().begin(), out.bytes().end()}; }
};

}  // namespace dance
