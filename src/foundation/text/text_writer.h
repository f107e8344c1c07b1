// Writes texts to a stream, or collects them when there is none. In scripts:
//
//   local writer = Host.TextWriter(stream)  writer:WriteLine('local a = {}')  writer:Close()
#pragma once
#include "foundation/bytes/streams.h"

namespace dance {

class TextWriter : public Object {
  PLAIN_CLASS(TextWriter, Object)
 public:
  TextWriter() : stream_(make<MemoryStream>()) {}
  explicit TextWriter(Shared<Stream> stream) : stream_(std::move(stream)) {}

  void Write(std::string_view text) { stream_->Write(text); }
  void WriteLine(std::string_view text) { stream_->Write(std::string(text) += '\n'); }
  void Close() { stream_->Close(); }
  /// All that the stream holds.
  std::string get_text() const {
    const auto bytes = stream_->content();
    return {bytes.begin(), bytes.end()};
  }

 private:
  const Shared<Stream> stream_;
};

}  // namespace dance
