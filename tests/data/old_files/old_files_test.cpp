// Chats and mails that earlier clients stored, as scripts get them.
#include <unistd.h>

#include <fstream>
#include <numeric>

#include "heard_log.h"
#include "mutate.h"
#include "script.h"
#include "stored_file.h"
#include "temp_folder.h"

namespace dance {
namespace {

using namespace stored;

/// Begins the file with a list of records, which have to follow under these numbers. 0 leaves a place empty.
void putList(File& file, const char* type, const std::vector<int>& numbers) {
  // The numbers 1, 2 and 3 are taken by the list, the library and the array, so callers number
  // their records from 10.
  const int count = int(numbers.size());
  const std::string list = "System.Collections.Generic.List`1[[" + std::string(type) + "]]", records = std::string(type) + "[]";
  file(header, 1, -1, 1, 0, library, 2, "Assembly-CSharp, Version=0.0.0.0");
  file(systemObject, 1, list, Fields{{"_items", ofClass, 0, records.c_str()}, {"_size", number, isInt}, {"_version", number, isInt}});
  // The array has one place more than the list's size says, and the null at the end fills it. A
  // reader has to go by _size and not by the length of the array.
  file(reference, 3, count, 1, array, 3, char(0), 1, count + 1, ofClass, type, 2);
  for (const int each : numbers) each ? file(reference, each) : file(null);
  file(null);
}

/// Makes a file with lines 0, 1, 2 ... of the guild's channel. Only the second one has its sender's details: player 42, Mia.
Bytes talks(int lines) {
  constexpr auto places = "System.Collections.Generic.Dictionary`2[[System.String],[System.Single]]",
                 flags = "System.Collections.Generic.Dictionary`2[[System.String],[System.Boolean]]";
  // The values of each line further down follow this order, field by field, so a change here needs
  // the same change there.
  const Fields fields{
      {"counter", number, isLong}, {"unread", number, isBool}, {"reported", number, isBool}, {"status", number, isByte},
      {"content", ofText}, {"soundNameKey", ofText}, {"fromName", ofText}, {"fromAccountId", number, isLong},
      {"fromCharId", number, isLong}, {"TargetCharId", number, isLong}, {"fromSex", number, isByte}, {"fromHeaderIcon", ofText},
      {"fromVip", number, isInt}, {"msgType", ofClass, 0, "ECHAT_CHANNEL"}, {"fromPlayer", ofClass, 0, "MusicCodec.PlayerBaseInfo"},
      {"guildId", number, isLong}, {"_isGuildRecruit", number, isBool}, {"InRoom", number, isBool},
      {"fromChatFashionIds", ofSystem, 0, "System.Collections.Generic.List`1[[System.Int32]]"}, {"voiceShowMsg", number, isBool},
      {"callTogetherRoomId", number, isInt}, {"bBulletScreen", number, isBool}, {"bBigHorn", number, isBool},
      {"Height", number, isFloat}, {"IsShowing", number, isBool}, {"SendAutoSpeakerIndex", number, isInt},
      {"isRandomChat", number, isBool}, {"ListPosY", ofNumbers, isFloat}, {"DicPosY", ofSystem, 0, places},
      {"ListCalcPos", ofNumbers, isBool}, {"DicCalcPos", ofSystem, 0, flags}, {"ListIsShowing", ofNumbers, isBool},
      {"DicIsShowing", ofSystem, 0, flags}, {"IsUpdateCache", number, isBool}};
  File file;
  std::vector<int> all(std::size_t(lines), 10);
  // The lines get the numbers 10, 11, 12 and so on, the same that the list refers to.
  std::iota(all.begin(), all.end(), 10);
  putList(file, "ChatMsgRecord", all);
  // Has to lie above the last line's number. With 20000 lines that is 20009.
  constexpr int shared = 1'000'000;  // from here on: the numbers of the objects that all lines share
  for (int i = 0; i < lines; ++i) {
    // The first line brings the names and kinds of the fields, and the later ones point back to it
    // as number 10.
    i ? file(knownObject, 10 + i, 10) : file(object, 10, "ChatMsgRecord", fields, 2);
    file(std::int64_t(i), true, false, char(7), text, -4 * i - 10, "a line of talk", null, text, -4 * i - 11, "Mia",
         std::int64_t(1), std::int64_t(42), std::int64_t(0), char(1), null, 3);
    i ? file(knownObject, -4 * i - 12, -12) : file(object, -12, "ECHAT_CHANNEL", Fields{{"value__", number, isInt}}, 2);
    // The value of the channel enum, which scripts see as msgType_int 5 in whichever file the line
    // is stored.
    file(5);
    // The player's details come after the lines, so the reader has to keep this reference open
    // until it meets the object.
    i == 1 ? file(reference, shared) : file(null);
    file(std::int64_t(9), true, false, reference, shared + 1, false, 0, true, false, 1.5f, false, 0, false);
    // Two fields share the array of truth values and two share the empty dictionary, so one object
    // has to serve several places.
    file(reference, shared + 2, reference, shared + 3, reference, shared + 4, reference, shared + 9, reference, shared + 4, reference,
         shared + 9, true);
  }
  file(object, shared, "MusicCodec.PlayerBaseInfo",
       Fields{{"_charId", number, isLong}, {"_name", ofText}, {"__isset", ofClass, 0, "MusicCodec.PlayerBaseInfo+Isset"}}, 2);
  file(std::int64_t(42), text, shared + 5, "Mia", object, -5, "MusicCodec.PlayerBaseInfo+Isset",
       Fields{{"charId", number, isBool}, {"name", number, isBool}}, 2, true, true);
  // Of the four places in the array only two are in use, as _size says. The fashions are 501 and
  // 502, and the zeros must not come out.
  file(systemObject, shared + 1, "System.Collections.Generic.List`1[[System.Int32]]",
       Fields{{"_items", ofNumbers, isInt}, {"_size", number, isInt}, {"_version", number, isInt}}, reference, shared + 6, 2, 2);
  file(numbers, shared + 6, 4, isInt, 501, 502, 0, 0);
  // The first and the last place hold distinct values, 0.5 and 8.5, which show that the array is
  // read through to its end.
  file(numbers, shared + 2, 8, isFloat, .5f, 0.f, 0.f, 0.f, 0.f, 0.f, 0.f, 8.5f);
  // A dictionary with one pair, guild and 2.5. Its pairs lie in an array of their own, which
  // follows.
  file(systemObject, shared + 3, places,
       Fields{{"Version", number, isInt}, {"KeyValuePairs", ofSystem, 0, "System.Collections.Generic.KeyValuePair`2[]"}}, 1, reference,
       shared + 7);
  file(array, shared + 7, char(0), 1, 1, ofSystem, "System.Collections.Generic.KeyValuePair`2");
  file(systemObject, -6, "System.Collections.Generic.KeyValuePair`2", Fields{{"key", ofText}, {"value", number, isFloat}}, text,
       shared + 8, "guild", 2.5f);
  file(numbers, shared + 4, 8, isBool, false, true, false, false, false, false, false, false);
  // An empty dictionary has no KeyValuePairs field at all, and a reader must take that as a count
  // of 0.
  file(systemObject, shared + 9, flags, Fields{{"Version", number, isInt}}, 0, end);
  return file.bytes;
}

/// Makes a file with a mail without details, an empty place, and a mail with details.
Bytes mails() {
  File file;
  // The 0 leaves the middle place empty, so three places hold two mails.
  putList(file, "MailLogic+MailDataInfo", {10, 0, 12});
  const Fields fields{{"mailItem", ofClass, 0, "MusicCodec.Mail"}, {"mailInfoItem", ofClass, 0, "MusicCodec.SCShowMailInfoMsg"},
                      {"ClientMailState", number, isInt}, {"playerCharID", number, isLong}, {"isHavePrize", number, isBool}};
  // The two mails complement each other: the first has a mailItem and no mailInfoItem, the second
  // the reverse. The objects 20 and 21 that they name follow after both.
  file(object, 10, "MailLogic+MailDataInfo", fields, 2, reference, 20, null, 2, std::int64_t(42), false);
  file(knownObject, 12, 10, null, reference, 21, 3, std::int64_t(43), true);
  file(object, 20, "MusicCodec.Mail", Fields{{"_mailId", number, isLong}, {"__isset", ofClass, 0, "MusicCodec.Mail+Isset"}}, 2,
       std::int64_t(7), object, -1, "MusicCodec.Mail+Isset", Fields{{"mailId", number, isBool}}, 2, true);
  file(object, 21, "MusicCodec.SCShowMailInfoMsg",
       Fields{{"Title", ofText}, {"__isset", ofClass, 0, "MusicCodec.SCShowMailInfoMsg+Isset"}}, 2, text, 22, "Hi", object, -2,
       "MusicCodec.SCShowMailInfoMsg+Isset", Fields{{"title", number, isBool}}, 2, true, end);
  return file.bytes;
}

// Makes a file with three pairs of mail number and state. The first number is 2^33 + 1, which does
// not fit in 32 bits.
Bytes mailStates() {
  File file;
  putList(file, "MailLogic+FWQMailState", {10, 11, 12});
  file(object, 10, "MailLogic+FWQMailState", Fields{{"MailID", number, isLong}, {"MailState", number, isInt}}, 2);
  file(std::int64_t(8589934593), 1, knownObject, 11, 10, std::int64_t(2), 2, knownObject, 12, 10, std::int64_t(3), 0, end);
  return file.bytes;
}

// Points the client's save directory at a temporary folder and gives the scripts one reading
// function for each kind of file. These join the records into one line of text, so a test compares
// content and order at once. The log is a member and so listens from before SetUp until the test
// is over.
struct OldFiles : testing::Test {
  TempFolder folder{"/dev/shm"};
  void SetUp() override {
    vm::close();
    setGlobal("folder", folder.path);
    // The function texts counts from 0 as host lists do and leaves the wording of a record to the
    // function it is given.
    lua(R"(Host.replace(Host.AssetPath, 'GetAssetDownloadSaveDirectory', function(_, kind) return folder end)
      Host.replace(Host.ChatMsgRecord, '.ctor', nil)  -- which opens what only the client itself uses
      function texts(all, text)
        local out = {}
        for i = 0, #all - 1 do out[#out + 1] = text(all[i]) end
        return table.concat(out, ', ')
      end
      function talks(channel, character)
        return texts(Host.ChatOffLineCaching.ReadChatOffLineCachingDataFromConfigDB(channel, character), function(r)
          return ('%d %d %s %s'):format(r.counter, r.msgType_int, r.content, r.fromPlayer_save)
        end)
      end
      function mails()
        return texts(Host.MailLogic.ReadOldMailDataFromConfigDB(), function(m)
          return ('%s|%s %d %d %s'):format(m.szMailItem, m.szMailInfoItem, m.ClientMailState, m.playerCharID, m.isHavePrize)
        end)
      end
      function states()
        return texts(Host.MailLogic.ReadOldFWQMailStateFromClientDB(), function(s) return s.MailID .. ' ' .. s.MailState end)
      end)");
  }
  void TearDown() override { vm::close(); }
  void write(const std::string& name, const Bytes& content) const {
    // Opening the stream empties an existing file, so a test can write different content under the
    // same name in turn.
    std::ofstream(folder / name, std::ios::binary).write(reinterpret_cast<const char*>(content.data()), std::streamsize(content.size()));
  }
  HeardLog log;
};

TEST_F(OldFiles, TalksComeByChannelAndCharacter) {
  write("ChatRecord_guild_77.bytes", talks(3));
  write("ChatRecord_whisper_77.bytes", talks(2));
  write("ChatRecord077.bytes", talks(1));
  // The sender's details appear as Base64 text in the second line, the one line that has them, and
  // as nil in the others.
  const std::string first = "0 5 a line of talk nil", second = first + ", 1 5 a line of talk FlQYA01pYQA=";
  EXPECT_EQ(lua("return talks(5, 77)"), second + ", 2 5 a line of talk nil");
  EXPECT_EQ(lua("return talks(1, 77)"), second);
  // Channel 5 has the guild's file and channel 1 that of whispers. These three share one name, in
  // which a 0 stands before the character's number: 0 and 77 give ChatRecord077.
  for (const char* channel : {"0", "2", "7"}) EXPECT_EQ(lua("return talks(" + std::string(channel) + ", 77)"), first) << channel;
  EXPECT_EQ(lua("return talks(5, 78)"), "");
  EXPECT_EQ(log.lines, "") << "a missing file is no fault";
}

TEST_F(OldFiles, TalksKeepAllThatTheyHad) {
  write("ChatRecord_guild_1.bytes", talks(2));
  const struct {
    const char *fields, *want;
  } cases[] = {
      {"r.unread, r.reported, r.status, r.soundNameKey, r.fromName, r.fromHeaderIcon", "true false 7 nil Mia nil"},
      {"r.fromAccountId, r.fromCharId, r.TargetCharId, r.fromSex, r.fromVip, r.guildId", "1 42 0 1 3 9"},
      {"r.msgType, r.fromPlayer.Name, r.fromPlayer.CharId", "CHAT_CHANNEL_GUILD Mia 42"},
      {"r.InRoom, r.voiceShowMsg, r.callTogetherRoomId, r.bBulletScreen, r.bBigHorn", "false false 0 true false"},
      {"#r.fromChatFashionIds, r.fromChatFashionIds[1], r.Height, r.IsShowing, r.isRandomChat", "2 502 1.5 false false"},
      {"r._isGuildRecruit, #r.ListPosY, r.ListPosY[0], r.ListPosY[7], r.DicPosY:get_Item('guild')", "true 8 0.5 8.5 2.5"},
      {"#r.ListCalcPos, r.ListCalcPos[1], r.ListIsShowing[2], r.DicCalcPos.Count, r.IsUpdateCache", "8 true false 0 true"},
  };
  // Index 1 is the second line, the one with a player. It stays in the global r for the cases that
  // follow.
  lua("r = Host.ChatOffLineCaching.ReadChatOffLineCachingDataFromConfigDB(5, 1)[1]");
  for (auto& each : cases) EXPECT_EQ(lua("return " + std::string(each.fields)), each.want) << each.fields;
}

TEST_F(OldFiles, TalksMayBeLong) {
  const Bytes long_ = talks(20'000);
  // Makes sure that the sample really is longer than 3 << 20 = 3145728 bytes, as otherwise the
  // test would prove little.
  EXPECT_GT(long_.size(), 3u << 20);
  write("ChatRecord01.bytes", long_);
  EXPECT_EQ(lua("return #Host.ChatOffLineCaching.ReadChatOffLineCachingDataFromConfigDB(2, 1)"), "20000") << log.lines;
}

TEST_F(OldFiles, MailsComeAsTheScriptsStoreThem) {
  // Without files both texts are empty, and the space is what lua puts between two results.
  EXPECT_EQ(lua("return mails(), states()"), " ");
  write("MailRecord.bytes", mails());
  write("FWQMailStateRecord.bytes", mailStates());
  // The details of a mail are Base64 text, empty where the mail has none. The empty place in the
  // list is passed over without a line in the log.
  EXPECT_EQ(lua("return mails()"), "pg4A| 2 42 false, |GAJIaSUAJgAlABUAAA== 3 43 true");
  EXPECT_EQ(lua("return states()"), "8589934593 1, 2 2, 3 0");
  EXPECT_EQ(log.lines, "");
}

TEST_F(OldFiles, DamagedOnesAreEmptyAndLogged) {
  // The last column is a text that the log must contain. It also chooses the wrong file below: the
  // reader of states, which has one, gets mails, and the other two get states.
  const struct {
    const char *file, *read, *logged;
  } cases[] = {{"ChatRecord_whisper_1.bytes", "talks(1, 1)", ""},
               {"MailRecord.bytes", "mails()", ""},
               {"FWQMailStateRecord.bytes", "states()", "ReadFWQMailStateFromClientDB:"}};
  for (auto& each : cases) {
    const std::string read = std::string("return ") + each.read;
    write(each.file, {});
    // A file without any bytes counts as having no records and is not logged.
    EXPECT_EQ(lua(read) + log.lines, "") << each.file;
    // The second content is intact but holds records of another type, which has to be refused just
    // like bytes that are no such file.
    for (const Bytes& content : {mutate::bytesOf("no objects at all"), each.logged[0] ? mails() : mailStates()}) {
      write(each.file, content);
      EXPECT_EQ(lua(read), "") << each.file;
      EXPECT_EQ(std::ranges::count(log.lines, '\n'), 1) << log.lines;
      EXPECT_TRUE(log.has(each.logged)) << log.lines;
      // Emptied so that the count of one line holds for the next content and the next file.
      log.lines.clear();
    }
  }
}

TEST_F(OldFiles, SurviveDamage) {
  lua("Host.replace(Host.ClientLog, 'LogError', function() end)");
  // Makes the function that gets the damaged bytes. It copies file and code, because they are gone
  // once reads has returned, and takes this for the folder.
  const auto reads = [&](std::string file, std::string code) {
    return [=, this](const Bytes& bytes) {
      // The names of these files are fixed, so processes are kept apart by a folder of their own,
      // and the script's folder is pointed there before reading.
      const std::string own = std::to_string(::getpid());
      std::filesystem::create_directory(folder / own);
      setGlobal("folder", folder / own);
      write(own + "/" + file, bytes);
      if (lua("return " + code).starts_with("ERROR")) std::abort();
    };
  };
  // Three lines include the full first record, a later one that refers to it and the reference to
  // the player, so damage can hit any of these.
  EXPECT_EQ(mutate::failure({talks(3)}, reads("ChatRecord01.bytes", "talks(2, 1)")), "");
  EXPECT_EQ(mutate::failure({mails()}, reads("MailRecord.bytes", "mails()")), "");
}

}  // namespace
}  // namespace dance
