/*
 * Builds the member list of HandleTarget, with two fields entered as hidden.
 */
#include "stage/home/handle_target.h"

namespace dance {

MEMBERS(HandleTarget) {
  return {FIELD(IntParam), CONSTRUCTOR(Handle<DancePlayer>, Players), HIDDEN_FIELD(m_lstUser), HIDDEN_FIELD(m_lstTarget)};
}

}  // namespace dance
