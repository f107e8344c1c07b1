// Pictures of the player, from the camera and the gallery of a simulated phone.
#include "screens/photos/photo_picker.h"

#include <filesystem>

#include "engine/drawing/picture_files.h"
#include "engine/engine.h"
#include "engine/part_file.h"
#include "engine/requests/fault_server.h"
#include "engine/system_facts.h"
#include "foundation/bytes/open_file.h"
#include "foundation/paths/asset_path.h"
#include "media/pictures/texture_trandform_render.h"
#include "platform/android/fake_host.h"
#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

namespace fs = std::filesystem;

struct PhotoPicker : testing::Test {
  void SetUp() override {
    before = std::exchange(systemFacts.persistentPath, folder.path);
    host.answer("com.brova.music.GameReport", "getInstance", [](auto&) { return make<android_host::JavaObject>("com.brova.music.GameReport"); });
    host.answer("com.brova.music.GameReport", "hasUserAuthorization", [this](auto&) { return allowed; });
    write("scene.png", 8, 4);
    host.answer(camera, "getScene", folder / "scene.png");
    lua(R"(heard, settings = '', {}
      function hear(...) heard = heard .. table.concat({...}, ' ') .. ';' end
      local loader = {GetDefaultIniInt = function(_, _, key, otherwise) return settings[key] or otherwise end}
      package.preload['Lua.Loader.LuaClassMgr'] = function()
        LuaClassMgr = {GetDataLoader = function() return not silent and loader or {} end,
                       GetAndroidPermissionGranter = function() return {ShowPermissionMsgBox = function(p) hear('ask', p) end} end,
                       GetLuaMgrInstance = function() return {CreateCameraUI = function() hear 'screen' end} end}
      end)");
    setGlobal("picker", &SceneObject::create("Picker").add<ImagePickerAndroid>());
    setGlobal("widget", &SceneObject::create("Preview").add<UITexture>());
    lua(R"(for _, name in ipairs {'onSuccessfulPhoto', 'onCancel', 'onNull', 'onError'} do
        picker[name] = function(text) path = text hear(name, (text:gsub('.*/', ''))) end
      end
      Host.replace(Host.ImagePickerAndroid, 'OnVerbose', function() end)  -- opens what is not public)");
  }
  void TearDown() override {
    lua("Host.ImagePickerAndroid.IsUseWebCam = false Host.replace(Host.ImagePickerAndroid, 'OnVerbose', nil)");
    Engine::clear();
    vm::close();
    systemFacts.platform = RunningPlatform::Android;
    systemFacts.persistentPath = before;
  }
  /// Writes a picture that gets redder from left to right, and greener from bottom to top.
  void write(const std::string& name, int width, int height) {
    const auto picture = make<Picture>(width, height);
    for (int x = 0; x < width; ++x)
      for (int y = 0; y < height; ++y) picture->SetPixel(x, y, {float(x) / float(width - 1), float(y) / float(height - 1), 0, 1});
    fs::create_directories(fs::path(folder / name).parent_path());
    replaceFile(folder / name, encodePng(*picture));
  }
  static Shared<Picture> read(const std::string& file) {
    auto picture = make<Picture>();
    decodePicture(readFile(file), *picture);
    return picture;
  }
  /// Runs the script and some frames, and returns what the callbacks were told.
  static std::string after(const std::string& code) {
    if (const auto failure = lua(code); !failure.empty()) return failure;
    for (int i = 0; i < 5; ++i) Engine::runFrame(0.1);
    return lua("local all = heard heard = '' return all");
  }

  static constexpr char camera[] = "com.brova.engine.Camera";
  const TempFolder folder;
  FakeHost host;
  std::string before;
  bool allowed = true;
};

TEST_F(PhotoPicker, AsksBeforeItTakesPhotos) {
  const std::string take = "picker:GetImageFromCamera('', 100, 100) ";
  allowed = false;
  EXPECT_EQ(after(take), "ask Webcam;onCancel ;");
  allowed = true;
  EXPECT_EQ(after(take), "onSuccessfulPhoto scene.png;");
  EXPECT_EQ(after("Host.ImagePickerAndroid.IsUseWebCam = true " + take), "screen;");
  host.watch("com.brova.music.ZumoraActivity");
  EXPECT_EQ(after("settings.UseUniCameraNew = 1 " + take), "onSuccessfulPhoto scene.png;");
  EXPECT_TRUE(std::ranges::count(host.calls, "InitUniCamera(Picker, LiteCallback, OnCancel)"));
  android_host::classes()[camera].erase("getScene");
  EXPECT_EQ(after(take), "onCancel ;");
}

TEST_F(PhotoPicker, TakesTheLastPictureOfTheGallery) {
  const std::string pick = "picker:GetImageFromAlbum('', 10, 10)";
  EXPECT_EQ(after(pick), "onError Pictures;") << "it is empty";
  write("Pictures/wide.png", 40, 20);
  EXPECT_EQ(after(pick), "onSuccessfulPhoto wide.jpg;");
  EXPECT_EQ(lua("return picker.data.loadImage.width, picker.data.loadImage.height, picker.lastFilename"), "10 5 NoBlues");
  replaceFile(folder / "Pictures/text.jpg", asBytes("this is no picture"));
  fs::last_write_time(folder / "Pictures/text.jpg", fs::file_time_type::clock::now() + std::chrono::hours(1));
  EXPECT_EQ(after(pick), "onNull Invalid file selected or something went wrong, please try again.;");
  EXPECT_EQ(after("picker:ManualLoad('" + folder / "Pictures/wide.png" + "')"), "onSuccessfulPhoto wide.jpg;");
}

TEST_F(PhotoPicker, PutsOnlyNewPhotosIntoTheGallery) {
  const std::string keep = "picker:SaveImage(Picture(3, 2))";
  lua("Host.EventMgr.Instance:RegisterEvent(Host.EEventType.AndroidAddToGalleryResult, function(path) hear('added', (path:gsub('.*/', ''))) end)");
  EXPECT_EQ(after(keep), "");
  EXPECT_FALSE(fs::exists(folder / "Pictures"));
  EXPECT_EQ(after("picker:GetImageFromApp('', 100, 100)"), "onSuccessfulPhoto scene.png;");
  EXPECT_EQ(after(keep), "added scene.png;");
  EXPECT_EQ(read(folder / "Pictures/scene.png")->get_width(), 3);
  EXPECT_EQ(after(keep), "") << "once";
}

TEST_F(PhotoPicker, KeepsWhatItsCameraScreenShows) {
  host.answer(camera, "getTurn", 90);
  EXPECT_EQ(after("picker:OpenWebCam(100, 100, widget)"), "");
  EXPECT_EQ(lua("return widget.mainTexture == picker.tex, math.floor(widget.transform.localEulerAngles.z + 0.5)"), "true 90");
  EXPECT_EQ(after("picker:Photograph() picker:SavePhoto()").substr(0, 17), "onSuccessfulPhoto");
  const std::string first = lua("return path");
  const Color corner = read(first)->GetPixel(0, 0);
  EXPECT_GT(std::min(corner.r, corner.g), 0.7f) << "it was held turned";

  // The game's time starts again with each start of the client.
  gameClock.time -= 0.5;
  EXPECT_EQ(after("picker:ReOpenWebCam() picker:SavePhoto()").substr(0, 17), "onSuccessfulPhoto");
  EXPECT_NE(lua("return path"), first);
  EXPECT_EQ(after("picker:ClosePhoto()"), "onCancel ;");
  EXPECT_EQ(after("picker:OpenWebCam(100, 100, widget) picker:ClosePhoto()"), "onCancel ;");
  EXPECT_EQ(lua("return picker.tex"), "nil") << "it was closed before the camera came";
  EXPECT_EQ(after("picker:SavePhoto()").substr(0, 6), "onNull") << "without a camera";
  allowed = false;
  EXPECT_EQ(after("picker:OpenWebCam(100, 100, widget) picker:Photograph()"), "");
  EXPECT_EQ(after("picker:SavePhoto()").substr(0, 6), "onNull") << "he took the permission back";
}

TEST_F(PhotoPicker, FailsWhereNoFileCanBeWritten) {
  const std::string photos = AssetPath::GetInstance()->getPersistentDataPath() + "/Photo";
  fs::remove_all(photos);
  makeFolderFor(photos);
  replaceFile(photos, asBytes("in the folder's place"));
  after("picker:OpenWebCam(100, 100, widget)");
  EXPECT_EQ(after("picker:SavePhoto()").substr(0, 6), "onNull");
  fs::remove(photos);
}

TEST_F(PhotoPicker, NeedsItsPackage) {
  EXPECT_EQ(lua("return picker:Initialize()"), "false") << "it is set up";
  android_host::classes().erase("com.brova.picker.ImagePicker");
  setGlobal("other", &SceneObject::create("Other").add<ImagePickerAndroid>());
  EXPECT_EQ(lua("other.onError = function(text) hear(text:sub(1, 20)) end return other:Initialize(), heard, other:AddToGallery('a', 'b', 'c')"),
            "true Error loading plugin;JNI seems to be non-; nil");
  EXPECT_EQ(after("heard = '' other:GetImageFromAlbum('', 1, 1) other:SaveImage(Picture(1, 1))"), "");
}

TEST_F(PhotoPicker, OtherPhonesGetThePictureItself) {
  setGlobal("other", &SceneObject::create("Other").add<ImagePickerIOS>());
  lua("other.onFinishedImagePicker = function(p) hear(p and p.width or 'none') end other.onCancel = function() hear 'cancel' end");
  EXPECT_EQ(after("other:SavePhoto()"), "none;");
  systemFacts.platform = RunningPlatform::IPhone;
  allowed = false;  // only Android asks for this permission
  after("other:OpenWebCam(6, 100, nil)");
  EXPECT_EQ(after("other:Photograph() other:SavePhoto()"), "6;");
  EXPECT_EQ(after("other:ClosePhoto()"), "cancel;");
  EXPECT_EQ(after("Host.ImagePickerAndroid.IsUseWebCam = true other:GetImageFromCamera('', 9, 9)"), "screen;");
}

TEST_F(PhotoPicker, ATapTestsTheCamera) {
  const std::string assets = std::exchange(systemFacts.streamingAssetsPath, folder / "assets");
  auto& renderer = SceneObject::create("Renderer").add<TextureTrandformRender>();
  renderer.m_RenderCamera = &renderer.owner().add<Camera>();
  renderer.ColorMaterial = make<Material>(Shader::Find("Unlit"));
  setGlobal("renderer", &renderer);
  setGlobal("test", SceneObject::create("Test").add(*ClassRegistry::find("TestPhoto")));
  lua("Host.replace(Host.TestPhoto, 'OnClick', nil) test.texTranformRender, test.showTex = renderer, widget");
  after("test:OnClick()");
  after("");
  systemFacts.streamingAssetsPath = assets;
  EXPECT_EQ(lua("return widget.mainTexture == test.tex, test.tex.playing, widget.transform.localScale.x"), "true true 640.0");
  EXPECT_EQ(read(folder / "assets/Photo/Test.jpg")->get_width(), 128);
}

TEST_F(PhotoPicker, PicturesAreReadWithinTheirTime) {
  setGlobal("reader", SceneObject::create("Reader").add(*ClassRegistry::find("PCPhotoSimulator")));
  setGlobal("good", "file://" + (folder / "scene.png"));
  lua("function pick(from) reader:PickPhoto(from, function(p) hear(p.width) end, function(why) hear(why:sub(1, 12)) end) end");
  const auto wait = [](int seconds) {
    for (int i = 0; i < 4 * seconds; ++i) Engine::runFrame(0.25);
    return after("");
  };
  lua("silent = true pick(good)");
  EXPECT_EQ(wait(20), "") << "a phone only looks at the time";
  lua("silent = false pick(good)");
  EXPECT_EQ(wait(20), "") << "the first one's limit is gone";
  EXPECT_EQ(wait(12), "Load TimeOut;");

  systemFacts.platform = RunningPlatform::Windows;
  const auto outcome = [](const std::string& code) {
    lua(code);
    framesUntil([] { return lua("return heard") != ""; });
    return after("reader:StopTimeOutCheck()");
  };
  EXPECT_EQ(outcome("pick(good)"), "8;");
  replaceFile(folder / "text.jpg", asBytes("this is no picture"));
  EXPECT_EQ(outcome("pick('file://" + folder / "text.jpg" + "')"), "this is neit;");
  EXPECT_EQ(outcome("reader:startRoutine(reader:LoadImageAndroid(good:sub(8), function(p) hear(p.height) end, nil))"), "4;");
}

}  // namespace
}  // namespace dance
