// The kinds of tracks that need no script: animations and sounds.
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/scene_file.h"
#include "script.h"
#include "shows/timeline/play/playable_director_ex.h"
#include "shows/timeline/timeline_global.h"
#include "shows/timeline/tracks/animation_playable.h"
#include "shows/timeline/tracks/audio_playable.h"
#include "sound_files.h"

namespace dance {
namespace {

// Plays animation and sound timelines, written as JSON records, on a director driven from Lua, and
// checks bones and the audio source frame by frame. The fixture makes the director, load() gives
// it a clone of the record, and each test then starts play and moves time on with
// Engine::runFrame. C++ and the scripts meet in the Lua globals director, stored and info, so
// load() has to come before a play call that names info.
class NativeTracks : public testing::Test {
 protected:
  NativeTracks() {
    // The clock is shared by the tests, so each one sets it back before its director exists.
    gameClock = {};
    auto& show = SceneObject::create("Show");
    setGlobal("director", &show.add<PlayableDirector>());
    lua("Helper = Host.TimelineLuaHelper");
  }
  ~NativeTracks() override {
    Engine::runFrame(0.1);
    Engine::clear();
    // Helper is static and outlives the fixture, so it is emptied here for the next test to begin
    // without it.
    BrovaTimelineGlobal::Helper = nullptr;
    vm::close();
  }
  /// Loads the timeline as the game's scripts do.
  static void load(const char* timeline) {
    setGlobal("stored", loadRecord("show.timeline", timeline));
    // A script that returns nothing gives an empty string and a failing one gives a text, so the
    // comparison with "" catches a record that can't be prepared. The director gets a clone, which
    // leaves the stored record as it was loaded.
    EXPECT_EQ(lua(R"(
      info = Helper.GeDefaultTimelineAssetPlayInfo()
      info.tlAssetClone = stored:Clone()
      info.tlAssetClone:Ex_OnInit()
      Helper.Director_SetPlayInfo(director, info))"),
              "");
  }
  static std::string after(double seconds, const std::string& script) {
    // With 0 seconds no frame runs, so the script and what it reads belong to the same moment as
    // the row before.
    if (seconds > 0) Engine::runFrame(seconds);
    return lua(script);
  }
};

/// One clip fades over to the next. Over them, a layer moves only the arm, and another one adds to the leg's movement.
TEST_F(NativeTracks, LayAnimationsOverTheDancer) {
  buildScene("dancer", R"({"objects": [{"name": "Dancer", "components": [{"class": "Animator"}],
    "children": [{"name": "Arm", "position": [1, 0, 0]}, {"name": "Leg", "position": [2, 0, 0]}]}]})",
             {});
  // The main clips overlap from second 1 to 2, where one fades out while the other fades in. The
  // masked child also has a key for the leg, 6, which must not show. The additive child counts
  // from its own first key: its 3 adds nothing, and its 7 adds 4.
  load(R"({"class": "TimelineAsset", "tracks": [{"class": "TimelineAnimationTrack",
    "m_TimelineTarget": {"class": "TimelineTarget", "m_ETargetInfoType": "Test",
                         "m_TestTargetInfo": {"class": "TestTimelineTargetInfo", "m_FindName": "Dancer"}},
    "clips": [
      {"class": "TimelineClip", "start": 0, "duration": 2, "blendOutDuration": 1, "blendOutCurveMode": 2,
       "asset": {"class": "AnimationPlayableAsset", "clip": {"class": "AnimationClip", "tracks": [
         {"class": "AnimationTrack", "path": "Arm", "keys": [[0, 10, 0, 0]]},
         {"class": "AnimationTrack", "path": "Leg", "keys": [[0, 20, 0, 0]]}]}}},
      {"class": "TimelineClip", "start": 1, "duration": 3, "blendInDuration": 1, "blendInCurveMode": 2,
       "asset": {"class": "AnimationPlayableAsset", "clip": {"class": "AnimationClip", "tracks": [
         {"class": "AnimationTrack", "path": "Arm", "keys": [[0, 30, 0, 0]]},
         {"class": "AnimationTrack", "path": "Leg", "keys": [[0, 40, 0, 0]]}]}}}],
    "children": [
      {"class": "TimelineAnimationTrack", "avatarMask": {"class": "AvatarMask", "bones": ["Arm"]}, "clips": [
        {"class": "TimelineClip", "start": 2.5, "duration": 1, "asset": {"class": "AnimationPlayableAsset",
         "clip": {"class": "AnimationClip", "tracks": [
           {"class": "AnimationTrack", "path": "Arm", "keys": [[0, 5, 0, 0]]},
           {"class": "AnimationTrack", "path": "Leg", "keys": [[0, 6, 0, 0]]}]}}}]},
      {"class": "TimelineAnimationTrack", "m_IsAdditive": true, "clips": [
        {"class": "TimelineClip", "start": 2, "duration": 2, "asset": {"class": "AnimationPlayableAsset",
         "clip": {"class": "AnimationClip", "tracks": [
           {"class": "AnimationTrack", "path": "Leg", "keys": [[0, 3, 0, 0], [0.5, 7, 0, 0]]}]}}}]}]}]})");
  lua("Helper.PlayLua(director, info, false)");
  // The counts add up, and the first frame shows second 0, so 1 + 6 frames of 0.25 reach 1.5.
  // Halfway through the fade the arm is at (10 + 30) / 2 = 20 and the leg at (20 + 40) / 2 = 30.
  // At 2 the second clip stands alone and the additive one has just begun with no offset. At 3 the
  // masked layer sets the arm to 5, and the leg is at 40 + (7 - 3) = 44.
  const struct {
    int frames;
    float arm, leg;
  } cases[] = {{1, 10, 20}, {6, 20, 30}, {2, 30, 40}, {4, 5, 44}};  // at 0, 1.5, 2 and 3 seconds
  for (auto& each : cases) {
    for (int i = 0; i < each.frames; ++i) Engine::runFrame(0.25);
    const auto x = [](const char* bone) { return SceneObject::find(bone)->get_transform()->get_localPosition().x; };
    EXPECT_NEAR(x("/Dancer/Arm"), each.arm, 1e-3);
    EXPECT_NEAR(x("/Dancer/Leg"), each.leg, 1e-3);
  }
}

TEST_F(NativeTracks, HaveTheLastWordInEveryFrame) {
  buildScene("dancer", R"({"objects": [{"name": "Dancer", "components": [{"class": "Animator"}], "children": [{"name": "Arm"}]}]})",
             {});
  // A single key holds the arm at 10 for the whole clip, so the expected value is the same in
  // every frame, wherever the timeline stands.
  load(R"({"class": "TimelineAsset", "tracks": [{"class": "TimelineAnimationTrack",
    "m_TimelineTarget": {"class": "TimelineTarget", "m_ETargetInfoType": "Test",
                         "m_TestTargetInfo": {"class": "TestTimelineTargetInfo", "m_FindName": "Dancer"}},
    "clips": [{"class": "TimelineClip", "duration": 1, "asset": {"class": "AnimationPlayableAsset", "clip": {
      "class": "AnimationClip", "tracks": [{"class": "AnimationTrack", "path": "Arm", "keys": [[0, 10, 0, 0]]}]}}}]}]})");
  lua("Helper.PlayLua1(director, info, true, 2, 0)");
  // Twelve frames of 0.1 seconds are more than the clip's one second, so the arm must also keep
  // its place around the clip's end.
  for (int i = 0; i < 12; ++i) {
    Transform* const arm = SceneObject::find("/Dancer/Arm")->get_transform();
    // The reset comes before each frame, so a 10 afterwards was written during that very frame and
    // can't be left over from an earlier one.
    arm->set_localPosition({});  // as an animator does
    Engine::runFrame(0.1);
    EXPECT_EQ(arm->get_localPosition().x, 10) << lua("return director.time");
  }
}

/// The sound comes from the clip's target and is heard for as long as the timeline goes on.
TEST_F(NativeTracks, PlaySoundsInTimeWithTheTimeline) {
  // 2000 samples at 1000 a second last 2 seconds, one less than the clip that plays them, so the
  // sound runs out first.
  setGlobal("long", make<AudioClip>(readWav(wavFile(1000, countedSamples(2000)))));
  // The volumes of track and clip multiply to 0.5 * 0.5 = 0.25, which is reached after the fade of
  // 0.25 seconds. The pan of 3 is beyond the range and arrives at the source as 1.
  load(R"({"class": "TimelineAsset", "tracks": [{"class": "AudioPlayableTrack",
    "m_TrackProperties": {"class": "AudioPlayableMixerBehaviour", "volume": 0.5, "stereoPan": 3}, "clips": [
      {"class": "TimelineClip", "start": 0.5, "duration": 3, "blendInDuration": 0.25, "asset": {"class": "AudioPlayableClip",
        "m_ClipProperties": {"class": "AudioPlayableBehaviour", "volume": 0.5},
        "Target": {"class": "TimelineTarget", "m_ETargetInfoType": "ResLoad", "m_ResLoadTargetInfo":
          {"class": "ResLoadTimelineTargetInfo", "m_AssetInfo": {"class": "TlAssetInfo", "resType": "AudioClip"}}}}}]}]})");
  // The sound is put straight into the clone's asset info, so nothing has to be loaded by path.
  // This must follow load(), which makes the clone, and precede the play call.
  lua("info.tlAssetClone.tracks[0].clips[0].asset.Target.targetInfo.m_AssetInfo.ResObject = long");
  lua("Helper.PlayLua(director, info, false)");
  // The fixture adds no AudioSource, so 'none' tells that the timeline's own source is gone, while
  // a silent source still reports its last time and volume.
  lua(R"(function sound()
    local source = director.sceneObject:GetComponent(Host.AudioSource)
    if not source then return 'none' end
    return source.isPlaying, string.format('%.2f %.2f %g %g', source.time, source.volume, source.pan, source.pitch)
  end)");
  // Each row runs its frame first, then its script, then reads the source, so most changes show
  // one row later. After the seek to 1.5 the sound resumes at 1.5 - 0.5 = 1.00, the clip having
  // begun at 0.5. At double speed a frame of 0.125 seconds moves it by 0.25, and the pitch becomes
  // 2 only with that frame. Unloading likewise removes the source in the next frame.
  const struct {
    double seconds;
    const char *script, *expected;
  } cases[] = {
      {0.25, "", "false 0.00 1.00 0 1"},
      {0.25, "", "false 0.00 1.00 0 1"},
      {0.25, "", "true 0.00 0.00 1 1"},  // it fades in
      {0.25, "director.enabled = false", "false 0.25 0.25 1 1"},
      {0.25, "director.enabled = true", "false 0.25 0.25 1 1"},
      {0, "director:Pause()", "false 0.25 0.25 1 1"},
      {0.25, "Helper.Director_SetTimeLua(director, 1.5)", "false 0.25 0.25 1 1"},  // a seek during a pause makes no sound
      {0.25, "director:Play()", "false 0.25 0.25 1 1"},
      {0.25, "", "true 1.00 0.25 1 1"},
      {0, "Helper.Director_SetSpeedLua(director, 2)", "true 1.00 0.25 1 1"},
      {0.125, "", "true 1.25 0.25 1 2"},
      {0.125, "Helper.Director_SetSpeedLua(director, 1)", "true 1.50 0.25 1 2"},
      {0.25, "", "true 1.75 0.25 1 1"},
      {0.25, "", "true 2.00 0.25 1 1"},
      {0.25, "", "false 2.00 0.25 1 1"},  // the sound is over before its clip
      {0, "Helper.UnLoadTimeline(director, true)", "false 2.00 0.25 1 1"},
      {0.1, "", "none"},
  };
  // The state goes from row to row, so rows can't be moved or left out without changing the
  // results after them.
  for (auto& each : cases)
    EXPECT_EQ(after(each.seconds, std::string(each.script) + " return sound()"), each.expected) << each.script;
}

}  // namespace
}  // namespace dance
