// Screens that wait for something, such as an update or the end of their time, and objects that outlive their scene.
#include "engine/clock.h"
#include "foundation/protocol_enums.h"
#include "luahost/script_class.h"

namespace dance {
namespace {

/// Covers the screen while the game waits. Scripts open and close it, and call Update, which notices when its time is up.
class PlayWait : public Object {
  CLASS(PlayWait, Object)
 public:
  NESTED_ENUM(PlayWait, EWAITUI_TYPE, NORMAL, TIME_OUT, SEX);
  PlayWait() { HOTFIX_NEW(); }
  // Every caller gets the same object, so one script can close a wait that another opened.
  // s_Insance owns it; the returned pointer is only borrowed.
  static PlayWait* get_Instance() { HOTFIX_STATIC(get_Instance); return s_Insance; }

  // No branch changes a field, so once the time is up, each further call reaches Destroy again
  // until the type or m_fTimeOut changes. NORMAL matches neither branch and has no time limit.
  void Update() {
    HOTFIX(Update);
    // For TIME_OUT, m_fTimeOut is a duration; for SEX, it is a point in time.
    const double now = gameClock.realTime;
    // With m_fStartTime 100 and m_fTimeOut 5, this closes at the first call where realTime is 105
    // or more. For SEX, m_fTimeOut would itself be 105, and the start time plays no part. A value
    // below 0.1, such as the initial 0, means no limit in either branch.
    if (m_eWaitType == EWAITUI_TYPE::TIME_OUT && m_fTimeOut >= 0.1f && now - m_fStartTime >= m_fTimeOut) Destroy();
    else if (m_eWaitType == EWAITUI_TYPE::SEX && m_fTimeOut > 0.1f && now >= m_fTimeOut) Destroy();
  }
  void Init() { HOTFIX(Init); }
  void Destroy() { HOTFIX(Destroy); }
  void CreateWithTimeOutAndSprite(std::string szName, float fTimeout) { HOTFIX(CreateWithTimeOutAndSprite, szName, fTimeout); }
  void CreateWithSexInfo(std::string szName) { HOTFIX(CreateWithSexInfo, szName); }

 private:
  static const Shared<PlayWait> s_Insance;
  std::string m_szTipSprite;
  // No C++ code here writes these or the wait type, so Update can close nothing until scripts have
  // filled them.
  float m_fTimeOut = 0, m_fStartTime = 0;  // real seconds
  EWAITUI_TYPE m_eWaitType = EWAITUI_TYPE::NORMAL;
};
const Shared<PlayWait> PlayWait::s_Insance = make<PlayWait>();
MEMBERS(PlayWait) {
  return {READONLY(Instance), METHOD(Update), METHOD(Init), METHOD(Destroy), METHOD(CreateWithTimeOutAndSprite),
          METHOD(CreateWithSexInfo), HIDDEN_FIELD(s_Insance), HIDDEN_FIELD(m_szTipSprite), HIDDEN_FIELD(m_fTimeOut),
          HIDDEN_FIELD(m_fStartTime), HIDDEN_FIELD(m_eWaitType), HOST_CONSTRUCTOR};
}

class NoDestroyOnLoadLevel : public Component {
  CLASS(NoDestroyOnLoadLevel, Component)
 public:
  NoDestroyOnLoadLevel() { HOTFIX_NEW(); }
  void Awake() override {
    HOTFIX(Awake);
    owner().keepAlive();
    // keepAlive has been called in any case; this only warns. An object below another one with
    // this component stays quiet and leaves the warning to that one.
    if (auto* const parent = owner().parent(); parent && !parent->componentAbove<NoDestroyOnLoadLevel>())
      engine_log::warning(owner().path() + " (NoDestroyOnLoadLevel): with a parent, the object ends with its scene");
  }
};
MEMBERS(NoDestroyOnLoadLevel) { return {HIDDEN(Awake), HOST_CONSTRUCTOR}; }

/// Closes after `delayTime`. Scripts replace Start and Update.
class CloseDelay : public LuaBehaviourUpdate {
  CLASS(CloseDelay, LuaBehaviourUpdate)
 public:
  // Neither this nor Update calls the base version. A replacement that wants it must do so itself,
  // through the BASE_CALL entries in members().
  void Start() override { HOTFIX(Start); }
  void Update() override { HOTFIX(Update); }
  // luaOnEnable is empty before InitLuaFunc has run and after Dispose, hence the test. The same
  // goes for luaOnDisable.
  void OnEnable() override { HOTFIX(OnEnable); if (luaOnEnable) luaOnEnable(scriptEnv); }
  void OnDisable() override { HOTFIX(OnDisable); if (luaOnDisable) luaOnDisable(scriptEnv); }

 protected:
  // Its script class may add these functions in OnInitLuaMono.
  void InitLuaFunc() override {
    HOTFIX(InitLuaFunc);
    Super::InitLuaFunc();
    bind(luaOnEnable, "OnEnable");
    bind(luaOnDisable, "OnDisable");
  }
  void Dispose() override { HOTFIX(Dispose); Super::Dispose(); luaOnEnable = luaOnDisable = {}; }

 private:
  LuaFuncParamLuaTable1 luaOnEnable, luaOnDisable;
};
MemberList CloseDelay::members() {
  return {HIDDEN(Start), HIDDEN(Update), HIDDEN(OnEnable), HIDDEN(OnDisable), HIDDEN(InitLuaFunc), HIDDEN(Dispose),
          BASE_CALL(Start), BASE_CALL(Update), BASE_CALL(OnEnable), BASE_CALL(OnDisable), BASE_CALL(InitLuaFunc),
          BASE_CALL(Dispose), HIDDEN_FIELD(luaOnEnable), HIDDEN_FIELD(luaOnDisable)};
}

// Each entry gives a script class its fields with their first values, which also show the fields'
// types: an empty Handle refers to nothing yet. The names are plain strings that the compiler
// can't check against the scripts.
const ScriptClass waitingScreens[] = {
    {.name = "PlayWaitEvent", .base = extends<LuaBehaviourUpdate>()},
    {.name = "LoadingWaitEvent",
     .base = extends<LuaBehaviourUpdate>(),
     .fields = {{"TimeOut", 0.f},
                hidden("m_fTime", 0.f),
                hidden("m_fTimeoutStarttime", 0.f),
                {"CachedTransfrom", Handle<Transform>()},
                hidden("ROTATION_SPEED", -360.f)}},
    {.name = "UpdateMessageBoxEvent",
     .handlers = {hidden("OnUpdateCheck").takes(Arg::Bool),
                  allHidden("ForceUpdateClick", "SkipUpdateClick", "ForceUpdateOffline")}},
    {.name = "CloseDelay",
     .base = extends<CloseDelay>(),
     .fields = {{"delayTime", 60.f}, hidden("isStart", false), hidden("m_timer", 0.f)}},
    {.name = "MusicLogoMainEvent", .base = extends<LuaBehaviourUpdate>(), .handlers = {hidden("Close")}},
    {.name = "SystemSwitch", .fields = {{"Switch", MusicCodec::ESystemSwitch::Max}}},
    {"CoroutineHolder"},
};

}  // namespace
}  // namespace dance
