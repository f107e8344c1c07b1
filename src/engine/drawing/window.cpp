#include "engine/drawing/window.h"

#include <SDL.h>

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <utility>

#include "engine/drawing/camera.h"
#include "engine/drawing/gui.h"
#include "engine/drawing/input.h"
#include "engine/drawing/picture_files.h"
#include "engine/engine.h"
#include "engine/system_facts.h"
#include "engine/text_entry/input_method.h"

namespace dance {

namespace gl {
bool usable = false;
bool software = false;
}

namespace window {

namespace {

SDL_Window* opened = nullptr;
bool seen = false;
std::u16string composed;  // the text that the player is composing, as the system last reported it
std::string taken;        // composed text that a field has taken over. Some input methods send it again when they are ended
Uint32 takenAt = 0;       // in milliseconds

bool start(const char* driver) {
  if (driver) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, driver, SDL_HINT_OVERRIDE);
  if (SDL_InitSubSystem(SDL_INIT_VIDEO)) return false;
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  const auto flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI |
                     (driver ? SDL_WINDOW_HIDDEN : SDL_WINDOW_SHOWN);
  opened = SDL_CreateWindow("Dance", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, systemFacts.screenWidth,
                            systemFacts.screenHeight, Uint32(flags));
  if (opened && SDL_GL_CreateContext(opened)) return true;
  if (opened) SDL_DestroyWindow(std::exchange(opened, nullptr));
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  return false;
}

void fitScreen() {
  int width = 0, height = 0;
  if (seen) SDL_GL_GetDrawableSize(opened, &width, &height);
  if (width > 0 && height > 0) systemFacts.screenWidth = width, systemFacts.screenHeight = height;
  RenderTarget::screen().Resize(systemFacts.screenWidth, systemFacts.screenHeight);
}

int keyOf(SDL_Keycode code) {
  constexpr SDL_Keycode from256[] = {
      SDLK_KP_0, SDLK_KP_1, SDLK_KP_2, SDLK_KP_3, SDLK_KP_4, SDLK_KP_5, SDLK_KP_6, SDLK_KP_7, SDLK_KP_8, SDLK_KP_9,
      SDLK_KP_PERIOD, SDLK_KP_DIVIDE, SDLK_KP_MULTIPLY, SDLK_KP_MINUS, SDLK_KP_PLUS, SDLK_KP_ENTER, SDLK_KP_EQUALS,
      SDLK_UP, SDLK_DOWN, SDLK_RIGHT, SDLK_LEFT, SDLK_INSERT, SDLK_HOME, SDLK_END, SDLK_PAGEUP, SDLK_PAGEDOWN,
      SDLK_F1, SDLK_F2, SDLK_F3, SDLK_F4, SDLK_F5, SDLK_F6, SDLK_F7, SDLK_F8, SDLK_F9, SDLK_F10, SDLK_F11, SDLK_F12, SDLK_F13,
      SDLK_F14, SDLK_F15, SDLK_UNKNOWN, SDLK_UNKNOWN, SDLK_UNKNOWN, SDLK_NUMLOCKCLEAR, SDLK_CAPSLOCK, SDLK_SCROLLLOCK,
      SDLK_RSHIFT, SDLK_LSHIFT, SDLK_RCTRL, SDLK_LCTRL, SDLK_RALT, SDLK_LALT};
  if (code == SDLK_AC_BACK) return Input::Escape;  // a phone's back button
  if (code < 256) return code;
  const auto key = std::ranges::find(from256, code);
  return key == std::end(from256) ? 0 : 256 + int(key - from256);
}

/// Converts a point of the window, whose y goes down, to pixels of the screen, whose y goes up.
Vector2 place(float x, float y) {
  int width, height;
  SDL_GetWindowSize(opened, &width, &height);
  return {x / float(width) * float(systemFacts.screenWidth), (1 - y / float(height)) * float(systemFacts.screenHeight)};
}

/// What a key writes when there is no text event for it.
std::string writtenBy(const SDL_KeyboardEvent& key) {
  switch (key.keysym.sym) {
    case SDLK_BACKSPACE: return "\b";
    case SDLK_RETURN:
    case SDLK_KP_ENTER: return key.repeat ? "" : "\r";  // held down, it would end the next text as well
    case SDLK_v: {
      if (!(key.keysym.mod & KMOD_CTRL)) return {};
      const std::unique_ptr<char, decltype(&SDL_free)> pasted(SDL_GetClipboardText(), SDL_free);
      std::string text = pasted ? pasted.get() : "";
      std::erase(text, '\r');
      return text;
    }
    default: return {};
  }
}

/// At rest the sensor feels a push upwards, on the device's own axes. The game expects a pull downwards, on the screen's.
Vector3 pull(const float* device) {
  const float x = -device[0] / SDL_STANDARD_GRAVITY, y = -device[1] / SDL_STANDARD_GRAVITY,
              z = -device[2] / SDL_STANDARD_GRAVITY;
  switch (SDL_GetDisplayOrientation(0)) {
    case SDL_ORIENTATION_LANDSCAPE: return {-y, x, z};
    case SDL_ORIENTATION_LANDSCAPE_FLIPPED: return {y, -x, z};
    case SDL_ORIENTATION_PORTRAIT_FLIPPED: return {-x, -y, z};
    default: return {x, y, z};
  }
}

/// Tells the game that it has gone to the background, or is back. A phone reports that in two ways, and a window is also
/// "restored" when it was only maximised, so only changes count.
void away(bool is) {
  static bool was = false;
  if (std::exchange(was, is) != is) Engine::applicationPause(is);
}

void compose(const char* text) {
  inputMethod.composed = composed = toUtf16(text);
  if (*text) taken.clear();
}
void write(std::string_view text) {
  constexpr Uint32 soon = 200;  // what comes later is new, even if it is the same
  if (SDL_GetTicks() - takenAt < soon && taken.starts_with(text)) return void(taken.erase(0, text.size()));
  taken.clear();
  input.write(text);
}

void take(const SDL_Event& event) {
  constexpr std::int64_t mouse = -1;
  const auto fingerPlace = [&] {
    return Vector2{event.tfinger.x * float(systemFacts.screenWidth), (1 - event.tfinger.y) * float(systemFacts.screenHeight)};
  };
  const auto mousePlace = [&] { return place(float(event.button.x), float(event.button.y)); };
  const bool fromTouch = event.type >= SDL_MOUSEMOTION && event.type <= SDL_MOUSEWHEEL &&
                         event.button.which == SDL_TOUCH_MOUSEID;
  switch (fromTouch ? 0 : event.type) {
    case SDL_QUIT:
      if (mayClose()) Engine::quit();
      return;
    case SDL_MOUSEMOTION: return input.move(mouse, place(float(event.motion.x), float(event.motion.y)));
    case SDL_MOUSEBUTTONDOWN:
      if (event.button.button == SDL_BUTTON_LEFT) input.press(mouse, mousePlace());
      return;
    case SDL_MOUSEBUTTONUP:
      if (event.button.button == SDL_BUTTON_LEFT) input.release(mouse, mousePlace());
      return;
    case SDL_MOUSEWHEEL: input.wheel += event.wheel.preciseY; return;
    case SDL_FINGERDOWN: return input.press(event.tfinger.fingerId, fingerPlace());
    case SDL_FINGERMOTION: return input.move(event.tfinger.fingerId, fingerPlace());
    case SDL_FINGERUP: return input.release(event.tfinger.fingerId, fingerPlace());
    case SDL_SENSORUPDATE: input.acceleration = pull(event.sensor.data); return;
    case SDL_TEXTINPUT: return write(event.text.text);
    case SDL_TEXTEDITING: return compose(event.edit.text);
    case SDL_TEXTEDITING_EXT:  // sent instead if the text is long
      compose(event.editExt.text);
      SDL_free(event.editExt.text);
      return;
    case SDL_KEYDOWN:
      taken.clear();
      input.write(writtenBy(event.key));
      if (const int key = keyOf(event.key.keysym.sym); key && !event.key.repeat) {
        input.keysPressed.push_back(key);
        input.keysDown.push_back(key);
      }
      return;
    case SDL_KEYUP: std::erase(input.keysDown, keyOf(event.key.keysym.sym)); return;
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) Engine::applicationFocus(true);
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Engine::applicationFocus(false);
      if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) away(true);
      if (event.window.event == SDL_WINDOWEVENT_RESTORED) away(false);
      return;
    case SDL_APP_DIDENTERBACKGROUND: return away(true);
    case SDL_APP_WILLENTERFOREGROUND: return away(false);
  }
}

/// Text input is only on while the player may write. On phones, switching it on shows the keyboard, so there it stays off until
/// a field asks for it.
void runInputMethod() {
  if (composed != inputMethod.composed) {
    taken = toUtf8(std::exchange(composed, {}));
    takenAt = SDL_GetTicks();
    SDL_StopTextInput();
  }
  // Some input methods show what is composed only in a window of their own. It must not end up in the next field.
  static bool begun = false;
  if (std::exchange(begun, inputMethod.on) && !inputMethod.begun) SDL_StopTextInput();
  inputMethod.begun = inputMethod.on;
  const bool mayWrite = InputMethod::Field::seen && !SDL_HasScreenKeyboardSupport();
  const bool writes = inputMethod.on || mayWrite || guiTakesText();
  if (writes != bool(SDL_IsTextInputActive())) writes ? SDL_StartTextInput() : SDL_StopTextInput();
  if (!inputMethod.on) return;
  int width, height;
  SDL_GetWindowSize(opened, &width, &height);
  const float down = float(height) / float(systemFacts.screenHeight);
  const SDL_Rect place{int(inputMethod.place.x / float(systemFacts.screenWidth) * float(width)),
                       int(float(height) - inputMethod.place.y * down), 1, std::max(int(inputMethod.height * down), 0) + 1};
  static SDL_Rect shown;
  if (SDL_RectEquals(&place, &shown)) return;
  shown = place;
  SDL_SetTextInputRect(&place);
}

void readInput() {
  for (SDL_Event event; SDL_PollEvent(&event);) take(event);
  fitScreen();
  runInputMethod();
}

void draw() {
  const auto cameras = Camera::all();
  if (cameras.empty()) {
    RenderTarget::set_active(nullptr);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  for (const Handle<Camera> camera : std::vector<Handle<Camera>>(cameras.begin(), cameras.end()))
    if (camera) camera->Render();
  drawGui();
}

/// Waits until the previous frame is drawn. Without a visible window nothing else slows the program down, and frames would pile
/// up in memory.
void waitForLast() {
  static GLsync last = nullptr;
  if (GLsync const before = std::exchange(last, glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0))) {
    glClientWaitSync(before, GL_SYNC_FLUSH_COMMANDS_BIT, GL_TIMEOUT_IGNORED);
    glDeleteSync(before);
  }
}

void show() {
  if (!seen) return waitForLast();
  int width, height;
  SDL_GL_GetDrawableSize(opened, &width, &height);
  auto& screen = RenderTarget::screen();
  screen.startReading();
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  glBlitFramebuffer(0, 0, screen.get_width(), screen.get_height(), 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  SDL_GL_SwapWindow(opened);
}

}  // namespace

bool open(int width, int height, bool wanted) {
  if (opened) return seen;
  systemFacts.screenWidth = width;
  systemFacts.screenHeight = height;
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  // Where SDL 2 runs on SDL 3, the window would be smaller on a scaled Wayland desktop than elsewhere.
  SDL_SetHintWithPriority("SDL_VIDEO_WAYLAND_SCALE_TO_DISPLAY", "0", SDL_HINT_OVERRIDE);
  const bool display = std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY");
  const char* const driver = std::getenv("SDL_VIDEODRIVER");
  // Unless it was told to draw offscreen, SDL does so only if there is no such display.
  const bool told = driver && std::string_view(driver) == "offscreen";
  seen = wanted && display && start(nullptr) && (told || std::string_view(SDL_GetCurrentVideoDriver()) != "offscreen");
  if (!opened && !start("offscreen")) throw std::runtime_error("can not draw: " + std::string(SDL_GetError()));
  SDL_InitSubSystem(SDL_INIT_SENSOR);
  for (int i = 0; i < SDL_NumSensors(); ++i)
    if (SDL_SensorGetDeviceType(i) == SDL_SENSOR_ACCEL) SDL_SensorOpen(i);
  SDL_GL_SetSwapInterval(0);  // the program paces its frames itself
  gl::usable = true;
  std::atexit([] { gl::usable = false; });
  systemFacts.renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  gl::software = systemFacts.renderer.find("llvmpipe") != std::string::npos;
  fitScreen();
  Engine::at(Engine::Input, readInput);
  Engine::at(Engine::Drawing, draw);
  Engine::at(Engine::Showing, show);
  return seen;
}

Shared<Picture> picture() {
  gl::needContext();
  auto& screen = RenderTarget::screen();
  auto picture = make<Picture>(screen.get_width(), screen.get_height(), PictureFormat::RGB24);
  const Handle<RenderTarget> before = RenderTarget::get_active();
  RenderTarget::set_active(nullptr);
  picture->ReadTarget(0, 0, screen.get_width(), screen.get_height());
  RenderTarget::set_active(before);
  return picture;
}

void save(const std::string& file) {
  const Bytes bytes = encodePng(*picture());
  std::ofstream out(file, std::ios::binary);
  out.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
  if (!out.flush()) throw std::runtime_error("can not write " + file);
}

}  // namespace window

#ifdef __SANITIZE_ADDRESS__
/// The leak check can guess wrongly where the drivers' data for each thread begins, and crash. This keeps it away from there.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0:print_suppressions=0"; }
/// Some versions of the graphics drivers and of the sound library lose a little memory of their own.
extern "C" const char* __lsan_default_suppressions() { return "leak:libgallium\nleak:libEGL_mesa\nleak:libasound"; }
#endif

void gl::needContext() {
  if (!usable) window::open(systemFacts.screenWidth, systemFacts.screenHeight, false);
}

}  // namespace dance
