#include "engine/drawing/shader.h"

#include <map>
#include <regex>

namespace dance {

namespace {

constexpr const char* vertexText = R"(#version 300 es
layout(location = 0) in vec3 vertex;
layout(location = 1) in vec3 vertexNormal;
layout(location = 2) in vec2 vertexUv;
layout(location = 3) in vec4 vertexColor;
uniform mat4 world, camera;
uniform vec4 materialTint, placement, clip, lightmapPlace, ahead;
out vec3 normal, position;
out vec2 uv, edge;
out vec4 tint;
out vec3 onScreen;
out vec3 surroundings;  // where on the lightmap, and how far ahead of the camera
void main() {
  vec4 place = world * vec4(vertex, 1);
  position = place.xyz;
  normal = mat3(world) * vertexNormal;
  uv = vertexUv * placement.zw + placement.xy;
  tint = vertexColor * materialTint;
  edge = vertex.xy * clip.zw + clip.xy;
  gl_Position = camera * place;
  onScreen = gl_Position.xyw;
  surroundings = vec3(vertexUv * lightmapPlace.xy + lightmapPlace.zw, dot(ahead, place));
}
)";

constexpr const char* fragmentStart = R"(#version 300 es
precision highp float;
uniform sampler2D mainTexture, lightmap;
uniform vec2 softness;
uniform vec4 fogColor, fog;  // mode, density, start and end
in vec3 normal, position;
in vec2 uv, edge;
in vec4 tint;
in vec3 onScreen, surroundings;
out vec4 color;
vec3 inScene(vec3 seen) {
  float way = surroundings.z, thick = fog.y * way;
  float clear = fog.x == 0.0 ? 1.0
              : fog.x == 1.0 ? (fog.w - way) / max(fog.w - fog.z, 0.0001)
                             : exp(fog.x == 2.0 ? -thick : -thick * thick);
  return mix(fogColor.rgb, seen * texture(lightmap, surroundings.xy).rgb, clamp(clear, 0.0, 1.0));
}
#line 1
)";
// A clip rectangle in the surface's own plane has its edges at -1 and 1. The surface fades out towards them.
constexpr const char* fragmentEnd = R"(
void main() {
  color = shade();
#ifndef ALONE
  vec2 inside = (1.0 - abs(edge)) * softness;
  color.a *= clamp(min(inside.x, inside.y), 0.0, 1.0);
#endif
}
)";

#define SEEN_THROUGH "#pragma queue 3000\n#pragma blend\n"
// A second picture can limit how opaque the first one is.
#define TWO_PICTURES                                                            \
  SEEN_THROUGH                                                                  \
  "uniform sampler2D _MainTexAlpha;\n"                                          \
  "vec4 picture() {\n"                                                          \
  "  vec4 seen = texture(mainTexture, uv);\n"                                   \
  "  return vec4(seen.rgb, min(seen.a, texture(_MainTexAlpha, uv).a)) * tint;\n" \
  "}\n"                                                                         \
  /* 1 inside a shape, 0 outside, and blended over one pixel at its edge */     \
  "float cover(float outside) { return clamp(0.5 - outside / max(fwidth(outside), 0.0001), 0.0, 1.0); }\n"

// A soft sun, from the upper left behind a camera that looks along the z axis. Its light reaches around objects. Surfaces are
// lit on both sides.
#define LIT                                                                        \
  "vec4 shade() {\n"                                                               \
  "  vec3 n = normalize(gl_FrontFacing ? normal : -normal);\n"                     \
  "  float sun = 0.5 + 0.5 * dot(n, normalize(vec3(-0.3, 0.6, -0.75)));\n"         \
  "  vec4 base = texture(mainTexture, uv) * tint;\n"                               \
  "  return vec4(inScene(base.rgb * (0.25 + 0.85 * sun)), base.a);\n"              \
  "}\n"
#define UNLIT "vec4 shade() { return vec4(inScene((texture(mainTexture, uv) * tint).rgb), 1); }"
// For surfaces without baked light, fog or a clip rectangle: a shader that leaves all of these out takes half the time.
#define ALONE "#define ALONE\n#define inScene(seen) (seen)\n"

struct Own {
  const char *name, *text;
};
constexpr Own own[] = {
    {"Lit", LIT},
    {"Unlit", UNLIT},
    {"Lit/Alone", ALONE LIT},
    {"Unlit/Alone", ALONE UNLIT},
    {"Unlit/Transparent Colored", SEEN_THROUGH "vec4 shade() { return texture(mainTexture, uv) * tint; }"},
    {"Unlit/Transparent Colored2", TWO_PICTURES "vec4 shade() { return picture(); }"},
    {"Unlit/Texture", TWO_PICTURES "vec4 shade() { return picture(); }"},
    // Round corners. _CircleRadius has their radius and the length of the picture's side, in the same unit.
    {"Unlit/Transparent Colored Circle", TWO_PICTURES R"(uniform vec4 _CircleRadius;
vec4 shade() {
  float radius = clamp(_CircleRadius.x / max(_CircleRadius.y, 1.0), 0.0, 0.5);
  float outside = length(max(abs(uv - 0.5) - (0.5 - radius), 0.0)) - radius;
  return picture() * vec4(1, 1, 1, radius > 0.0 ? cover(outside) : 1.0);
})"},
    {"Unlit/Transparent Colored Center Circle",
     TWO_PICTURES "vec4 shade() { return picture() * vec4(1, 1, 1, cover(length(uv - 0.5) - 0.5)); }"},
    // Clipped at a rectangle of the screen, from -1 to 1, which UIParticleClip sets for effects inside a scrolling panel.
    {"Particles/Clipped", SEEN_THROUGH R"(uniform vec4 _ClipRange;
vec4 shade() {
  vec2 at = onScreen.xy / onScreen.z;
  bool inside = all(greaterThanEqual(at, _ClipRange.xy)) && all(lessThanEqual(at, _ClipRange.zw));
  return texture(mainTexture, uv) * tint * (inside || _ClipRange == vec4(0) ? 1.0 : 0.0);
})"},
    // Laid over a camera's whole picture. The intensities tell how much brighter the overlay gets, and how opaque it is.
    {"Hidden/BlendModesOverlayOnly", SEEN_THROUGH R"(uniform sampler2D _Overlay;
uniform vec4 _UV_Transform;
uniform float _ColorIntensity;
uniform float _AlphaIntensity;
vec4 shade() {
  vec4 over = texture(_Overlay, vec2(dot(_UV_Transform.xy, uv), dot(_UV_Transform.zw, uv)));
  return vec4(over.rgb * (1.0 + _ColorIntensity), over.a * _AlphaIntensity);
})"},
    // In pictures that cameras have drawn, the colours are already multiplied by their alpha.
    {"Unlit/Transparent Colored (RenderTexture)", SEEN_THROUGH R"(vec4 shade() {
  vec4 seen = texture(mainTexture, uv);
  return vec4(seen.rgb / max(seen.a, 0.001), seen.a) * tint;
})"},
};

GLuint compilePart(GLenum kind, std::initializer_list<const char*> texts) {
  const GLuint shader = glCreateShader(kind);
  glShaderSource(shader, GLsizei(texts.size()), texts.begin(), nullptr);
  glCompileShader(shader);
  return shader;
}

}  // namespace

Shader::Shader(std::string text, Later) : text_(std::move(text)) {
  blends = text_.find("#pragma blend") != text_.npos;
  if (const auto at = text_.find("#pragma queue "); at != text_.npos) queue = std::atoi(text_.c_str() + at + 14);
  static const std::regex declaration(R"(uniform\s+(float|vec4|sampler2D)\s+(\w+)\s*;)");
  for (std::sregex_iterator it(text_.begin(), text_.end(), declaration), end; it != end; ++it)
    inputs_.push_back({(*it)[2], (*it)[1] == "float" ? Input::Float : (*it)[1] == "vec4" ? Input::Vector : Input::Picture});
}
Shader::Shader(std::string text) : Shader(std::move(text), Later{}) { compile(); }

void Shader::compile() {
  gl::needContext();
  program_ = glCreateProgram();
  const GLuint parts[] = {compilePart(GL_VERTEX_SHADER, {vertexText}),
                          compilePart(GL_FRAGMENT_SHADER, {fragmentStart, text_.c_str(), fragmentEnd})};
  for (const GLuint part : parts) glAttachShader(program_, part);
  glLinkProgram(program_);
  GLint good = 0;
  glGetProgramiv(program_, GL_LINK_STATUS, &good);
  char reason[1024] = "";
  if (!good) {
    glGetShaderInfoLog(parts[1], sizeof reason, nullptr, reason);
    if (!*reason) glGetProgramInfoLog(program_, sizeof reason, nullptr, reason);
  }
  for (const GLuint part : parts) glDeleteShader(part);
  if (!good) {
    glDeleteProgram(std::exchange(program_, 0));
    throw std::invalid_argument("the shader can not be compiled: " + std::string(reason));
  }
  const auto place = [this](const char* name) { return glGetUniformLocation(program_, name); };
  places_ = {place("world"), place("camera"), place("materialTint"), place("placement"), place("clip"), place("softness"),
             place("lightmap"), place("lightmapPlace"), place("ahead"), place("fogColor"), place("fog")};
  for (auto& input : inputs_) input.place = place(input.name.c_str());
}

Shader::~Shader() {
  if (program_ && gl::usable) glDeleteProgram(program_);
}

Shared<Shader> Shader::Find(std::string_view name) {
  static auto& compiled = *new std::map<std::string_view, Shared<Shader>>;  // kept until the process ends
  for (auto& each : own)
    if (name == each.name) {
      auto& shader = compiled[each.name];
      if (!shader) {
        shader = make<Shader>(each.text, Later{});
        shader->name = name;
      }
      return shader;
    }
  return nullptr;
}

bool Shader::declares(std::string_view name) const {
  return std::any_of(inputs_.begin(), inputs_.end(), [name](const Input& input) { return input.name == name; });
}

const Shader::Places& Shader::use() {
  if (!program_) compile();
  glUseProgram(program_);
  return places_;
}

FACADE(Shader) { return {FIELD(name), FIELD(queue), METHOD(Find), CONSTRUCTOR(std::string)}; }

}  // namespace dance
