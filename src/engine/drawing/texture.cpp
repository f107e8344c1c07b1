/*
 * Keeps pictures and camera targets in step with the driver's textures, doing the work as late as
 * possible. Writing to a picture only touches bytes in memory; Apply marks them as changed, and
 * the next bind has upload send them. Drawing into a target sets a flag, and upload or
 * startReading then copies the drawn surface into the texture. The active target is shared state:
 * it decides where drawing goes, what ReadTarget reads, and which target upload must leave alone.
 */
#include "engine/drawing/texture.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstring>
#include <span>

namespace dance {

Texture& Texture::white() {
  static auto& white = *new Shared<Picture>([] {
    auto picture = make<Picture>();
    // No Apply is needed: changed_ starts out true, so the first bind sends this pixel.
    picture->SetPixel(0, 0, {1, 1, 1, 1});
    return picture;
  }());
  return *white;
}

void Texture::setSize(int width, int height) {
  // Checked before anything is stored, so a refused size leaves the old one in place.
  if (width < 1 || height < 1 || width > largestSide || height > largestSide)
    throw std::invalid_argument("a picture can not be " + std::to_string(width) + " x " + std::to_string(height));
  width_ = width;
  height_ = height;
}

// The texture must be bound before upload, which writes to the bound one. Settings are sent only
// when they differ from the last ones; sampling_ starts as zeros, which match no filter, so the
// first bind sends them.
void Texture::bind(bool whole) {
  glBindTexture(GL_TEXTURE_2D, driver_());
  upload();
  const int soft = gl::software ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR_MIPMAP_LINEAR;
  const Sampling wanted{.near = smooth ? GL_LINEAR : GL_NEAREST,
                        .far = levels_ == 1 ? wanted.near : smooth ? soft : GL_NEAREST_MIPMAP_NEAREST,
                        .edges = repeats && !whole ? GL_REPEAT : GL_CLAMP_TO_EDGE,
                        .last = levels_ - 1};
  if (wanted == sampling_) return;
  sampling_ = wanted;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, wanted.near);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, wanted.far);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wanted.edges);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wanted.edges);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, wanted.last);
}

// ---- pictures

namespace {
// Rounds to the nearest byte: 0.5 gives 127.5 + 0.5 = 128.
std::uint8_t toByte(float v) { return std::uint8_t(std::clamp(v, 0.f, 1.f) * 255 + 0.5f); }
// The byte offset of a pixel: at(4, 1, 2) is 4 * (2 * 4 + 1) = 36. With x 0 and y the height, it
// is the size of the whole block.
std::size_t at(int width, int x, int y) { return 4 * (std::size_t(y) * std::size_t(width) + std::size_t(x)); }
/// Makes all pixels opaque. It changes whole pixels, so that the compiler can handle many at once.
void makeSolid(std::span<std::uint8_t> pixels) {
  // Built from bytes in memory order, so the 255 lands on alpha whichever byte order the processor
  // has.
  constexpr auto solid = std::bit_cast<std::uint32_t>(std::array<std::uint8_t, 4>{0, 0, 0, 255});
  for (std::size_t i = 0; i < pixels.size(); i += 4) {
    std::uint32_t pixel;
    std::memcpy(&pixel, &pixels[i], 4);
    pixel |= solid;
    std::memcpy(&pixels[i], &pixel, 4);
  }
}
}  // namespace

Picture::Picture(int width, int height, PictureFormat format, bool mipLevels)
    : Texture(width, height), format_(format), wantsLevels_(mipLevels) {
  Resize(width, height);
}

void Picture::Resize(int width, int height, PictureFormat format) {
  format_ = format;
  Resize(width, height);
}
void Picture::Resize(int width, int height) {
  setSize(width, height);
  take(blank(0));
}
// The pixels become level 0 as they are, so they must hold 4 * width * height bytes, for RGB24
// too.
void Picture::Resize(int width, int height, PictureFormat format, Bytes pixels) {
  setSize(width, height);
  format_ = format;
  take(std::move(pixels));
}
// Needs the new size and format to be set already, as blank reads them. Levels go down to 1 x 1: a
// picture of 8 x 2 has bit_width(8) = 4, namely 8 x 2, 4 x 1, 2 x 1 and 1 x 1. Clearing dropping_
// makes a dropped picture readable again.
void Picture::take(Bytes pixels) {
  levels_ = wantsLevels_ ? int(std::bit_width(unsigned(std::max(width_, height_)))) : 1;
  pixels_.resize(std::size_t(levels_));
  pixels_[0] = std::move(pixels);
  for (int i = 1; i < levels_; ++i) pixels_[std::size_t(i)] = blank(i);
  dropping_ = false;
}
Bytes Picture::blank(int level) const {
  Bytes pixels(at(levelWidth(level), 0, levelHeight(level)));
  if (format_ == PictureFormat::RGB24) makeSolid(pixels);
  return pixels;
}

const Bytes& Picture::bytes(int level) const {
  if (pixels_.empty() || dropping_)
    throw std::runtime_error("the picture " + name + " can only be shown, its pixels were dropped");
  return pixels_.at(std::size_t(level));
}
Bytes& Picture::bytesToWrite(int level) { return const_cast<Bytes&>(bytes(level)); }

void Picture::checkBlock(int x, int y, int width, int height, int level) const {
  // The level is tested first, since levelWidth shifts by it. Comparing with the room that is left
  // can't overflow as x + width could: in a level 4 wide, x 3 and width 2 fail because 2 > 1.
  if (level < 0 || level >= levels_ || x < 0 || y < 0 || width < 0 || height < 0 || width > levelWidth(level) - x ||
      height > levelHeight(level) - y)
    throw std::out_of_range("the block reaches beyond the picture " + name);
}

Color Picture::GetPixel(int x, int y) const {
  const auto* p = bytes().data() + at(width_, std::clamp(x, 0, width_ - 1), std::clamp(y, 0, height_ - 1));
  return {p[0] / 255.f, p[1] / 255.f, p[2] / 255.f, p[3] / 255.f};
}
void Picture::SetPixel(int x, int y, Color color) {
  SetPixels(std::clamp(x, 0, width_ - 1), std::clamp(y, 0, height_ - 1), 1, 1, {color});
}

std::vector<Color> Picture::GetPixels(int x, int y, int width, int height, int level) const {
  checkBlock(x, y, width, height, level);
  std::vector<Color> block;
  block.reserve(std::size_t(width) * std::size_t(height));
  for (int row = y; row < y + height; ++row) {
    const auto* p = bytes(level).data() + at(levelWidth(level), x, row);
    for (int i = 0; i < width; ++i, p += 4) block.emplace_back(p[0] / 255.f, p[1] / 255.f, p[2] / 255.f, p[3] / 255.f);
  }
  return block;
}
void Picture::SetPixels(int x, int y, int width, int height, const std::vector<Color>& colors, int level) {
  checkBlock(x, y, width, height, level);
  if (colors.size() < std::size_t(width) * std::size_t(height))
    throw std::out_of_range("there are too few colours for the block");
  auto& all = bytesToWrite(level);
  const Color* c = colors.data();
  for (int row = y; row < y + height; ++row) {
    auto* p = all.data() + at(levelWidth(level), x, row);
    for (int i = 0; i < width; ++i, ++c, p += 4) {
      p[0] = toByte(c->r), p[1] = toByte(c->g), p[2] = toByte(c->b);
      p[3] = format_ == PictureFormat::RGB24 ? 255 : toByte(c->a);
    }
  }
}

void Picture::Apply(bool keepLevels) {
  changed_ = true;
  if (keepLevels) return;
  // Must go from large to small, as each level reads the one before it.
  for (int level = 1; level < levels_; ++level) {  // each pixel is the mean of four in the next larger level
    const auto& from = bytes(level - 1);
    auto& to = bytesToWrite(level);
    const int right = levelWidth(level - 1) - 1, top = levelHeight(level - 1) - 1;
    for (int y = 0; y < levelHeight(level); ++y)
      for (int x = 0; x < levelWidth(level); ++x)
        for (std::size_t c = 0; c < 4; ++c) {
          // The limits matter where the larger level has a side of one pixel: from 4 x 1, both
          // rows read row 0. The + 2 rounds the mean: 10, 11, 11 and 11 give 45 / 4 = 11.
          const auto one = [&](int dx, int dy) {
            return int(from[at(right + 1, std::min(2 * x + dx, right), std::min(2 * y + dy, top)) + c]);
          };
          to[at(levelWidth(level), x, y) + c] = std::uint8_t((one(0, 0) + one(1, 0) + one(0, 1) + one(1, 1) + 2) / 4);
        }
  }
}

// Only a flag, because applied changes may still have to reach the driver. The next upload sends
// them, then frees the memory; reading is refused at once.
void Picture::DropPixels() { dropping_ = true; }

void Picture::upload() {
  if (changed_ && !pixels_.empty())
    for (int i = 0; i < levels_; ++i)
      glTexImage2D(GL_TEXTURE_2D, i, GL_RGBA8, levelWidth(i), levelHeight(i), 0, GL_RGBA, GL_UNSIGNED_BYTE,
                   pixels_[std::size_t(i)].data());
  changed_ = false;
  if (dropping_) pixels_.clear();
}

void Picture::ReadTarget(int x, int y, int width, int height, int toX, int toY) {
  checkBlock(toX, toY, width, height, 0);
  auto* source = RenderTarget::get_active();
  if (!source) source = &RenderTarget::screen();
  // Where the rectangle reaches beyond the target's edges, the picture stays as it was.
  const auto keepInside = [](int& from, int& size, int& to, int side) {
    // With from -3, size 10, to 0 and side 5, outside is 3: from becomes 0, to 3 and size 7, which
    // is then cut to 5.
    const int outside = std::clamp(-from, 0, size);
    from += outside, to += outside, size -= outside;
    size = std::min(size, std::max(side - from, 0));
  };
  // A start beyond -width is wholly outside anyway; the limit keeps -from from overflowing.
  keepInside(x = std::max(x, -width), width, toX, source->get_width());
  keepInside(y = std::max(y, -height), height, toY, source->get_height());
  if (!width || !height) return;
  source->startReading();
  auto& all = bytesToWrite();
  const bool whole = width == width_;  // then the rows can be read straight into place
  Bytes read(whole ? 0 : at(width, 0, height));
  glReadPixels(x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, whole ? all.data() + at(width_, 0, toY) : read.data());
  // startReading may have bound another framebuffer. Activating the target again also sets drawn_,
  // so that later drawing is still copied to the texture.
  RenderTarget::set_active(RenderTarget::get_active());
  for (int row = 0; row < height; ++row) {
    auto* p = all.data() + at(width_, toX, toY + row);
    if (!whole) std::copy_n(read.data() + at(width, 0, row), 4 * width, p);
    if (format_ == PictureFormat::RGB24) makeSolid({p, at(width, 0, 1)});
  }
}

// ---- render targets

namespace {
Handle<RenderTarget> current;
}

RenderTarget* RenderTarget::get_active() { return current; }

RenderTarget& RenderTarget::screen() {
  // Never destroyed, as the picture of the last frame may be asked for until the very end.
  static auto& target = *new Shared<RenderTarget>([] {
    // It has one pixel until the window resizes it. apart_ must be set before the first use, when
    // create acts on it.
    auto made = make<RenderTarget>(1, 1);
    made->apart_ = !gl::software;  // the screen is never shown on itself, so software drawing needs no separate surface
    return made;
  }());
  return *target;
}

void RenderTarget::set_active(RenderTarget* target) {
  current = target;
  (target ? *target : screen()).use();
}

void RenderTarget::use() {
  if (!std::exchange(made_, true)) create();
  glBindFramebuffer(GL_FRAMEBUFFER, apart_ ? surface_() : frame_());
  glViewport(0, 0, width_, height_);
  drawn_ = true;
}

// The texture belongs to frame_; with apart_, drawing goes to surface_, which has its own colours.
// Depth is attached to the framebuffer bound last, the one drawn into. New storage has undefined
// contents, so frame_ is cleared before surface_ is bound, and the second clear covers the rest.
void RenderTarget::create() {
  glBindTexture(GL_TEXTURE_2D, driver_());
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  glBindFramebuffer(GL_FRAMEBUFFER, frame_());
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, driver_(), 0);
  const auto clear = [] {
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  };
  clear();
  const auto attach = [this](gl::RenderbufferName& to, GLenum format, GLenum as) {
    glBindRenderbuffer(GL_RENDERBUFFER, to());
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, gl::software ? 0 : 4, format, width_, height_);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, as, GL_RENDERBUFFER, to());
  };
  if (apart_) {
    glBindFramebuffer(GL_FRAMEBUFFER, surface_());
    attach(color_, GL_RGBA8, GL_COLOR_ATTACHMENT0);
  }
  if (hasDepth_) attach(depth_, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
  clear();
}

// Also merges several samples per pixel into one. It leaves both framebuffer bindings changed, so
// callers must bind again.
static void bringOver(GLuint surface, GLuint frame, int width, int height) {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, surface);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frame);
  glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

// Skips the target being drawn into, so its texture keeps the previous copy. One that was never
// used is created, so that its texture has defined contents. This can happen while another target
// is drawn into, hence the framebuffer and viewport are put back.
void RenderTarget::upload() {
  if ((made_ && !drawn_) || current.get() == this) return;
  GLint before, view[4];
  glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
  glGetIntegerv(GL_VIEWPORT, view);
  if (!made_) use();
  if (std::exchange(drawn_, false) && apart_) bringOver(surface_(), frame_(), width_, height_);
  glBindFramebuffer(GL_FRAMEBUFFER, GLuint(before));
  glViewport(view[0], view[1], view[2], view[3]);
}

// glReadPixels can't read a surface with several samples, so that is copied to frame_ first. If
// the surface is read directly, drawn_ stays set and a later upload still copies it.
void RenderTarget::startReading() {
  if (!made_) use();
  const bool asDrawn = drawn_ && apart_ && gl::software;  // with one sample per pixel, the surface itself can be read
  if (!asDrawn && std::exchange(drawn_, false) && apart_) bringOver(surface_(), frame_(), width_, height_);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, asDrawn ? surface_() : frame_());
}

// The window calls this every frame, so an equal size must keep the picture. Otherwise the next
// use creates the storage again.
void RenderTarget::Resize(int width, int height) {
  if (width == width_ && height == height_) return;
  setSize(width, height);
  made_ = false;
}

FACADE(Texture) { return {FIELD(name), FIELD(smooth), FIELD(repeats), READONLY(width), READONLY(height)}; }
// Resize is overloaded, so its versions are listed by parameter types; the one that takes Bytes
// isn't among them.
FACADE(Picture) {
  return {READONLY(format), READONLY(levels), METHOD(GetPixel), METHOD(SetPixel), METHOD(GetPixels, 0), METHOD(SetPixels, 0),
          OVERLOAD(Resize, int, int), OVERLOAD(Resize, int, int, PictureFormat), METHOD(Apply, false), METHOD(DropPixels),
          METHOD(ReadTarget, 0, 0), CONSTRUCTOR(int, int), CONSTRUCTOR(int, int, PictureFormat, bool)};
}
FACADE(RenderTarget) { return {PROPERTY(active), METHOD(Resize), CONSTRUCTOR(int, int)}; }

}  // namespace dance
