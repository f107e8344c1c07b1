/*
 * Writes small pictures to files and reads them back, then feeds the decoder damaged data, and
 * last checks block access and mip levels. The file tests start from corner(), whose single red
 * quarter reveals rows or columns in the wrong order. A failed decode has to leave the picture as
 * it was.
 */
#include "engine/drawing/picture_files.h"
#include "script.h"

namespace dance {
namespace {

/// Makes a picture with a red lower left corner.
Shared<Picture> corner(PictureFormat format) {
  auto picture = make<Picture>(16, 8, format);
  picture->name = "corner";
  for (int y = 0; y < 8; ++y)
    for (int x = 0; x < 16; ++x) picture->SetPixel(x, y, x < 8 && y < 4 ? Color(1, 0, 0, 0.2f) : Color(0, 0, 1, 1));
  return picture;
}

TEST(Picture, FilesKeepPixelsAndRowOrder) {
  for (const auto format : {PictureFormat::RGB24, PictureFormat::ARGB32}) {
    const auto picture = corner(format), read = make<Picture>();
    decodePicture(encodePng(*picture), *read);
    EXPECT_EQ(read->bytes(), picture->bytes());
    EXPECT_EQ(read->get_format(), format);
    // JPEG loses detail, so the pixels are compared only roughly, well inside the red and the blue
    // area.
    decodePicture(encodeJpeg(*picture, 95), *read);
    EXPECT_EQ(read->get_width(), 16);
    EXPECT_GT(read->GetPixel(2, 1).r, 0.9f);
    EXPECT_GT(read->GetPixel(2, 6).b, 0.9f);
  }
  const auto size = [](int flags) { return encodeExr(*corner(PictureFormat::ARGB32), flags).size(); };
  // Full floats take 2 bytes more than half floats in each of 4 channels of 128 pixels, so 1024
  // more; the -1 lets exactly that much pass.
  EXPECT_GT(size(1), size(0) + 16 * 8 * 4 * 2 - 1) << "full floats";
  for (const int packed : {2, 4, 8}) EXPECT_LT(size(packed), size(0));
  const Bytes exr = encodeExr(*corner(PictureFormat::ARGB32), 2);
  EXPECT_EQ(std::string(exr.begin(), exr.begin() + 4), "v/1\x01");
}

TEST(Picture, RefusesBrokenAndHugeFiles) {
  auto picture = make<Picture>();
  Bytes cut = encodePng(*corner(PictureFormat::RGB24));
  cut.resize(cut.size() / 2);
  for (auto file : {Bytes(), Bytes{1, 2, 3}, cut, Bytes{0xff, 0xd8, 0xff}}) EXPECT_THROW(decodePicture(file, *picture), std::exception);
  EXPECT_EQ(picture->get_width(), 1) << "it stays as it was";
  Bytes huge = encodeJpeg(*corner(PictureFormat::RGB24));
  const std::uint8_t frame[] = {0xff, 0xc0};  // height and width begin five bytes later
  const auto at = std::search(huge.begin(), huge.end(), std::begin(frame), std::end(frame));
  ASSERT_NE(at, huge.end());
  // These are the high bytes of both sizes: a height of 8 becomes 0x7f08 = 32520. The file stays
  // tiny, so the header alone must lead to the refusal.
  at[5] = at[7] = 0x7f;
  EXPECT_THROW(decodePicture(huge, *picture), std::length_error);
}

TEST(Picture, BlocksAndMipLevels) {
  auto picture = make<Picture>(4, 4, PictureFormat::ARGB32, true);
  EXPECT_EQ(picture->get_levels(), 3);
  picture->SetPixels(0, 0, 2, 2, std::vector<Color>(4, {1, 1, 1, 1}));
  picture->Apply();
  EXPECT_EQ(picture->GetPixels(0, 0, 2, 2, 1), (std::vector<Color>{{1, 1, 1, 1}, {0, 0, 0, 0}, {0, 0, 0, 0}, {0, 0, 0, 0}}));
  // Level 2 is a single pixel, the mean of all 16, of which 4 are white: 0.25.
  EXPECT_NEAR(picture->GetPixels(0, 0, 1, 1, 2)[0].r, 0.25f, 0.01f);
  EXPECT_THROW(picture->GetPixels(3, 0, 2, 1), std::out_of_range);
  EXPECT_THROW(picture->SetPixels(0, 0, 2, 2, {{1, 1, 1}}), std::out_of_range);
  picture->DropPixels();
  EXPECT_THROW(picture->GetPixel(0, 0), std::runtime_error);
  EXPECT_EQ(lua("p = Picture(2, 2) p:SetPixels(0, 1, 1, 1, {Color(1, 0, 0)}) p:Apply() return p:GetPixel(0, 1).r, #p:GetPixels(0, 0, 2, 2), p.format"),
            "1.0 4 ARGB32");
}

}  // namespace
}  // namespace dance
