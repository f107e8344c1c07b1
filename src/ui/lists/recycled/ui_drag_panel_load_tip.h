// Pull for more: a tip that follows the end of a list which the player drags beyond it. Dragged far enough it turns into a
// waiting sign, and let go there it calls for more. In a scene file, beside the list:
//
//   {"class": "UIDragPanelLoadTip", "dragPanel": "@/Songs/List:UIDraggablePanel", "txtTip": "@/Songs/Tip/Text:UILabel",
//    "spWating": "@/Songs/Tip/Turning:Sprite", "bCanWaiting": true}
//
// The screen connects it with the list, and tells when the data are there:
//
//   list.onPanelPress = function(pressed) tip:OnDragPanelPress(pressed) end
//   list.onPanelMove = function(offset, flag) tip:OnDragPanelMove(offset, flag) end
//   tip.OnWatingLoadCallBack = function() loadMore(function() tip:OnDataLoadFinished(list) end) end
#pragma once
#include "luahost/lua_behaviour_update.h"
#include "ui/lists/panel/ui_draggable_panel.h"
#include "ui/text/label/ui_label.h"
#include "widgets/sprites/sprite.h"

namespace dance {

class UIDragPanelLoadTip : public LuaBehaviourAll {
  CLASS(UIDragPanelLoadTip, LuaBehaviourAll)
 public:
  NESTED_ENUM(UIDragPanelLoadTip, TipState, Hide, ShowTxtTip, ShowWaiting, Waiting);
  using OnWatingLoad = Callback<void()>;

  UIDragPanelLoadTip() { HOTFIX_NEW(); }

  bool showForward = false;  // also before the list's beginning
  float minPos = -500;       // an upright list that is pulled farther does not begin to show it
  Handle<UIDraggablePanel> dragPanel;
  OnWatingLoad OnWatingLoadCallBack;

  bool get_CanWaiting();
  void set_CanWaiting(bool value);
  TipState get_CurrState();
  void set_CurrState(TipState value);
  void set_TipText(std::optional<std::u16string> value);
  void SetPosOffset(Vector3 offset);

  // What the list tells.
  void OnDragPanelPress(bool pressed);
  void OnDragPanelMove(Vector3 offset, int nFlag);
  void OnDragPanelFinished();
  /// Of which list.
  void OnDataLoadFinished(UIDraggablePanel* param);
  void Deattach();

  void Awake() override;

 protected:
  std::string GetLuaScript() override;
  void InitLuaFunc() override;
  void Dispose() override;

 private:
  void UpdateTipPos();

  /// How far the list is dragged beyond its end, or with a number below 0 before its beginning.
  struct Pull {
    int axis = 0;
    float way = 0;
  };
  Pull pull();
  void place(const Pull& pull);
  /// Onto the list's content, or back to where it rests.
  void stick(bool toList);

  bool bCanWaiting = false, isPanelPressed = false;
  TipState currState = TipState::Waiting;
  Handle<Transform> cacheTransform, cacheParentTransform;
  Handle<Panel> panel;
  Bounds tipBound;
  Handle<UILabel> txtTip;
  Handle<Sprite> spWating;
  Vector3 m_posOffset;  // for the scripts
  LuaFunctionRef luaOnDragPanelMove, luaOnDragPanelFinished, luaDeattach;
};

}  // namespace dance
