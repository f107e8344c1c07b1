// The driver's objects. They need the context, which the window owns and which lives until the process ends.
#pragma once
#include <GLES3/gl3.h>

#include <utility>

namespace dance::gl {

/// Opens the window out of sight when the program has not opened one.
void needContext();
/// False once the process is ending: the driver may be gone before the last owner is.
extern bool usable;
/// The processor draws in place of a graphics card. It has no time for what only smooths a picture.
extern bool software;

/// A name that the driver gives out on first use and takes back with its owner.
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
