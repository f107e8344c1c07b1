// The component that drives the scripts. It starts the script main loop, forwards the engine's calls to it, and offers three
// services that the scripts run: update handlers by priority, calls delayed by frames, and a list of after-update actions.
#pragma once
#include "engine/binding/map.h"
#include "engine/component.h"

namespace dance {

ENUM(EUpdatePriority, Realtime, High, Normal, Low, Max);

class MainLoopScript : public Component {
  CLASS(MainLoopScript, Component)
 public:
  using UpdateHandler = Callback<void(float)>;
  using NextFrameCallHandler = Callback<void(Any)>;
  using Action = Callback<void()>;

  class NextFrameCallInfo : public Object {
    CLASS(NextFrameCallInfo, Object)
   public:
    NextFrameCallInfo() { HOTFIX_NEW(); }
    int iFrameCount = 0;  // due from this frame on
    Any objParam;
    NextFrameCallHandler CallFunction;
    bool appendedItself = false;  // the call has appended itself again while it ran
  };

  MainLoopScript() { HOTFIX_NEW(); }

  static MainLoopScript* get_Instance();
  static void AddUpdateHandler(EUpdatePriority priority, UpdateHandler h);
  static void DelUpdateHandler(UpdateHandler h);
  static void AddNextFrameCallHandler(NextFrameCallHandler CallFunction, Any objParam, int iDelayFrame, bool bClearSameCall);
  static void AddLateUpdateHandle(Action action);
  static void RemoveLateUpdateHandle(Action action);

  /// The script main loop calls these two.
  static void LaunchUpdateHandler(EUpdatePriority priority);
  static void LaunchNextFrameHandler();

  /// True only when the platform found nothing wrong with a server's certificate.
  bool MyRemoteCertificateValidationCallback(Any sender, Any certificate, Any chain, int sslPolicyErrors);

  /// How many times the script main loop was updated.
  static long updates() { return updateCount; }

  void Awake() override;
  void Start() override;
  void Update() override;
  void FixedUpdate() override;
  void LateUpdate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnApplicationFocus(bool focus) override;
  void OnDestroy() override;

 private:
  static constexpr int priorities = int(EUpdatePriority::Max);
  using UpdateHandlers = List<UpdateHandler>;

  Action luaAwake, luaStart, luaUpdate, luaFixedUpdate, luaLateUpdate, luaOnDestroy, luaOnEnable, luaOnDisable;
  LuaTableRef scriptEnv;

  inline static Handle<MainLoopScript> m_Instance;
  inline static int mFrameCount = 0;
  inline static long updateCount = 0;
  inline static auto fCheckTime = make<List<float>>(std::vector<float>(priorities));
  inline static auto fElapseTime = make<List<float>>(std::vector<float>(priorities));
  inline static auto mapUpdateHandler = make<Map>();  // a list for every priority that ever had a handler
  inline static auto listNextFrameCallInfo = make<List<Shared<NextFrameCallInfo>>>();  // the oldest first
  inline static Shared<NextFrameCallInfo> launched;  // the delayed call that is running
  inline static auto handles = make<List<Action>>();
};

}  // namespace dance
