// What materials show: pictures, and targets that cameras draw into. Rows count from the bottom.
#pragma once
#include "engine/drawing/gl.h"
#include "engine/math.h"

namespace dance {

class Texture : public Object {
  PLAIN_CLASS(Texture, Object)
 public:
  static constexpr int largestSide = 8192;

  std::string name;
  bool smooth = true;   // blends between pixels
  bool repeats = true;  // is repeated beyond its edges

  int get_width() const { return width_; }
  int get_height() const { return height_; }
  /// Binds it for drawing, with all changes that were applied. With `whole` it isn't repeated beyond its edges.
  void bind(bool whole = false);
  /// One white pixel, for what has no texture.
  static Texture& white();

 protected:
  Texture(int width, int height) { setSize(width, height); }
  void setSize(int width, int height);
  /// Passes the changes to the driver. The texture is already bound.
  virtual void upload() {}
  int width_ = 0, height_ = 0;
  int levels_ = 1;
  gl::TextureName driver_;

 private:
  struct Sampling {
    int near = 0, far = 0, edges = 0, last = 0;
    bool operator==(const Sampling&) const = default;
  };
  Sampling sampling_;  // what the driver was last told
};

ENUM(PictureFormat, RGB24, ARGB32);

/// Pixels that can be read and written. Changes show once they are applied.
class Picture : public Texture {
  PLAIN_CLASS(Picture, Texture)
 public:
  explicit Picture(int width = 1, int height = 1, PictureFormat format = PictureFormat::ARGB32, bool mipLevels = false);

  PictureFormat get_format() const { return format_; }
  int get_levels() const { return levels_; }
  /// Changes the size, and clears all pixels.
  void Resize(int width, int height);
  void Resize(int width, int height, PictureFormat format);
  /// The same, but with these pixels, in the layout of `bytes`.
  void Resize(int width, int height, PictureFormat format, Bytes pixels);

  /// Beyond the edge, the nearest pixel inside counts.
  Color GetPixel(int x, int y) const;
  void SetPixel(int x, int y, Color color);
  /// A block of a mip level, row by row from the bottom.
  std::vector<Color> GetPixels(int x, int y, int width, int height, int level = 0) const;
  void SetPixels(int x, int y, int width, int height, const std::vector<Color>& colors, int level = 0);
  /// Four bytes per pixel: red, green, blue, alpha.
  const Bytes& bytes(int level = 0) const;
  Bytes& bytesToWrite(int level = 0);
  int levelWidth(int level) const { return std::max(1, width_ >> level); }
  int levelHeight(int level) const { return std::max(1, height_ >> level); }

  /// Makes the changes show. The smaller mip levels are computed again from the full picture, unless they are to be kept.
  void Apply(bool keepLevels = false);
  /// Frees the memory of the pixels. From then on the picture can only be shown.
  void DropPixels();
  /// Copies a rectangle of the active render target to a place in this picture.
  void ReadTarget(int x, int y, int width, int height, int toX = 0, int toY = 0);

 private:
  void upload() override;
  void take(Bytes pixels);
  Bytes blank(int level) const;
  void checkBlock(int x, int y, int width, int height, int level) const;

  PictureFormat format_;
  std::vector<Bytes> pixels_;  // by mip level; empty once dropped
  bool wantsLevels_, changed_ = true, dropping_ = false;
};

/// What cameras draw into instead of the screen. They draw onto a separate surface, which has several samples per pixel for
/// smooth edges if there is a graphics card. It is only copied into the texture when that is needed, so a camera can even see
/// its own last picture.
class RenderTarget : public Texture {
  PLAIN_CLASS(RenderTarget, Texture)
 public:
  /// Without depth, what is drawn later covers what was drawn before.
  explicit RenderTarget(int width = 256, int height = 256, bool hasDepth = true)
      : Texture(width, height), hasDepth_(hasDepth) {}

  /// The target that is drawn into and read from. Null is the screen.
  static void set_active(RenderTarget* target);
  static RenderTarget* get_active();
  /// The target that stands for the screen, as large as the window.
  static RenderTarget& screen();

  void Resize(int width, int height);
  /// Lets the driver read pixels from this target.
  void startReading();

 private:
  void upload() override;
  void create();
  void use();

  const bool hasDepth_;
  bool apart_ = true, made_ = false, drawn_ = false;
  gl::FramebufferName surface_, frame_;
  gl::RenderbufferName color_, depth_;
};

}  // namespace dance
