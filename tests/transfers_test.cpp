// The client fetches and sends many things at the same time, repeats some and cancels others, while the server is slow or
// fails. Still every request that succeeds gets one answer, its own, and no file stays half written.
#include <filesystem>

#include "data/downloads/lua_download_mgr.h"
#include "engine/requests/fault_server.h"
#include "engine/scene_object.h"
#include "media/voice/sound_record.h"
#include "net/connection/client_network.h"
#include "net/http/http_util.h"
#include "random_steps.h"
#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

/// Answers in the way that the address names. The address also has the request's number, which the answer repeats.
FaultServer::Reply answer(const FaultServer::Request& r) {
  // Requests of the login start with "/account", so nine characters go, with the slash that
  // follows; otherwise only the first slash does. Both "/late/7" and "/account/late/7" become
  // "late/7", which gives the way "late" and the number "7".
  const std::string target = r.target.substr(r.target.starts_with("/account") ? 9 : 1);
  const std::string way = target.substr(0, target.find('/')), number = target.substr(way.size() + 1);
  if (way == "late") std::this_thread::sleep_for(std::chrono::milliseconds(3));
  if (way == "none") return {.body = "no such page", .status = 404};
  // For number 7 this has 15 characters. The ways "cut" and "silent" send the first 5 of them,
  // which is too little to be read as an answer and is also how a broken file is recognized below.
  const std::string body = "{\"number\": \"" + number + "\"}";
  if (way == "cut") return {.body = body, .sent = 5};
  return {.body = body, .sent = way == "silent" ? 5 : std::string::npos, .silent = way == "silent"};
}

// The model gives `explore` a fresh state, the steps and a final check. Each step adds a question
// whose way comes from its number: 7 % 5 + 1 = 3 is 'silent'. Its listeners count the answers and
// note the first things that look wrong. The check runs frames until every good question is
// answered, then sets `ends` so that listeners ask no more, releases the clients, and lets 12
// seconds of game time pass. That is longer than the 9.9 seconds before which giving up counts as
// too early, so silent questions have been told by then.
constexpr char model[] = R"(
local util, clock, ways = Host.HttpUtil.Instance, Host.GameClock, {'good', 'late', 'silent', 'none', 'cut'}
local told = {question = {silent = true}, download = {silent = true, none = true, cut = true}, voice = {}}  -- which failures
told.login = told.download
local number, downloads = 0, {}
local function new(state, way, kind)
  number, way = number + 1, ways[way % #ways + 1]
  local question = {number = number, way = way, kind = kind, begun = clock.realTime, answers = 0}
  question.address = ('%s/%s/%d'):format(server, way, number)
  question.isGood = way == 'good' or way == 'late'
  question.isTold = question.isGood or told[kind][way]
  table.insert(state, question)
  return question
end
local function answered(question, text)
  question.answers = question.answers + 1
  local own = text == ('{"number": "%d"}'):format(question.number)
  if text and not own then question.wrong = 'is answered with ' .. text end
end

local function ask(state, a, b, record)
  local question = new(state, a, 'question')
  util.IsUseNativeHttp, util.IsUseEngineHttp = b % 3 == 0, b % 3 == 1
  question.record = record or Host.URLParams()
  question.record.Param = question.number
  question.record.LuaCallback = function(status, map, _, parameter)
    answered(question, map and ('{"number": "%s"}'):format(map:get_Item 'number'))
    if not map and clock.realTime < question.begun + 9.9 then question.wrong = 'is given up too early' end
    if map and parameter ~= question.number then question.wrong = 'gets the parameter of another' end
    if b % 7 == 0 then error 'a listener fails' end
    if b % 7 == 1 and not state.ends then ask(state, a + 1, b + 1, question.record) end
  end
  util:RequestUrl(question.address, question.record)
end

local downloader = {}
function downloader:OnDownloadProgressChanged(_, event)
  local question = downloads[event.UserState]
  if question.answers > 0 then question.wrong = 'goes on after its end' end
end
function downloader:OnDownloadFileCompleted(_, event)
  answered(downloads[event.UserState])
end
package.preload['Lua.Loader.LuaClassMgr'] = function() LuaClassMgr = {GetAssetDownloader = function() return downloader end} end

function Class() return {} end
Mono, ClientNetwork = {}, {Hear = function() end}
package.preload['Lua.Loader.DataLoader'] = function() return {} end
package.preload['Lua.Network.Servers'] = function() return {web = server .. '/'} end
package.preload['Lua.Common.Each'] = loadfile(sample .. '/Lua/Common/Each.lua')
dofile(sample .. '/Lua/Network/ClientLogin.lua')
local login = setmetatable({component = voice}, {__index = ClientLogin})

return {
  make = function() return {clients = {Host.WebDownload(), Host.WebDownload()}} end,
  steps = {
    ask = ask,
    askAnew = function(state, a, b)
      local question = state[a % math.max(#state, 1) + 1]
      if not question or not question.record then return end
      for _, each in ipairs(state) do each.isForgotten = each.isForgotten or each.record == question.record end
      ask(state, a, b, question.record)
    end,
    abort = function(state, a)
      local question = state[a % math.max(#state, 1) + 1]
      if not (question and question.record and question.record.request) then return end
      question.record.request:Abort()
      for _, each in ipairs(state) do each.isGood = each.isGood and each.record ~= question.record end
    end,
    download = function(state, a, b)
      local question, client = new(state, a, 'download'), state.clients[b % 2 + 1]
      local name = 'n' .. question.number
      downloads[name] = question
      client:CallStartDownLoad(question.address, folder .. '/' .. b % 3, name)
    end,
    cancel = function(state, a) state.clients[a % 2 + 1]:ReleaseWebClient() end,
    logIn = function(state, a)
      local question = new(state, a, 'login')
      login:Ask(question.way .. '/' .. question.number, function(reply)
        answered(question, ('{"number": "%s"}'):format(reply:get_Item 'number'))
      end, function(problem)
        if problem then answered(question) end
      end)
    end,
    say = function(state, a)
      local question = new(state, a, 'voice')
      uploads, voice.m_szRecordNameKey = question.address, question.number
      voice.recordFinishedCallBack = function(key)
        answered(question, voice.m_UploadWWW and voice.m_UploadWWW:text() or 'nothing')
        if key ~= tostring(question.number) then question.wrong = 'has the key of another' end
      end
      voice:startRoutine(voice:UploadToServer 'voice')
    end,
  },
  check = function(state)
    local function waits()
      for _, each in ipairs(state) do
        if each.isGood and each.answers == 0 and not each.isForgotten then return true end
      end
    end
    for _ = 1, 10000 do
      if not waits() then break end
      frames(1, 0)
    end
    state.ends = true
    for _, client in ipairs(state.clients) do client:ReleaseWebClient() end
    frames(12, 1)
    for _, each in ipairs(state) do
      local wrong = each.wrong or each.answers > 1 and 'is answered twice'
      if each.answers == 0 and each.isTold and not each.isForgotten then wrong = 'has no answer' end
      if wrong then return ('a %s of the %s kind %s'):format(each.kind, each.way, wrong) end
    end
  end,
})";

// Connects real client objects to a server in the same process and lets random steps drive them
// from Lua. The result is a single word, or a sentence about the first question that went wrong.
TEST(Transfers, HaveOneAnswerEach) {
  FaultServer server(answer);
  const TempFolder folder;
  // The model fills `package.preload` and sets globals such as `Class` and `Mono`, so it gets a
  // script state of its own, before and after.
  vm::close();
  SceneObject::create("ClientNetwork", &SceneObject::create("CommonScript")).add<ClientNetwork>();
  // These globals must stand before the model is loaded: it reads `voice` and `sample` right away,
  // and `server` and `folder` in its steps.
  setGlobal("voice", &SceneObject::create("SoundRecord").add<SoundRecord>());
  setGlobal("server", server.address);
  setGlobal("folder", folder.path);
  // On Linux this link leads to the running test program. The sample is looked for two folders
  // above the one that the program is in.
  setGlobal("sample", (std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../../sample").string());
  // frames(n, seconds) runs n frames of that length. The model uses frames(1, 0) to wait for
  // threads without game time passing, and frames(12, 1) to let time limits run out.
  lua_register(vm::open(), "frames", [](lua_State* L) {
    for (auto i = lua_tointeger(L, 1); i > 0; --i) {
      Engine::runFrame(lua_tonumber(L, 2));
      HttpUtil::Instance->Update();
      LuaDownLoadMgr::GetInstance()->Update();
      // Requests are worked on in other threads, which need real time. The model's 10000 frames of
      // waiting therefore last at least one second in all.
      std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    return 0;
  });
  lua(randomSteps);
  // Nothing is really recorded, so ending a recording does nothing, and uploads go to the address
  // that the step `say` has put into `uploads`. The function around the model keeps its locals
  // apart and hands its table to `model`.
  ASSERT_EQ(lua("Host.replace(Host.SoundRecord, 'EndRecord', function() end) "
                "Host.replace(Host.ConfigUpdate, 'GetUploadURLServer', function() return uploads end) "
                "model = (function() " + std::string(model) + " end)()"), "");
  // An unfinished download is called .part, and a cut one has 5 bytes, while a full answer has at
  // least 15.
  const auto isWhole = [](auto& file) { return file.path().extension() != ".part" && file.file_size() > 10; };
  for (const char* seed : {"1", "2", "3"}) {
    // A seed makes a run repeatable, so a failure can be looked for again with the same number.
    EXPECT_EQ(lua(std::string("return explore(model, ") + seed + ", 10)"), "kept");
    // The request thread removes what was cancelled.
    EXPECT_TRUE(framesUntil([&] { return std::ranges::all_of(std::filesystem::directory_iterator(folder.path), isWhole); }));
  }
  // The replaced functions belong to host classes, so they are put back for the tests that follow.
  lua("Host.replace(Host.SoundRecord, 'EndRecord', nil) Host.replace(Host.ConfigUpdate, 'GetUploadURLServer', nil)");
  // The step `ask` switches both flags as its numbers fall, so they are set to fixed values here.
  HttpUtil::Instance->set_IsUseNativeHttp(true);
  HttpUtil::Instance->set_IsUseEngineHttp(false);
  // The objects go before the script state, because `voice` may still hold a script's function as
  // its callback.
  Engine::clear();
  vm::close();
}

}  // namespace
}  // namespace dance
