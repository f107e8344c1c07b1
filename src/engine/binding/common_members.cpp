#include "engine/binding/common_members.h"

namespace dance {
COMMON_MEMBERS()
}
