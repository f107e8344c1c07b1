// Log lines on the screen, for developers.
#pragma once
#include "engine/component.h"
#include "engine/drawing/input.h"
#include "engine/log.h"

namespace dance {

/// Texts that mark script failures which do players no harm.
inline constexpr std::string_view harmlessScriptFailures[] = {
    "ConnectDebuger", "WebClient does not support conccurent I/O operations", "Sharing violation on path"};

/// Shows every line, the newest first.
class LogConsole : public Component {
  CLASS(LogConsole, Component)
 public:
  class Log : public Object {
    CLASS(Log, Object)
   public:
    Log() { HOTFIX_NEW(); }
    std::string message, stackTrace;
    LogType type = LogType::Error;
  };

  LogConsole();
  void OnEnable() override;
  void OnDisable() override;
  /// The toggle key and a shake of the device show or hide the window.
  void Update() override;
  void OnGUI() override;
  virtual void HandleLog(std::string message, std::string stackTrace, LogType type);

  int toggleKey = Input::BackQuote;
  bool shakeToOpen = true;
  float shakeAcceleration = 3;  // already squared: in g²
  bool restrictLogCount = false;
  int maxLogs = 1000;
  bool visible = true, collapse = false;
  Rect windowRect;
  const Shared<List<Shared<Log>>> logs = make<List<Shared<Log>>>();  // the oldest first

 protected:
  virtual const char* title() const { return "Console"; }
  virtual void drawToolbar();
  bool button(const char* caption, const char* tip, float height = 0);
  void drawCollapse();

 private:
  void drawList();
};

/// Shows script failures, and opens when there is a new one.
class LuaLogConsole : public LogConsole {
  CLASS(LuaLogConsole, LogConsole)
 public:
  LuaLogConsole();
  void HandleLog(std::string message, std::string stackTrace, LogType type) override;

 protected:
  const char* title() const override { return "LuaLogConsole"; }
  void drawToolbar() override;
};

}  // namespace dance
