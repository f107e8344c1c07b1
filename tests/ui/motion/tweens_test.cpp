// Tweens as scripts start and play them.
#include "engine/drawing/mesh.h"
#include "engine/drawing/particles/particle_system.h"
#include "engine/engine.h"
#include "engine/scene_file.h"
#include "heard_log.h"
#include "script.h"
#include "ui/motion/tweens/color_tweens.h"
#include "ui/motion/tweens/number_tweens.h"
#include "ui/motion/tweens/transform_tweens.h"

namespace dance {
namespace {

// Counts how often it is asked to lay out its children, which shows whether a tween with
// updateTable passes its changes on to the table above it.
class TestTweenTable : public TableLayout {
  PLAIN_CLASS(TestTweenTable, TableLayout)
 public:
  int times = 0;
  void Reposition() override { ++times; }
};
MEMBERS(TestTweenTable) { return {FIELD(times)}; }

// Fills in no points at all: these tests need a widget only for the colour it carries.
class TestTweenWidget : public Widget {
  PLAIN_CLASS(TestTweenWidget, Widget)
 public:
  void OnFill(Points, TexturePoints, Colors) override {}
};
MEMBERS(TestTweenWidget) { return {}; }

// Stands at the receiving end of a tween's message. Its method is listed by name because
// callWhenFinished gives that name as text.
class TestTweenEar : public Component {
  PLAIN_CLASS(TestTweenEar, Component)
 public:
  void hear() { lua("heard = heard .. 'arrived '"); }
};
MEMBERS(TestTweenEar) { return {HIDDEN(hear)}; }

class Tweens : public testing::Test {
 protected:
  void SetUp() override {
    // Closing first gives each test a new script state, so no global such as heard or t is left
    // over from the test before.
    vm::close();
    gameClock = {};
    setGlobal("o", &object);
    setGlobal("child", &child);
    object.get_transform()->set_localPosition({1, 2, 3});
    // The function numbers rounds to three digits and turns '-0' into '0', so that results compare
    // as text. The function told mentions only what differs from a plain tween, so a short
    // expected text also proves that the rest was left alone. It compares mIsQuaternion with false
    // because tweens without that field give nil, and it calls a curve the tween's own when it has
    // other than two keys.
    lua(R"(
      H, U = Host, LuaTweenUtility
      V, Q, C = H.Vector3, H.Quaternion, H.Color
      function numbers(v)
        if type(v) == 'number' then return tostring(v) end
        local t = {}
        for _, name in ipairs{'x', 'y', 'z', 'w', 'r', 'g', 'b', 'a'} do
          if v[name] then t[#t + 1] = string.format('%.3g', v[name]):gsub('^-0$', '0') end
        end
        return table.concat(t, ',')
      end
      function done() heard = (heard or '') .. 'done ' end
      function told(t)  -- what a start has made of it
        local s = numbers(t.from) .. '>' .. numbers(t.to) .. ' ' .. t.duration
        if t.delay ~= 0 then s = s .. ' after ' .. t.delay end
        if t.tweenGroup ~= 0 then s = s .. ' group ' .. t.tweenGroup end
        if t.style ~= H.UITweener.Style.Once then s = s .. ' ' .. tostring(t.style) .. ' ' .. t.IntervalTimeMin .. '-' .. t.IntervalTimeMax end
        if t.onFinished then s = s .. ' calls' end
        if t.mUserParam then s = s .. ' ' .. t.mUserParam end
        if t.worldSpace then s = s .. ' world' end
        if t.mIsQuaternion == false then s = s .. ' angles' end
        if #t.animationCurve.keys ~= 2 then s = s .. ' own curve' end
        return s
      end)");
  }
  void TearDown() override {
    // The scene goes while the script state still exists, since its tweens may hold listeners that
    // belong to that state.
    Engine::clear();
    vm::close();
  }
  static void frames(int count, double seconds = 0.25) {
    for (int i = 0; i < count; ++i) Engine::runFrame(seconds);
  }
  SceneObject& parent = SceneObject::create("Parent");
  SceneObject& object = SceneObject::create("Object", &parent);
  SceneObject& child = SceneObject::create("Child", &object);
};

TEST_F(Tweens, BeginInManyForms) {
  // With the parent at x 100 the object is at 1 locally and at 101 in the world, so a start in the
  // wrong space can't go unnoticed.
  parent.get_transform()->set_localPosition({100, 0, 0});
  // Q(0, 0, 0, 2) is not of unit length but still means no turn, and Q(0, 0, 1, 0) is half a turn
  // about z. So d has to be told as 180 and c as 0.
  lua("o.transform.localEulerAngles = V(0, 0, 30) a, b, c, d = V(1, 1, 1), V(4, 5, 6), Q(0, 0, 0, 2), Q(0, "
      "0, 1, 0)"
      " red, clear = C(1, 0, 0, 1), C(0, 0, 0, 0)");
  // Each row gives the same start twice: once with script objects for the tween's class, and once
  // with plain numbers for the flat function whose name ends in the given number. Both must come
  // to the same text. An angle of 450 is told as 90 when it goes through a quaternion, while 720
  // stays 720 where angles are kept.
  const struct {
    const char *type, *arguments, *flat, *flatArguments, *want;
  } cases[] = {
      {"Position", "1, b, true", "1", "1, 4,5,6, true", "1,2,3>4,5,6 1.0"},
      {"Position", "1, b", "", "", "1,2,3>4,5,6 1.0"},
      {"Position", "1, a, b, true", "2", "1, 1,1,1, 4,5,6, true", "1,1,1>4,5,6 1.0"},
      {"Position", "1, 2, b, false", "3", "1, 2, 4,5,6, false", "1,2,3>4,5,6 1.0 after 2.0"},
      {"Position", "1, 2, b, done, false", "4", "1, 2, 4,5,6, done, false",
       "1,2,3>4,5,6 1.0 after 2.0 calls"},
      {"Position", "1, 2, a, b", "5", "1, 2, 1,1,1, 4,5,6, false", "1,1,1>4,5,6 1.0 after 2.0"},
      {"Position", "3, 1, 2, a, b, true", "6", "3, 1, 2, 1,1,1, 4,5,6, true",
       "1,1,1>4,5,6 1.0 after 2.0 group 3"},
      {"Position", "1, 2, b, true, false", "7", "1, 2, 4,5,6, true, false",
       "101,2,3>4,5,6 1.0 after 2.0 world"},
      {"Position", "1, b, done", "8", "1, 4,5,6, done", "1,2,3>4,5,6 1.0 calls"},
      {"Position", "1, b, 2, 3", "9", "1, 4,5,6, 2, 3, false", "1,2,3>4,5,6 1.0 Interval_PingPong 2.0-3.0"},
      {"Position", "1, b, true, done", "10", "1, 4,5,6, true, done, false",
       "1,2,3>4,5,6 1.0 calls own curve"},
      {"Rotation", "1, d", "1", "1, 0,0,1,0, false", "0,0,30>0,0,180 1.0"},
      {"Rotation", "1, 2, d", "2", "1, 2, 0,0,1,0, false", "0,0,30>0,0,180 1.0 after 2.0"},
      {"Rotation", "1, 2, c, d", "3", "1, 2, 0,0,0,2, 0,0,1,0, false", "0,0,0>0,0,180 1.0 after 2.0"},
      {"Rotation", "3, 1, 2, c, d", "4", "3, 1, 2, 0,0,0,2, 0,0,1,0, false",
       "0,0,0>0,0,180 1.0 after 2.0 group 3"},
      {"Rotation", "1, 2, a, V(0, 0, 450)", "5", "1, 2, 1,1,1, 0,0,450, false", "1,1,1>0,0,90 1.0 after 2.0"},
      {"Rotation", "1, d, 2, 3", "6", "1, 0,0,1,0, 2, 3, false",
       "0,0,30>0,0,180 1.0 Interval_PingPong 2.0-3.0"},
      {"Rotation", "1, a, V(0, 0, 720), false", "7", "1, 1,1,1, 0,0,720, false, false, true",
       "1,1,1>0,0,720 1.0 angles own curve"},
      {"Rotation", "1, a, V(0, 0, 450), true, false, false", "7", "1, 1,1,1, 0,0,450, true, false, false",
       "1,1,1>0,0,90 1.0"},
      {"Scale", "1, b, done, 'card'", "1", "1, 4,5,6, done, 'card', false", "1,1,1>4,5,6 1.0 calls card"},
      {"Scale", "1, b", "2", "1, 4,5,6, false", "1,1,1>4,5,6 1.0"},
      {"Scale", "1, b, a", "3", "1, 4,5,6, 1,1,1, false", "4,5,6>1,1,1 1.0"},
      {"Scale", "1, 2, b, a", "4", "1, 2, 4,5,6, 1,1,1, false", "4,5,6>1,1,1 1.0 after 2.0"},
      {"Scale", "3, 1, 2, b, a", "5", "3, 1, 2, 4,5,6, 1,1,1, false", "4,5,6>1,1,1 1.0 after 2.0 group 3"},
      {"Scale", "1, 2, b, a, done", "6", "1, 2, 4,5,6, 1,1,1, done, false",
       "4,5,6>1,1,1 1.0 after 2.0 calls"},
      {"Scale", "1, 2, b", "7", "1, 2, 4,5,6, false", "1,1,1>4,5,6 1.0 after 2.0"},
      {"Scale", "1, 2, b, done", "8", "1, 2, 4,5,6, done, false", "1,1,1>4,5,6 1.0 after 2.0 calls"},
      {"Scale", "1, b, 2, 3", "9", "1, 4,5,6, 2, 3, false", "1,1,1>4,5,6 1.0 Interval_PingPong 2.0-3.0"},
      {"Color", "1, red", "1", "1, 1,0,0,1, false", "0,0,0,1>1,0,0,1 1.0"},
      {"Color", "1, red, 2, 3", "2", "1, 1,0,0,1, 2, 3, false",
       "0,0,0,1>1,0,0,1 1.0 Interval_PingPong 2.0-3.0"},
      {"Color", "1, clear, red", "3", "1, 0,0,0,0, 1,0,0,1, false", "0,0,0,0>1,0,0,1 1.0"},
      {"Color", "1, 2, clear, red", "4", "1, 2, 0,0,0,0, 1,0,0,1, false", "0,0,0,0>1,0,0,1 1.0 after 2.0"},
      {"Color", "3, 1, 2, clear, red", "4", "3, 1, 2, 0,0,0,0, 1,0,0,1, false",
       "0,0,0,0>1,0,0,1 1.0 after 2.0 group 3"},
      {"MaterialColor", "3, 1, 2, clear, red", "", "", "0,0,0,0>1,0,0,1 1.0 after 2.0 group 3"},
      {"FOV", "1, 30, 2, 3", "", "", "0.0>30.0 1.0 Interval_PingPong 2.0-3.0"},
  };
  for (auto& c : cases) {
    const std::string type = std::string("Tween") + c.type;
    // The object already has a designer's tween, with a curve of its own.
    const auto start = [&](const std::string& call) {
      // Old tweens are removed one by one until none is left, because Begin would take up a tween
      // that it finds on the object and so carry values from row to row.
      for (auto* tween = object.component<UITweener>(); tween; tween = object.component<UITweener>())
        SceneObject::destroyAtOnce(tween);
      auto* designed = static_cast<UITweener*>(object.add(*ClassRegistry::find(type)));
      // A form that keeps the designer's curve is told as 'own curve', and one that puts the plain
      // curve of two keys in its place is not. Without this line the two could not be told apart.
      designed->animationCurve = make<AnimationCurve>();
      return lua("return told(" + call + ")");
    };
    EXPECT_EQ(start("H." + type + ".Begin(o, " + c.arguments + ")"), c.want) << type << " " << c.arguments;
    if (*c.flat) {
      EXPECT_EQ(start("U." + type + "Begin" + c.flat + "(o, " + c.flatArguments + ")"), c.want)
          << type << c.flat;
    }
  }
  // The flat functions choose their form by the number of arguments. Begin4 takes 12, or 13 with a
  // group in front, and any other number has to be refused rather than guessed at.
  EXPECT_TRUE(lua("U.TweenColorBegin4(o, 1, 2, 0,0,0,0, 1,0,0,1)").starts_with("ERROR")) << "11 arguments";
  EXPECT_TRUE(lua("H.TweenScale.Begin(nil, 1, a)").starts_with("ERROR"));
  EXPECT_TRUE(lua("U.TweenScaleBegin2(nil, 1, 1,1,1, false)").starts_with("ERROR"));
}

TEST_F(Tweens, MoveInTheirStyle) {
  // The time that has passed, divided by 0.51, gives each number. After the first frame that is
  // 0.5 / 0.51 = 0.98, after the second 0.75 / 0.51 = 1.47. A loop keeps the 47, and a ping-pong
  // comes back from the end and shows 53. With a delay of 0.6 the third frame passes the delay but
  // still shows 0, and the fourth adds one plain step, 0.25 / 0.51 = 0.49.
  const struct {
    const char* setup;
    const char*
        want;  // x after each frame of 0.25 s, from 0 to 100 in 0.51 s; the first frame counts twice
  } cases[] = {
      {"", "98 100 100 100 100 100"},
      {"t.style = 'Loop'", "98 47 96 45 94 43"},
      {"t.style = 'PingPong'", "98 53 4 45 94 57"},
      {"t.style = 'LoopTimes' t.loopTimes = 2", "98 47 96 100 100 100"},
      {"t.style = 'Interval_PingPong'", "98 53 4 45 94 57"},
      {"t.style = 'Interval_PingPong' t.IntervalTimeMin = 0.6 t.IntervalTimeMax = 0.6", "98 53 4 0 94 57"},
      {"t:SetDelayTime(0.6)", "0 0 0 49 98 100"},
      {"t:Play(false)", "0 0 0 0 0 0"},
      {"t.animationCurve.keys = {H.Vector4(0, 0.5, 0, 0), H.Vector4(1, 0.5, 0, 0)}", "50 50 50 50 50 50"},
  };
  for (auto& c : cases) {
    std::string seen;
    object.get_transform()->set_localPosition({});
    // The setup runs after Begin and before the first frame, so style, delay and curve must work
    // on a tween that has already been started.
    lua("t = H.TweenPosition.Begin(o, 0.51, V(0, 0, 0), V(100, 0, 0)) " + std::string(c.setup));
    for (int i = 0; i < 6; ++i) {
      frames(1);
      seen +=
          (i ? " " : "") + std::to_string(int(std::lround(object.get_transform()->get_localPosition().x)));
    }
    EXPECT_EQ(seen, c.want) << c.setup;
    // The next row needs a new tween, or it would inherit the style, delay and curve of this one.
    SceneObject::destroyAtOnce(object.component<TweenPosition>());
  }
}

// This tween comes from a designer's fields and not from Begin, so it is the first frame that has
// to deal with the duration of 0, without dividing by it.
TEST_F(Tweens, ArriveAtOnceWhenADesignerGaveThemNoDuration) {
  auto& tween = object.add<TweenScale>();
  tween.duration = 0, tween.to = {3, 3, 3};
  frames(1, 0.02);
  EXPECT_EQ(object.get_transform()->get_localScale().x, 3);
}

TEST_F(Tweens, TellWhenTheyArrive) {
  // The listener is called before the message is sent, and while the tween is still running.
  child.add<TestTweenEar>();
  // What is expected is the listener's note, then the message, then whether the tween still runs
  // and where it stands. In the second row the listener sends the tween back from the end, so it
  // arrives twice and ends at 0. With a duration of 0 the tween is over inside Begin, and nobody
  // is told.
  const struct {
    const char *code, *want;
  } cases[] = {
      {"t = H.TweenScale.Begin(o, 0.4, V(2, 2, 2), note, 'x')", "x:true arrived false 1.0"},
      {"t = H.TweenScale.Begin(o, 0.4, V(2, 2, 2), function(t) note(t) if t.tweenFactor == 1 then "
       "t:Play(false) end end, 'x')",
       "x:true arrived x:true arrived false 0.0"},
      // The tween ends even if its listener fails.
      {"t = H.TweenScale.Begin(o, 0.4, V(2, 2, 2), function(t) note(t) error('no') end, 'x')",
       "x:true arrived false 1.0"},
      {"t = H.TweenScale.Begin(o, 0, V(2, 2, 2), note, 'x')", "false 0.0"},
      {"t = H.TweenScale.Begin(o, 0.4, V(2, 2, 2)) t:PlayAndReset(false, note)", "x:true arrived false 0.0"},
  };
  lua("function note(t) heard = heard .. tostring(t.mUserParam) .. ':' .. tostring(t.enabled) .. ' ' end");
  // The tween stays on the object from row to row and Begin takes it up again. That is why the
  // last row, which passes no word of its own, still hears the 'x' of the row before, and why the
  // order of the rows matters.
  for (auto& c : cases) {
    lua("heard = '' " + std::string(c.code) + " t.callWhenFinished = 'hear' t.eventReceiver = child");
    // Twelve frames make 1.2 s, enough for 0.4 s there and 0.4 s back.
    frames(12, 0.1);
    EXPECT_EQ(lua("return heard .. tostring(t.enabled), t.tweenFactor"), c.want) << c.code;
  }
}

TEST_F(Tweens, OfNumbersFillTheSpriteOfTheirObject) {
  setGlobal("bar", object.add(*ClassRegistry::find("FilledSprite")));
  // The numbers are the start, the duration and the end, in this order: from 0.25 to 1 in 0.5 s.
  lua("function run(...) return H.MonoTweenValue.Begin(...) end tween = run(o, 0.25, 0.5, 1, done, nil)");
  // No frame has run yet, so Begin itself must put the start value into the sprite, or the bar
  // would show its old filling for a moment.
  EXPECT_EQ(lua("return tween.Value, bar.fillAmount, tween:IsAtBeginOrEnd(false)"), "0.25 0.25 true");
  frames(3);
  EXPECT_EQ(lua("return tween.Value, bar.fillAmount, tween:IsAtBeginOrEnd(true), heard"), "1.0 1.0 true done ");
  // A duration of 0 jumps to the end inside Begin and leaves the tween switched off. The one
  // 'done' in heard is that of the first run, so this one does not call its listener.
  EXPECT_EQ(lua("run(o, 0.25, 0, 0.5, done, nil) return bar.fillAmount, tween.enabled, heard"), "0.5 false done ");
  lua("tween = run(child, 0, 0.25, 5)");
  frames(2);
  EXPECT_EQ(lua("return tween.Value, tween:IsAtBeginOrEnd(false)"), "5.0 true") << "without a sprite";
}

TEST_F(Tweens, ShowWhatTheyCarry) {
  parent.add<TestTweenTable>();
  child.add<TestTweenWidget>(), child.add<AudioSource>();
  // Quiet lies one level below Child, which tells a tween that colours only near children from one
  // that colours all below.
  SceneObject::create("Quiet", &child).add<TestTweenWidget>();
  object.add<Light>(), object.add<Camera>(), object.add<Panel>();
  // A colour tween must work on the material that the renderer draws with, so the rows read
  // material and not sharedMaterial.
  object.add<MeshRenderer>().sharedMaterial = make<Material>();
  setGlobal("parent", &parent);
  // The function half switches the tween off and samples it by hand, so the rows need no frames.
  // It also leaves the tween in the global t, on which the rows after it go on working.
  lua("function place() return numbers(o.transform.localPosition) end"
      " function turn() return numbers(o.transform.localEulerAngles) end"
      " function half(tween) t = tween t.enabled = false t:Sample(0.5, false) return t end"
      " widget, quiet = child:GetComponent(H.TestTweenWidget), "
      "child.transform:Find('Quiet').sceneObject:GetComponent(H.TestTweenWidget)"
      " function get(class) return o:GetComponent(H[class]) end");
  // Rows build on each other, so they can't be moved or left out singly. Position goes halfway
  // from 1,2,3 to 9,9,9 but keeps z at 3 until IgnoreZ is off. Rotation by angles gives 720 *
  // 0.125 = 90, while by quaternion half of -90 shows as 315. At its end 270 must count as the -90
  // that was asked for. A light turned black and a sound turned silent are switched off.
  // IgnoreChild spares Child but not what lies below it.
  const struct {
    const char *code, *want;
  } cases[] = {
      {"half(H.TweenPosition.Begin(o, 1, V(9, 9, 9))) return place()", "5,5.5,3"},
      {"return t:IsAtBeginOrEnd(true), t:IsAtBeginOrEnd(false), t:IsAtBeginOrEnd(true, 9)",
       "false false true"},
      {"t:Sample(1, true) return t:IsAtBeginOrEnd(true)", "true"},
      {"t:Play(false) return t:IsAtBeginOrEnd(false), t:IsAtBeginOrEnd(true), t.direction",
       "true true Reverse"},
      {"t.IgnoreZ = false t:Sample(1, true) return place()", "9,9,9"},
      {"t:ResetToInit(true, true) return place(), t.duration", "0,0,0 1.0"},
      {"t.animationCurve = AnimationCurve({H.Vector4(0, 1, 0, 0)}) t.to = V(6, 6, 6) t:Sample(0, false) "
       "return place()",
       "6,6,6"},
      {"t.from = V(7, 7, 7) t:InitRecordParam() t.from = V(8, 8, 8) t:ResetToInit(true, true) return place()",
       "7,7,7"},

      {"half(H.TweenRotation.Begin(o, 1, V(0, 0, 0), V(0, 0, 720), false)) t:Sample(0.125, false) return "
       "turn()",
       "0,0,90"},
      {"half(H.TweenRotation.Begin(o, 1, V(0, 0, 0), V(0, 0, -90), true)) return turn()", "0,0,315"},
      {"t.to = V(0, 0, -90) t:Sample(1, true) return turn(), t:IsAtBeginOrEnd(true)", "0,0,270 true"},
      {"half(H.TweenScale.Begin(o, 1, V(3, 3, 3))) return parent:GetComponent(H.TestTweenTable).times", "0"},
      {"t.updateTable = true t:Sample(1, true) t:Sample(1, true) return "
       "parent:GetComponent(H.TestTweenTable).times",
       "2"},

      {"half(H.TweenColor.Begin(o, 1, C(0, 0, 0, 1), C(1, 0, 0, 0))) return numbers(widget.color), "
       "numbers(quiet.color),"
       " numbers(get('MeshRenderer').material.color), numbers(get('Light').color)",
       "0.5,0,0,0.5 1,1,1,1 0.5,0,0,0.5 0.5,0,0,0.5"},
      {"t:Sample(0, false) return get('Light').enabled", "false"},
      {"t.OnlyAlpha = true t.from = C(1, 1, 1, 0.2) t:InitAllChildsColor(true, false) return "
       "numbers(widget.color),"
       " numbers(quiet.color), numbers(get('MeshRenderer').material.color)",
       "0,0,0,0.2 1,1,1,0.2 0,0,0,1"},
      {"t.OnlyAlpha = false t.IgnoreChild = {'Child'} t.IncludeAllMesh = true t:Sample(1, true)"
       " return numbers(widget.color), numbers(quiet.color), numbers(get('MeshRenderer').material.color)",
       "0,0,0,0.2 1,0,0,0 1,0,0,0"},

      {"t = H.TweenMaterialColor.Begin(o, 1, C(1, 0, 0, 1), C(0, 0, 1, 1)) t.MaterialIndex = 7 "
       "t.OnGetMaterial ="
       " function(color, i) asked = numbers(color) .. ' ' .. i return made end made = H.Material()"
       " half(t) return asked, get('MeshRenderer').sharedMaterial == made",
       "0.5,0,0.5,1 7 true"},
      {"get('Panel').clipRange = H.Vector4(0, 0, 10, 10) half(H.TweenPannelClip.Begin(o, 1, H.Vector4(2, 4, "
       "20, 20)))"
       " return numbers(get('Panel').clipRange)",
       "1,2,15,15"},
      {"half(H.TweenFOV.Begin(o, 1, 30)) return get('Camera').fieldOfView", "45.0"},
      {"get('Camera').fieldOfView = 90 return t:IsAtBeginOrEnd(true)", "false"},  // far from the end

      {"t = H.TweenVolume.Begin(away, 1, 0) return t.enabled, t.volume", "false 0.0"},
      {"source = child:GetComponent(H.AudioSource) half(H.TweenVolume.Begin(o, 1, 0)) return source.volume, "
       "source.enabled",
       "0.5 true"},
      {"t:Sample(1, true) return source.volume, source.enabled", "0.0 false"},

      {"o.transform.position, o.transform.localEulerAngles = V(0, 0, 0), V(0, 0, 0)"
       " half(H.TweenTransform.Begin(o, 1, away)) return numbers(o.transform.position), turn()",
       "5,0,0 0,0,45"},
      {"t.parentWhenFinished = true t:Sample(1, true) return place(), o.transform.parent == away.transform",
       "0,0,0 true"},
      {"t.to = child t:Sample(1, true) return o.transform.parent == away.transform", "true"},  // it can't go below its own child
  };
  // The rows above are only text until they run, so this object may come after them. Its turn of
  // 90 and its x of 10 give the 45 and the 5 halfway.
  auto& away = SceneObject::create("Away");
  away.get_transform()->set_localPosition({10, 0, 0});
  away.get_transform()->set_localEulerAngles({0, 0, 90});
  setGlobal("away", &away);
  // The log has to listen before the rows run, since two of them are expected to complain: a
  // volume tween on an object without a sound, and a move below the object's own child.
  const HeardLog log;
  for (auto& c : cases) EXPECT_EQ(lua(c.code), c.want) << c.code;
  EXPECT_TRUE(log.has("TweenVolume needs an AudioSource to work with"));
  EXPECT_TRUE(log.has("can not go under itself"));
}

TEST_F(Tweens, ColourAllThatIsDrawnBelow) {
  const auto shared = make<Material>();
  auto& mesh = child.add<MeshRenderer>();
  // The empty first slot must be stepped over, and the second one still has to be coloured.
  mesh.partMaterials = {nullptr, shared};
  auto& sparks = SceneObject::create("Sparks", &child).add<ParticleSystem>();
  sparks.sharedMaterial = shared;
  auto& tween = object.add<TweenColor>();
  // The mesh and the sparks share one material. Here the tween has to find all that is drawn below
  // it and later colour copies, so that the shared material keeps its alpha of 1.
  tween.InitAllChildsColor(true, true);
  tween.to = {1, 1, 1, 0};
  tween.Sample(1, true);
  EXPECT_EQ(mesh.partMaterials[1]->color.a, 0);
  EXPECT_EQ(sparks.sharedMaterial->color.a, 0);
  EXPECT_EQ(shared->color.a, 1) << "others are drawn with it too";

  // The widget is added only after the colours were set, so it keeps its alpha of 0.5 until a
  // tween samples again.
  child.add<TestTweenWidget>().set_color({1, 1, 1, 0.5f});
  // The long delay keeps the copy's tween from moving in the one frame below, so what that frame
  // changes can only be the start value.
  tween.delay = 9;
  const auto& widget = *object.clone().componentsBelow<TestTweenWidget>().front();
  // Cloning alone must not touch the colours. It is the first frame that puts the copy at its
  // start.
  EXPECT_EQ(widget.get_color().a, 0.5f);
  Engine::runFrame(0.016);
  EXPECT_EQ(widget.get_color().a, 1) << "a copy that is to play waits at its start";
}

TEST_F(Tweens, AreDesignedAndCloned) {
  ASSERT_TRUE(buildScene("screen.json", R"({"objects": [{"name": "Card", "components": [{
      "class": "TweenPosition", "from": [10, 0, 0], "to": [20, 0, 0], "duration": 0.5, "delay": 0.2, "style": "Loop",
      "animationCurve": {"class": "AnimationCurve", "keys": [[0, 0, 0, 0], [1, 1, 0, 0]]}}]}]})",
                         {}));
  auto& card = *SceneObject::find("/Card");
  // This object has been inactive since before its tween was added, so the reset has to work on a
  // tween that has not yet had a frame. It must find the start colour that was given, not an empty
  // record.
  auto& hidden = SceneObject::create("Hidden");
  hidden.SetActive(false);
  hidden.add<TweenColor>().from = {1, 0, 0, 1};
  hidden.add<TestTweenWidget>();
  setGlobal("hidden", &hidden);
  EXPECT_EQ(lua("local t = hidden:GetComponent(H.TweenColor) t:ResetToInit(true, true) return "
                "numbers(t.from), numbers(t.color)"),
            "1,0,0,1 1,0,0,1");
  setGlobal("card", &card);
  // The copy is made before the original is changed, so whatever of those changes shows up in it
  // must have been shared.
  setGlobal("copy", &card.clone());
  lua("first, second = card:GetComponent(H.TweenPosition), copy:GetComponent(H.TweenPosition)");
  // The reset goes to the recorded end, 20, and brings back the duration of 0.5, whatever the
  // script has put into the fields. Clearing the keys tests the copy's curve: a shared one would
  // have lost its keys too and be told as 'own curve'. The long 0.2 is a float shown with the
  // digits of a script number.
  EXPECT_EQ(lua("first.to = V(0, 0, 0) first.duration = 9 first:ResetToInit(false, true) "
                "first.animationCurve.keys:Clear()"
                " return numbers(card.transform.localPosition), told(second), first.duration"),
            "20,0,0 10,0,0>20,0,0 0.5 after 0.20000000298023 Loop 0.0-0.0 0.5");
  // The first frame of 0.225 s passes the delay of 0.2 and only starts the tween; what is left of
  // it is not counted. The other two add 0.225 + 0.025 = 0.25 s, half of the duration, so x is 10
  // + 0.5 * 10 = 15.
  frames(2, 0.225);
  frames(1, 0.025);
  EXPECT_EQ(lua("return second.tweenFactor, numbers(copy.transform.localPosition)"), "0.5 15,0,0");
}

}  // namespace
}  // namespace dance
