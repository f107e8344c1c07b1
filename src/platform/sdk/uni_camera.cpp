#include "platform/sdk/uni_camera.h"

#include "foundation/switches/common_defines.h"
#include "platform/android_host.h"

namespace dance {

void UniCamera::GetImageFormCamera(std::string objName, std::string callbackOnSuccess, std::string callbackOnCancel) {
  HOTFIX_STATIC(GetImageFormCamera, objName, callbackOnSuccess, callbackOnCancel);
  android_host::call(CommonHeader::get_ACTIVITY_PACKAGE_NAME() + ".ZumoraActivity", "InitUniCamera",
                     {objName, callbackOnSuccess, callbackOnCancel});
}

FACADE(UniCamera) { return {HOST_CONSTRUCTOR, METHOD(GetImageFormCamera)}; }

}  // namespace dance
