// Objects of the graphics driver. They need its context, which belongs to the window and lives until the process ends.
#pragma once
#include <GLES3/gl3.h>

#include <utility>

namespace dance::gl {

/// Opens a hidden window if the program hasn't opened one.
void needContext();
/// Whether the context exists. False again while the process ends: the driver may be gone before the last objects are deleted.
extern bool usable;
/// Whether the processor draws instead of a graphics card. Then there is no time for what merely smooths a picture.
extern bool software;

/// The driver's name for an object. The object is created on first use, and deleted with its name.
template <auto Make, auto Drop>
class Name {
 public:
  Name() = default;
  Name(Name&& other) noexcept : id_(std::exchange(other.id_, 0)) {}
  Name& operator=(Name&& other) noexcept {
    std::swap(id_, other.id_);
    return *this;
  }
  ~Name() {
    if (id_ && usable) Drop(1, &id_);
  }
  explicit operator bool() const { return id_; }
  GLuint operator()() {
    if (!id_) {
      needContext();
      Make(1, &id_);
    }
    return id_;
  }

 private:
  GLuint id_ = 0;
};

using TextureName = Name<glGenTextures, glDeleteTextures>;
using BufferName = Name<glGenBuffers, glDeleteBuffers>;
using VertexArrayName = Name<glGenVertexArrays, glDeleteVertexArrays>;
using FramebufferName = Name<glGenFramebuffers, glDeleteFramebuffers>;
using RenderbufferName = Name<glGenRenderbuffers, glDeleteRenderbuffers>;

}  // namespace dance::gl
