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
  bool repeats = true;  // goes on beyond its edges

  int get_width() const { return width_; }
  int get_height() const { return height_; }
  /// Binds it for drawing, with everything that was applied to it. A texture that is shown whole ends at its edges.
  void bind(bool whole = false);
  /// One white pixel, for what has no texture.
  static Texture& white();

 protected:
  Texture(int width, int height) { setSize(width, height); }
  void setSize(int width, int height);
  /// Brings what changed to the driver; the texture is bound.
  virtual void upload() {}
  int width_ = 0, height_ = 0;
  int levels_ = 1;
  gl::TextureName driver_;

 private:
  struct Sampling {
    int near = 0, far = 0, edges = 0, last = 0;
    bool operator==(const Sampling&) const = default;
  };
  Sampling sampling_;  // as the driver has it
};

ENUM(PictureFormat, RGB24, ARGB32);

/// Pixels that can be read and written. Changes show once they are applied.
class Picture : public Texture {
  PLAIN_CLASS(Picture, Texture)
 public:
  explicit Picture(int width = 1, int height = 1, PictureFormat format = PictureFormat::ARGB32, bool mipLevels = false);

  PictureFormat get_format() const { return format_; }
  int get_levels() const { return levels_; }
  /// Another size, and all pixels clear.
  void Resize(int width, int height);
  void Resize(int width, int height, PictureFormat format);
  /// With these pixels, as `bytes` has them.
  void Resize(int width, int height, PictureFormat format, Bytes pixels);

  /// A pixel beyond the edge is the nearest one inside.
  Color GetPixel(int x, int y) const;
  void SetPixel(int x, int y, Color color);
  /// A block of a mip level, row by row from the bottom.
  std::vector<Color> GetPixels(int x, int y, int width, int height, int level = 0) const;
  void SetPixels(int x, int y, int width, int height, const std::vector<Color>& colors, int level = 0);
  /// Four bytes a pixel: red, green, blue, alpha.
  const Bytes& bytes(int level = 0) const;
  Bytes& bytesToWrite(int level = 0);
  int levelWidth(int level) const { return std::max(1, width_ >> level); }
  int levelHeight(int level) const { return std::max(1, height_ >> level); }

  /// Shows the changes; the smaller mip levels are made anew from the full picture unless they are kept.
  void Apply(bool keepLevels = false);
  /// Gives the memory of the pixels back. From then on the picture can only be shown.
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

/// What a camera draws into when not onto the screen. The drawing goes to a surface of its own, with several samples to the
/// pixel for smooth edges, and is brought over when the picture is looked at: so a camera can even see its own last picture.
class RenderTarget : public Texture {
  PLAIN_CLASS(RenderTarget, Texture)
 public:
  /// Without depth, what is drawn later covers what was drawn before.
  explicit RenderTarget(int width = 256, int height = 256, bool hasDepth = true)
      : Texture(width, height), hasDepth_(hasDepth) {}

  /// Where drawing and read-back happen; the screen for none.
  static void set_active(RenderTarget* target);
  static RenderTarget* get_active();
  /// Everything drawn without another target, at the size of the window.
  static RenderTarget& screen();

  void Resize(int width, int height);
  /// Makes it what the driver reads pixels from.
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
