#include "foundation/calls/script_calls.h"

#include "engine/binding/lua_host.h"
#include "foundation/bytes/file_io.h"
#include "foundation/log/client_log.h"

namespace dance {

std::optional<AnyList> ScriptCalls::CSCallLua(std::string_view getter, std::string_view function, bool plain,
                                              const AnyList& arguments) {
  HOTFIX_STATIC(CSCallLua, getter, function, plain, arguments);
  if (!scriptEnv) {
    m_dicCSCallLuaFunc->Clear();  // it belonged to an earlier VM
    LuaHost::Instance().RunChunk("require 'Lua.Loader.LuaClassMgr'");
    scriptEnv = LuaHost::Instance().Globals().Get<LuaTableRef>("LuaClassMgr");
    if (!scriptEnv) return std::nullopt;
  }
  const Map::Key key = std::string(getter).append(function).append(plain ? "1" : "0");
  auto entry = m_dicCSCallLuaFunc->items.find(key);
  if (entry == m_dicCSCallLuaFunc->items.end()) {
    const auto looked = look(getter, function);  // may run scripts, which may add entries as well
    entry = m_dicCSCallLuaFunc->items.emplace(key, looked).first;
  }
  const Shared<LuaFuncClass> found = entry->second.object<LuaFuncClass>();
  if (!found || !found->luaFunc) return std::nullopt;
  if (plain) return found->luaFunc.Call(arguments);
  AnyList withObject{found->luaClass};
  withObject.insert(withObject.end(), arguments.begin(), arguments.end());
  return found->luaFunc.Call(withObject);
}

Shared<LuaFuncClass> ScriptCalls::look(std::string_view getter, std::string_view function) {
  const auto none = make<LuaFuncClass>(LuaTableRef(), LuaFunctionRef());
  const auto get = scriptEnv.Get<LuaFunctionRef>(getter);
  if (!get) return none;
  const auto results = get.Call({});
  if (results.empty()) return none;
  auto* object = results.front().exactly<LuaTableRef>();
  if (!object) throw ScriptError("LuaClassMgr." + std::string(getter) + " answers no table");
  const auto found = object->Get<LuaFunctionRef>(function);
  return found ? make<LuaFuncClass>(*object, found) : none;
}

bool ScriptCalls::IsPlayingGuide() {
  HOTFIX_STATIC(IsPlayingGuide);
  bool playing = false;
  CSCallLuaAs<bool>("GetNoviceGuideMgr", "IsPlayingGuide", false, playing);
  return playing;
}

LuaTableRef ScriptCalls::ExecLuaFile(std::string path) {
  HOTFIX_STATIC(ExecLuaFile, path);
  const auto text = FileIO::get_Instance()->ReadAllText(path);
  if (!text || text->empty()) return {};
  try {
    const auto results = LuaHost::Instance().RunChunk(*text);
    auto* table = results.empty() ? nullptr : results.front().exactly<LuaTableRef>();
    return table ? *table : LuaTableRef();
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogError(failure.what());
    return {};
  }
}

Shared<JsonData> ScriptCalls::LuaTableToJsonData(LuaTableRef table) {
  HOTFIX_STATIC(LuaTableToJsonData, table);
  return JsonData::of(table);
}

MEMBERS(LuaFuncClass) { return {FIELD(luaFunc), FIELD(luaClass), CONSTRUCTOR(LuaTableRef, LuaFunctionRef)}; }
MemberList ScriptCalls::members() {
  return {METHOD(CSCallLua, AnyList()), GENERIC(ConvertObjectValue), METHOD(IsPlayingGuide), METHOD(ExecLuaFile),
          METHOD(LuaTableToJsonData), HIDDEN_FIELD(scriptEnv), HIDDEN_FIELD(m_dicCSCallLuaFunc)};
}

}  // namespace dance
