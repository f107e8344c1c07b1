/*
 * Saves a copy of a clip behaviour's Lua data and puts it back on undo. RecordObject fills the
 * copy and Undo writes it to the target, so they have to run in that order. Both copy through
 * deepCopyFunc of the shared TimelineUndoEx, which must therefore be set before the first
 * recording.
 */
#include "shows/timeline/editing/timeline_undo_ex.h"

#include "engine/binding/short_overload.h"

namespace dance {

void UndoInfo::RecordObject() { HOTFIX(RecordObject); }
void UndoInfo::Undo() { HOTFIX(Undo); }

void CommonLuaBehaviourUndoInfo::RecordObject() {
  HOTFIX(RecordObject);
  // If the copier or the target is missing, data keeps what it held before.
  if (const auto copy = TimelineUndoEx::get_Instance()->deepCopyFunc; copy && target) data = copy(target->LuaClipData);
}
void CommonLuaBehaviourUndoInfo::Undo() {
  HOTFIX(Undo);
  if (!target) return;
  target->LuaClipData = {};
  // Restores a copy rather than data itself: a Lua table is shared by reference, so later edits of
  // the clip would otherwise change the saved state as well.
  if (const auto copy = TimelineUndoEx::get_Instance()->deepCopyFunc) target->LuaClipData = copy(data);
}

TimelineUndoEx* TimelineUndoEx::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  // Made on first use. g_Instance keeps it alive, and callers get a plain pointer that they must
  // not delete.
  if (!g_Instance) g_Instance = make<TimelineUndoEx>();
  return g_Instance;
}
void TimelineUndoEx::Init() { HOTFIX(Init); }
void TimelineUndoEx::PushUndo(CommonLuaBehaviour* behaviour, std::string operation) { HOTFIX(PushUndo, behaviour, operation); }
void TimelineUndoEx::PushUndo(CommonLuaBehaviour* behaviour, LuaTableRef data, std::string operation) {
  HOTFIX(PushUndo, behaviour, data, operation);
}
void TimelineUndoEx::PushUndo(UndoInfo* info, std::string operation) { HOTFIX(PushUndo, info, operation); }
void TimelineUndoEx::MyUndoCallback() { HOTFIX(MyUndoCallback); }
// The result ends in a space: "Move" gives "Timeline Lua Move ".
std::string TimelineUndoEx::UndoName(std::string name) { HOTFIX(UndoName, name); return "Timeline Lua " + name + " "; }

MEMBERS(UndoInfo) { return {FIELD(DisplayName), METHOD(RecordObject), METHOD(Undo), CONSTRUCTOR()}; }
MEMBERS(CommonLuaBehaviourUndoInfo) {
  return {FIELD(target), FIELD(data), METHOD(RecordObject), METHOD(Undo), BASE_CALL(RecordObject), BASE_CALL(Undo),
          CONSTRUCTOR()};
}
MEMBERS(UndoObject) { return {FIELD(UndoName), CONSTRUCTOR()}; }
MEMBERS(TimelineUndoEx) {
  // PushUndo has three forms, so each is listed with its parameter types to tell them apart.
  return {READONLY(Instance), FIELD(CheckTime), FIELD(isInit), FIELD(m_UndoIndoDic), FIELD(deepCopyFunc), FIELD(undoObject),
          FIELD(mIndex), FIELD(lastUndoName), METHOD(Init), OVERLOAD(PushUndo, CommonLuaBehaviour*, std::string),
          OVERLOAD(PushUndo, CommonLuaBehaviour*, LuaTableRef, std::string), OVERLOAD(PushUndo, UndoInfo*, std::string),
          METHOD(MyUndoCallback), METHOD(UndoName), HIDDEN_FIELD(g_Instance), HOST_CONSTRUCTOR};
}
MEMBERS(TimelineDisplayNameAttribute) { return {FIELD(DisplayName), CONSTRUCTOR(std::string)}; }
MEMBERS(TimelineFoldOutAttribute) {
  return {FIELD(DefaultFoldOut), FIELD(ToggleOnLabelClick), SHORT_CONSTRUCTOR((true, false), bool, bool)};
}
MEMBERS(TimelineIndentLevelAttribute) { return {FIELD(IndentLevel), CONSTRUCTOR(), CONSTRUCTOR(int)}; }

}  // namespace dance
