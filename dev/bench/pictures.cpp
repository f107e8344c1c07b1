// Writes photos as JPEG, and crops them. The references call libjpeg directly, and draw and read back one rectangle with plain
// OpenGL.
#include <cstdio>
#include <cstdlib>
#include <jpeglib.h>

#include "bench.h"
#include "engine/drawing/picture_files.h"
#include "engine/scene_object.h"
#include "media/pictures/texture_trandform_render.h"

namespace dance {
namespace {

/// Makes a picture like a photo: smooth, with some grain.
Shared<Picture> photo(int width, int height) {
  // The format is RGB24, yet the loop below steps through four bytes per pixel and leaves the
  // fourth as it is.
  const auto picture = make<Picture>(width, height, PictureFormat::RGB24);
  Bytes& pixels = picture->bytesToWrite();
  // The grain starts from a fixed seed, so pictures of the same size are alike in both batches.
  for (std::size_t i = 0, grain = 1; i < pixels.size(); ++i) {
    const std::size_t x = i / 4 % std::size_t(width), y = i / 4 / std::size_t(width);
    // A linear congruential generator. The product may overflow, which for an unsigned type simply
    // wraps around.
    grain = grain * 1103515245 + 12345;
    // The smooth part is at most 239 and the grain at most 15, so the sum of 254 fits a byte. For
    // x = 100 and y = 60, the second channel gets (200 + 60) / 16 = 16 plus grain. The grain uses
    // bits from 16 up, as the lowest bits of such a generator repeat quickly.
    if (i % 4 != 3) pixels[i] = std::uint8_t((x * (i % 4 + 1) + y) / 16 % 240 + (grain >> 16) % 16);
  }
  picture->Apply();
  return picture;
}

// ---- JPEG

constexpr int side = 640, quality = 75;

const bench::Row jpeg{"jpeg",
                      [] {
                        static const auto picture = photo(side, side);
                        bench::keep(encodeJpeg(*picture, quality));
                        return 1L;
                      },
                      [] {
                        // The pixels are copied out once, so that the batch times the encoder
                        // alone.
                        static const Bytes pixels = photo(side, side)->bytes();
                        jpeg_compress_struct writer{};
                        jpeg_error_mgr errors;
                        // The standard handler must be in place before the compressor is created,
                        // since creation can already report errors. It ends the process on a fatal
                        // one.
                        writer.err = jpeg_std_error(&errors);
                        jpeg_create_compress(&writer);
                        unsigned char* file = nullptr;
                        unsigned long size = 0;
                        // With a null buffer libjpeg allocates the memory itself and enlarges it
                        // as needed. The caller owns the result and frees it below.
                        jpeg_mem_dest(&writer, &file, &size);
                        writer.image_width = writer.image_height = side;
                        // Four bytes per pixel, of which the color space JCS_EXT_RGBX ignores the
                        // last. Both have to be set before jpeg_set_defaults, which derives its
                        // choices from the color space.
                        writer.input_components = 4;
                        writer.in_color_space = JCS_EXT_RGBX;
                        jpeg_set_defaults(&writer);
                        // Comes after the defaults, which would otherwise reset the quality
                        // tables.
                        jpeg_set_quality(&writer, quality, TRUE);
                        jpeg_start_compress(&writer, TRUE);
                        // JPEG stores the top line first, so the buffer's last row becomes the top
                        // of the image: the first line starts at byte 4 * 640 * 639.
                        for (int row = side - 1; row >= 0; --row) {
                          auto* line = const_cast<JSAMPROW>(pixels.data() + 4 * side * row);
                          jpeg_write_scanlines(&writer, &line, 1);
                        }
                        // Flushes the rest of the data and sets file and size to their final
                        // values, so size is not valid before this.
                        jpeg_finish_compress(&writer);
                        jpeg_destroy_compress(&writer);
                        bench::keep(size);
                        std::free(file);
                        return 1L;
                      }};

// ---- the crop

constexpr int width = 2048, height = 1536;

TextureTrandformRender& renderer() {
  auto& object = SceneObject::create("Crop");
  auto& made = object.add<TextureTrandformRender>();
  made.m_RenderCamera = &object.add<Camera>();
  made.m_RenderCamera->set_enabled(false);
  made.ColorMaterial = make<Material>(Shader::Find("Unlit"));
  return made;
}

/// A shader program that draws a texture over a whole render target, together with that target.
struct ByHand {
  // Creating the program in an initializer means that a GL context has to be current before the
  // object is constructed.
  GLuint program = glCreateProgram(), frame = 0, target = 0, points = 0;

  ByHand() {
    // Texture coordinates run from 0.125 to 0.875 across and over the full height. Of a photo 2048
    // wide that is columns 256 to 1792, a centred square of 1536.
    add(GL_VERTEX_SHADER, "#version 300 es\nin vec2 at; out vec2 uv; void main() { uv = at * vec2(0.75, 1) + vec2(0.125, 0);"
                          " gl_Position = vec4(at * 2.0 - 1.0, 0, 1); }");
    add(GL_FRAGMENT_SHADER, "#version 300 es\nprecision mediump float; uniform sampler2D photo; in vec2 uv; out vec4 color;"
                            " void main() { color = texture(photo, uv); }");
    // Locations take effect when the program is linked, so this has to precede glLinkProgram.
    // draw() relies on location 0.
    glBindAttribLocation(program, 0, "at");
    glLinkProgram(program);
    glGenTextures(1, &target);
    glBindTexture(GL_TEXTURE_2D, target);
    // A null pointer reserves the 640 by 640 pixels without filling them; each draw() clears them
    // first.
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, side, side, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target, 0);
    // Four corners in the order of a triangle strip. The vertex shader stretches 0..1 to -1..1,
    // which covers the whole target.
    constexpr float corners[] = {0, 0, 1, 0, 0, 1, 1, 1};
    glGenBuffers(1, &points);
    glBindBuffer(GL_ARRAY_BUFFER, points);
    glBufferData(GL_ARRAY_BUFFER, sizeof corners, corners, GL_STATIC_DRAW);
  }
  // Compiles one stage and attaches it to the program. Both stages have to be added before the
  // constructor links.
  void add(GLenum kind, const char* text) const {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    glAttachShader(program, shader);
  }
  // Sets the state it depends on at each call, as the GL context is shared with the engine's
  // drawing, and returns the target's pixels.
  Bytes draw(Texture& photo) const {
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glViewport(0, 0, side, side);
    glDisable(GL_BLEND);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glUseProgram(program);
    photo.bind(true);
    glBindVertexArray(0);
    glBindBuffer(GL_ARRAY_BUFFER, points);
    // The pointer refers to the buffer bound at this moment, so the points must be bound first.
    // The null is an offset of 0 into it.
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, 0, nullptr);
    glEnableVertexAttribArray(0);
    glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
    Bytes pixels(4 * side * side);
    // Reading back waits until the drawing is finished, so the batch includes the GPU's work and
    // not just the submission. Rows of 2560 bytes need no padding.
    glReadPixels(0, 0, side, side, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    return pixels;
  }
};

const bench::Row crop{"crop",
                      [] {
                        static const auto source = photo(width, height);
                        static auto& crop = renderer();
                        bench::keep(crop.TransformTexture2DStretch(source, {width, height}, {0, 0, height, height}, false, 0,
                                                                   side, side));
                        return 1L;
                      },
                      [] {
                        static const auto source = photo(width, height);
                        // The comma makes sure of a context before ByHand's constructor issues its
                        // first GL calls.
                        static const ByHand byHand = (gl::needContext(), ByHand());
                        bench::keep(byHand.draw(*source));
                        return 1L;
                      }};

}  // namespace
}  // namespace dance
