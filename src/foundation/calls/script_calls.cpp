#include "foundation/calls/script_calls.h"

#include "foundation/bytes/file_io.h"
#include "foundation/log/client_log.h"
#include "luahost/lua_host.h"

namespace dance {

std::optional<AnyList> ScriptCalls::CSCallLua(std::string_view getter, std::string_view function, bool plain,
                                              const AnyList& arguments) {
  HOTFIX_STATIC(CSCallLua, getter, function, plain, arguments);
  if (!scriptEnv) {
    m_dicCSCallLuaFunc.clear();  // it belonged to an earlier VM
    LuaHost::Instance().RunChunk("require 'Lua.Loader.LuaClassMgr'");
    scriptEnv = LuaHost::Instance().Globals().Get<LuaTableRef>("LuaClassMgr");
    if (!scriptEnv) return std::nullopt;
  }
  auto entry = m_dicCSCallLuaFunc.find(std::tuple(getter, function, plain));
  if (entry == m_dicCSCallLuaFunc.end())
    entry = m_dicCSCallLuaFunc.emplace(std::tuple(getter, function, plain), look(getter, function)).first;
  const Found found = entry->second;
  if (!found.function) return std::nullopt;
  if (plain) return found.function.Call(arguments);
  AnyList withObject{found.object};
  withObject.insert(withObject.end(), arguments.begin(), arguments.end());
  return found.function.Call(withObject);
}

ScriptCalls::Found ScriptCalls::look(std::string_view getter, std::string_view function) {
  const auto get = scriptEnv.Get<LuaFunctionRef>(getter);
  if (!get) return {};
  const auto results = get.Call({});
  if (results.empty()) return {};
  auto* object = results.front().exactly<LuaTableRef>();
  if (!object) throw ScriptError("LuaClassMgr." + std::string(getter) + " answers no table");
  const auto found = object->Get<LuaFunctionRef>(function);
  return found ? Found{found, *object} : Found();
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

MemberList ScriptCalls::members() {
  return {METHOD(CSCallLua, AnyList()), GENERIC(ConvertObjectValue), METHOD(IsPlayingGuide), METHOD(ExecLuaFile),
          METHOD(LuaTableToJsonData)};
}

}  // namespace dance
