/*
 * Gives scripts the lock message and registers the class with its levelChange hook.
 */
#include "ui/buttons/feature_lock.h"

namespace dance {

MemberList NoviceNewModule::members() { return {FIELD(LockMessage), METHOD(setLockMessage)}; }

static const ScriptClass marker{.name = "NoviceNewModule", .base = extends<NoviceNewModule>(), .hooks = {"levelChange"}};

}  // namespace dance
