// Collects what the log says while the object lives.
#pragma once
#include "engine/log.h"

namespace dance {

struct HeardLog {
  std::string lines;  // each with its line break

  HeardLog() { engine_log::messages().add(listener_); }
  HeardLog(const HeardLog&) = delete;
  ~HeardLog() { engine_log::messages().remove(listener_); }
  bool has(std::string_view text) const { return lines.find(text) != lines.npos; }

 private:
  const engine_log::Listener listener_ = [this](std::string line, std::string, LogType) { lines += line + "\n"; };
};

}  // namespace dance
