// How a player's photo gets into the game: from the phone's album or camera, or through the game's own camera screen. The
// outcome goes to the callbacks that were set.
//
//   picker.onSuccessfulPhoto = function(path) ... end
//   picker:GetImageFromAlbum('', 1024, 1024)
#pragma once
#include "engine/drawing/renderer.h"
#include "engine/routine.h"
#include "media/pictures/camera_picture.h"
#include "platform/android_host.h"
#include "platform/sdk/image_picker.h"
#include "ui/textures/ui_texture.h"

namespace dance {

/// The game's own camera screen, which both pickers below have.
class CameraScreen : public Component {
  PLAIN_CLASS(CameraScreen, Component)
 protected:
  /// Starts the camera in the next frame, unless the player hasn't allowed it or the screen has been closed by then.
  void open(int width, int height);
  void shoot();
  void close();

  std::string deviceName, mFileName;
  Shared<CameraPicture> tex;
  int mWidth = 640, mHeight = 1024, mrequestedFPS = 25;
  bool m_ShowCamera = false, IsGUI = false, IsvideoRotation = false;

 private:
  static Shared<Routine> start(Handle<CameraScreen> screen);
  Shared<Routine> starting_;
};

/// The phone sends its messages to the picker's scene object, by name.
class ImagePickerAndroid : public CameraScreen {
  CLASS(ImagePickerAndroid, CameraScreen)
 public:
  using ReceiveString = Callback<void(std::string)>;
  ImagePickerAndroid() { HOTFIX_NEW(); }

  ReceiveString onSuccessfulPhoto, onCancel, onNull, onError, onWarning, onVerbose;
  /// Whether photos are taken on the camera screen that scripts make.
  inline static bool IsUseWebCam = false;

  /// Returns true on failure. The component calls this method itself.
  bool Initialize();
  void GetImageFromApp(std::string szCreateImageName, int iMaxWidth, int iMaxHeight);
  void GetImageFromAlbum(std::string szCreateImageName, int iMaxWidth, int iMaxHeight);
  void GetImageFromCamera(std::string szCreateImageName, int iMaxWidth, int iMaxHeight);
  void ManualLoad(std::string rawpath);

  // The game's own camera screen. A photo is kept as a file.
  void OpenWebCam(int iMaxWidth, int iMaxHeight, UITexture* mUITexture);
  void Photograph() { HOTFIX(Photograph); shoot(); }
  void ReOpenWebCam() { HOTFIX(ReOpenWebCam); if (tex) tex->Play(); }
  void ClosePhoto();
  void SavePhoto();

  /// Adds a newly taken picture to the gallery.
  void SaveImage(Picture* showMe);
  std::optional<std::string> AddToGallery(std::string path, std::string title, std::string description);
  void SetLastFilename(std::string name) { HOTFIX(SetLastFilename, name); lastFilename = name; }
  void set_ShowCamera(bool value) { HOTFIX(set_ShowCamera, value); m_ShowCamera = value; }

  void Awake() override { HOTFIX(Awake); Initialize(); }
  void LateUpdate() override;
  void OnDestroy() override;

 private:
  // The phone's messages.
  void LiteCallback(std::string path);
  void OnSuccess(std::string path);
  void OnCancel(std::string text) { HOTFIX(OnCancel, text); GenericEvent(onCancel, text); }
  void OnNull(std::string text) { HOTFIX(OnNull, text); GenericEvent(onNull, text); }
  void OnError(std::string text) { HOTFIX(OnError, text); GenericEvent(onError, text); }
  void OnWarning(std::string text) { HOTFIX(OnWarning, text); GenericEvent(onWarning, text); }
  void OnVerbose(std::string text) { HOTFIX(OnVerbose, text); GenericEvent(onVerbose, text); }
  void GenericEvent(ReceiveString call, std::string text) { HOTFIX(GenericEvent, call, text); if (call) call(text); }

  void SetParameters(std::string fileName, std::string subDir, int maxWidth, int maxHeight, bool bestFit, bool showCamera,
                     bool useDefault);
  void StartImagePicker();
  std::optional<std::string> GetPicturesDirectory();
  /// Calls a method of the phone's picker. When that fails, onError is told why.
  Any ask(const char* method, const AnyList& arguments);

  static Shared<Routine> takePhoto(Handle<ImagePickerAndroid> picker, int width, int height);
  static Shared<Routine> keepPhoto(Handle<ImagePickerAndroid> picker);

  Shared<android_host::JavaObject> imagePicker;
  Shared<ImagePickerSettings> data;
  bool initialized = false;
  int debug = 3;
  std::string lastFilename = "NoBlues";
  Handle<UITexture> mTex;
};

/// The same for iOS, whose own picker isn't part of this edition: only the camera screen works.
class ImagePickerIOS : public CameraScreen {
  CLASS(ImagePickerIOS, CameraScreen)
 public:
  using FinishedImagePicker = Callback<void(Shared<Picture>)>;
  using CancelImagePicker = Callback<void()>;
  ImagePickerIOS() { HOTFIX_NEW(); }

  FinishedImagePicker onFinishedImagePicker;
  CancelImagePicker onCancel;
  bool bUseOriginalImageSize = false;

  void GetImageFromCamera(std::string szCreateImageName, int mWidth, int mHeight);
  void GetImageFromAlbum(std::string szCreateImageName, int mWidth, int mHeight);
  void OpenWebCam(int iMaxWidth, int iMaxHeight, Renderer* renderer);
  void Photograph() { HOTFIX(Photograph); shoot(); }
  void ReOpenWebCam() { HOTFIX(ReOpenWebCam); if (tex) tex->Play(); }
  void ClosePhoto();
  void SavePhoto();
  void SaveImage(Picture* showMe);
  void set_ShowCamera(bool value) { HOTFIX(set_ShowCamera, value); m_ShowCamera = value; }

  void LateUpdate() override;
  void OnDestroy() override;

 private:
  void ImagePickerFinished(Shared<Picture> picture) {
    HOTFIX(ImagePickerFinished, picture);
    if (onFinishedImagePicker) onFinishedImagePicker(picture);
  }
  void ImagePickerCancel() { HOTFIX(ImagePickerCancel); if (onCancel) onCancel(); }
  void clearRenderer();

  static Shared<Routine> takePhoto(Handle<ImagePickerIOS> picker);
  static Shared<Routine> keepPhoto(Handle<ImagePickerIOS> picker);

  int textureWidth = 512, textureHeight = 512;
  Handle<Renderer> mTex;
};

}  // namespace dance
