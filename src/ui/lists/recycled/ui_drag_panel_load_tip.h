// Pull for more: a tip that appears when the player drags a list beyond its end. If the list is dragged far enough, a waiting
// sign replaces the tip's text, and releasing the list there requests more entries. In a scene file, beside the list:
//
//   {"class": "UIDragPanelLoadTip", "dragPanel": "@/Songs/List:UIDraggablePanel", "txtTip": "@/Songs/Tip/Text:UILabel",
//    "spWating": "@/Songs/Tip/Turning:Sprite", "bCanWaiting": true}
//
// The screen connects it to the list, and says when the data have arrived:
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

  bool showForward = false;  // the tip also appears before the list's beginning
  float minPos = -500;       // once a vertical list is pulled farther than this, the tip doesn't appear any more
  Handle<UIDraggablePanel> dragPanel;
  OnWatingLoad OnWatingLoadCallBack;

  bool get_CanWaiting();
  void set_CanWaiting(bool value);
  TipState get_CurrState();
  void set_CurrState(TipState value);
  void set_TipText(std::optional<std::u16string> value);
  void SetPosOffset(Vector3 offset);

  // What the list reports; the screen passes it on, as shown above.
  void OnDragPanelPress(bool pressed);
  void OnDragPanelMove(Vector3 offset, int nFlag);
  void OnDragPanelFinished();

  /// `param` is the list whose data have arrived.
  void OnDataLoadFinished(UIDraggablePanel* param);
  void Deattach();

  void Awake() override;

 protected:
  std::string GetLuaScript() override;
  void InitLuaFunc() override;
  void Dispose() override;

 private:
  void UpdateTipPos();

  /// How far the list is dragged beyond its end; below 0, beyond its beginning.
  struct Pull {
    int axis = 0;
    float way = 0;
  };
  Pull pull();
  void place(const Pull& pull);
  /// Attaches the tip to the list's content, or to its own parent again.
  void stick(bool toList);

  bool bCanWaiting = false, isPanelPressed = false;
  TipState currState = TipState::Waiting;
  Handle<Transform> cacheTransform, cacheParentTransform;
  Handle<Panel> panel;
  Bounds tipBound;
  Handle<UILabel> txtTip;
  Handle<Sprite> spWating;
  Vector3 m_posOffset;  // used by scripts only
  LuaFunctionRef luaOnDragPanelMove, luaOnDragPanelFinished, luaDeattach;
};

}  // namespace dance
