// Plays a part of the sample game at 20 and at 120 frames per second, and compares how the dancers move.
#pragma once
#include "engine/engine.h"
#include "engine/scene_file.h"
#include "foundation/bytes/open_file.h"
#include "foundation/events/event_mgr.h"
#include "heard_log.h"
#include "luahost/lua_mgr.h"
#include "luahost/main_loop_script.h"
#include "packed_game.h"
#include "script.h"

namespace dance {

struct SamplePiece {
  std::string scripts;     // with stand-ins for the rest of the game
  std::string name, file;  // of an object on the stage; scripts find it as `piece`
  std::string begin, over;
  std::vector<std::string> dancers;

  /// Checks that the dancers are at the same places at the same times, and face the same way, however long the frames are.
  void expectSameWays() const {
    HeardLog log;
    const auto few = play(20), many = play(120);
    const std::size_t all = std::min(few.size(), many.size());
    EXPECT_GT(all, 20 * 5 * dancers.size());
    EXPECT_LE(std::max(few.size(), many.size()) - all, dancers.size()) << "one frame";
    for (std::size_t i = 0; i < all; ++i) {
      const double seconds = double(i / dancers.size() + 1) / 20;
      EXPECT_LT(glm::distance(glm::vec3(few[i]), glm::vec3(many[i])), 0.1f) << "after " << seconds << " s";
      EXPECT_LT(std::abs(std::remainder(few[i].w - many[i].w, 360)), 25) << "after " << seconds << " s";
    }
    EXPECT_FALSE(log.has("LuaException")) << log.lines;
  }

 private:
  /// Plays the piece. Returns the dancers' places and directions, twenty times a second.
  std::vector<glm::vec4> play(int framesPerSecond) const {
    const auto sample = buildFolder().parent_path() / "sample";
    vm::close();
    gameClock = {};
    LuaBehaviourMgr::get_Instance()->m_IsInit = true;
    setGlobal("sample", sample.string());
    EXPECT_EQ(lua("package.path = sample .. '/?.lua' require 'Lua.Common.Class' require 'Lua.Common.Mono' " + scripts), "");
    const auto read = [&](const std::string& wanted) -> std::optional<Bytes> { return readFile(sample / "scenes" / wanted); };
    const auto object = R"({"name": ")" + name + R"(", "template": ")" + file + "\"}";
    buildScene("stage", R"({"objects": [{"name": "Stage", "children": [)" + object + "]}]}", read);
    SceneObject* const piece = SceneObject::find("/Stage/" + name);
    setGlobal("piece", piece);
    EXPECT_EQ(lua(begin), "");

    std::vector<glm::vec4> ways;
    const auto isOver = [&] { return lua("return " + over) == "true"; };
    for (int i = 1; !isOver() && i < 30 * framesPerSecond; ++i) {
      Engine::runFrame(1. / framesPerSecond);
      MainLoopScript::LaunchUpdateHandler(EUpdatePriority::Realtime);
      EventMgr::get_Instance()->Update();
      if (i % (framesPerSecond / 20)) continue;
      for (auto& dancer : dancers) {
        const Transform& at = *piece->child(dancer)->get_transform();
        ways.emplace_back(glm::vec3(at.get_position()), at.get_eulerAngles().y);
      }
    }
    EXPECT_TRUE(isOver());
    Engine::clear();
    vm::close();
    LuaBehaviourMgr::get_Instance()->m_IsInit = false;
    return ways;
  }
};

}  // namespace dance
