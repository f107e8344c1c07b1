// What clips store for their scripts.
#include "data/codec/codec_fixture.h"
#include "engine/engine.h"
#include "engine/scene_file.h"
#include "heard_log.h"
#include "luahost/boot/lua_track_configs.h"
#include "shows/timeline/timeline_asset.h"

namespace dance {
namespace {

// Adds to the codec fixture one structure, Shot, and one row of script classes. With these, a
// clip's bytes go through the codec into a Shot and from there to DeserializeData, which turns
// Place 2 and Name "ab" into the text "2ab".
class TimelineData : public CodecTest {
 protected:
  void SetUp() override {
    CodecTest::SetUp();
    ThriftCodeSet::load(definitions({{"Shot", {{1, ThriftType::I32, "Place"}, {2, ThriftType::String, "Name"}}}}), 1);
    auto row = make<LuaTrackInfo>();
    row->LuaTrack = "Track", row->LuaClip = "Clip", row->LuaBehaviour = "Behaviour";
    BrovaTimelineBridge::CurLuaTrackInfos = make<TimelineLuaTrackInfos>();
    BrovaTimelineBridge::CurLuaTrackInfos->LuaTrackInfos = {row};
    // The rows are set first, then Init takes them up. TearDown goes the same way with null, so
    // that no later test finds these classes.
    LuaTrackConfigs::get_Instance()->Init();
    // The global structure is read at each call of GetClipDataClassName, so a test can change the
    // name without making new scripts.
    lua(R"(
      structure = 'Shot'
      function Track() return {} end
      Clip = Track
      function Behaviour()
        return {GetClipDataClassName = function() return structure end,
                DeserializeData = function(self, shot) return {shot = shot and shot.Place .. shot.Name or 'none'} end,
                SerializeData = function(self, data) return data.shot end}
      end)");
  }
  void TearDown() override {
    BrovaTimelineBridge::CurLuaTrackInfos = nullptr;
    LuaTrackConfigs::get_Instance()->Init();
    ThriftCodeSet::clear();
    vm::close();
  }
};

TEST_F(TimelineData, TracksDoNotOwnTheObjectsThatScriptsPutThere) {
  SceneObject& dancer = SceneObject::create("Dancer");
  setGlobal("dancer", &dancer);
  // The field is filled and then emptied, which would destroy the dancer if the track owned it.
  lua("local track = Host.TimelineTrack() track.m_AnimClip = dancer track.m_AnimClip = nil");
  EXPECT_EQ(SceneObject::find("/Dancer"), &dancer);
  Engine::clear();
}

TEST_F(TimelineData, NamesEveryKindOfResource) {
  // Each kind must be understood both as text in a stored record and as a value of the enum in
  // Lua, and read back by the same name.
  for (const std::string kind : {"AnimClip", "Dependencies", "PackedDepTexture", "AvatarMask", "Stage", "Test"}) {
    setGlobal("stored", loadRecord("one", R"({"class": "TlAssetInfo", "resType": ")" + kind + "\"}"));
    EXPECT_EQ(lua("i = Host.TlAssetInfo() i.resType = EAssetResType." + kind + " return stored.resType, i.resType"),
              kind + " " + kind);
  }
}

TEST_F(TimelineData, ReachesTheScriptsOfItsClips) {
  // The data of the clips below: {Place: 2, Name: "ab"} cut short, the same whole, and nothing.
  const auto clip = [](const std::string& data) {
    return R"({"class": "TimelineClip", "asset": {"class": "CommonLuaClip",
      "clipData": {"class": "CommonLuaBehaviour", "base64": ")" + data + "\"}}}";
  };
  const auto track = [](const std::string& name, const std::string& clips) {
    return R"({"class": "CommonLuaTrack", "trackType": "Track", "name": ")" + name + R"(", "clips": [)" + clips + "]}";
  };
  setGlobal("show", loadRecord("show.timeline", R"({"class": "TimelineAsset", "name": "show", "tracks": [)" +
                                                    track("broken", clip("FQQYAmE=")) + "," +
                                                    track("whole", clip("FQQYAmFiAA==") + "," + clip("")) + "]}"));
  const HeardLog log;
  EXPECT_EQ(lua("show:Ex_OnInit()"), "");
  lua("function data(track, clip) return show.tracks[track].clips[clip].asset.clipData end");
  // Data that breaks off leaves its clip with nil but does not keep the next track from loading.
  // Empty data still reaches the script, as a nil shot, hence "none".
  EXPECT_EQ(lua("return data(0, 0).LuaClipData, data(1, 0).LuaClipData.shot, data(1, 1).LuaClipData.shot"), "nil 2ab none");
  EXPECT_EQ(log.lines, "compact protocol: the data ends early (the timeline show, broken)\n");
  EXPECT_EQ(lua("show.tracks[1]:Ex_OnSerialized() return data(1, 0).m_Data"), "2ab");
  // The track is read again under a name that no loaded definition has; the message must say which
  // timeline and track are meant.
  lua("structure = 'Shto' show.tracks[1]:Ex_OnDeserialized()");
  EXPECT_TRUE(log.has("there is no structure Shto for the clip's data (the timeline show, whole)")) << log.lines;
}

}  // namespace
}  // namespace dance
