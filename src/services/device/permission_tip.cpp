// The last step in asking for a permission: the player has been told why it is needed, and now the system asks.
#include "luahost/message_box.h"
#include "platform/device/game_report.h"
#include "platform/device/permissions.h"

namespace dance {

struct PermissionTip {
  CLASS(PermissionTip, void)
 public:
  static void ShowPermissionMsgBoxFinish(std::string permission) {
    HOTFIX_STATIC(ShowPermissionMsgBoxFinish, permission);
    constexpr int refused = 44063;  // the message's number in the scripts
    constexpr float shown = 2;      // seconds
    if (!GameReport::questions.call("requestUserAuthorization", {permission}, false).as<bool>())
      MessageBox::Instance->CreateTipIdBox(refused, shown, {});
    else if (permission == AndroidPermissionGranter::PERMISSION_LOCATION)
      AndroidPermissionGranter::OnLocationGranted();
  }
};
MemberList PermissionTip::members() { return {METHOD(ShowPermissionMsgBoxFinish)}; }

static const Extension tip(classOf<GameReport>(), &PermissionTip::members);

}  // namespace dance
