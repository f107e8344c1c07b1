// A register of named animation clips, which counts their users. Scripts fill it, and decide which component is the Instance.
#pragma once
#include "engine/animation/animation.h"
#include "luahost/lua_behaviour_update.h"

namespace dance {

class AnimationClipManager : public LuaBehaviourAll {
  CLASS(AnimationClipManager, LuaBehaviourAll)
 public:
  class AnimClipRef : public Record {
    CLASS(AnimClipRef, Record)
   public:
    AnimClipRef() { HOTFIX_NEW(); }
    Shared<AnimationClip> clip;
    std::string szName;
    int iRef = 0;
  };

  AnimationClipManager() { HOTFIX_NEW(); }
  static Handle<AnimationClipManager> get_Instance() { HOTFIX_STATIC(get_Instance); return s_Instance; }

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "AnimationClipManager"; }

 private:
  inline static Handle<AnimationClipManager> s_Instance;
  std::vector<Shared<AnimClipRef>> m_AnimList;
  Handle<Animation> m_Animation;
};

}  // namespace dance
