// The badge that shows how many new things there are. Scripts do the counting, and many features have a badge of their own.
#pragma once
#include "luahost/script_class.h"
#include "ui/text/label/ui_label.h"

namespace dance {

class CountTip : public LuaBehaviourAll {
  CLASS(CountTip, LuaBehaviourAll)
 public:
  CountTip() { HOTFIX_NEW(); }
  bool get_Visible() {
    HOTFIX(get_Visible);
    return owner().get_activeInHierarchy();
  }
  void set_Visible(bool value) {
    HOTFIX(set_Visible, value);
    owner().SetActive(value);
  }
  int get_Count() {
    HOTFIX(get_Count);
    return 0;
  }
  void set_Count(int value) { HOTFIX(set_Count, value); }

 protected:
  std::string GetLuaScript() override {
    HOTFIX(GetLuaScript);
    return "CountTip";
  }
  void InitLuaFunc() override {
    HOTFIX(InitLuaFunc);
    Super::InitLuaFunc();
  }
  void Dispose() override {
    HOTFIX(Dispose);
    Super::Dispose();
  }

 private:
  Handle<UILabel> txtCount;
};

}  // namespace dance
