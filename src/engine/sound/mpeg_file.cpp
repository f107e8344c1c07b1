#include <mpg123.h>

#include "engine/sound/sound_file.h"

namespace dance {

namespace {

class MpegReader : public SoundReader {
 public:
  explicit MpegReader(std::shared_ptr<const Bytes> file)
      : file_(std::move(file)), decoder_(mpg123_new(nullptr, nullptr), &mpg123_delete) {
    mpg123_handle* const d = decoder_.get();
    // A file has only one sample rate: whatever was appended to it with another one is left out.
    mpg123_param(d, MPG123_ADD_FLAGS, MPG123_QUIET | MPG123_FORCE_STEREO | MPG123_SKIP_ID3V2 | MPG123_NO_FRANKENSTEIN, 0);
    // A frame's data may begin many frames earlier, if those are quiet and leave room. After a seek they are decoded first.
    mpg123_param(d, MPG123_PREFRAMES, 16, 0);
    mpg123_format_none(d);
    mpg123_format2(d, 0, MPG123_STEREO, MPG123_ENC_SIGNED_16);
    mpg123_replace_reader_handle(d, &take, &move, nullptr);
    int channels, encoding;
    if (mpg123_open_handle(d, this) != MPG123_OK || mpg123_getformat(d, &rate_, &channels, &encoding) != MPG123_OK)
      throw std::runtime_error(std::string("the MPEG sound can not be read: ") + mpg123_strerror(d));
  }

  int rate() const { return int(rate_); }
  /// Counts the samples, since the length that the file states may be wrong.
  std::int64_t length() {
    const bool counted = mpg123_scan(decoder_.get()) == MPG123_OK;
    return counted ? std::max<std::int64_t>(mpg123_length(decoder_.get()), 0) : 0;
  }

  std::size_t read(std::span<StereoSample> buffer) override {
    std::size_t all = 0;
    for (int state = MPG123_OK; state == MPG123_OK && all < buffer.size_bytes();) {
      std::size_t more = 0;
      state = mpg123_read(decoder_.get(), reinterpret_cast<unsigned char*>(buffer.data()) + all, buffer.size_bytes() - all,
                          &more);
      all += more;
    }
    return all / sizeof(StereoSample);
  }
  void seek(std::int64_t sample) override { mpg123_seek(decoder_.get(), sample, SEEK_SET); }

 private:
  // The decoder calls these two to read and seek in the file, which is in memory.
  static ssize_t take(void* self, void* to, std::size_t count) {
    auto& reader = *static_cast<MpegReader*>(self);
    count = std::min(count, reader.file_->size() - reader.at_);
    std::copy_n(reader.file_->data() + reader.at_, count, static_cast<std::uint8_t*>(to));
    reader.at_ += count;
    return ssize_t(count);
  }
  static off_t move(void* self, off_t by, int from) {
    auto& reader = *static_cast<MpegReader*>(self);
    const auto size = off_t(reader.file_->size());
    const off_t to = by + (from == SEEK_SET ? 0 : from == SEEK_CUR ? off_t(reader.at_) : size);
    if (to < 0 || to > size) return -1;
    reader.at_ = std::size_t(to);
    return to;
  }

  const std::shared_ptr<const Bytes> file_;
  std::size_t at_ = 0;
  long rate_ = 0;
  const std::unique_ptr<mpg123_handle, decltype(&mpg123_delete)> decoder_;
};

}  // namespace

Sound readMpeg(Bytes file) {
  const auto kept = std::make_shared<const Bytes>(std::move(file));
  MpegReader first(kept);
  const auto length = first.length();
  if (!length) throw std::runtime_error("the MPEG sound is empty");
  return {first.rate(), length, [kept] { return std::make_unique<MpegReader>(kept); }};
}

}  // namespace dance
