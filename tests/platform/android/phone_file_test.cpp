/*
 * Tests the reading of a phone file, a JSON object that maps classes to methods and methods to
 * what they answer. The fixture writes the text to phone.json and reads it into the classes of the
 * host, after which ask calls methods of a.Phone and gives the answer as text. Faults in the file
 * go to the log instead of being thrown.
 */
#include "engine/engine.h"
#include "foundation/bytes/open_file.h"
#include "heard_log.h"
#include "platform/android/fake_host.h"
#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

class PhoneReceiver : public Component {
  PLAIN_CLASS(PhoneReceiver, Component)
 public:
  std::string heard;
  void OnLogin(std::string text) { heard += text; }
};
MEMBERS(PhoneReceiver) { return {HIDDEN(OnLogin)}; }

struct PhoneFile : testing::Test {
  TempFolder folder;
  FakeHost host;  // restores the real classes at the end
  HeardLog log;
  void read(std::string_view text) {
    replaceFile(folder / "phone.json", asBytes(text));
    android_host::read(folder / "phone.json");
  }
  static std::string ask(const char* method, const AnyList& arguments = {}) {
    return android_host::call("a.Phone", method, arguments).toText();
  }
};

TEST_F(PhoneFile, SaysWhatThePhoneAnswers) {
  auto& receiver = SceneObject::create("Receiver").add<PhoneReceiver>();
  // A plain value is answered as it stands, and a file is a path relative to the folder of
  // phone.json. An object to be answered must stand under "answer", since a bare object is read as
  // instructions. "answers" picks by argument, with "answer" for the rest, and "settles" turns the
  // answer of another method for the same argument.
  read(R"({"a.Phone": {"cpu": "arm64", "notch": 80, "manual": {"file": "a/b.pdf"}, "level": {"answer": {"a": 1}}, "self": {"object": "a.Phone"},
           "granted": {"answers": {"Webcam": false}, "answer": true}, "grant": {"answer": true, "settles": "granted"},
           "login": {"message": {"to": "Receiver", "name": "OnLogin", "text": {"code": 0}}}}})");
  EXPECT_EQ(ask("cpu"), "arm64");
  EXPECT_EQ(android_host::call("a.Phone", "notch"), Any(80));
  EXPECT_EQ(ask("manual"), folder / "a/b.pdf");
  EXPECT_EQ(ask("level"), R"({"a":1})");
  // Webcam has its own answer, while Write and a call without arguments fall back to true.
  EXPECT_EQ(ask("granted", {"Webcam"}) + ask("granted", {"Write"}) + ask("granted"), "FalseTrueTrue");
  ask("grant", {"Webcam"});
  EXPECT_EQ(ask("granted", {"Webcam"}), "True");
  const Any self = android_host::call("a.Phone", "self");
  // The object under "self" names a.Phone, so login is found through it just as through the class
  // name.
  android_host::call(self.object<android_host::JavaObject>(), "login");
  EXPECT_EQ(receiver.heard, "");
  Engine::runFrame(0.01);
  EXPECT_EQ(receiver.heard, R"({"code":0})");
  EXPECT_EQ(log.lines, "");
  Engine::clear();
}

TEST_F(PhoneFile, TellsEachFaultInOneLine) {
  const std::pair<const char*, const char*> cases[] = {
      {"{\n\"a.Phone\": {\n\"cpu\" 1}}", "line 3: Missing a colon after a name of object member."},
      {"[]", "there are no classes"},
      {R"({"a.Phone": 1})", "a.Phone: there are no methods"},
      {R"({"a.Phone": {"cpu": {"anser": 1}}})", R"(a.Phone.cpu: "anser": 1 is nothing that a method can do)"},
      {R"({"a.Phone": {"cpu": {"message": {"to": "x"}}}})", "a.Phone.cpu: there is no name"},
  };
  for (auto& [text, want] : cases) {
    log.lines.clear();
    read(text);
    EXPECT_EQ(log.lines, std::string(folder / "phone.json") + ": " + want + "\n");
  }
  log.lines.clear();
  // For a file that does not exist, the test checks that there is one line but not its wording.
  android_host::read("/none.json");
  EXPECT_EQ(std::ranges::count(log.lines, '\n'), 1);
  read(R"({"a.Phone": {"cpu": {"anser": 1}, "notch": 80}})");
  EXPECT_EQ(ask("notch"), "80") << "the rest of the file holds";
}

}  // namespace
}  // namespace dance
