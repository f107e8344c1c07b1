// Says who does something to whom: one avatar, its targets, and a number. Scripts create it:
//
//   local target = Host.HandleTarget(me, {friend, other})
#pragma once
#include "stage/actors/dance_player.h"

namespace dance {

class HandleTarget : public Object {
  CLASS(HandleTarget, Object)
 public:
  using Players = Shared<List<Handle<DancePlayer>>>;

  /// A list is shared with the caller, but a script's table is copied into a new one.
  HandleTarget(Handle<DancePlayer> userTarget, Players lstPlayer)
      : m_lstTarget(lstPlayer ? lstPlayer : make<List<Handle<DancePlayer>>>()) {
    m_lstUser->Add(userTarget);
    HOTFIX_NEW(userTarget, lstPlayer);
  }
  int IntParam = 0;

 private:
  const Players m_lstUser = make<List<Handle<DancePlayer>>>();
  const Players m_lstTarget;
};

}  // namespace dance
