/*
 * Gets a photo from the phone's album or camera and hands it to the game. On Android a request
 * fills the shared settings in data and passes them to a Java picker, which answers through
 * LiteCallback with a path; Initialize has to succeed before that. The in-game camera screen
 * serves both pickers: open starts the camera a frame later, LateUpdate shows it, shoot freezes
 * it, SavePhoto stores and delivers the photo, and ClosePhoto cancels. Android delivers a file
 * path, the other picker the picture itself. m_ShowCamera remembers between these calls whether a
 * camera was asked for.
 */
#include "screens/photos/photo_picker.h"

#include <filesystem>

#include "engine/drawing/picture_files.h"
#include "engine/scene_object.h"
#include "engine/system_facts.h"
#include "foundation/bytes/file_io.h"
#include "foundation/calls/data_loader.h"
#include "foundation/events/event_mgr.h"
#include "foundation/log/client_log.h"
#include "foundation/paths/asset_path.h"
#include "platform/device/device_facts.h"
#include "platform/device/permissions.h"
#include "platform/sdk/uni_camera.h"

namespace dance {

namespace {

bool isAllowed() { return AndroidPermissionGranter::HasUserAuthorization(AndroidPermissionGranter::PERMISSION_WEBCAM); }
/// Only Android needs the player's permission.
bool mayUseCamera() { return systemFacts.platform != RunningPlatform::Android || isAllowed(); }

/// Creates the folder as well. When that fails, the log says why.
bool writeInto(const std::string& folder, const std::string& file, const Bytes& bytes) {
  try {
    FileIO::get_Instance()->CheckOrCreateDirectory(folder);
    return FileIO::get_Instance()->WriteToFile(file, bytes);
  } catch (const std::exception& failure) {
    return ClientLog::Instance->LogError(failure.what()), false;
  }
}

/// Stores the photo, and returns its file's name, or an empty one if that failed. Files are named after the game's time, which
/// starts again with each run, so a number is added when an earlier photo has the name.
std::string kept(const Picture& photo, const CameraPicture& camera) {
  const std::string folder = AssetPath::GetInstance()->getPersistentDataPath() + "/Photo";
  const std::string name = folder + "/" + textOf(float(gameClock.time));
  std::string file = name + ".jpg";
  // With a time written as 12.5, the names tried are 12.5.jpg, 12.5_2.jpg, 12.5_3.jpg and so on.
  // The first free one is taken, so no earlier photo is overwritten.
  for (int i = 2; std::filesystem::exists(file); ++i) file = name + "_" + std::to_string(i) + ".jpg";
  const bool written = writeInto(folder, file, encodeJpeg(photo));
  ClientLog::Instance->Log(formatText("{0}:{1},{2}---{3},{4}Rotation:{5}Mirrored:{6}FreeMemory:{7}", file, photo.get_width(),
                                      photo.get_height(), camera.get_width(), camera.get_height(), camera.get_turn(),
                                      camera.get_mirrored(), callPhone<DeviceFacts>("GetFreeMemory")));
  return written ? file : "";
}

}  // namespace

// ---- the game's own camera screen

void CameraScreen::open(int width, int height) {
  IsGUI = true;
  mFileName.clear();
  mWidth = width, mHeight = height;
  // Stopping an earlier start keeps two quick calls from opening the camera twice. The size is
  // stored beforehand because the routine reads it a frame later.
  stopRoutine(starting_);
  starting_ = startRoutine(start(this));
}
Shared<Routine> CameraScreen::start(Handle<CameraScreen> screen) {
  co_await nextFrame();
  // Ends quietly without permission. Since shoot, LateUpdate and keepPhoto each test tex, they
  // cope with a camera that never came.
  if (!mayUseCamera()) co_return;
  screen->tex = CameraPicture::open(screen->mWidth, screen->mHeight, screen->mrequestedFPS);
  if (!screen->tex) co_return;
  screen->deviceName = screen->tex->get_device();
  screen->tex->Play();
}
void CameraScreen::shoot() {
  if (!tex) return;
  // The turn is noted at the moment of the shot, because keepPhoto runs later and the phone may
  // have been turned by then. tex is paused but kept, as the photo is taken from it.
  IsvideoRotation = tex->get_turn() != 0;
  tex->Pause();
}
void CameraScreen::close() {
  // Without this, a start still waiting for its frame would open the camera after the screen had
  // closed.
  stopRoutine(starting_);
  if (tex) tex->Pause();
  tex = nullptr;
}

// ---- the phone's picker

bool ImagePickerAndroid::Initialize() {
  HOTFIX(Initialize);
  // False means ready, whether set up now or earlier. True means that the picker can't be used,
  // either because this isn't Android or because no Java object was made.
  if (initialized) return false;
  if (systemFacts.platform != RunningPlatform::Android) return ClientLog::Instance->LogError("No Java VM to JNI with"), true;
  try {
    imagePicker = android_host::call("com.brova.picker.ImagePicker", android_host::constructor)
                      .object<android_host::JavaObject>();
  } catch (const std::exception& failure) {
    OnError("Error loading plugin: " + std::string(failure.what()));
  }
  if (!imagePicker) {
    const std::string why = "JNI seems to be non-functional, check the manifest and the editor log if it included the "
                            "ImagePicker.jar file.";
    ClientLog::Instance->LogError(why);
    OnError(why);
    return true;
  }
  ask("setLogLevel", {debug});
  data = make<ImagePickerSettings>();
  // Set last, because the other methods take it as proof that imagePicker and data exist, and use
  // them without testing.
  initialized = true;
  return false;
}

// Java failures end here: they are reported through OnError and give an empty value, so callers
// need no try block of their own.
Any ImagePickerAndroid::ask(const char* method, const AnyList& arguments) {
  try {
    return android_host::call(imagePicker, method, arguments);
  } catch (const std::exception& failure) {
    OnError(failure.what());
    return {};
  }
}

void ImagePickerAndroid::SetParameters(std::string fileName, std::string subDir, int maxWidth, int maxHeight, bool bestFit,
                                       bool showCamera, bool useDefault) {
  HOTFIX(SetParameters, fileName, subDir, maxWidth, maxHeight, bestFit, showCamera, useDefault);
  if (!initialized) return;
  data->fileName = fileName, data->subFolder = subDir;
  data->maxWidth = maxWidth, data->maxHeight = maxHeight, data->bestFit = bestFit;
  data->showCamera = m_ShowCamera = showCamera;
  data->useDefault = useDefault;
  // The Java side gets this object's name and the names of its methods as text. Renaming one of
  // these methods means changing the string here and its entry in the member list.
  data->receiver = owner().get_name();
  data->onPicked = "LiteCallback", data->onCancel = "OnCancel", data->onError = "OnError";
  data->onWarning = "OnWarning", data->onVerbose = "OnVerbose";
}

void ImagePickerAndroid::StartImagePicker() {
  HOTFIX(StartImagePicker);
  if (!initialized) return;
  if (!data->setImage && !data->loadImage) data->loadImage = make<Picture>(1, 1);
  ask("open", {data});
}

void ImagePickerAndroid::GetImageFromApp(std::string szCreateImageName, int iMaxWidth, int iMaxHeight) {
  HOTFIX(GetImageFromApp, szCreateImageName, iMaxWidth, iMaxHeight);
  SetParameters(szCreateImageName, "", iMaxWidth, iMaxHeight, true, true, false);
  StartImagePicker();
}
void ImagePickerAndroid::GetImageFromAlbum(std::string szCreateImageName, int iMaxWidth, int iMaxHeight) {
  HOTFIX(GetImageFromAlbum, szCreateImageName, iMaxWidth, iMaxHeight);
  SetParameters("", "", iMaxWidth, iMaxHeight, true, false, false);
  StartImagePicker();
}
void ImagePickerAndroid::GetImageFromCamera(std::string szCreateImageName, int iMaxWidth, int iMaxHeight) {
  HOTFIX(GetImageFromCamera, szCreateImageName, iMaxWidth, iMaxHeight);
  startRoutine(takePhoto(this, iMaxWidth, iMaxHeight));
}

// Tries the ways to a camera in order: UniCamera if the setting UseUniCameraNew is 1, then the
// game's own screen if IsUseWebCam is set, then the phone's picker. A missing setting counts as 0.
// Only the last way goes through the Java picker, and so needs Initialize.
Shared<Routine> ImagePickerAndroid::takePhoto(Handle<ImagePickerAndroid> picker, int width, int height) {
  co_await nextFrame();
  if (!isAllowed()) {
    AndroidPermissionGranter::RequestUserAuthorization(AndroidPermissionGranter::PERMISSION_WEBCAM);
    // The player's answer isn't awaited. This attempt ends as cancelled, and the player has to
    // start again once permission is given.
    picker->ClosePhoto();
  } else if (askDataLoader<int>("GetDefaultIniInt", {"System", "UseUniCameraNew", 0}).value_or(0) == 1) {
    // SetParameters isn't called on this path, so the flag that it would have stored is set by
    // hand.
    picker->m_ShowCamera = true;
    UniCamera::GetImageFormCamera(picker->owner().get_name(), "LiteCallback", "OnCancel");
  } else if (IsUseWebCam) {
    ScriptCalls::CSCallLua("GetLuaMgrInstance", "CreateCameraUI", false);
  } else {
    picker->SetParameters("", "", width, height, true, true, true);
    picker->StartImagePicker();
  }
}

void ImagePickerAndroid::ManualLoad(std::string rawpath) {
  HOTFIX(ManualLoad, rawpath);
  if (!initialized) return;
  if (!data->setImage && !data->loadImage) data->loadImage = make<Picture>(1, 1);
  data->crop = {};
  ask("load", {rawpath, data});
}

// Reached by name from the phone's picker and from UniCamera, and directly from keepPhoto. An
// empty path stands for failure and goes to OnNull instead of OnSuccess.
void ImagePickerAndroid::LiteCallback(std::string path) {
  HOTFIX(LiteCallback, path);
  if (path.empty()) return OnNull("Invalid file selected or something went wrong, please try again.");
  OnSuccess(path);
}
void ImagePickerAndroid::OnSuccess(std::string path) {
  HOTFIX(OnSuccess, path);
  // The name without folder and extension, 12.5 for /Photo/12.5.jpg, is what SaveImage later gives
  // to the gallery copy. It is set before the callback runs, as that may call SaveImage at once.
  if (m_ShowCamera) lastFilename = std::filesystem::path(path).stem();
  if (onSuccessfulPhoto) onSuccessfulPhoto(path);
}

// ---- the gallery

std::optional<std::string> ImagePickerAndroid::GetPicturesDirectory() {
  HOTFIX(GetPicturesDirectory);
  if (!initialized) return std::nullopt;
  return ask("getPicturesDirectory", {}).toText();
}

void ImagePickerAndroid::SaveImage(Picture* showMe) {
  HOTFIX(SaveImage, showMe);
  // std::exchange clears the flag as it tests it, so one camera photo reaches the gallery once at
  // most, and a pick through GetImageFromAlbum is skipped. The order matters: without Initialize
  // or a picture, the flag is left for a later call.
  if (!initialized || !showMe || !std::exchange(m_ShowCamera, false)) return;
  const std::string folder = GetPicturesDirectory().value_or("");
  if (folder.empty()) return;
  const std::string file = folder + lastFilename + ".png";
  if (writeInto(folder, file, encodePng(*showMe))) AddToGallery(file, lastFilename, lastFilename);
}

std::optional<std::string> ImagePickerAndroid::AddToGallery(std::string path, std::string title, std::string description) {
  HOTFIX(AddToGallery, path, title, description);
  if (!initialized) return std::nullopt;
  const std::string answer = ask("addToGallery", {path, title, description}).toText();
  EventMgr::get_Instance()->FireEvent(EEventType::AndroidAddToGalleryResult, answer);
  return answer;
}

// ---- the phone picker's camera screen

void ImagePickerAndroid::OpenWebCam(int iMaxWidth, int iMaxHeight, UITexture* mUITexture) {
  HOTFIX(OpenWebCam, iMaxWidth, iMaxHeight, mUITexture);
  mTex = mUITexture;
  open(iMaxWidth, iMaxHeight);
}

void ImagePickerAndroid::LateUpdate() {
  HOTFIX(LateUpdate);
  // Testing get_playing covers both ends: nothing is shown before the camera runs, and after shoot
  // pauses it the widget keeps its last texture and turn.
  if (!tex || !mTex || !tex->get_playing()) return;
  mTex->set_mainTexture(tex);
  mTex->get_transform()->set_localEulerAngles({0, 0, float(tex->get_turn())});
}

void ImagePickerAndroid::ClosePhoto() {
  HOTFIX(ClosePhoto);
  close();
  mTex = nullptr;
  OnCancel("");
}
void ImagePickerAndroid::OnDestroy() {
  HOTFIX(OnDestroy);
  close();
  mTex = nullptr;
}

void ImagePickerAndroid::SavePhoto() {
  HOTFIX(SavePhoto);
  startRoutine(keepPhoto(this));
}
Shared<Routine> ImagePickerAndroid::keepPhoto(Handle<ImagePickerAndroid> picker) {
  co_await nextFrame();
  const auto camera = picker->tex;
  // Cleared first, so that without a camera the callback below gets an empty name and not the one
  // of an earlier photo.
  picker->mFileName.clear();
  if (camera) {
    picker->mFileName = kept(*camera->shot(picker->IsvideoRotation), *camera);
    camera->Pause();
    picker->mTex = nullptr;
  }
  picker->LiteCallback(picker->mFileName);  // an empty name means that the photo couldn't be stored
}

// ---- the other phones

void ImagePickerIOS::GetImageFromCamera(std::string szCreateImageName, int mWidth, int mHeight) {
  HOTFIX(GetImageFromCamera, szCreateImageName, mWidth, mHeight);
  textureWidth = mWidth, textureHeight = mHeight;
  m_ShowCamera = true;
  startRoutine(takePhoto(this));
}
Shared<Routine> ImagePickerIOS::takePhoto(Handle<ImagePickerIOS>) {
  co_await nextFrame();
  if (mayUseCamera() && ImagePickerAndroid::IsUseWebCam) ScriptCalls::CSCallLua("GetLuaMgrInstance", "CreateCameraUI", false);
}
void ImagePickerIOS::GetImageFromAlbum(std::string szCreateImageName, int mWidth, int mHeight) {
  HOTFIX(GetImageFromAlbum, szCreateImageName, mWidth, mHeight);
  textureWidth = mWidth, textureHeight = mHeight;
  m_ShowCamera = false;
}

void ImagePickerIOS::OpenWebCam(int iMaxWidth, int iMaxHeight, Renderer* renderer) {
  HOTFIX(OpenWebCam, iMaxWidth, iMaxHeight, renderer);
  mTex = renderer;
  open(iMaxWidth, iMaxHeight);
}

void ImagePickerIOS::LateUpdate() {
  HOTFIX(LateUpdate);
  if (!tex || !mTex || !tex->get_playing()) return;
  if (const auto material = mTex->get_material()) material->texture = tex;
  // Half a turn more than on the Android widget: a camera turn of 90 gives 270 here.
  mTex->get_transform()->set_localEulerAngles({0, 0, float(tex->get_turn() + 180)});
}

void ImagePickerIOS::clearRenderer() {
  // The material would otherwise go on holding the closed camera's picture. With no renderer set
  // this does nothing, so it can run twice.
  if (const auto material = mTex ? mTex->get_material() : nullptr) material->texture = nullptr;
  mTex = nullptr;
}
void ImagePickerIOS::ClosePhoto() {
  HOTFIX(ClosePhoto);
  close();
  clearRenderer();
  ImagePickerCancel();
}
void ImagePickerIOS::OnDestroy() {
  HOTFIX(OnDestroy);
  close();
  clearRenderer();
}

void ImagePickerIOS::SavePhoto() {
  HOTFIX(SavePhoto);
  startRoutine(keepPhoto(this));
}
Shared<Routine> ImagePickerIOS::keepPhoto(Handle<ImagePickerIOS> picker) {
  co_await nextFrame();
  const auto camera = picker->tex;
  if (!camera) {
    picker->ImagePickerFinished(nullptr);
    co_return;
  }
  const auto photo = camera->shot(picker->IsvideoRotation);
  // Unlike on Android, a failed write doesn't stop the delivery: mFileName is then empty, but the
  // photo itself is still handed over.
  picker->mFileName = kept(*photo, *camera);
  camera->Pause();
  picker->ImagePickerFinished(photo);
  // The callback may destroy the picker, so its handle is tested again before use.
  if (picker) picker->mTex = nullptr;
}
void ImagePickerIOS::SaveImage(Picture* showMe) {
  HOTFIX(SaveImage, showMe);
  m_ShowCamera = false;
}

/// Scripts see these as members of the pickers.
MemberList CameraScreen::members() {
  return {HIDDEN_FIELD(m_ShowCamera), HIDDEN_FIELD(deviceName), HIDDEN_FIELD(tex), HIDDEN_FIELD(mWidth), HIDDEN_FIELD(mHeight),
          HIDDEN_FIELD(mrequestedFPS), HIDDEN_FIELD(IsGUI), HIDDEN_FIELD(mFileName), HIDDEN_FIELD(IsvideoRotation)};
}
MEMBERS(ImagePickerAndroid) {
  return {FIELD(onSuccessfulPhoto), FIELD(onCancel), FIELD(onNull), FIELD(onError), FIELD(onWarning), FIELD(onVerbose),
          FIELD(IsUseWebCam), METHOD(Initialize), METHOD(GetImageFromApp), METHOD(GetImageFromAlbum),
          METHOD(GetImageFromCamera), METHOD(OpenWebCam), METHOD(Photograph), METHOD(ReOpenWebCam), METHOD(ClosePhoto),
          METHOD(SavePhoto), METHOD(SaveImage), METHOD(AddToGallery), METHOD(ManualLoad), METHOD(SetLastFilename),
          WRITEONLY(ShowCamera), HIDDEN(LiteCallback), HIDDEN(OnSuccess), HIDDEN(OnCancel), HIDDEN(OnNull), HIDDEN(OnError),
          HIDDEN(OnWarning), HIDDEN(OnVerbose), HIDDEN(GenericEvent), HIDDEN(SetParameters), HIDDEN(StartImagePicker),
          HIDDEN(GetPicturesDirectory), HIDDEN(Awake), HIDDEN(LateUpdate), HIDDEN(OnDestroy), HIDDEN_FIELD(imagePicker),
          HIDDEN_FIELD(data), HIDDEN_FIELD(initialized), HIDDEN_FIELD(debug), HIDDEN_FIELD(lastFilename), HIDDEN_FIELD(mTex),
          HOST_CONSTRUCTOR};
}
MEMBERS(ImagePickerIOS) {
  return {FIELD(onFinishedImagePicker), FIELD(onCancel), FIELD(bUseOriginalImageSize), METHOD(GetImageFromCamera),
          METHOD(GetImageFromAlbum), METHOD(OpenWebCam), METHOD(Photograph), METHOD(ReOpenWebCam), METHOD(ClosePhoto),
          METHOD(SavePhoto), METHOD(SaveImage), WRITEONLY(ShowCamera), HIDDEN(ImagePickerFinished), HIDDEN(ImagePickerCancel),
          HIDDEN(LateUpdate), HIDDEN(OnDestroy), HIDDEN_FIELD(textureWidth), HIDDEN_FIELD(textureHeight), HIDDEN_FIELD(mTex),
          HOST_CONSTRUCTOR};
}

}  // namespace dance
