// One player talks and others hear it, through the stand-in for the phone, the server and the mixer.
#include "media/voice/sound_record.h"

#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/engine.h"
#include "engine/requests/fault_server.h"
#include "engine/scene_object.h"
#include "engine/system_facts.h"
#include "foundation/bytes/open_file.h"
#include "foundation/paths/asset_path.h"
#include "platform/android_host.h"
#include "script.h"
#include "sound_files.h"
#include "temp_folder.h"

namespace dance {
namespace {

namespace fs = std::filesystem;

// Gives every test a phone made of replaced Java methods, a temporary persistent path and a
// component that scripts reach as the global voice. Script globals such as asked, over, sent and
// heard carry what callbacks noticed back to the C++ checks.
struct VoiceMessages : testing::Test {
  void SetUp() override {
    ::setenv("SDL_AUDIODRIVER", "disk", 1);  // the machine's own microphone stays off
    // The whole table is copied, so TearDown can put it back in one step, whatever methods a test
    // has added or changed.
    phone = android_host::classes();
    before = std::exchange(systemFacts.persistentPath, folder.path);
    const Bytes wav = wavFile(8000, countedSamples(800));  // a tenth of a second
    std::ofstream(folder / "voice.wav", std::ios::binary).write(reinterpret_cast<const char*>(wav.data()), std::streamsize(wav.size()));
    // The phone answers with the path of the prepared file. platformStopRecord then brings that
    // file to its target, which the first test checks by size.
    android_host::classes()["com.brova.music.MainActivity"]["getRecordedVoice"] = [this](auto&) { return folder / "voice.wav"; };
    // Both spellings are answered. The lambda reads allowed at the moment of the call, so a test
    // may change it after SetUp.
    for (auto* question : {"hasUserAuthorization", "HasUserAuthorization"})
      android_host::classes()["com.brova.music.GameReport"][question] = [this](auto&) { return allowed; };
    // A replacement opens the private members of its class to scripts.
    lua("function SoundRecord() return {OnPlatformPlayFinish = function(_, file) over = file end} end "
        "Host.replace(Host.SoundRecord, 'EndRecord', function() end) "
        "Host.replace(Host.AndroidPermissionGranter, 'RequestUserAuthorization', function() asked = true end)");
    setGlobal("voice", &SceneObject::create("SoundRecord").add<SoundRecord>());
    setGlobal("folder", folder.path);
    lua("voice:Init()");
  }
  void TearDown() override {
    // Passing nil takes a replacement back, so that it does not reach the tests that follow.
    lua("Host.replace(Host.SoundRecord, 'EndRecord', nil) Host.replace(Host.AndroidPermissionGranter, 'RequestUserAuthorization', nil) SoundRecord = nil");
    // The scene is cleared while the replaced phone and path are still in place, so that whatever
    // runs on clearing still finds them.
    Engine::clear();
    android_host::classes() = phone;
    systemFacts.persistentPath = before;
    ::unsetenv("SDL_DISKAUDIOFILEIN");
    ::unsetenv("SDL_AUDIODRIVER");
  }
  // A frame lasts 0.05 seconds of engine time, so three frames are 0.15 seconds.
  static void frames(int count) {
    for (int i = 0; i < count; ++i) Engine::runFrame(0.05);
  }
  static fs::path kept() { return AssetPath::GetInstance()->GetAssetDownloadSaveDirectory(EAssetType::ASSET_USERSOUND); }

  const TempFolder folder;
  std::string before;
  std::map<std::string, android_host::Methods, std::less<>> phone;
  bool allowed = true;
};

TEST_F(VoiceMessages, AreRecordedOnceThePlayerAllowsIt) {
  allowed = false;
  // A refusal is not final: StartRecord returns false, but it also puts the question to the
  // player, which sets asked.
  EXPECT_EQ(lua("return voice:StartRecord(nil, nil, 1), voice.isRealStartRecord, asked"), "false false true");
  // The scripts say yes, but the phone does not.
  lua("Host.replace(Host.AndroidPermissionGranter, 'HasUserAuthorization', function() return true end) "
      "Host.replace(Host.GameReport, 'RequestUserAuthorization', function(what) asked = what end)");
  // When the two answers differ, the phone's counts. The request now goes through GameReport and
  // names the microphone.
  EXPECT_EQ(lua("return voice:StartRecord(nil, nil, 1), voice.isRealStartRecord, asked"), "false false Microphone");
  lua("Host.replace(Host.AndroidPermissionGranter, 'HasUserAuthorization', nil) Host.replace(Host.GameReport, 'RequestUserAuthorization', nil)");
  allowed = true;
  // StartRecord only prepares the recording; isRecording turns true in realStartRecord, which the
  // test calls itself on the next line.
  EXPECT_EQ(lua("return voice:StartRecord(nil, nil, 1), voice.isRealStartRecord, voice.isRecording"), "true true false");
  EXPECT_EQ(lua("voice:realStartRecord() return voice.isRecording, voice:StartRecord(nil, nil, 1)"), "true true");
  // The folder "new" does not exist yet, so stopping has to create it before the file can be put
  // there.
  lua("Host.SoundRecord.platformStopRecord(folder .. '/new/me.wav')");
  EXPECT_EQ(fs::file_size(folder / "new/me.wav"), fs::file_size(folder / "voice.wav"));
}

TEST_F(VoiceMessages, AreWhatTheMicrophoneHears) {
  Bytes heard(1'000'000);  // eleven seconds
  // Writes a rising count as 16-bit samples, low byte first. Bytes 600 and 601 both belong to
  // sample 300 and become 0x2C and 0x01. Any lost, doubled or swapped byte would therefore show in
  // the comparison.
  for (std::size_t i = 0; i < heard.size(); ++i) heard[i] = std::uint8_t(i / 2 >> i % 2 * 8);
  std::ofstream(folder / "heard", std::ios::binary).write(reinterpret_cast<const char*>(heard.data()), std::streamsize(heard.size()));
  ::setenv("SDL_DISKAUDIOFILEIN", (folder / "heard").c_str(), 1);
  // The variable with the input file is set before this call, because the disk driver looks at it
  // when the device is opened.
  lua("Host.SoundRecord.platformStartRecord(1, 44100)");
  // The driver needs real time, not frames. At 44100 samples of two bytes, 400 milliseconds are
  // about 35,000 bytes, which leaves much room above the 2000 asked for below.
  std::this_thread::sleep_for(std::chrono::milliseconds(400));
  lua("Host.SoundRecord.platformStopRecord(folder .. '/me.wav')");

  const Bytes file = readFile(folder / "me.wav");
  // Leaves out the 44 bytes of the WAV header. The minimum keeps the unsigned subtraction from
  // wrapping: a file of 10 bytes gives 0 and fails the next check.
  const std::size_t size = file.size() - std::min<std::size_t>(file.size(), 44);
  ASSERT_GT(size, 2000u);
  // How much was recorded varies from run to run, so the expected file is built from just as many
  // bytes of the input.
  EXPECT_EQ(file, wavFile(44100, 1, 16, Bytes(heard.begin(), heard.begin() + std::ptrdiff_t(size))));
}

TEST_F(VoiceMessages, GoToTheServerInAForm) {
  FaultServer server([](const FaultServer::Request& r) -> FaultServer::Reply {
    // The server accepts only this exact form part. The file name comes from m_szRecordAudioName,
    // and a wrong form gets status 500.
    const bool good = r.body.find("name=\"AudioData\"; filename=\"me.bytes\"\r\nContent-Type: KeepSound\r\n\r\nabc\r\n") != std::string::npos;
    return {.body = "thanks", .status = good ? 200 : 500};
  });
  setGlobal("address", server.address + "/upload.do");
  lua("Host.replace(Host.ConfigUpdate, 'GetUploadURLServer', function() return address end) "
      "voice.m_szRecordAudioName, voice.m_szRecordNameKey = 'me.bytes', 'key' "
      "voice:StartRecord(nil, function(key) sent = key .. ' ' .. voice.m_UploadWWW:text() end, 1) "
      "voice:startRoutine(voice:UploadToServer('abc'))");
  // Meanwhile the player records the next message, for somebody else.
  lua("voice.m_szRecordNameKey = 'next' voice:StartRecord(nil, function(key) sent = 'too early' end, 1)");
  EXPECT_TRUE(framesUntil([] { return lua("return sent") != "nil"; }));
  // The upload holds on to the key and listener it started with. Otherwise this would read "next"
  // or "too early".
  EXPECT_EQ(lua("return sent"), "key thanks");
  lua("voice:StartRecord(nil, function() error 'nobody waits' end, 1) voice:startRoutine(voice:UploadToServer('abc'))");
  EXPECT_TRUE(framesUntil([] { return lua("return voice.m_UploadWWW") == "nil"; })) << "also when its listener fails";
  // Without data no request is made, so there is nothing to wait for.
  EXPECT_EQ(lua("voice:startRoutine(voice:UploadToServer(nil)) return voice.m_UploadWWW"), "nil");
  // TearDown does not know of this replacement, so the test takes it back itself.
  lua("Host.replace(Host.ConfigUpdate, 'GetUploadURLServer', nil)");
}

TEST_F(VoiceMessages, AreKeptWithinTheirLimits) {
  // Refused are a text one byte above 1048576, a declared length that differs from the real one,
  // an empty text, a missing one, and a name that leads out of the folder.
  for (auto* refused : {"('x'):rep(1048577), 5, 'a.bytes'", "'abc', 4, 'a.bytes'", "'', 0, 'a.bytes'", "nil, 0, 'a.bytes'", "'abc', 3, '../a.bytes'"}) {
    lua("voice:SaveAudioToFile(" + std::string(refused) + ")");
    // A refusal comes before anything is written: not even the folder has been made.
    EXPECT_FALSE(fs::exists(kept())) << refused;
  }
  lua("for i = 1, 21 do voice:SaveAudioToFile('abc', 3, i .. '.bytes') end");
  const auto count = [] { return std::distance(fs::directory_iterator(kept()), {}); };
  EXPECT_EQ(count(), 21);
  lua("voice:SaveAudioToFile(('x'):rep(1048576), 1048576, 'last.bytes')");
  // The last file has exactly the largest size allowed and is accepted. Saving it also clears up:
  // of 22 files, 12 remain.
  EXPECT_EQ(count(), 12);
}

TEST_F(VoiceMessages, StopNoScriptWhereTheyCanNotBeKept) {
  fs::create_directories(kept().parent_path());
  fs::remove_all(kept());
  std::ofstream(kept()) << "x";  // a file where the folder should be
  // An error raised by either call would come back as text in place of "true".
  EXPECT_EQ(lua("voice:SaveAudioToFile('abc', 3, 'a.bytes') local info = Host.AssetDownloadInfo() info.m_AssetType = EAssetType.ASSET_USERSOUND "
                "return Host.AssetDownloader.GetInstance():CheckSelfSaveFileAssetType(info)"), "true");
  fs::remove(kept());
}

TEST_F(VoiceMessages, ArePlayedFromTheirFiles) {
  fs::create_directories(kept());
  fs::copy_file(folder / "voice.wav", kept() / "key.bytes");
  // Starts a message afresh. heard is emptied first, so whatever the callbacks of an earlier
  // message add during the load is seen as well.
  const auto load = [](const std::string& name) {
    lua("param, data, heard = Host.SoundRecord.RecordSoundLoadParam(), Host.ParamData(), '' "
        "param.SoundPlayCallBack, param.SoundFinishCallBack = function() heard = heard .. 'begins ' end, function(pause) heard = heard .. tostring(pause) end "
        "data.LoadParam, data.szAssetName = param, '" + name + "' voice:RecordSoundLoadCallback(request, data, false)");
  };
  const auto request = WebRequest::send({.url = "file://" + (folder / "voice.wav")});
  setGlobal("request", request);
  EXPECT_TRUE(framesUntil([&] { return request->done(); }));

  load("none");
  frames(4);
  // The request holds a complete sound, yet nothing plays, because the folder has no file of that
  // name.
  EXPECT_EQ(lua("return voice.isPlaying, heard"), "false ");
  load("key");
  // Loading does not start the sound at once; that takes some frames, and in this gap a message
  // can still be cancelled.
  EXPECT_EQ(lua("return voice.isPlaying, heard"), "false ");
  frames(3);
  EXPECT_EQ(lua("return voice.isPlaying, heard"), "true begins ");
  EXPECT_TRUE(framesUntil([] { return lua("return over") != "nil"; }));  // the phone tells the script, which ends the playing
  EXPECT_EQ(lua("voice:OnPlayFinish(false) return voice.isPlaying, heard"), "false begins false");
  // When a message is cancelled before it begins, its listener is still told of the end.
  load("key");
  // The listener gets true when a message is cancelled, and false above, where it was played to
  // its end.
  EXPECT_EQ(lua("voice:StopPlayRecord() return voice.isPlaying, heard"), "false true");
  frames(4);
  EXPECT_EQ(lua("return voice.isPlaying, heard"), "false true");
  // Of two messages right after each other, only the second begins. A recording cancels a message that hasn't begun.
  load("key");
  load("key");
  frames(3);
  // The "true" is the first message's end, reported while the second was loading; "begins" belongs
  // to the second.
  EXPECT_EQ(lua("return heard"), "truebegins ");
  load("key");
  lua("heard = '' voice:StartRecord(nil, nil, 1)");
  frames(4);
  EXPECT_EQ(lua("return voice.isPlaying, heard"), "false true");
  // The listener that is told of the end may name the next message.
  lua("voice.isPlaying, voice.PlaySoundNameKey = true, 'one' voice.CurSoundFinishCallBack = function() voice.PlaySoundNameKey = 'two' end");
  // The name is cleared before the listener is called. Clearing it afterwards would wipe out
  // "two".
  EXPECT_EQ(lua("voice:OnPlayFinish(false) return voice.PlaySoundNameKey"), "two");
  // The empty name also shows that the listener is dropped after one call, or it would have set
  // "two" again.
  EXPECT_EQ(lua("voice.isPlaying = true voice:OnPlayFinish(false) return voice.PlaySoundNameKey"), "");
  // A listener that fails holds up neither the next recording nor the next message.
  lua("voice.isPlaying, voice.PlaySoundNameKey = true, 'three' voice.CurSoundFinishCallBack = function() error 'an accident' end");
  EXPECT_EQ(lua("return voice:StartRecord(nil, nil, 1), voice.PlaySoundNameKey"), "true ");
}

}  // namespace
}  // namespace dance
