/*
 * Builds scenes from JSON text and checks the objects, their fields and the log. The classes
 * declared here have fields of many kinds, which buildScene finds through their MEMBERS lists.
 * Templates and text files come from an AssetSource, a function from name to bytes, so nothing is
 * read from disk. Objects are looked up by path in the one current scene, so Engine::clear() has
 * to run before another scene can use the same names.
 */
#include "engine/scene_file.h"

#include "engine/engine.h"
#include "heard_log.h"
#include "script.h"

namespace dance {
namespace {

ENUM(TestShape, Round, Square);

// A record but no component: it can stand in a list of notes, but is refused among the components
// of an object.
class TestNote : public Record {
  PLAIN_CLASS(TestNote, Record)
 public:
  std::string word;
};
MEMBERS(TestNote) { return {FIELD(word)}; }

class TestProp : public Component {
  PLAIN_CLASS(TestProp, Component)
 public:
  // Keeps the number of notes present at this moment, which shows whether the fields were set
  // before the component woke.
  void Awake() override { woke = notes.size(); }
  int count = 0;
  bool lit = false;
  TestShape shape = TestShape::Round;
  Vector3 size;
  Color color;
  Handle<SceneObject> target;
  Handle<TestProp> other;
  Shared<TextAsset> file;
  std::vector<Shared<TestNote>> notes;
  std::string title;
  // No scene here has 99 notes, so this value remains only if Awake never ran.
  std::size_t woke = 99;
};
// Only what is listed here can be set from a file; woke is left out.
MEMBERS(TestProp) {
  return {FIELD(count), FIELD(lit), FIELD(shape), FIELD(size), FIELD(color), FIELD(target), FIELD(other), FIELD(file), FIELD(notes), FIELD(title)};
}

class SceneFile : public testing::Test {
 protected:
  void TearDown() override { Engine::clear(); }
  const AssetSource files = [](const std::string& name) -> std::optional<Bytes> {
    const std::string text =
        name == "a.txt" ? "hello"
        : name == "loop.json"
            ? R"({"objects": [{"template": "loop.json", "layer": 4, "components": [{"class": "TestProp", "none": 1}],
                "children": [{"template": "loop.json"}]}]})"
        : name == "lamp.json"
            ? R"({"objects": [{"layer": 3, "components": [{"class": "TestProp", "count": 7, "lit": true}]}]})"
            : "";
    // Empty text stands for a name that is not known, and nullopt tells the loader that there is
    // no such file.
    if (text.empty()) return std::nullopt;
    return Bytes(text.begin(), text.end());
  };
};

TEST_F(SceneFile, SetsFieldsThroughTheClassList) {
  // A leading @ makes a string a reference: to an object by its path, to a component after the
  // colon, or to a file. A doubled @@ stands for a plain one. A refers to B before B appears in
  // the text, so references can only be resolved once the objects exist.
  ASSERT_TRUE(buildScene("test", R"({"objects": [
    {"name": "A", "position": [1, 2, 3], "rotation": [0, 90, 0], "components": [
      {"class": "TestProp", "count": 4, "lit": true, "shape": "Square", "size": [1, 2.5, 3], "color": {"g": 1}, "target": "@/A/B",
       "other": "@/A/B:TestProp", "file": "@a.txt", "notes": [{"class": "TestNote", "word": "x"}, {"class": "TestNote"}], "title": "@@home"}],
     "children": [{"name": "B", "active": false, "template": "lamp.json", "scale": [2, 2, 2],
       "components": [{"class": "TestProp", "count": 8}, {"class": "TestProp", "count": 9}], "children": [{"name": "C"}]}]}]})", files));
  auto* a = SceneObject::find("/A");
  auto* b = a->child("B");
  auto* prop = a->component<TestProp>();
  EXPECT_EQ(prop->count, 4);
  EXPECT_TRUE(prop->lit);
  EXPECT_EQ(prop->shape, TestShape::Square);
  EXPECT_EQ(prop->size, Vector3(1, 2.5f, 3));
  // Only g is given; the other parts of the color keep their defaults.
  EXPECT_EQ(prop->color, Color(0, 1, 0));
  EXPECT_EQ(prop->target, b);
  EXPECT_EQ(prop->other, b->component<TestProp>());
  EXPECT_EQ(prop->file->get_text(), "hello");
  EXPECT_EQ(prop->notes[0]->word, "x");
  EXPECT_EQ(prop->title, "@home");
  EXPECT_EQ(prop->woke, 2u) << "components wake when their fields are set";
  // The first entry (count 8) goes into the TestProp that the template brings, and the second
  // (count 9) adds another. The third component is not listed in the file.
  ASSERT_EQ(b->components().size(), 3u);
  EXPECT_EQ(b->component<TestProp>()->count, 8) << "a component of the template takes the entry's fields";
  // Comes from the template, as the entry sets only count.
  EXPECT_TRUE(b->component<TestProp>()->lit);
  EXPECT_EQ(b->get_layer(), 3);
  EXPECT_EQ(b->child("C")->get_layer(), 3) << "as its parent";
  EXPECT_EQ(a->get_transform()->get_position(), Vector3(1, 2, 3));
  setGlobal("a", a);
  // GetChild counts from 0, so 1 is already past A's only child. Find looks at direct children,
  // and C is a child of B.
  EXPECT_EQ(lua("return a.transform:Find('B').sceneObject:GetComponent(Host.TestProp).count, a.transform.childCount, a.transform:GetChild(1), a.transform:Find('C')"),
            "8 1 nil nil");
}

TEST_F(SceneFile, LogsWhatIsWrongAndGoesOn) {
  HeardLog log;
  // Text that can't be parsed fails as a whole. Faults inside a valid scene, as in the next call,
  // are logged and still give true.
  EXPECT_FALSE(buildScene("broken", "{\n\"objects\":\n[", files));
  EXPECT_TRUE(buildScene(
      "odd",
      R"({"objects": [5, {"name": "A", "size": 3, "components": [{"class": "None"}, {"class": "TestNote"},
    {"class": "TestProp", "none": 1, "target": "@/Nowhere", "file": "@b.txt", "size": "big", "count": 5, "count": 3000000000, "lit": "yes", "shape": "Flat",
     "notes": [{"class": "Nothing"}, {"class": "TestNote", "word": "x"}]}]}, {"template": "a.txt"}, {"name": "Loop", "template": "loop.json"},
    {"name": "Its faults are known", "template": "loop.json"}]})",
      files));
  // Damaged or hostile files do not use up the stack.
  const auto nested = [](std::string_view open, std::string_view close) {
    std::string text;
    // All openings come first and then all closings, which makes 100,000 levels, one inside the
    // other.
    for (int i = 0; i < 100'000; ++i) text += open;
    for (int i = 0; i < 100'000; ++i) text += close;
    return text;
  };
  // With empty names each level adds just a slash to the path, so the 101 slashes expected below
  // show the depth at which building stops.
  buildScene("deep", R"({"objects": [)" + nested(R"({"name": "", "children": [)", "]}") + "]}", files);
  buildScene("deep", R"({"objects": [{"components": [{"class": "TestProp", "notes": )" + nested("[", "]") + "}]}]}", files);
  // The order matters: faults in objects and classes come before those in fields, which are set
  // after the objects are built. Faults of loop.json appear for its first use only.
  EXPECT_EQ(log.lines, R"(broken, line 3: Invalid value.
odd: an object was expected
odd, /A: can not read "size"
odd, /A: there is no class None
odd, /A: TestNote is no component
a.txt, line 1: Invalid value.
loop.json, /Loop: the template loop.json contains itself
loop.json, /Loop/Object: the template loop.json contains itself
odd, /A: TestProp.none: there is no such field
odd, /A: TestProp.target: there is no object /Nowhere
odd, /A: TestProp.file: there is no file b.txt
odd, /A: TestProp.size: Vector3 expected, got string
odd, /A: TestProp.count: 3000000000 is beyond the range of int
odd, /A: TestProp.lit: can not read a string as bool
odd, /A: TestProp.shape: TestShape has no member Flat
odd, /A: there is no class Nothing
loop.json, /Loop: TestProp.none: there is no such field
deep, )" + std::string(101, '/') +
                           R"(: objects and templates go too deep
deep, /Object: TestProp.notes: its value goes too deep
)");
  EXPECT_EQ(SceneObject::find("/Loop")->get_layer(), 4)
      << "the rest of a template that contains itself stands";
  // The second count, 3000000000, does not fit an int and is dropped, so the 5 before it remains.
  EXPECT_EQ(SceneObject::find("/A")->component<TestProp>()->count, 5);
  EXPECT_EQ(SceneObject::find("/A")->component<TestProp>()->notes.size(), 1u);
}

TEST_F(SceneFile, ListsAreAsLongAsInTheFile) {
  const std::string note = R"({"class": "TestNote"})";
  // One digit for each place in the list, 1 where there is a note. A null keeps its place, while
  // an entry of an unknown class leaves none, so two entries can end as "0".
  for (const auto& [list, places] : {std::pair("null, null, " + note + ", null, null", "00100"), {note + ", null, " + note + ", null", "1010"},
                                     {"null, {\"class\": \"Nothing\"}", "0"}, {"null", "0"}, {"", ""}}) {
    buildScene("list", R"({"objects": [{"name": "A", "components": [{"class": "TestProp", "notes": [)" + list + "]}]}]}", files);
    std::string filled;
    for (auto& each : SceneObject::find("/A")->component<TestProp>()->notes) filled += each ? '1' : '0';
    EXPECT_EQ(filled, places) << list;
    Engine::clear();
  }
}

TEST_F(SceneFile, TemplatesDoNotGrowWithoutEnd) {
  const AssetSource doubling = [](const std::string& name) {  // "40" has two of "39", and so on
    const std::string next = "{\"template\": \"" + std::to_string(std::stoi(name) - 1) + "\"}";
    // "1" has no children and ends the chain. In full, "40" would grow to 2^40 - 1 objects, so the
    // loader has to stop by count. "90" is stopped by its depth first.
    const std::string text = "{\"objects\": [{\"children\": [" + (name == "1" ? "" : next + ", " + next) + "]}]}";
    return std::optional(Bytes(text.begin(), text.end()));
  };
  for (auto [levels, reason] : {std::pair("40", "grown can have 100000 objects from templates"), {"90", "objects and templates go too deep"}}) {
    HeardLog log;
    buildScene("grown", "{\"objects\": [{\"template\": \"" + std::string(levels) + "\"}, {\"name\": \"Behind\"}]}", doubling);
    EXPECT_NE(log.lines.find(reason), std::string::npos);
    // The limit is reported a few times at most, not once for each object left out.
    EXPECT_LT(std::ranges::count(log.lines, '\n'), 5);
    EXPECT_TRUE(SceneObject::find("/Behind")) << "the rest of the scene stands";
    Engine::clear();
  }
}

}  // namespace
}  // namespace dance
