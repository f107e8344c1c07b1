// The fashion show's runway: the paths through its points, the walk along them, and a lap on the sample game's own runway.
#include "engine/scene_file.h"
#include "heard_log.h"
#include "luahost/lua_mgr.h"
#include "luahost/main_loop_script.h"
#include "shows/runway/show_script.h"
#include "shows/sample_piece.h"
#include "ui/script_side.h"

namespace dance {
namespace {

// Holds a line renderer and the two path tools. Points made by p lie at height 3, which shows
// whether a path keeps the height of its points.
struct Ways : ScriptSide {
  void SetUp() override {
    ScriptSide::SetUp();
    setGlobal("line", SceneObject::create("line").add(*ClassRegistry::find("LineRenderer")));
    lua(R"(
      T, B = Host.DrawLineTools.getInstance(), Host.BezierTools
      function p(x, z) return Vector3(x, 3, z) end
      function near(x) return ('%.2f'):format(x) end
      function sizes(groups)
        local all = {}
        for i = 0, groups.Count - 1 do all[i + 1] = groups[i].Count end
        return table.concat(all, ',')
      end)");
  }
};

TEST_F(Ways, GoThroughTheirPoints) {
  // Each point of the path gets its own group, and the last group holds just the end point. A
  // straight path keeps height 3, but the Bezier curve is drawn at height 0. Three evenly spaced
  // points in a row give no Bezier points at all. The groups 16, 14 and 1 add up to the 31 points
  // drawn; without a renderer the groups are still worked out.
  const std::pair<const char*, const char*> cases[] = {
      {"return sizes(T:DrawLine(line, {p(0, 0), p(0, 8), p(8, 8)})), line.points.Count, line.points[2].y, line.startWidth", "1,1,1 3 3.0 1.0"},
      {"return sizes(T:DrawBezier(line, {p(0, 0), p(0, 8), p(8, 8)})), line.points.Count, line.points[9].y, near(line.endWidth)", "1,1,1 52 0.0 0.10"},
      {"return sizes(T:DrawBezier(line, {p(0, 0), p(0, 8), p(0, 16)})), line.points.Count", "1,1,1 0"},
      {"local ways = T:DrawCatmullRomSpline(line, {p(0, 0), p(0, 8), p(8, 8)}) return sizes(ways), line.points.Count, ways[0][1].x, ways[1][0].z",
       "16,14,1 31 0.0 8.0"},
      {"return sizes(T:DrawCatmullRomSpline(nil, {p(0, 0), p(4, 0), p(4, 4), p(0, 0)})), T.mLineRenderer", "14,14,12,1 nil"},
      // there and back
      {"return sizes(T:DrawCatmullRomSpline(nil, {p(0, 0), p(0, 4), p(0, 8), p(0, 4), p(0, 0)}))", "14,12,12,12,1"},
      {"return sizes(T:DrawCatmullRomSpline(line, {p(1, 0)})), sizes(T:DrawCatmullRomSpline(line, {})), sizes(T:DrawBezier(line, {}))", "1  "},
  };
  for (auto& [code, result] : cases) EXPECT_EQ(lua(code), result) << code;
}

TEST_F(Ways, BendAtAnEvenPace) {
  // init returns the number of steps, the curve's length divided by the step and rounded. The
  // first curve is about 6.49 long, and 6.49 / 0.25 gives 26; the large one has 162323 / 1000, so
  // 162. Step 13 of 26 is the middle of the curve, where x is a quarter of 4. Steps outside 0 to
  // 26 give 0. A middle point exactly halfway on a straight line, or a step of 0, gives no steps.
  const std::pair<const char*, const char*> cases[] = {
      {"return B.init(Vector2(0, 0), Vector2(0, 4), Vector2(4, 4), 0.25), B.getAnchorPoint(27).x, B.getAnchorPoint(-1).x", "26 0.0 0.0"},
      {"return near(B.getAnchorPoint(0).y), near(B.getAnchorPoint(13).x), near(B.getAnchorPoint(26).x)", "0.00 1.00 4.00"},
      // far larger than a scene, and with a turn on the spot
      {"return B.init(Vector2(0, 0), Vector2(0, 1e5), Vector2(1e5, 1e5), 1000), near(B.getAnchorPoint(81).x / 1e5)", "162 0.25"},
      {"local n = B.init(Vector2(0, 0), Vector2(8, 0), Vector2(1, 0), 0.25) for i = 0, n do B.getAnchorPoint(i) end return n < 100", "true"},
      {"return B.init(Vector2(3, 0), Vector2(4, 0), Vector2(5, 0), 0.25), B.getAnchorPoint(0).x", "0 3.0"},
      {"return B.init(Vector2(0, 0), Vector2(0, 4), Vector2(4, 4), 0)", "0"},
  };
  for (auto& [code, result] : cases) EXPECT_EQ(lua(code), result) << code;
  // DrawBezier asks DrawLineTools.init for the number of steps, so a replacement there changes the
  // drawing to 2 points, while BezierTools.init still counts 26.
  EXPECT_EQ(lua("Host.replace(Host.DrawLineTools, 'init', function() return 2 end) T:DrawBezier(line, {p(0, 0), p(0, 8), p(8, 8)})"
                "return line.points.Count, B.init(Vector2(0, 0), Vector2(0, 4), Vector2(4, 4), 0.25)"), "2 26");
}

// Builds a runway with four points on three sides of a rectangle, 4, 9 and 4 long, and a dancer
// who is turned by 30 degrees, so that a test can tell whether she has been put back.
struct Runways : ScriptSide {
  void SetUp() override {
    ScriptSide::SetUp();
    gameClock = {};
    buildScene("runway.json", R"({"objects": [
      {"name": "Ann", "components": [{"class": "DancePlayer"}], "rotation": [0, 30, 0]},
      {"name": "Runway", "components": [{"class": "ShowScript"}, {"class": "LineRenderer"}], "children": [
        {"name": "Marker", "children": [{"name": "Figure"}]},
        {"name": "PathPoint1", "components": [
          {"class": "FashionShowSign", "mType": "PLAYACTION", "mOffsetTime": 0.5, "mActionIdList": [3, 6]},
          {"class": "FashionShowSign", "mType": "SHOW", "mOffsetTime": 0.2, "mTime": 2.9}]},
        {"name": "PathPoint2", "position": [0, 0, 4], "components": [
          {"class": "FashionShowSign", "mType": "MIXROTATION"}, {"class": "FashionShowSign", "mType": "LineNumber", "mLineNumber": 3}]},
        {"name": "PathPoint3", "position": [9, 0, 4]},
        {"name": "PathPoint4", "position": [9, 0, 0], "components": [
          {"class": "FashionShowSign", "mType": "LineNumber", "mLineNumber": 4}]}]}]})", {});
    for (auto* name : {"Ann", "Runway"}) setGlobal(name, SceneObject::find(name));
    lua(R"(
      Host.replace(Host.ShowScript, {})  -- opens what is hidden
      Host.replace(Host.MainLoopScript, {})
      R, ann = Runway:GetComponent(Host.ShowScript), Ann:GetComponent(Host.DancePlayer)
      marker, figure = Runway.transform:Find 'Marker', Runway.transform:Find 'Marker/Figure'
      function near(x) return ('%.2f'):format(x) end
      function at(transform)
        local place = transform.position
        return near(place.x) .. '/' .. near(place.z) .. '/' .. ('%.0f'):format(transform.eulerAngles.y)
      end
      function turn(frames) for i = 1, frames do Host.MainLoopScript.LaunchUpdateHandler(0) end end)");
    // turn calls the update handlers without running the engine, so the length of a frame has to
    // be set by hand: each one counts as a quarter of a second.
    gameClock.delta = 0.25f;
  }
};

TEST_F(Runways, AreWalkedLegByLeg) {
  // The first leg is 4 long and takes 2 seconds, so the speed of 0 wasn't accepted. The marker
  // looks along its -z side, which is why it stands at 180 degrees to walk towards +z.
  EXPECT_EQ(lua("R:SetMoveSpeed(0) R:Init() return figure.sceneObject.activeSelf, at(marker), R.mLineDataList.Count, R.mCurrLineData.mTime, "
                "R.mRotKeyTime, table.concat({R:GetTime()}, ','), R.scriptEnv"), "false 0.00/0.00/180 4 2.0 1.75 11000 nil");
  // The rows go on from each other. A sign is handed out once, in the order of start times, and
  // only when its time has passed: 0.5 brings the sign of 0.2, and the one of 0.5 has to wait for
  // 0.6. NextPoint carries the time left over into the next leg. After index 2 the walk returns to
  // 0 and the loop number drops from 10 to 9, although the list has a fourth entry. An unknown
  // line number leaves the walk where it is.
  const std::pair<const char*, const char*> cases[] = {
      {"R:Init() local ids, all = R:GetAllActionId(), {} for i = 0, ids.Count - 1 do all[i + 1] = ids[i] end return table.concat(all, ',')", "6,621,3"},
      {"return R:CheckFrameNode(0.2), R:CheckFrameNode(0.5).mContinueTime, R:CheckFrameNode(0.5), R:CheckFrameNode(0.6).mStartTime, R:CheckFrameNode(9)",
       "nil 2.9000000953674 nil 0.5 nil"},
      {"R:NextPoint(0.5) return R.mCurrLineIndex, R.mCurrLineData.mCurrSubTime, R:GetNextPoint() == R.mLineDataList[2]", "1 0.5 true"},
      {"R:NextPoint(0) return R.mCurrLineIndex, R:GetNextPoint() == R.mLineDataList[3], R.mCurrLoopNum", "2 true 10"},
      {"R:NextPoint(0) return R.mCurrLineIndex, R.mCurrLoopNum", "0 9"},
      {"R:GotoFashionShow(3) return R.mCurrLineIndex, at(marker)", "1 0.00/4.00/270"},
      {"R:GotoFashionShow(4) return R.mCurrLineIndex, at(marker)", "3 9.00/0.00/270"},
      {"R:GotoFashionShow(5) return R.mCurrLineIndex", "3"},
  };
  for (auto& [code, result] : cases) EXPECT_EQ(lua(code), result) << code;
}

TEST_F(Runways, TurnTheirDancers) {
  // These rows share their state as well. A quarter of a second brings the turn from 180 to 225,
  // half the way to 270; the second StartRotation must not double that. Once 270 is reached the
  // handler leaves the marker alone, so the angle 0 set by hand stays. With one loop left, coming
  // back to index 0 ends the show and gives ann her 30 degrees back. A turn that has begun must
  // also survive the end of its runway.
  const std::pair<const char*, const char*> cases[] = {
      {"R:Init() R:BindHero(nil) R:BindHero(ann) return at(Ann.transform), R.mLineDataList[0].mFrameNoteDataList[0].mFashionShowSign.mDancePlayer == ann",
       "0.00/0.00/30 true"},
      {"R:EndFashionShow() R:StartFashionShow() return at(Ann.transform), R.mKey, R.mIsEndKey", "0.00/0.00/30 true false"},
      {"R:StartRotation(true) turn(1) return at(Ann.transform)", "0.00/0.00/30"},  // no turn, as nobody has walked there yet
      {"local next = R:GetNextPoint() next:CopyToCurrLineList() next:NextSubLineData() R:StartRotation(true) R:StartRotation(true) turn(1)"
       "return at(Ann.transform)", "0.00/0.00/225"},
      {"turn(1) turn(1) marker.localEulerAngles = Vector3(0, 0, 0) turn(1) return at(Ann.transform), at(marker)", "0.00/0.00/270 0.00/0.00/0"},
      // the next leg has no sign that asks for a turn
      {"R:NextPoint(0) R:NextPoint(0) R:NextPoint(0) R:NextPoint(0) R:StartRotation(true) turn(1) return at(marker)", "0.00/0.00/0"},
      {"R:SetIsAutoMixRotation(true) R:StartRotation(true) turn(1) return at(marker)", "0.00/0.00/0"},
      {"R.mCurrLoopNum = 1 R:NextPoint(0) R:NextPoint(0) return R.mKey, R.mCurrLineIndex, at(Ann.transform)", "false 0 0.00/0.00/30"},
      {"R:StartRotation(false) Host.GlobalFunction.DestroyObject(Runway, true, false) turn(3) return at(Ann.transform)", "0.00/0.00/30"},
  };
  for (auto& [code, result] : cases) EXPECT_EQ(lua(code), result) << code;
}

TEST_F(Runways, FaceTheWayOnCurvesToo) {
  // Move type 2 makes a curve, so the first leg consists of many short parts instead of one.
  lua("R.mMoveType = 2 R:Init()");
  const auto& parts = SceneObject::find("/Runway")->component<ShowScript>()->mLineDataList.front()->mSrcLineList;
  EXPECT_GT(parts.size(), 10u);
  EXPECT_EQ(parts[0]->mTime, 0);
  // The first part takes no time and has no way of its own to face, so it borrows the angle of the
  // second; the loop below therefore starts at 1.
  EXPECT_EQ(parts[0]->mAngle, parts[1]->mAngle);
  for (std::size_t i = 1; i < parts.size(); ++i) {
    // Turns the side that a dancer shows to the front, -z, by the part's angle. A product above
    // 0.999 allows less than 3 degrees between it and the direction of the walk.
    const glm::vec3 back = glm::quat(parts[i]->mAngle) * glm::vec3(0, 0, -1);
    EXPECT_GT(glm::dot(back, glm::normalize(glm::vec3(parts[i]->mDir))), 0.999f) << i;
  }
}

TEST_F(Runways, ShowTheirPath) {
  // The straight path has one point for each of the four path points. Drawing also puts the
  // marker, moved to 5 in between, back to the start. With mShowLineKey off the line is emptied
  // and not just left as it was.
  EXPECT_EQ(lua("local line = Runway:GetComponent(Host.LineRenderer) R:DrawPathLine() local drawn = line.points.Count marker.position = Vector3(5, 0, 0)"
                "R.mMoveType = 1 R:DrawPathLine() local bent = line.points.Count R.mShowLineKey = false R:DrawPathLine()"
                "return drawn, bent > 50, line.points.Count, at(marker)"), "4 true 0 0.00/0.00/0");
}

TEST_F(Runways, StayEmptyWithoutTheirParts) {
  HeardLog log;
  // Calls the methods in one go on a runway that Init couldn't fill, so each has to bear an empty
  // list and leave ann at 30 degrees.
  const char* everything = " R:Init() R:BindHero(ann) R:Reset() R:NextPoint(1) R:GotoFashionShow(3) R:StartRotation(true) R:ChangeState() turn(2)"
                           " R:StartFashionShow() R:EndFashionShow() return R.mLineDataList.Count, R:GetNextPoint(), R:CheckFrameNode(1), at(Ann.transform)";
  EXPECT_EQ(lua(std::string("marker.sceneObject:SetActive(false)") + everything), "0 nil nil 0.00/0.00/30");
  EXPECT_TRUE(log.has("/Runway: a runway needs a marker\n")) << log.lines;
  // Hidden points don't count, so a single one is left, and a path needs two.
  EXPECT_EQ(lua(std::string("marker.sceneObject:SetActive(true) for i = 2, 4 do Runway.transform:Find('PathPoint' .. i).sceneObject:SetActive(false) end")
                + everything), "0 nil nil 0.00/0.00/30");
  EXPECT_TRUE(log.has("/Runway: a runway needs two path points\n")) << log.lines;
}

TEST(SampleRunway, IsWalkedAsFastWithFewFrames) {
  // The loop number counts down, so 9 together with index 1 means one whole round and the first
  // leg of the next. That way the comparison also covers the step from the last leg back to the
  // first.
  const SamplePiece runway{
      .scripts = "require 'Lua.Loader.LuaClassMgr' require 'Lua.DanceStage.Dancer' require 'Lua.Show.ShowScript'",
      .name = "Runway",
      .file = "runway.json",
      .begin = R"(
        way = piece.transform:Find 'Way'.sceneObject:GetComponent(Host.ShowScript)
        local model = piece.transform:Find 'Model'.sceneObject
        model:SetActive(true)
        way:InitFromLuaGet()
        way.luaClass:Begin(model:GetComponent(Host.DancePlayer)))",
      .over = "way.mCurrLoopNum == 9 and way.mCurrLineIndex == 1",
      .dancers = {"Model"}};
  runway.expectSameWays();
}

}  // namespace
}  // namespace dance
