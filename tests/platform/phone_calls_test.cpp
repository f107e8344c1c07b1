/*
 * Tests tables that give a script class functions which call Java methods. A row holds the script
 * name, the Java method, a letter for each argument and, where there is one, the answer on
 * failure. The tables here cover an SDK behind shared calls, a singleton that the caller names,
 * and methods whose failures nobody catches. The tests call them from scripts and from host code,
 * and compare the answer, the calls that the host noted and the text in said.
 */
#include "platform/phone_calls.h"

#include "platform/android/fake_host.h"
#include "script.h"

namespace dance {
namespace {

// Gathers the notes of both hooks, before and failed, in the order they run; SetUp empties it for
// each test.
std::string said;
void complain(const PhoneRequest& call, const std::string& why) { said += call.name + ": " + why + ";"; }

struct TestPhone {
  CLASS(TestPhone, void)
};
// The facade has no members of its own; the tables below supply its functions.
FACADE(TestPhone) { return {}; }

// An SDK that is reached through one shared call for each kind of answer. Scripts may replace the shared calls.
const PhoneCalls<TestPhone> carriers(
    {.javaClass = "a.Sdk", .object = "getInst", .before = [](auto& call) { said += call.method + ";"; }, .failed = complain},
    {{"send", "", "ML"}, {"sendForText", "", "ML", ""}, {"sendForInt", "", "ML", -1}}, false);
// Calls of this side go through carriers, where the kind of the failure answer picks the shared
// call: a text goes by sendForText and an int by sendForInt.
const PhoneSide sdk{.failed = complain, .through = &carriers};
// The letters T, D, I, F and B stand for text, double, 32-bit int, float and bool. The row store
// has no Java method, so it gives its answer without calling the host.
const PhoneCalls<TestPhone> calls(sdk, {{"rank", "updateRank", "TDIFB"},
                                        {"channel", "getChannel", "", "none"},
                                        {"level", "getLevel", "T", 7},
                                        {"store", "", "T", "none here"}});
// The side names no class: the script passes the class, the method that gets the object, the
// method to call and the list of arguments.
const PhoneCalls<TestPhone> anySingleton({.failed = complain}, {{"askAnyone", "", "COML", ""}});
// The leading dot is short for com.brova.music, and without a failed hook an exception reaches the
// script.
const PhoneCalls<TestPhone> uncaught({.javaClass = ".Support"},
                                     {{"cpu", "getCpu", "", std::nullopt}, {"free", "getFree", "", std::int64_t(0)}});

struct PhoneCallsTest : testing::Test {
  FakeHost host;
  void SetUp() override {
    host.answer("a.Sdk", "getInst", make<android_host::JavaObject>("a.Sdk"));
    host.answer("a.Sdk", "updateRank", Any());
    host.answer("a.Sdk", "getChannel", "quenby");
    host.answer("a.Sdk", "getLevel", 12);
    host.answer("com.brova.music.Support", "getCpu", Any());
    // Two to the power of 40 does not fit into 32 bits, so a narrowed answer would show.
    host.answer("com.brova.music.Support", "getFree", std::int64_t(1) << 40);
    said.clear();
  }
  void TearDown() override { vm::close(); }
};

TEST_F(PhoneCallsTest, PassArgumentsOfTheirKindsAndAnswer) {
  // For rank, 2.9 is cut to 2 as an int, and missing arguments become an empty text, zeros and
  // False. The count of 0 from select shows that rank returns no value at all, not even nil.
  const struct {
    const char *code, *answer, *called, *said;
  } cases[] = {
      {"return TestPhone.channel()", "quenby", "getInst() getChannel() ", "getChannel;"},
      {"return TestPhone.level('x')", "12", "getInst() getLevel(x) ", "getLevel;"},
      {"return select('#', TestPhone.rank('r', 5, 2.9, 0.5, true))", "0", "getInst() updateRank(r, 5.0, 2, 0.5, True) ", "updateRank;"},
      {"return TestPhone.rank()", "", "getInst() updateRank(, 0.0, 0, 0.0, False) ", "updateRank;"},
      {"return TestPhone.askAnyone('a.Sdk', 'getInst', 'getChannel', {1, 'x'})", "quenby", "getInst() getChannel(1, x) ", ""},
      {"return TestPhone.askAnyone('a.None', 'getInst', 'getChannel')", "", "", "askAnyone: no Java class a.None;"},
      {"return TestPhone.store('x')", "none here", "", ""},
      {"return TestPhone.cpu()", "nil", "getCpu() ", ""},
      {"return TestPhone.free()", "1099511627776", "getFree() ", ""},
  };
  for (auto& c : cases) {
    host.calls.clear();
    said.clear();
    EXPECT_EQ(lua(c.code), c.answer) << c.code;
    std::string called;
    for (auto& each : host.calls) called += each + " ";
    EXPECT_EQ(called, c.called) << c.code;
    EXPECT_EQ(said, c.said) << c.code;
  }
  // The noted text cannot tell a float from a double, so the exact types are checked here.
  host.answer("a.Sdk", "updateRank", [](const AnyList& given) {
    EXPECT_TRUE(given[1].exactly<double>() && given[2].exactly<std::int32_t>() && given[3].exactly<float>());
    return Any();
  });
  lua("TestPhone.rank('r', 5, 2, 1, true)");
}

TEST_F(PhoneCallsTest, AnswerOnFailureByWhereItFailed) {
  android_host::classes()["a.Sdk"].erase("getChannel");
  // The failure is caught inside sendForText, whose own answer is the empty text, so "none" from
  // the row channel is not used.
  EXPECT_EQ(lua("return TestPhone.channel()"), "") << "the shared call answers first";
  EXPECT_EQ(said, "getChannel;sendForText: no Java method a.Sdk.getChannel;");
  // A text is no int, so sendForInt fails on it and answers -1.
  host.answer("a.Sdk", "getLevel", "many");
  EXPECT_EQ(lua("return TestPhone.level('x')"), "-1");
  // Now the shared call itself throws, so the failure reaches the row level and its answer 7
  // counts. The 0 given to error keeps the script position out of the message.
  EXPECT_EQ(lua("Host.replace(TestPhone, 'sendForInt', function() error('broken', 0) end) return TestPhone.level('x')"), "7");
  EXPECT_EQ(said.substr(said.rfind("level")), "level: broken;");
  android_host::classes().erase("com.brova.music.Support");
  EXPECT_EQ(lua("return pcall(TestPhone.cpu)"), "false no Java class com.brova.music.Support") << "nobody catches it";
}

TEST_F(PhoneCallsTest, MeetReplacementsFromScriptsAndHostCode) {
  lua("heard = ''"
      " Host.replace(TestPhone, 'sendForText', function(method, list) heard = heard .. method .. #list return 'shared' end)"
      " Host.replace(TestPhone, 'level', function(key) heard = heard .. key return 3 end)");
  EXPECT_EQ(callPhone<TestPhone>("channel"), Any("shared"));
  EXPECT_EQ(callPhone<TestPhone>("level", {"k"}), Any(3));
  EXPECT_EQ(sdk.call("getName", {1, 2}, ""), Any("shared"));
  // channel goes through the replaced shared call with 0 arguments, level is replaced itself and
  // gets "k", and the direct call of getName passes 2 arguments.
  EXPECT_EQ(lua("return heard"), "getChannel0kgetName2");
  // A misspelt name in host code throws instead of giving a failure answer.
  EXPECT_THROW(callPhone<TestPhone>("chanel"), std::logic_error);
}

}  // namespace
}  // namespace dance
