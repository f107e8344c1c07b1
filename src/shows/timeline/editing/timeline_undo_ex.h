// What the editing tools remember of a clip's data, to undo a change.
#pragma once
#include "shows/timeline/scripts/common_lua_behaviour.h"

namespace dance {

// The base step of an undo: a derived class overrides RecordObject to save a state and Undo to
// bring it back, as both do nothing to any state here.
class UndoInfo : public Object {
  CLASS(UndoInfo, Object)
 public:
  UndoInfo() { HOTFIX_NEW(); }
  std::string DisplayName;
  virtual void RecordObject();
  virtual void Undo();
};

class CommonLuaBehaviourUndoInfo : public UndoInfo {
  CLASS(CommonLuaBehaviourUndoInfo, UndoInfo)
 public:
  CommonLuaBehaviourUndoInfo() { HOTFIX_NEW(); }
  // Must be set before RecordObject or Undo, which otherwise leave everything as it is.
  Shared<CommonLuaBehaviour> target;
  // The saved copy of the target's LuaClipData, separate from the live table as long as
  // deepCopyFunc really copies.
  LuaTableRef data;
  void RecordObject() override;
  void Undo() override;
};

class UndoObject : public Record {
  CLASS(UndoObject, Record)
 public:
  UndoObject() { HOTFIX_NEW(); }
  std::string UndoName;
};

// The shared object that undo steps reach through get_Instance. The constructor is public, but a
// copier set on another instance is not seen by them.
class TimelineUndoEx : public Object {
  CLASS(TimelineUndoEx, Object)
 public:
  TimelineUndoEx() { HOTFIX_NEW(); }
  static TimelineUndoEx* get_Instance();
  static constexpr float CheckTime = 0.5f;

  bool isInit = false;
  Shared<Map> m_UndoIndoDic = make<Map>();  // UndoInfo by name
  // Takes a table and returns its copy. It is looked up anew at each recording and each undo, so
  // replacing it affects steps that already exist.
  Callback<LuaTableRef(LuaTableRef)> deepCopyFunc;
  Shared<UndoObject> undoObject;
  std::int64_t mIndex = 0;
  std::string lastUndoName;

  void Init();
  void PushUndo(CommonLuaBehaviour* behaviour, std::string operation);
  void PushUndo(CommonLuaBehaviour* behaviour, LuaTableRef data, std::string operation);
  void PushUndo(UndoInfo* info, std::string operation);
  void MyUndoCallback();
  std::string UndoName(std::string name);

 private:
  inline static Shared<TimelineUndoEx> g_Instance;
};

/// Annotations for the fields of a clip's data, for the tools that show them.
class TimelineDisplayNameAttribute : public Object {
  CLASS(TimelineDisplayNameAttribute, Object)
 public:
  explicit TimelineDisplayNameAttribute(std::string pCustomName) : DisplayName(std::move(pCustomName)) {
    // Passes the member, because pCustomName has already been moved from.
    HOTFIX_NEW(DisplayName);
  }
  std::string DisplayName;
};
class TimelineFoldOutAttribute : public Object {
  CLASS(TimelineFoldOutAttribute, Object)
 public:
  TimelineFoldOutAttribute(bool pDefaultFoldOut, bool pToggleOnLabelClick)
      : DefaultFoldOut(pDefaultFoldOut), ToggleOnLabelClick(pToggleOnLabelClick) {
    HOTFIX_NEW(DefaultFoldOut, ToggleOnLabelClick);
  }
  bool DefaultFoldOut, ToggleOnLabelClick;
};
class TimelineIndentLevelAttribute : public Object {
  CLASS(TimelineIndentLevelAttribute, Object)
 public:
  TimelineIndentLevelAttribute() { HOTFIX_NEW(); }
  explicit TimelineIndentLevelAttribute(int pIndentLevel) : IndentLevel(pIndentLevel) { HOTFIX_NEW(IndentLevel); }
  // Stays 1 with the default constructor; the other one stores its argument without a range check.
  int IndentLevel = 1;
};

}  // namespace dance
