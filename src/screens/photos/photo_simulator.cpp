// Photos without a phone's picker, read from a path or a URL, and a test of the camera.
#include <filesystem>

#include "engine/drawing/picture_files.h"
#include "engine/requests/web_request.h"
#include "engine/routine.h"
#include "engine/system_facts.h"
#include "foundation/bytes/file_io.h"
#include "foundation/calls/data_loader.h"
#include "foundation/log/client_log.h"
#include "luahost/lua_behaviour_update.h"
#include "media/pictures/camera_picture.h"
#include "media/pictures/texture_trandform_render.h"
#include "ui/text/label/ui_label.h"
#include "ui/textures/ui_texture.h"

namespace dance {

/// Reads a picture within a time limit. The callback that receives the picture has to stop the timer.
class PCPhotoSimulator : public LuaBehaviourUpdate {
  CLASS(PCPhotoSimulator, LuaBehaviourUpdate)
 public:
  using Received = Callback<void(Shared<Picture>)>;
  using Failed = Callback<void(std::string)>;
  PCPhotoSimulator() { HOTFIX_NEW(); }

  // pick hands this to the web request unchanged, so it has to be a complete URL.
  // LoadImageAndroid, by contrast, takes a plain file path.
  std::string szPhotoPath;
  // PickPhoto sets both callbacks, and they stay set after a pick has ended.
  Received succeedCallBack;
  Failed FailedCallBack;

  /// Only reads the picture on Windows and in the editor. Elsewhere, `failed` is called when the time is up.
  void PickPhoto(std::string szPath, Received succeed, Failed failed) {
    HOTFIX(PickPhoto, szPath, succeed, failed);
    LaunchTimeOutCheck();
    // These have to be in place before the routine starts. pick takes its URL from szPhotoPath,
    // and both pick and the timer look up the callbacks in the fields at the moment they report.
    szPhotoPath = szPath, succeedCallBack = succeed, FailedCallBack = failed;
    const auto platform = systemFacts.platform;
    if (platform == RunningPlatform::Windows || platform == RunningPlatform::Editor) startRoutine(pick(this));
  }
  // Starts the time limit anew. A timer that is still running is stopped first, so that a second
  // pick gets its full time.
  void LaunchTimeOutCheck() {
    HOTFIX(LaunchTimeOutCheck);
    constexpr int usual = 30;
    StopTimeOutCheck();
    // The limit can be configured. 30 is passed along as the default, and is used again here when
    // the call itself gives no value.
    const int limit = askDataLoader<int>("GetDefaultIniInt", {"TimeOut", "TakePhoto", usual}).value_or(usual);
    RunOnce(timeOut, Action::to<&PCPhotoSimulator::OnLoadTextureTimeOut>(this), float(limit), false);
  }
  // Neither pick nor OnLoadTextureTimeOut calls this. A failed read leaves the timer running too,
  // so a failure callback that must run only once has to stop it as well.
  void StopTimeOutCheck() { HOTFIX(StopTimeOutCheck); Unschedule(timeOut); }

  void LoadAndroidTexture(std::string szPath, Received succeed, Failed failed) {
    HOTFIX(LoadAndroidTexture, szPath, succeed, failed);  // left to scripts
  }
  /// The caller has to start the routine.
  Shared<Routine> LoadImageAndroid(std::string filePath, Received success, Failed error) {
    HOTFIX(LoadImageAndroid, filePath, success, error);
    // load works on its parameters alone. It uses neither the callbacks that PickPhoto stored nor
    // its time limit.
    return load(filePath, success, error);
  }

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "PCPhotoSimulator"; }

 private:
  // The timer's key: RunOnce and Unschedule have to get the same one, or the timer can't be
  // stopped.
  static constexpr char timeOut[] = "OnLoadTextureTimeOut";

  // Only reports. The request goes on, so a picture can still arrive after this.
  void OnLoadTextureTimeOut() { HOTFIX(OnLoadTextureTimeOut); if (FailedCallBack) FailedCallBack("Load TimeOut"); }

  /// Decodes the picture in an answer. Returns why that failed, or an empty text.
  static std::string read(const WebRequest& request, Picture& into) {
    if (!request.succeeded()) return request.error();
    try {
      decodePicture(request.bytes(), into);
      // The empty text is the callers' only sign of success.
      return "";
    } catch (const std::exception& failure) {
      // Data that can't be decoded ends up as a text, just like a failed request, so the callers
      // have a single kind of failure to handle and no exception leaves the routine.
      return failure.what();
    }
  }
  static Shared<Routine> pick(Handle<PCPhotoSimulator> screen) {
    const auto request = WebRequest::send({.url = screen->szPhotoPath});
    // The condition refers to the local variable request. That works across the wait because a
    // coroutine keeps its locals until it ends.
    co_await until([&] { return request->done(); });
    const auto picture = make<Picture>();
    const std::string error = read(*request, *picture);
    if (error.empty()) {
      // Without a callback the picture is dropped, and the pick still counts as a success.
      if (screen->succeedCallBack) screen->succeedCallBack(picture);
      co_return;
    }
    ClientLog::Instance->LogError("PCPhotoSimulator Load Texture error " + error);
    if (screen->FailedCallBack) screen->FailedCallBack(error);
  }
  static Shared<Routine> load(std::string path, Received success, Failed failed) {
    // With nobody to receive the picture, the file isn't read at all, and failed isn't called
    // either.
    if (!success) co_return;
    const auto request = WebRequest::send({.url = "file://" + path});
    co_await until([&] { return request->done(); });
    const auto picture = make<Picture>();
    const std::string error = read(*request, *picture);
    if (error.empty()) {
      ClientLog::Instance->LogError("=======>>texFalse");  // "False": the picture isn't missing
      success(picture);
    } else if (failed) {
      // The error goes either to the callback or to the log, whereas pick writes it to the log in
      // both cases.
      failed(error);
    } else {
      ClientLog::Instance->LogError(error);
    }
  }
};

/// Shows the camera's picture, and writes a small copy of it with each tap.
class TestPhoto : public LuaBehaviourAll {
  CLASS(TestPhoto, LuaBehaviourAll)
 public:
  TestPhoto() { HOTFIX_NEW(); }

  void Start() override {
    HOTFIX(Start);
    Super::Start();
    if (!showTex) return;
    // The camera is opened by a tap, so there is normally no picture yet. OnClick sets the texture
    // again once it has one.
    showTex->set_mainTexture(tex);
    showTex->get_transform()->set_localScale({float(nWidth), float(nHeight), 0});
  }

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "TestPhoto"; }

 private:
  void OnClick() {
    HOTFIX(OnClick);
    // An open camera is kept from tap to tap as long as it suits the wanted size and rate.
    if (!tex || !tex->suits(nWidth, nHeight, nFPS)) {
      tex = CameraPicture::open(nWidth, nHeight, nFPS);
      if (showTex) showTex->set_mainTexture(tex);
    }
    if (!tex) return;
    tex->Play();
    startRoutine(write(this));
  }
  static Shared<Routine> write(Handle<TestPhoto> test) {
    if (!test->texTranformRender) co_return;
    const auto small = test->texTranformRender->TransformTexture2D(test->tex, 128, 128);
    if (!small) co_return;
    // Encoded before the wait, so the file holds the picture of the tap and not one from half a
    // second later.
    const Bytes file = encodeJpeg(*small, 10);
    co_await seconds(0.5f);
    // The package is often read-only. Then the picture isn't stored.
    std::error_code failure;
    const std::string folder = systemFacts.streamingAssetsPath + "/Photo/";
    // With an error code as its argument this doesn't throw. A folder that exists already is no
    // failure.
    std::filesystem::create_directories(folder, failure);
    if (!failure) FileIO::get_Instance()->WriteToFile(folder + "Test.jpg", file);
    // Looked up anew, as another tap may have opened a different camera during the wait.
    if (test->tex) test->tex->Play();
  }

  Shared<CameraPicture> tex;
  Handle<TextureTrandformRender> texTranformRender;
  Handle<UITexture> showTex;
  Handle<UILabel> lblInfo;
  int nWidth = 640, nHeight = 480, nFPS = 30;
};

MEMBERS(PCPhotoSimulator) {
  return {FIELD(szPhotoPath), FIELD(succeedCallBack), FIELD(FailedCallBack), METHOD(PickPhoto), METHOD(LaunchTimeOutCheck),
          METHOD(StopTimeOutCheck), METHOD(LoadAndroidTexture), METHOD(LoadImageAndroid), HIDDEN(OnLoadTextureTimeOut),
          HIDDEN(GetLuaScript), BASE_CALL(GetLuaScript), HOST_CONSTRUCTOR};
}
MEMBERS(TestPhoto) {
  return {HIDDEN(Start), BASE_CALL(Start), HIDDEN(OnClick), HIDDEN(GetLuaScript), BASE_CALL(GetLuaScript), HIDDEN_FIELD(tex),
          DESIGNED_FIELD(texTranformRender), DESIGNED_FIELD(showTex), DESIGNED_FIELD(lblInfo), DESIGNED_FIELD(nWidth),
          DESIGNED_FIELD(nHeight), DESIGNED_FIELD(nFPS), HOST_CONSTRUCTOR};
}

}  // namespace dance
