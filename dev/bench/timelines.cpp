// A frame of 200 timelines with four tracks of 20 clips each, whose mixers are scripts. The reference calls the same script
// functions with values that were prepared beforehand.
#include "bench.h"
#include "engine/binding/lua_host.h"
#include "engine/engine.h"
#include "luahost/boot/lua_track_configs.h"
#include "luahost/new_script_object.h"
#include "shows/timeline/play/playable_director.h"
#include "shows/timeline/scripts/common_lua_clip.h"
#include "shows/timeline/scripts/common_lua_mixer_behaviour.h"
#include "shows/timeline/scripts/common_lua_track.h"

namespace dance {
namespace {

constexpr int timelines = 200, tracks = 4, clips = 20;

/// Starts the timelines, once for both batches.
void playAll() {
  // `exchange` returns the old value: false for the first caller, which goes on, and true for
  // later ones, which leave at once.
  static bool playing = false;
  if (std::exchange(playing, true)) return;
  LuaHost::Instance().RunChunk(R"(
    mixed = 0
    function BenchMixer()
      return {ProcessFrame = function(self, playable, frame, binding, target, clips)
        for i = 0, clips:GetListCount() - 1 do mixed = mixed + clips:GetInputWeight(i) end
      end}
    end
    function BenchPart() return {} end)");
  auto row = make<LuaTrackInfo>();
  row->LuaTrack = row->LuaClip = row->LuaBehaviour = "BenchPart", row->LuaMixer = "BenchMixer";
  BrovaTimelineBridge::CurLuaTrackInfos = make<TimelineLuaTrackInfos>();
  BrovaTimelineBridge::CurLuaTrackInfos->LuaTrackInfos = {row};
  LuaTrackConfigs::get_Instance()->Init();

  auto asset = make<TimelineAsset>();
  for (int t = 0; t < tracks; ++t) {
    auto track = make<CommonLuaTrack>();
    track->trackType = "BenchPart";
    for (int c = 0; c < clips; ++c) {
      auto clip = make<TimelineClip>();
      // Clips follow each other without a gap or overlap: clip 3 runs from 3000 to 4000. So a
      // track is in one clip at a time, which is why the reference's list has a single item.
      clip->start = c * 1000, clip->duration = 1000;
      clip->asset = make<CommonLuaClip>();
      track->clips.push_back(clip);
    }
    asset->tracks.push_back(track);
  }
  for (int i = 0; i < timelines; ++i) {
    auto& director = SceneObject::create("Show").add<PlayableDirector>();
    // Each director plays its own clone, as the asset is built just once.
    const auto copy = asset->Clone();
    copy->Ex_OnInit();
    director.loop = true;
    director.Play(copy);
  }
  Engine::runFrame(0.01);
}

// What one mixer call needs, made in advance: the script object, its ProcessFrame, and a list of
// one item with weight 1. The script's loop therefore runs once per call.
struct Ready {
  LuaFunctionRef process;
  LuaTableRef self;
  Shared<BaseMixerItemList> list = make<BaseMixerItemList>();
  Shared<Playable> playable = make<Playable>();
  Shared<FrameData> frame = make<FrameData>();
  Ready() {
    self = newScriptObject("BenchMixer");
    process = self.Get<LuaFunctionRef>("ProcessFrame");
    list->list = make<List<Shared<BaseMixerItem>>>();
    list->list->items = {make<BaseMixerItem>(0, 1.f, playable.get(), make<CommonLuaBehaviour>().get())};
  }
};

// Both batches return 200 * 4 = 800, the number of mixers, so the times compare one mixer's frame
// with one direct call.
const bench::Row mixers{"timeline-mixers",
                        [] {
                          playAll();
                          Engine::runFrame(0.001);
                          return long(timelines * tracks);
                        },
                        [] {
                          // This has to come before `all` is built, because it runs the chunk that
                          // defines BenchMixer, which Ready's constructor looks up.
                          playAll();
                          // Static, so the 800 script objects are made at the first call and later
                          // calls measure the script functions alone.
                          static const std::vector<Ready> all(timelines * tracks);
                          for (auto& ready : all)
                            ready.process(ready.self, ready.playable, ready.frame, LuaTableRef(), LuaTableRef(), ready.list);
                          return long(timelines * tracks);
                        }};

}  // namespace
}  // namespace dance
