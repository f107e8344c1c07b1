// A facade for scripts: engine operations, the publisher's payments, value arithmetic, texts and dates. Each family is a static
// class in a header of its own. A new family is one more base here, and one more name in engine_ex.cpp.
#pragma once
#include "luahost/facades/publisher_calls.h"
#include "luahost/facades/scene/engine_scene.h"
#include "luahost/facades/text/engine_numbers.h"
#include "luahost/facades/text/engine_texts.h"

namespace dance {

struct EngineEx : EngineScene, PublisherCalls, EngineNumbers, EngineTexts {
  CLASS(EngineEx, void)
};

}  // namespace dance
