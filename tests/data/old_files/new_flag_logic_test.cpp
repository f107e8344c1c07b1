// The files in which earlier clients marked what is new.
#include <unistd.h>

#include <fstream>

#include "heard_log.h"
#include "mutate.h"
#include "script.h"
#include "stored_file.h"
#include "temp_folder.h"

namespace dance {
namespace {

using namespace stored;

/// Makes a file with two marks: thing 7 in the guild shop, marked at second 1.5 and no longer new, and thing 9 for composing,
/// which is still new.
Bytes marks() {
  // Values are written in the order in which a reader takes them, so type names, field kinds and
  // field values have to line up exactly. The dictionary is object 1 and points to its array of
  // pairs, object 3.
  File file;
  file(header, 1, -1, 1, 0, library, 2, "Assembly-CSharp, Version=0.0.0.0");
  file(systemObject, 1, "System.Collections.Generic.Dictionary`2[[System.Int32],[NewFlagLogic+NewFlagData]]", 4, "Version",
       "Comparer", "HashSize", "KeyValuePairs", number, ofSystem, number, ofSystem, isInt, "Comparer", isInt, "Pair[]", 2, null, 3,
       reference, 3);
  file(array, 3, char(0), 1, 2, ofSystem, "Pair");
  file(systemObject, -4, "Pair", 2, "key", "value", number, ofClass, isInt, "NewFlagLogic+NewFlagData", 2, 70);
  file(object, 5, "NewFlagLogic+NewFlagData", 4, "type", "id", "startTime", "isNew", ofClass, number, number, number,
       "NewFlagLogic+ENewFlagType", 2, isInt, isFloat, isBool, 2);
  // The value of the inner enum comes first: 5 is the guild shop. After it the outer object goes
  // on with its id 7, the start at 1.5 and isNew.
  file(object, -6, "NewFlagLogic+ENewFlagType", 1, "value__", number, isInt, 2, 5, 7, 1.5f, false);
  // A known object names an earlier one whose layout it repeats: -7 follows -4, 8 follows 5 and -9
  // follows -6. So only the key 20 and the values 0, 9, 0 and true are new.
  file(knownObject, -7, -4, 20, knownObject, 8, 5, knownObject, -9, -6, 0, 9, 0.f, true, end);
  return file.bytes;
}

struct NewFlags : testing::Test {
  // On Linux this folder lies in memory, which suits the many files that the damage test writes.
  TempFolder folder{"/dev/shm"};
  void SetUp() override {
    vm::close();
    setGlobal("folder", folder.path);
    // Host lists count from 0, so list copies them into a Lua table that counts from 1 for ipairs.
    lua(R"(Host.replace(Host.AssetPath, 'GetAssetDownloadSaveDirectory', function() return folder end)
      function read(kind, character)
        local texts = {}
        for _, m in ipairs(list(Host.NewFlagLogic.ReadOldFlagTypeDataFromConfigDB(kind, character))) do
          texts[#texts + 1] = ('%d %d %s %s %s'):format(m.type_int, m.id, m.startTime, m.isNew, m.isTabelNew)
        end
        return table.concat(texts, ', ')
      end
      function list(all) local t = {} for i = 0, #all - 1 do t[i + 1] = all[i] end return t end)");
  }
  void TearDown() override { vm::close(); }
  void write(const std::string& name, const Bytes& content) const {
    std::ofstream(folder / name, std::ios::binary).write(reinterpret_cast<const char*>(content.data()), std::streamsize(content.size()));
  }
};

TEST_F(NewFlags, ComeFromTheFileOfTheirFeature) {
  // The name is made of the character's number and the feature. This number is 2^33 + 1 and would
  // be cut off in 32 bits.
  write("NewFlagTips8589934593GUILDSHOP.bytes", marks());
  write("NewFlagTips1compose.bytes", {});
  write("NewFlagTips2compose.bytes", mutate::bytesOf("no objects at all"));
  const HeardLog log;
  // Both marks come back, though the second is of type 0: the file decides what is returned, not
  // the type of the mark.
  EXPECT_EQ(lua("return read(5, 8589934593)"), "5 7 1.5 false true, 0 9 0.0 true true");
  // A missing file and an empty one both give no marks and log nothing. A kind without a feature
  // name, such as 9, gives its number as text.
  EXPECT_EQ(lua("return read(0, 8589934593) .. read(0, 1) .. Host.NewFlagLogic.GetTypePath(9)"), "9");
  EXPECT_EQ(log.lines, "");
  // Content that is no such file also gives no marks, but it is logged in one line.
  EXPECT_EQ(lua("return read(0, 2)"), "");
  EXPECT_EQ(std::ranges::count(log.lines, '\n'), 1) << log.lines;
}

TEST_F(NewFlags, SurviveDamagedFiles) {
  lua("Host.replace(Host.ClientLog, 'LogError', function() end)");
  EXPECT_EQ(mutate::failure({marks(), Bytes(99, 7)}, [&](const Bytes& bytes) {
    // The process number serves as the character, so runs in different processes do not write to
    // the same file.
    const auto character = std::to_string(::getpid());
    write("NewFlagTips" + character + "compose.bytes", bytes);
    // A script error would otherwise be an ordinary return value, so the abort makes it count as a
    // failure.
    if (lua("return read(0, " + character + ")").starts_with("ERROR")) std::abort();
  }), "");
}

}  // namespace
}  // namespace dance
