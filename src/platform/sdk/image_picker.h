// The phone's picker for pictures: the class "com.brova.picker.ImagePicker", whose objects have these methods:
//
//   setLogLevel(level)                          3 tells everything
//   open(settings)                              the player picks or takes a picture
//   load(path, settings)                        the same for a file that is known
//   getPicturesDirectory()                      of the gallery, with a "/" at its end
//   addToGallery(path, title, description)      answers the path
#pragma once
#include "engine/binding/class_table.h"
#include "engine/drawing/texture.h"

namespace dance {

class ImagePickerSettings : public Object {
  PLAIN_CLASS(ImagePickerSettings, Object)
 public:
  std::string fileName, subFolder;
  int maxWidth = 0, maxHeight = 0;  // 0 is no limit
  bool bestFit = false;             // a larger picture is made smaller
  bool showCamera = false, useDefault = false;
  Rect crop;
  // A scene object hears the outcome by one of these messages.
  std::string receiver, onPicked, onCancel, onError, onWarning, onVerbose;
  // What was picked goes to one of these, too.
  Callback<void(Shared<Picture>)> setImage;
  Shared<Picture> loadImage;
};

}  // namespace dance
