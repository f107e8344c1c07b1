// Two clients of the sample game, whose players meet at its server.
#include <fstream>
#include <optional>

#include "sample_phone.h"
#include "server/game_client.h"

namespace dance {
namespace {

/// The test's questions arrive as numbered files. Each one is run in every frame until it returns an answer.
constexpr char script[] = R"(
require 'Lua.Interface.Visitor'
local folder, count = os.getenv 'QUESTIONS', 1

--- Whether a screen is open, and all of its parts have come in.
local function stands(screen)
  local object = Screen.Find(screen)
  if not object.activeInHierarchy then return false end
  for _, part in ipairs(object:GetComponent(Host.LuaBehaviourAll).luaClass.parts) do
    local at = part.object.transform.localPosition
    if not part.place or math.abs(at.x - part.place.x) + math.abs(at.y - part.place.y) > 0.01 then return false end
  end
  return true
end
function seen(path)
  local object = stands(path:match '^%w+') and Screen.Find(path)
  return object and object.activeInHierarchy and object
end

function text(path) return seen(path) and Screen.Find(path):GetComponent(Host.UILabel).text end
function told(text) return Screen.Find 'Tips/Tip/Text':GetComponent(Host.UILabel).text == text end
function write(path, text)
  local field = seen(path)
  if field then field:GetComponent(Host.UIInput).text = text end
  return field
end
function tap(path, how)
  local button = seen(path)
  if not button or Screen.Find 'Shield'.activeSelf then return end
  local camera = Host.GlobalScriptInstanceMgr.Instance._UIRoot.transform:Find 'UICamera'.sceneObject:GetComponent(Host.Camera)
  local place = camera:WorldToScreen(button.transform.position)
  Host.ScriptFinger[how or 'Tap'](Vector2(place.x, place.y))
  return true
end
--- Lists begin to slide soon after they have changed.
local place, still = nil, 0
function rests(path)
  local before, object = place, seen(path)
  place = object and tostring(object.transform.position)
  still = place and place == before and still + 1 or 0
  return still == 20  -- frames
end
--- In a label that can't be seen yet.
function fill(path, text)
  Screen.Find(path):GetComponent(Host.UILabel).text = text
  return true
end
function agree() return MessageBoxEvent.IsOpen() and (Host.MessageBox.Instance:OK() or true) end

Lobby.waits = true
-- The phone's SDK answers in the next frame, however long the game has taken to load.
local patience = ClientLogin.patience
ClientLogin.patience = 0.1
Host.MainLoopScript.AddNextFrameCallHandler(function() ClientLogin.patience = patience end, nil, 3, false)
Host.MainLoopScript.AddUpdateHandler(EUpdatePriority.Realtime, function()
  local file = io.open(folder .. '/' .. count)
  if not file then return end
  local good, answer = pcall(load('return ' .. file:read 'a'))
  file:close()
  if not (good and answer) then return end
  print('answer ' .. count .. ': ' .. tostring(answer))
  count = count + 1
end))";

// A running client that the test controls through its questions. Here and in the script the
// numbers count up from 1, so a question has to be answered before the next one is looked at. Nil
// and false don't count as answers: a condition simply waits until it holds, and a call that
// returns nothing needs "or true" behind it. A question with a mistake in its Lua is repeated in
// the same way, and shows up as one without an answer.
class Player : public Program {
 public:
  Player(const Server& server, const std::string& folder, const std::string& name)
      : Program("client", prepared(server, folder, name)), questions_(folder + "/" + name) {}

  std::string ask(const std::string& question) {
    const std::string number = std::to_string(++asked_), key = "answer " + number + ": ";
    // The stream is closed at the end of this statement, so the file is complete before it gets
    // its number. Renaming it within the folder keeps the client from reading half a question.
    std::ofstream(questions_ + "/new") << question;
    std::filesystem::rename(questions_ + "/new", questions_ + "/" + number);
    if (!says(key)) throw std::runtime_error("no answer to " + question + " but:\n" + output());
    // The colon belongs to the key, so that "answer 1: " isn't found in "answer 11: ". Of an
    // answer with several lines the first one is returned.
    const std::string all = output(), answer = all.substr(all.find(key) + key.size());
    return answer.substr(0, answer.find('\n'));
  }
  /// Taps the buttons one after the other, each as soon as it is visible.
  void tap(const std::vector<std::string>& buttons) {
    // The script returns nothing while the button is hidden or the shield is up, so each tap waits
    // for what the last one has opened.
    for (auto& button : buttons) ask("tap '" + button + "'");
  }
  // Has no answer until the player is logged in, so this also waits for a login.
  std::string id() { return ask("ClientNetwork.player and ClientNetwork.player.Id"); }

 private:
  // Runs before the base class gets its arguments, so it is static and the environment is set
  // before the client starts.
  static Arguments prepared(const Server& server, const std::string& folder, const std::string& name) {
    const std::string own = folder + "/" + name;
    std::filesystem::create_directory(own);
    // A client that starts again under the same name counts from 1 once more and would run the old
    // questions. They have no gaps, so the first missing number is the end.
    for (int old = 1; std::filesystem::remove(own + "/" + std::to_string(old)); ++old) {}
    ::setenv("QUESTIONS", own.c_str(), 1);
    // The data goes into the player's own folder, where a client started later under the same name
    // finds it again.
    return {"--server", server.address(), "--package", folder + "/package", "--data", own, "--size", "640x360", "--frames", "99999", "--phone", samplePhone(own, name)};
  }

  const std::string questions_;
  // Goes up before it is used, so the first question is number 1, like the script's count.
  int asked_ = 0;
};

struct Friends : testing::Test {
  Friends() {
    ::unsetenv("DISPLAY");
    ::unsetenv("WAYLAND_DISPLAY");
    // Puts the script into the game that the clients load. It is packed before a test creates its
    // first player.
    packPlayed(folder.path, script);
  }
  const TempFolder folder;
};

TEST_F(Friends, MeetAtTheServer) {
  // Optional, because the server has to go away and come back while both clients keep running.
  std::optional<Server> server;
  server.emplace(Arguments{folder / "served"});
  Player rain(*server, folder.path, "小雨"), snow(*server, folder.path, "小雪");
  const std::string people = "Friends/Middle/List/Rows/", lines = "Chat/Middle/Lines/";
  // Written before anybody has logged in; once the names are known, each @me has to become the
  // player's name.
  rain.ask("fill('Lobby/Left/Notice', '@me, @me!')");
  for (auto* player : {&rain, &snow}) player->tap({"Login/Middle/Servers/Enter"});
  const std::string rainsId = rain.id(), snowsId = snow.id();
  EXPECT_EQ(rain.ask("text 'Lobby/Left/Notice'"), "小雨, 小雨!") << "filled before anybody knew the name";

  // The server's words are in the player's language.
  snow.ask("Language.Choose(LanguageType.English) or true");
  snow.tap({"Lobby/BottomRight/Shop"});
  EXPECT_EQ(snow.ask("text 'Shop/Middle/Goods/Rows/1/Name'"), "Lemon dress");
  snow.tap({"Shop/TopLeft/Back", "Lobby/Right/Friends", "Friends/TopLeft/Back"});

  // One writes, the other reads it.
  rain.tap({"Lobby/Right/Friends"});
  rain.ask("write('Friends/Middle/Field', '雪')");
  rain.tap({"Friends/Middle/Search", people + snowsId, "Friends/Middle/Details/Befriend", "Friends/Middle/Details/Whisper"});
  // In English, as this player has chosen. The other client keeps its language, so its messages
  // below are Chinese.
  EXPECT_EQ(snow.ask("told 'You and 小雨 are friends now!'"), "true");
  rain.ask("write('Chat/Middle/Field', '<LK:Lobby.Dress>@me')");
  EXPECT_EQ(rain.ask("text 'Chat/Middle/Field/Text'"), "<LK:Lobby.Dress>@me") << "as it was typed";
  rain.tap({"Chat/Middle/Send"});
  EXPECT_EQ(snow.ask("text 'Lobby/Right/Friends/New/Count'"), "1");
  snow.tap({"Lobby/Right/Friends", people + rainsId, "Friends/Middle/Details/Whisper"});
  // What arrives has other characters for the opening bracket and the @. Otherwise the reader
  // would see a link, and his own name in place of @me.
  EXPECT_EQ(snow.ask("text '" + lines + rainsId + "/Text'"), "‹LK:Lobby.Dress>＠me");
  snow.tap({"Chat/TopLeft/Back", "Friends/TopLeft/Back"});
  EXPECT_EQ(snow.ask("seen 'Lobby/Right/Friends' and not seen 'Lobby/Right/Friends/New'"), "true") << "all is read";

  // What a stranger has whispered can still be read once he has left.
  std::string moons;
  {
    GameClient moon(*server);
    moons = std::to_string(moon.login("小月").you.id);
    // Waiting for the answer makes sure that the server has taken the whisper before the
    // connection closes.
    moon.ask<server::Said>(server::Say{2, std::stoll(snowsId), "回头见"});
  }
  snow.tap({"Lobby/Right/Friends", people + moons, "Friends/Middle/Details/Whisper"});
  EXPECT_EQ(snow.ask("text '" + lines + moons + "/Text'"), "回头见");
  snow.tap({"Chat/TopLeft/Back", "Friends/TopLeft/Back"});

  // A player who is in a guild is asked before he joins another. What he hasn't sent to the first one isn't for the second.
  const auto joins = [](const char* guild) { return "Guild/Middle/Guilds/Rows/" + std::string(guild) + "/ButtonGroup/ApplyJoinButton"; };
  snow.tap({"Lobby/Right/Guild", joins("1"), "Guild/Middle/Talk"});
  snow.ask("write('Chat/Middle/Field', '今晚练舞吗?')");
  snow.tap({"Chat/TopLeft/Back", joins("2")});
  snow.ask("agree()");
  // Waits until the guilds have changed places: the second can't be joined any more and the first
  // can. The talk opened next is then the new guild's.
  snow.ask("not seen '" + joins("2") + "' and seen '" + joins("1") + "'");
  snow.tap({"Guild/Middle/Talk"});
  // An empty text is true in Lua, so it counts as an answer.
  EXPECT_EQ(snow.ask("seen('Chat/Middle/Field'):GetComponent(Host.UIInput).text"), "");
  snow.tap({"Chat/TopLeft/Back", "Guild/TopLeft/Back"});

  // One player leaves while the other is writing to him: the text stays in its field. Tags in a name are shown as plain text.
  std::string stars;
  {
    GameClient star(*server);
    const auto id = star.login("[ff0000]<LK:x>@me").you.id;
    stars = people + std::to_string(id);
    // Makes the stranger one of rain's friends, so that he is in the list opened next.
    star.ask<server::Friends>(server::Befriend{std::stoll(rainsId)});
    rain.tap({"Chat/TopLeft/Back", "Friends/Middle/Own"});
    EXPECT_EQ(rain.ask("text '" + stars + "/Name'"), "［ff0000]‹LK:x>＠me");
    rain.tap({stars, "Friends/Middle/Details/Whisper"});
    rain.ask("write('Chat/Middle/Field', '还在吗?')");
  }
  // Waits until the client knows that he has left. Cutting the list's path off leaves his id.
  rain.ask("not People.Get(tonumber('" + stars.substr(people.size()) + "')).Here");
  rain.tap({"Chat/Middle/Send"});
  EXPECT_EQ(rain.ask("told '对方不在线'"), "true");
  EXPECT_EQ(rain.ask("seen('Chat/Middle/Field'):GetComponent(Host.UIInput).text"), "还在吗?");
  rain.tap({"Chat/TopLeft/Back"});
  EXPECT_EQ(rain.ask("text '" + stars + "/State'"), "离开");

  // The server goes away and comes back: both players are in again, but it doesn't know the guest whose details are open.
  const std::string said = server->output(), web = server->address();
  // Takes the number behind the last colon; atoi stops at whatever follows it.
  const auto port = [](const std::string& address) { return std::to_string(std::atoi(address.c_str() + address.rfind(':') + 1)); };
  // Has to be read while the server still runs. The new one gets the same two ports, since the
  // clients go on looking for it there.
  const Arguments again{folder / "served", "--port", port(web), "--game-port", port(said.substr(0, said.find('\n')))};
  server.reset();
  // Waits until both clients have noticed that the server is gone.
  for (auto* player : {&rain, &snow}) EXPECT_EQ(player->ask("not ClientNetwork.player"), "true");
  rain.ask("write('Friends/Middle/Field', '雪')");
  rain.tap({"Friends/Middle/Search"});
  EXPECT_EQ(rain.ask("told '没有发出去'"), "true");
  // Danced and won without a server, so the client has to keep the result until it is connected
  // again.
  rain.ask("Balances.BeginDance() or Balances.Win(260) or true");
  server.emplace(again);
  for (auto* player : {&rain, &snow}) EXPECT_NE(player->id(), "");
  // The server that has come back doesn't know this guest, so his details say that he no longer
  // exists, and the buttons for him are gone.
  EXPECT_EQ(rain.ask("text 'Friends/Middle/Details/State' == '不在了'"), "true");
  EXPECT_EQ(rain.ask("not seen 'Friends/Middle/Details/Whisper' and not seen 'Friends/Middle/Details/Befriend'"), "true");

  // The player gets what he won meanwhile. A line that is too long for a frame isn't sent, but the next one is.
  EXPECT_TRUE(server->says("message 22"));
  rain.tap({"Friends/TopLeft/Back"});
  // The 260 coins won meanwhile on top of 5000.
  EXPECT_EQ(rain.ask("text 'Lobby/TopLeft/Coins/Amount'"), "5260");
  rain.tap({"Lobby/BottomRight/Chat", "Chat/Middle/Tabs/World"});
  rain.ask("seen('Chat/Middle/Field'):GetComponent(Host.UIInput).text == ''");  // the unsent text was for one player alone
  // Each of these characters takes three bytes in UTF-8. The 90,000 bytes are more than the 65,535
  // that a frame's length can express.
  rain.ask("write('Chat/Middle/Field', ('舞'):rep(30000))");
  rain.tap({"Chat/Middle/Send"});
  EXPECT_EQ(rain.ask("told '最多 60 个字'"), "true");
  snow.tap({"Lobby/BottomRight/Chat", "Chat/Middle/Tabs/World"});  // gives the Send button time to accept another tap
  rain.ask("write('Chat/Middle/Field', '又见面了')");
  rain.tap({"Chat/Middle/Send"});
  EXPECT_EQ(snow.ask("text '" + lines + rain.id() + "/Text'"), "又见面了");

  // The chat window is just full. The next line still comes into view, and its speaker can be tapped.
  GameClient star(*server), moon(*server);
  // Logs the client in and returns the path of its line in the chat, which is named after the
  // speaker's id.
  const auto lineOf = [&](GameClient& who, const char* name) { return lines + std::to_string(who.login(name).you.id); };
  const std::string last = lineOf(star, "小星"), next = lineOf(moon, "小月");
  for (auto* text : {"今晚八点谁想和我一起去星光大厅跳舞? 新的舞裙已经准备好了, 大家都来吧!", "好", "好"})
    star.ask<server::Said>(server::Say{0, 0, text});
  // The list has to stand still for 20 frames first, so that the next message arrives in a window
  // that is full and at rest.
  snow.ask("rests '" + last + "'");
  moon.ask<server::Said>(server::Say{0, 0, "我也来"});
  snow.ask("rests '" + next + "'");
  // Tapping works by the place on the screen, so the face has to be in view and no longer moving.
  snow.tap({next + "/Face", "Friends/TopLeft/Back"});

  // Errors in scripts appear in the output and needn't stop the game, so a test that got this far
  // may still have had some.
  for (auto* player : {&rain, &snow}) EXPECT_EQ(player->output().find("Exception"), std::string::npos) << player->output();
}

TEST_F(Friends, FindEachOtherAgainAfterSilence) {
  Server server({folder / "served", "--patience", "1", "--fault", "stall:game 3:1"});  // the server stalls in its first echo
  // Optional, because this phone is ended and started again below.
  std::optional<Player> phone;
  // Refers to the client inside the optional, so it mustn't be used after the reset below.
  Player& rain = phone.emplace(server, folder.path, "小雨");
  rain.ask("rawset(ClientNetwork, 'pulse', 1)");
  rain.tap({"Login/Middle/Servers/Enter", "Lobby/Right/Friends"});
  const std::string id = rain.id(), wish = "seen('Friends/Middle'):GetComponent(Host.FriendUIBtnEvent).luaClass:Wish";
  // Wished for while the client still believes in its connection, though the server has stalled.
  // These wishes have to survive until the next login.
  rain.ask("ClientNetwork.player and (" + wish + "(1, false) or " + wish + "(2, false) or true)");
  // Waits until the client has given up the connection. The id asked for next then comes from a
  // new login.
  rain.ask("not ClientNetwork.player");
  EXPECT_EQ(rain.id(), id) << "once the client has noticed";
  EXPECT_EQ(rain.ask("People.IsFriend(1) and People.IsFriend(2)"), "true") << "what he has wished for meanwhile";

  GameClient snow(server);
  snow.login("小雪");
  // Makes the test's client a friend, so that it hears when the player goes and comes.
  snow.ask<server::Friends>(server::Befriend{std::stoll(id)});
  // Without its pulse the client is silent, so this time it is the server that ends the connection
  // first. The client then logs in by itself, which gives the two pieces of news below.
  rain.ask("ClientNetwork.instance.component:Unschedule 'pulse' or true");
  EXPECT_FALSE(snow.hear<server::PlayerChanged>().who.here);
  EXPECT_TRUE(snow.hear<server::PlayerChanged>().who.here);
  EXPECT_EQ(rain.id(), id) << "once the server has: by his proof, for his name alone is not enough";
  EXPECT_EQ(rain.output().find("Exception"), std::string::npos) << rain.output();

  // The loop begins in the next frame, so this question is still answered. Afterwards the client
  // hangs with its connection open, and the server can tell only by the silence.
  rain.ask("Host.MainLoopScript.AddNextFrameCallHandler(function() while true do end end, nil, 1, false) or true");
  EXPECT_FALSE(snow.hear<server::PlayerChanged>().who.here);
  phone.reset();  // as when a phone ends the game in the background to free its memory
  phone.emplace(server, folder.path, "小雨").tap({"Login/Middle/Servers/Enter"});
  // The new client can have the old id only through what the first one left in its data folder.
  EXPECT_EQ(phone->id(), id);
}

TEST_F(Friends, HearEachOther) {
  // The upload fails twice, in two ways, and so the message box has to be confirmed twice below.
  Server server({folder / "served", "--fault", "error:upload.do:1", "--fault", "refuse:upload.do:1", "--fault", "refuse:game 11:1"});
  Player rain(server, folder.path, "小雨"), snow(server, folder.path, "小雪");
  for (auto* player : {&rain, &snow}) player->tap({"Login/Middle/Servers/Enter", "Lobby/BottomRight/Chat"});
  const std::string line = "Chat/Middle/Lines/" + rain.id() + "/Voice", voice = "SoundRecord.instance.component.";

  rain.ask("tap('Chat/Middle/Voice', 'Press')");
  // The button stays pressed until more than a second has been recorded.
  rain.ask("seen 'Chat/Middle/Talking' and GlobalValue.ServerSysTime_F > SoundRecord.instance.began + 1");
  rain.ask("tap('Chat/Middle/Voice', 'Release')");
  rain.ask("agree()");  // to try again after the server's error page, and once more after it has hung up
  rain.ask("agree()");

  snow.ask("rests '" + line + "'");
  snow.tap({line});
  // The music is turned down while the voice plays, and has to be up again once it has ended.
  snow.ask(voice + "isPlaying and Host.SoundTools.m_MusicPlay.SoundPlayer.volume < 0.1");
  snow.ask("not " + voice + "isPlaying and Host.SoundTools.m_MusicPlay.SoundPlayer.volume > 0.1");
  // Returns the bytes of a player's recorded sound. Without one, the text contains the player's
  // name, so two missing files don't count as equal.
  const auto kept = [&](const std::string& player) {
    for (auto& file : std::filesystem::recursive_directory_iterator(folder / player))
      if (file.path().parent_path().filename() == "UserSound") {
        std::ifstream voice(file.path(), std::ios::binary);
        return std::string(std::istreambuf_iterator<char>(voice), {});
      }
    return player + " has no voice";
  };
  EXPECT_EQ(kept("小雪"), kept("小雨"));
  // The speaker's connection broke before his message came back to him. It comes over the next one, and nobody gets it twice.
  for (auto* player : {&rain, &snow}) EXPECT_EQ(player->ask("#Talks.Of 'World' > 0 and #Talks.Of 'World'"), "1");
  for (auto* player : {&rain, &snow}) EXPECT_EQ(player->output().find("Exception"), std::string::npos) << player->output();
}

TEST_F(Friends, HaveTheirOwnDressesAndTalksOnTheSamePhone) {
  Server server({folder / "served"});
  // Both accounts exist before the phone starts, so the test is about changing between them.
  const std::string token = registered(server, "player_01"), another = registered(server, "player_02");
  Player phone(server, folder.path, "小雨");
  // Changes the account on the same phone. From the login screen it opens the account's form,
  // confirms the question if there is one, and enters the lobby.
  const auto enter = [&](const std::string& account) {
    phone.tap({"Login/Middle/Servers/Other"});
    phone.ask("agree() or seen 'Login/Middle/Account/Name'");  // only a player with an account is asked
    phone.ask("write('Login/Middle/Account/Name', '" + account + "')");
    phone.ask("write('Login/Middle/Account/Password', 'secret_1')");
    phone.tap({"Login/Middle/Account/Enter", "Login/Middle/Servers/Enter"});
  };
  enter("player_01");
  phone.tap({"Lobby/BottomLeft/Dress"});
  phone.ask("told '商店里还有别的舞裙'");
  phone.tap({"Lobby/BottomRight/Shop", "Shop/Middle/Goods/Rows/2"});
  // Asks for two of the dress and still gets a count of 1, as a dress can be bought only once.
  EXPECT_EQ(phone.ask("Cart.Count(2) > 0 and (Cart.Set(2, 2) or Cart.Count(2))"), "1");
  phone.tap({"Shop/Middle/Cart/Buy"});
  phone.ask("agree()");
  // Waits for the server's receipt, since the dress can be worn only when it is owned.
  phone.ask("seen 'Shop/Middle/Goods/Rows/2/Owned'");
  phone.tap({"Shop/TopLeft/Back", "Lobby/BottomLeft/Dress"});
  phone.ask("Lobby.Outfit() == 'Sky'");

  // The player goes on with another phone, and leaves something in this one's cart and in a text field.
  phone.ask("Cart.Set(5, 1) or true");
  phone.tap({"Lobby/BottomRight/Chat"});
  phone.ask("write('Chat/Middle/Field', '秘密')");
  phone.tap({"Chat/TopLeft/Back"});
  GameClient snow(server);
  snow.login("小雪");
  constexpr int whisper = 2;
  snow.ask<server::Said>(server::Say{whisper, std::stoll(phone.id()), "悄悄话"});
  // Makes sure that the whisper is there, or its absence for the next account would prove nothing.
  phone.ask("Talks.New() == 1");
  GameClient elsewhere(server);
  // The same account on another connection puts this phone out, which its message box tells.
  elsewhere.login("", token);
  // Checks first that the box is open, so agree() succeeds at once and the dance isn't repeated in
  // the next frame. The 30 coins are won while the account is in use elsewhere.
  phone.ask("MessageBoxEvent.IsOpen() and (Balances.BeginDance() or Balances.Win(30) or agree())");
  enter("player_02");
  // The outfit, the cart, the talks and their count have to be the new account's. The text field
  // is checked separately below.
  phone.ask("Lobby.Outfit() == 'Rose' and #Cart.lines == 0 and #Talks.partners == 0 and Talks.New() == 0");
  phone.ask("Visitor.Script 'Chat'.field.text == ''");
  phone.tap({"Lobby/BottomLeft/Dress"});
  phone.ask("told '商店里还有别的舞裙'");

  // A player who dances very well wins a dress.
  phone.ask("Screen.current:ChangeTo 'Show' or true");
  // Waits for the end of the show and sets the score directly, so the prize doesn't depend on how
  // the dance went.
  phone.ask("Screen.current.endShow and rawset(Screen.current.notes.judge, 'score', 6000) and (Screen.current:Finish() or true)");
  phone.ask("seen 'Result' and (Screen.current:ChangeTo 'Prizes' or true)");
  phone.ask("seen 'Prizes' and Visitor.Script 'Prizes'.item.activeSelf");
  phone.tap({"Prizes/Right/Back", "Lobby/BottomLeft/Dress"});
  phone.ask("Lobby.Outfit() == 'Plum'");
  // This client is gone at the end of the statement, but its login is enough to put the phone out.
  GameClient(server).login("", another);
  phone.ask("agree()");
  enter("player_01");
  // The first account has its dress again, not the one that the other has won. Of the 3530 coins,
  // 30 are from the dance after the disconnection.
  phone.ask("Lobby.Outfit() == 'Sky' and Balances.Coins == 3530");  // includes what he won while he was disconnected
  EXPECT_EQ(phone.output().find("Exception"), std::string::npos) << phone.output();
}

}  // namespace
}  // namespace dance
