/*
 * Lists the fields of the picker's settings for the binding layer, which reaches them by these
 * names; there is no logic here.
 */
#include "platform/sdk/image_picker.h"

namespace dance {

MEMBERS(ImagePickerSettings) {
  return {FIELD(fileName), FIELD(subFolder), FIELD(maxWidth), FIELD(maxHeight), FIELD(bestFit), FIELD(showCamera),
          FIELD(useDefault), FIELD(crop), FIELD(receiver), FIELD(onPicked), FIELD(onCancel), FIELD(onError), FIELD(onWarning),
          FIELD(onVerbose), FIELD(setImage), FIELD(loadImage), CONSTRUCTOR()};
}

}  // namespace dance
