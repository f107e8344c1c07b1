/*
 * Ignores clicks that follow a counted one too soon; until startLimit has run, the limit is 0 and
 * every click counts.
 */
#include "ui/buttons/click_limited.h"

#include "engine/clock.h"
#include "foundation/switches/common_defines.h"

namespace dance {

void ClickLimited::startLimit() {
  m_fClickLimitTime = ClickLimitTime >= 0 ? ClickLimitTime : CommonHeader::get_DEFAULT_CLICK_LIMIT_TIME();
  m_fLastClickTime = 0;
}

bool ClickLimited::takeClick() {
  const auto now = float(gameClock.time);
  if (!(m_fClickLimitTime > 0)) return true;
  if (m_fLastClickTime > now) return false;
  // With a limit of 0.5, a click at 10 blocks others until 10.5.
  m_fLastClickTime = now + m_fClickLimitTime;
  return true;
}

MemberList ClickLimited::members() {
  return {FIELD(ClickLimitTime), HIDDEN_FIELD(m_fClickLimitTime), HIDDEN_FIELD(m_fLastClickTime)};
}

}  // namespace dance
