// The phone's picker for pictures: the class "com.brova.picker.ImagePicker", whose objects have these methods:
//
//   setLogLevel(level)                          3 logs everything
//   open(settings)                              the player picks or takes a picture
//   load(path, settings)                        the same for a file that is known
//   getPicturesDirectory()                      the gallery's folder, with a "/" at its end
//   addToGallery(path, title, description)      returns the path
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
  // The scene object `receiver` is told the outcome by one of the messages.
  std::string receiver, onPicked, onCancel, onError, onWarning, onVerbose;
  // The picked picture also goes to one of these.
  Callback<void(Shared<Picture>)> setImage;
  Shared<Picture> loadImage;
};

}  // namespace dance
