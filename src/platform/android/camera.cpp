// The phone's camera, gallery and picker. What the camera sees is a picture that the phone's description names:
//
//   {"com.brova.engine.Camera": {"getScene": {"file": "portrait.jpg"}, "getTurn": 90, "getMirrored": false}}
//
// The gallery is the folder "Pictures" in the data folder. The picker takes the newest picture there, or what the camera sees
// when the settings ask for the camera.
#include <algorithm>
#include <cmath>
#include <filesystem>

#include "engine/clock.h"
#include "engine/drawing/picture_files.h"
#include "engine/log.h"
#include "engine/part_file.h"
#include "engine/system_facts.h"
#include "foundation/bytes/open_file.h"
#include "platform/android_host.h"
#include "platform/sdk/image_picker.h"

namespace dance::android_host {

namespace {

namespace fs = std::filesystem;

constexpr char pickerName[] = "com.brova.picker.ImagePicker";

bool hasCamera() { return methodsOf(cameraName).contains("getScene"); }
std::string scene() {
  if (!hasCamera()) throw std::runtime_error("this phone has no camera");
  return fs::absolute(call(cameraName, "getScene").toText());
}

/// Returns a part of the scene, of the requested size at most. It wanders about, as if a hand held the camera.
Any look(const AnyList& wanted) {
  static std::string file;
  static Shared<Picture> all;
  if (const auto now = scene(); now != file || !all) {
    const auto read = make<Picture>();
    decodePicture(readFile(now), *read);
    all = read, file = now;
  }
  const int width = std::clamp(wanted.at(0).as<int>(), 1, all->get_width());
  const int height = std::clamp(wanted.at(1).as<int>(), 1, all->get_height());
  const auto wander = [](int room, double pace) { return int((1 + std::sin(gameClock.time * pace)) / 2 * room); };
  const int left = wander(all->get_width() - width, 0.9), low = wander(all->get_height() - height, 0.6);
  Bytes pixels;
  pixels.reserve(std::size_t(4 * width * height));
  for (int y = low; y < low + height; ++y) {
    const auto from = all->bytes().begin() + 4 * (y * all->get_width() + left);
    pixels.insert(pixels.end(), from, from + 4 * width);
  }
  const auto seen = make<Picture>();
  seen->Resize(width, height, PictureFormat::RGB24, std::move(pixels));
  return seen;
}

const JavaClass camera(cameraName, {{"look", look},
                                    {"getName", [](auto&) { return "Camera"; }},
                                    {"getTurn", [](auto&) { return 0; }},
                                    {"getMirrored", [](auto&) { return false; }}});

/// Acts like a player who takes a photo, or who closes the camera screen when the phone has no camera.
Any takePhoto(const AnyList& names) {
  const bool taken = hasCamera();
  post(names.at(0).toText(), names.at(taken ? 1 : 2).toText(), taken ? scene() : "");
  return {};
}
const JavaClass photoActivity("com.brova.music.ZumoraActivity", {{"InitUniCamera", takePhoto}});

// ---- gallery and picker

fs::path gallery() { return fs::path(systemFacts.persistentPath) / "Pictures"; }

/// Scales a picture down. Each pixel is the mean of the pixels that it replaces.
Shared<Picture> smaller(const Picture& from, int width, int height) {
  Bytes pixels(std::size_t(4 * width * height));
  const auto at = [](int i, int of, int all) { return int(std::int64_t(i) * all / of); };
  auto* to = pixels.data();
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x, to += 4) {
      const int left = at(x, width, from.get_width()), right = at(x + 1, width, from.get_width());
      const int low = at(y, height, from.get_height()), high = at(y + 1, height, from.get_height());
      int sum[4] = {};
      for (int row = low; row < high; ++row) {
        const auto* p = from.bytes().data() + 4 * (row * from.get_width() + left);
        for (int i = 0; i < 4 * (right - left); ++i) sum[i % 4] += p[i];
      }
      for (int c = 0; c < 4; ++c) to[c] = std::uint8_t(sum[c] / ((right - left) * (high - low)));
    }
  const auto picture = make<Picture>();
  picture->Resize(width, height, from.get_format(), std::move(pixels));
  return picture;
}

/// Makes the picture as small as the settings ask for, hands it to their callback or picture, and returns its file.
std::string fitted(const std::string& file, const ImagePickerSettings& settings) {
  auto picture = make<Picture>();
  decodePicture(readFile(file), *picture);
  const auto factor = [](int most, int size) { return most > 0 ? float(most) / float(size) : 1; };
  const int width = picture->get_width(), height = picture->get_height();
  const float size = std::min({1.f, factor(settings.maxWidth, width), factor(settings.maxHeight, height)});
  std::string answer = file;
  if (settings.bestFit && size < 1) {
    picture = smaller(*picture, std::max(int(float(width) * size), 1), std::max(int(float(height) * size), 1));
    answer = fs::path(systemFacts.persistentPath) / "Picked" / fs::path(file).stem() += ".jpg";
    makeFolderFor(answer);
    replaceFile(answer, encodeJpeg(*picture, 90));
  }
  if (settings.setImage) {
    settings.setImage(picture);
  } else if (const auto& into = settings.loadImage) {
    into->Resize(picture->get_width(), picture->get_height(), picture->get_format(), picture->bytes());
    into->Apply();
  }
  return answer;
}

Any loadPicked(const AnyList& arguments) {
  const auto& settings = present(arguments.at(1).object<ImagePickerSettings>());
  std::string picked;
  try {
    picked = fitted(arguments[0].toText(), settings);
  } catch (const std::exception& failure) {
    engine_log::exception(failure, arguments[0].toText());
  }
  post(settings.receiver, settings.onPicked, picked);
  return {};
}

Any openPicker(const AnyList& arguments) {
  const auto& settings = present(arguments.at(0).object<ImagePickerSettings>());
  if (settings.showCamera && hasCamera()) return loadPicked({scene(), arguments[0]});
  fs::create_directories(gallery());
  fs::directory_entry last;
  for (auto& file : fs::directory_iterator(gallery()))
    if (file.is_regular_file() && (!last.exists() || file.last_write_time() > last.last_write_time())) last = file;
  if (last.exists()) return loadPicked({std::string(last.path()), arguments[0]});
  post(settings.receiver, settings.onError, "There are no pictures in " + gallery().string());
  return {};
}

Any addToGallery(const AnyList& arguments) {
  if (!isFile(arguments.at(0).toText())) throw std::runtime_error("there is no file " + arguments[0].toText());
  return arguments[0];  // the caller has put it there already
}

const JavaClass picker(pickerName, {{constructor, [](auto&) { return make<JavaObject>(pickerName); }},
                                    {"setLogLevel", [](auto&) { return Any(); }},
                                    {"open", openPicker},
                                    {"load", loadPicked},
                                    {"getPicturesDirectory", [](auto&) { return gallery().string() + "/"; }},
                                    {"addToGallery", addToGallery}});

}  // namespace
}  // namespace dance::android_host
