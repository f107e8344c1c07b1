// How a picture of the player comes into the game: from the phone's album or its camera, or by the game's own camera screen.
// The outcome goes to whoever set the callbacks.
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

/// The game's own camera screen, as each of the pickers below has it.
class CameraScreen : public Component {
  PLAIN_CLASS(CameraScreen, Component)
 protected:
  /// Starts the camera, once the system has answered whether it may, and unless the screen was closed by then.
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

/// The phone reports to it by the name of its scene object.
class ImagePickerAndroid : public CameraScreen {
  CLASS(ImagePickerAndroid, CameraScreen)
 public:
  using ReceiveString = Callback<void(std::string)>;
  ImagePickerAndroid() { HOTFIX_NEW(); }

  ReceiveString onSuccessfulPhoto, onCancel, onNull, onError, onWarning, onVerbose;
  /// Photos are taken on the scripts' own camera screen.
  inline static bool IsUseWebCam = false;

  /// True when it failed. The component does it itself.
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

  /// Puts a picture that was just taken into the gallery.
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
  /// What the phone can't do is an error for the callbacks.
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

/// The same for phones whose own picker is not in this edition: only the camera screen works.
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
