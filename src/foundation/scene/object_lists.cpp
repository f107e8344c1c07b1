// Lists of objects of which a screen shows one at a time, or all. A designer fills a list with a component in the scene file:
//
//   {"class": "GoCtrlListEditor", "GoLst": ["@/Tabs/Songs", "@/Tabs/Friends"]}
//
// and scripts choose the object to show: editor:GetGoCtrlList():SetActive(1).
#include "engine/scene_object.h"

namespace dance {
namespace {

class GoCtrlList : public Record {
  CLASS(GoCtrlList, Record)
 public:
  using Objects = List<Handle<SceneObject>>;
  GoCtrlList() { HOTFIX_NEW(); }

  int get_Count() { HOTFIX(get_Count); return GoLst->get_Count(); }
  /// Uses that very list from now on, not a copy. Null empties the current one.
  void Init(Shared<Objects> pGoLst) {
    HOTFIX(Init, pGoLst);
    pGoLst ? void(GoLst = pGoLst) : GoLst->Clear();
  }
  void Add(SceneObject* pGo) { HOTFIX(Add, pGo); GoLst->Add(pGo); }
  void AddRange(std::vector<Handle<SceneObject>> collection) {
    HOTFIX(AddRange, collection);
    GoLst->items.insert(GoLst->items.end(), collection.begin(), collection.end());
  }
  void AddNotContains(SceneObject* pGo) { HOTFIX(AddNotContains, pGo); if (!GoLst->Contains(pGo)) GoLst->Add(pGo); }
  bool Contains(SceneObject* go) { HOTFIX(Contains, go); return GoLst->Contains(go); }
  void Remove(int index) { HOTFIX(Remove, index); if (has(index)) GoLst->RemoveAt(index); }
  void Remove(SceneObject* pGo) { HOTFIX(Remove, pGo); GoLst->Remove(pGo); }
  void Clear() { HOTFIX(Clear); GoLst->Clear(); }

  void SetActive(int index) {
    HOTFIX(SetActive, index);
    showWhere([&, i = 0](auto&) mutable { return i++ == index; });
  }
  void SetActive(SceneObject* pGo) {
    HOTFIX(SetActive, pGo);
    showWhere([&](auto& each) { return each == pGo; });
  }
  void SetAllActive(bool pIsShow) {
    HOTFIX(SetAllActive, pIsShow);
    showWhere([&](auto&) { return pIsShow; });
  }

  SceneObject* FindGo(int index) { HOTFIX(FindGo, index); return has(index) ? GoLst->get_Item(index) : nullptr; }
  SceneObject* FindLast() { HOTFIX(FindLast); return FindGo(get_Count() - 1); }
  int FindIndex(SceneObject* go) { HOTFIX(FindIndex, go); return GoLst->IndexOf(go); }

 private:
  void DoSetActive(SceneObject* go, bool isShow) {
    HOTFIX(DoSetActive, go, isShow);
    if (go && go->get_activeSelf() != isShow) go->SetActive(isShow);
  }
  template <class F>
  void showWhere(F shown) {
    for (auto& each : std::vector(GoLst->items)) DoSetActive(each, shown(each));  // objects that wake may change the list
  }
  bool has(int index) { return index >= 0 && index < get_Count(); }

  Shared<Objects> GoLst = make<Objects>();
};

class GoCtrlListEditor : public Component {
  CLASS(GoCtrlListEditor, Component)
 public:
  GoCtrlListEditor() { HOTFIX_NEW(); }
  Shared<dance::GoCtrlList::Objects> GoLst;
  std::vector<Handle<Transform>> PlayerParentList;  // used by scripts only
  Shared<dance::GoCtrlList> GoCtrlList = make<dance::GoCtrlList>();

  dance::GoCtrlList* GetGoCtrlList() {
    HOTFIX(GetGoCtrlList);
    GoCtrlList->Init(GoLst);
    return GoCtrlList;
  }

 private:
  void OnRefresh() { HOTFIX(OnRefresh); }
};

MEMBERS(GoCtrlList) {
  return {READONLY(Count), METHOD(Init), METHOD(Add), METHOD(AddRange), METHOD(AddNotContains), METHOD(Contains),
          OVERLOAD(Remove, int), OVERLOAD(Remove, SceneObject*), METHOD(Clear), OVERLOAD(SetActive, int),
          OVERLOAD(SetActive, SceneObject*), METHOD(SetAllActive), METHOD(FindGo), METHOD(FindLast), METHOD(FindIndex),
          HIDDEN(DoSetActive), HIDDEN_FIELD(GoLst), CONSTRUCTOR()};
}
MEMBERS(GoCtrlListEditor) {
  return {FIELD(GoLst), FIELD(PlayerParentList), FIELD(GoCtrlList), METHOD(GetGoCtrlList), HIDDEN(OnRefresh), HOST_CONSTRUCTOR};
}

}  // namespace
}  // namespace dance
