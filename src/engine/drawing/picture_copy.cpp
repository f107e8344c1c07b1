/*
 * Attaches the texture to a temporary framebuffer and reads the pixels back from there, as OpenGL
 * ES can't read a texture directly.
 */
#include "engine/drawing/picture_copy.h"

namespace dance {

Shared<Picture> readableCopy(Texture& shown) {
  auto copy = make<Picture>(shown.get_width(), shown.get_height());
  shown.bind();
  GLint name;
  glGetIntegerv(GL_TEXTURE_BINDING_2D, &name);
  gl::FramebufferName frame;
  glBindFramebuffer(GL_READ_FRAMEBUFFER, frame());
  glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, GLuint(name), 0);
  glReadPixels(0, 0, copy->get_width(), copy->get_height(), GL_RGBA, GL_UNSIGNED_BYTE, copy->bytesToWrite().data());
  // Binds the active target again, which the read framebuffer had replaced.
  RenderTarget::set_active(RenderTarget::get_active());
  copy->Apply();
  return copy;
}

}  // namespace dance
