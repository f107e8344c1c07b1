#include "ui/buttons/feature_lock.h"

namespace dance {

MemberList NoviceNewModule::members() { return {FIELD(LockMessage), METHOD(setLockMessage)}; }

static const ScreenClass marker{.name = "NoviceNewModule", .base = extends<NoviceNewModule>(), .hooks = {"levelChange"}};

}  // namespace dance
