// The engine's log. Lines go to standard output, or to standard error for warnings and worse, and to every listener of the
// log-message event. Any thread may write; listeners get the lines of worker threads in the next frame. A problem that comes
// back in every frame is printed only once, but listeners get it each time.
#pragma once
#include <string>
#include <string_view>

#include "engine/binding/class_table.h"

namespace dance {

ENUM(LogType, Error, Assert, Warning, Log, Exception);

namespace engine_log {

using Listener = Callback<void(std::string message, std::string stackTrace, LogType type)>;

void write(LogType type, std::string_view message, std::string_view stackTrace = {});
inline void info(std::string_view message) { write(LogType::Log, message); }
inline void warning(std::string_view message) { write(LogType::Warning, message); }
inline void error(std::string_view message) { write(LogType::Error, message); }
/// Logs a failure that left a callback. A script's failure is logged with its stack trace, and with "LuaException" in the text,
/// by which the developer consoles and the uploader recognise it.
void exception(const std::exception& failure, std::string_view where = {});

Event<void(std::string, std::string, LogType)>& messages();
/// Hands the waiting lines of worker threads to the listeners; once per frame.
void deliver();

}  // namespace engine_log
}  // namespace dance
