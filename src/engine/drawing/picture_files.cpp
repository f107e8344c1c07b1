/*
 * Turns PNG and JPEG bytes into pictures, and pictures into PNG, JPEG or EXR bytes. In memory a
 * pixel takes four bytes, even without alpha, and the bottom row comes first, while the files
 * start at the top, so the rows are flipped on the way. decodePicture picks a decoder by the first
 * bytes; the decoder checks the size from the header before it makes room for the pixels, and its
 * result is moved into the picture. Library errors become exceptions, and small wrapper structs
 * then release the libraries' memory.
 */
#include "engine/drawing/picture_files.h"

#include <cstdio>
#include <jpeglib.h>
#include <png.h>
#include <tinyexr.h>

#include <algorithm>
#include <memory>

#include "engine/asset.h"
#include "engine/log.h"

namespace dance {

namespace {

constexpr std::size_t mostMemory = 128 << 20;  // how much reading a picture may take, in bytes
/// Progressive JPEG files take about ten passes over the whole picture. Each takes time, however little data it has.
constexpr int mostPasses = 32;

void checkSize(std::size_t width, std::size_t height, std::size_t bytesOfPixel = 4) {
  // The sides are checked before they are multiplied. At 4 bytes per pixel the limit is 33,554,432
  // pixels, such as 8192 x 4096; at 10 bytes it drops to 13,421,772.
  if (!width || !height || width > Picture::largestSide || height > Picture::largestSide ||
      width * height > mostMemory / bytesOfPixel)
    throw std::length_error("a picture of " + std::to_string(width) + " x " + std::to_string(height) + " pixels is too large");
}

/// The contents of a file. A picture only takes them over once the whole file has been read.
struct Decoded {
  // The size must stay ahead of the pixels: their initializer uses it, and members are set in the
  // order of declaration.
  std::size_t width, height;
  PictureFormat format;
  Bytes pixels = Bytes(4 * width * height);
};

// ---- JPEG. The library reports errors to a function that must not return. It can throw, as the C frames can be unwound.

struct JpegErrors : jpeg_error_mgr {
  JpegErrors() {
    jpeg_std_error(this);
    error_exit = [](j_common_ptr info) {
      char text[JMSG_LENGTH_MAX];
      info->err->format_message(info, text);
      throw std::runtime_error(text);
    };
    // Drops warnings, which the library would otherwise print, about damage that it can read past.
    output_message = [](j_common_ptr) {};
  }
};

struct JpegReader : jpeg_decompress_struct {
  JpegErrors errors;
  jpeg_progress_mgr passes{};
  JpegReader() {
    // The error handler comes first, since creating the decompressor can already fail. The
    // progress monitor comes last, since creation clears the other fields. Both pointers lead into
    // this object, so it must not be copied.
    err = &errors;
    jpeg_create_decompress(this);
    passes.progress_monitor = [](j_common_ptr info) {
      if (reinterpret_cast<j_decompress_ptr>(info)->input_scan_number > mostPasses)
        throw std::length_error("a JPEG file has more than " + std::to_string(mostPasses) + " passes");
    };
    progress = &passes;
  }
  ~JpegReader() { jpeg_destroy_decompress(this); }
};

struct JpegWriter : jpeg_compress_struct {
  JpegErrors errors;
  unsigned char* data = nullptr;
  unsigned long size = 0;
  JpegWriter() {
    err = &errors;
    jpeg_create_compress(this);
    // Starting from a null pointer makes the library allocate the buffer with malloc, so the
    // destructor has to free it. The final address and size are stored by jpeg_finish_compress.
    jpeg_mem_dest(this, &data, &size);
  }
  ~JpegWriter() {
    jpeg_destroy_compress(this);
    std::free(data);
  }
};

Decoded decodeJpeg(std::span<const std::uint8_t> file) {
  JpegReader reader;
  jpeg_mem_src(&reader, file.data(), file.size());
  jpeg_read_header(&reader, TRUE);
  // For files with several passes, the library also keeps the whole picture in memory, with 16 bits for each colour component.
  const int kept = jpeg_has_multiple_scans(&reader) ? 2 * reader.num_components : 0;
  // Has to come before jpeg_start_decompress, which allocates the buffers and reads all passes of
  // a progressive file. With three components such a file counts as 4 + 2 * 3 = 10 bytes per
  // pixel.
  checkSize(reader.image_width, reader.image_height, std::size_t(4 + kept));
  // Reading the header sets a default here, so the choice has to follow it. The fourth byte is
  // filled with 255.
  reader.out_color_space = JCS_EXT_RGBA;
  jpeg_start_decompress(&reader);
  Decoded picture{reader.output_width, reader.output_height, PictureFormat::RGB24};
  while (reader.output_scanline < reader.output_height) {
    JSAMPROW to = picture.pixels.data() + (picture.height - 1 - reader.output_scanline) * 4 * picture.width;
    jpeg_read_scanlines(&reader, &to, 1);
  }
  jpeg_finish_decompress(&reader);
  return picture;
}

// ---- PNG

struct PngImage : png_image {
  PngImage() : png_image() { version = PNG_IMAGE_VERSION; }
  ~PngImage() { png_image_free(this); }
  // The library's simplified functions return 0 on failure and leave the reason in message.
  void check(int good) const {
    if (!good) throw std::runtime_error(message);
  }
};

/// Leaves out the parts that the pixels don't need. The library would unpack them all, and a short compressed text can expand
/// to any size.
Bytes withoutTexts(std::span<const std::uint8_t> file) {
  constexpr std::string_view needed[] = {"IHDR", "PLTE", "IDAT", "IEND", "tRNS", "gAMA", "cHRM", "sRGB"};
  constexpr std::size_t mark = 8, around = 12;  // in bytes: the file's mark; a part's length, name and checksum around its data
  Bytes out(file.begin(), file.begin() + std::ptrdiff_t(std::min(mark, file.size())));
  for (file = file.subspan(out.size()); file.size() >= around;) {
    // The length is stored with its highest byte first and counts the data alone: a header part
    // with 13 bytes of data takes 25 in all.
    const std::size_t length = std::size_t(file[0]) << 24 | std::size_t(file[1]) << 16 | std::size_t(file[2]) << 8 | file[3];
    // A part that is cut off by the end of the file is passed on as it is, and the library judges
    // it.
    const auto part = file.first(std::min(around + length, file.size()));
    if (std::ranges::count(needed, asText(part.subspan(4, 4)))) out.insert(out.end(), part.begin(), part.end());
    file = file.subspan(part.size());
  }
  return out;
}

Decoded decodePng(std::span<const std::uint8_t> whole) {
  // The library reads from this copy until the pixels are finished, so it has to outlive the
  // image.
  const Bytes file = withoutTexts(whole);
  PngImage image;
  image.check(png_image_begin_read_from_memory(&image, file.data(), file.size()));
  checkSize(image.width, image.height);
  // The format still describes the file here, and a tRNS part counts as alpha too. It has to be
  // read before the next statement replaces it with the layout wanted in memory.
  Decoded picture{image.width, image.height,
                  image.format & PNG_FORMAT_FLAG_ALPHA ? PictureFormat::ARGB32 : PictureFormat::RGB24};
  image.format = PNG_FORMAT_RGBA;
  // A negative stride counts rows from the bottom.
  image.check(png_image_finish_read(&image, nullptr, picture.pixels.data(), -png_int_32(4 * image.width), nullptr));
  return picture;
}

}  // namespace

Bytes encodePng(const Picture& picture) {
  PngImage image;
  image.width = png_uint_32(picture.get_width());
  image.height = png_uint_32(picture.get_height());
  const bool alpha = picture.get_format() == PictureFormat::ARGB32;
  image.format = alpha ? PNG_FORMAT_RGBA : PNG_FORMAT_RGB;
  Bytes narrow;
  if (!alpha) {
    const auto& wide = picture.bytes();
    narrow.reserve(wide.size() / 4 * 3);
    // Drops each fourth byte: 2 x 2 pixels shrink from 16 bytes to 12, with 6 in a row.
    for (std::size_t i = 0; i < wide.size(); i += 4) narrow.insert(narrow.end(), {wide[i], wide[i + 1], wide[i + 2]});
  }
  const void* pixels = alpha ? picture.bytes().data() : narrow.data();
  const png_int_32 stride = -png_int_32(PNG_IMAGE_ROW_STRIDE(image));
  // This is an upper bound, worked out from the size and format set above. Writing replaces it
  // with the true length, to which the buffer is then cut.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  Bytes file(size);
  image.check(png_image_write_to_memory(&image, file.data(), &size, 0, pixels, stride, nullptr));
  file.resize(size);
  return file;
}

Bytes encodeJpeg(const Picture& picture, int quality) {
  JpegWriter writer;
  writer.image_width = JDIMENSION(picture.get_width());
  writer.image_height = JDIMENSION(picture.get_height());
  writer.input_components = 4;
  writer.in_color_space = JCS_EXT_RGBX;  // how the picture keeps its pixels
  // The defaults depend on the input colour space, so that is set before, and the quality, which
  // adjusts the defaults, after.
  jpeg_set_defaults(&writer);
  jpeg_set_quality(&writer, std::clamp(quality, 0, 100), TRUE);
  jpeg_start_compress(&writer, TRUE);
  auto* const pixels = const_cast<std::uint8_t*>(picture.bytes().data());  // the library only reads them
  while (writer.next_scanline < writer.image_height) {
    JSAMPROW line = pixels + std::size_t(writer.image_height - 1 - writer.next_scanline) * 4 * writer.image_width;
    jpeg_write_scanlines(&writer, &line, 1);
  }
  jpeg_finish_compress(&writer);
  // Copies the bytes, because the writer frees its buffer on return.
  return {writer.data, writer.data + writer.size};
}

Bytes encodeExr(const Picture& picture, int flags) {
  const int width = picture.get_width(), height = picture.get_height();
  const std::size_t count = std::size_t(width) * std::size_t(height);
  // The format has one plane per channel, sorted by name.
  std::vector<float> planes[4];
  const auto& pixels = picture.bytes();
  for (std::size_t plane = 0; plane < 4; ++plane) {
    planes[plane].resize(count);
    for (std::size_t i = 0; i < count; ++i) {
      // Here i counts pixels from the top left, and planes 0 to 3 take bytes 3 to 0 of a pixel. In
      // a 2 x 2 picture i = 1 is row 1, column 1: alpha is byte 15 and red byte 12.
      const std::size_t row = std::size_t(height) - 1 - i / std::size_t(width);
      planes[plane][i] = float(pixels[4 * (row * std::size_t(width) + i % std::size_t(width)) + 3 - plane]) / 255;
    }
  }
  EXRHeader header;
  InitEXRHeader(&header);
  EXRChannelInfo channels[4] = {};
  int kinds[4], written[4];
  for (int i = 0; i < 4; ++i) {
    channels[i].name[0] = "ABGR"[i];
    kinds[i] = TINYEXR_PIXELTYPE_FLOAT;
    written[i] = flags & 1 ? TINYEXR_PIXELTYPE_FLOAT : TINYEXR_PIXELTYPE_HALF;
  }
  header.num_channels = 4;
  header.channels = channels;
  header.pixel_types = kinds;
  header.requested_pixel_types = written;
  // If several compression flags are set, the highest wins: 12 gives PIZ, while 3 gives ZIP with
  // full floats.
  header.compression_type = flags & 8   ? TINYEXR_COMPRESSIONTYPE_PIZ
                            : flags & 4 ? TINYEXR_COMPRESSIONTYPE_RLE
                            : flags & 2 ? TINYEXR_COMPRESSIONTYPE_ZIP
                                        : TINYEXR_COMPRESSIONTYPE_NONE;
  EXRImage image;
  InitEXRImage(&image);
  unsigned char* data[4];
  for (int i = 0; i < 4; ++i) data[i] = reinterpret_cast<unsigned char*>(planes[i].data());
  image.num_channels = 4;
  image.images = data;
  image.width = width;
  image.height = height;
  unsigned char* file = nullptr;
  const char* error = nullptr;
  const std::size_t size = SaveEXRImageToMemory(&image, &header, &file, &error);
  // Owns the library's buffer from here on, so it is also freed if copying it throws.
  const std::unique_ptr<unsigned char, decltype(&std::free)> owner(file, std::free);
  if (!size) {
    // The text is copied first, because the next call frees it.
    const std::string reason = error ? error : "the EXR file can not be written";
    FreeEXRErrorMessage(error);
    throw std::runtime_error(reason);
  }
  return {file, file + size};
}

void decodePicture(std::span<const std::uint8_t> file, Picture& into) {
  constexpr std::uint8_t jpeg[] = {0xff, 0xd8}, png[] = {0x89, 'P', 'N', 'G'};
  const auto startsWith = [&](std::span<const std::uint8_t> mark) {
    return file.size() > mark.size() && std::equal(mark.begin(), mark.end(), file.begin());
  };
  if (!startsWith(jpeg) && !startsWith(png)) throw std::invalid_argument("this is neither a PNG nor a JPEG file");
  // Everything that can fail on a broken file happens here, before the target is touched.
  Decoded picture = startsWith(jpeg) ? decodeJpeg(file) : decodePng(file);
  into.Resize(int(picture.width), int(picture.height), picture.format, std::move(picture.pixels));
  into.Apply();
}
bool tryDecodePicture(std::span<const std::uint8_t> file, Picture& into) {
  try {
    decodePicture(file, into);
    return true;
  } catch (const std::exception& failure) {
    engine_log::error("a picture can not be read: " + std::string(failure.what()));
    return false;
  }
}

namespace {
/// Loads the pictures that scenes refer to.
Shared<Object> loadPicture(const std::string& name, Bytes bytes) {
  auto picture = make<Picture>(1, 1, PictureFormat::ARGB32, true);
  picture->name = name;
  decodePicture(bytes, *picture);
  return picture;
}
// Both endings can share a function because decodePicture goes by the contents: a JPEG file named
// .png loads as well.
const AssetLoader png{".png", loadPicture}, jpeg{".jpg", loadPicture};
}  // namespace

}  // namespace dance
