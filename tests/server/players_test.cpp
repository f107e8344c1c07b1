// What players of the game server hear of each other.
#include <fstream>
#include <optional>
#include <regex>

#include "server/game_client.h"

namespace dance {
namespace {

// Lets test clients act as players at a real server and checks what each side is told. A fixture's
// folder and server are new for each test, so names, friends and stock don't carry over. The order
// of the calls matters: a message left unheard is returned by the next call that wants its type,
// in place of a newer one. The test of the messages' fields stands apart, as it compares C++
// structures with the schema and needs no server.
class Players : public testing::Test {
 protected:
  const TempFolder folder;
  Server server{{folder / "served"}};
};

TEST_F(Players, FindEachOther) {
  GameClient rain(server), snow(server);
  rain.login("小雨");
  const auto id = snow.login("小雪").you.id;

  const auto found = rain.ask<server::Friends>(server::AskFriends{"雪"});
  // Ends the test here if nobody is found, since the next line reads the first element.
  ASSERT_EQ(found.players.size(), 1u);
  EXPECT_EQ(found.players[0].id, id);
  // No client of this test uses such a name, so the server has to know that player by itself.
  EXPECT_EQ(rain.ask<server::Friends>(server::AskFriends{"mIRA"}).players.size(), 1u) << "as phones write it";
  EXPECT_EQ(rain.ask<server::Friends>(server::Befriend{id}).players.size(), 1u);
  ASSERT_EQ(snow.hear<server::Friends>().players.size(), 1u) << "hears of it";

  snow.ask<server::Guilds>(server::JoinGuild{2});
  // Has to be heard before the news of the picture below: both are PlayerChanged, and this one
  // comes first.
  EXPECT_EQ(rain.hear<server::PlayerChanged>().who.guild, "回声 Echo Hall");
  snow.ask<server::PlayerChanged>(server::ShowFace{"20240105_213004_2_1_1"});
  // A picture's name that is a path isn't taken over: the answer still has the picture set before.
  EXPECT_EQ(snow.ask<server::PlayerChanged>(server::ShowFace{"../../boot"}).who.picture, "20240105_213004_2_1_1");
  EXPECT_EQ(rain.hear<server::PlayerChanged>().who.picture, "20240105_213004_2_1_1");
  const auto members = snow.ask<server::Guilds>(server::AskGuilds{2}).members;
  EXPECT_TRUE(std::ranges::any_of(members, [&](auto& each) { return each.id == id && each.here; }));
}

TEST_F(Players, CanBeToldApart) {
  GameClient rain(server), other(server), third(server), nobody(server);
  EXPECT_EQ(rain.login("小雨").you.name, "小雨");
  EXPECT_EQ(other.login("小雨").you.name, "小雨 2");
  // Without its blanks this name is "小雨 2", which the second client has already, so it gets a
  // number of its own. A name of nothing but blanks, as in the next case, is replaced by a default
  // one.
  EXPECT_EQ(third.login(" 小雨\u3000\u200b 2\u00a0").you.name, "小雨 2 2") << "blanks make no other name";
  EXPECT_EQ(nobody.login("\u3000\u3164").you.name, "舞者");
}

TEST_F(Players, AreAwayOnceTheirConnectionEnds) {
  GameClient rain(server);
  rain.login("小雨");
  std::int64_t id = 0;
  {
    // The end of this block closes the connection, which is how the player leaves.
    GameClient snow(server);
    id = snow.login("小雪").you.id;
    rain.ask<server::Friends>(server::Befriend{id});
  }
  const auto news = rain.hear<server::PlayerChanged>().who;
  EXPECT_EQ(news.id, id);
  EXPECT_FALSE(news.here);
  EXPECT_EQ(rain.ask<server::Said>(server::Say{2, id, "还在吗?"}).refusal, server::PartnerAway);
  // The name is enough to be the same player again, because this client has sent no echo.
  // AloneHaveWhatIsTheirs shows the other case.
  GameClient snow(server);
  EXPECT_EQ(snow.login("小雪").you.id, id) << "is the same when coming back";
  EXPECT_TRUE(rain.hear<server::PlayerChanged>().who.here);
}

/// A phone that changes its network logs in again before the server knows that its last connection is dead.
TEST_F(Players, AreTheSameOnAnotherNetwork) {
  // The two clients that log in first fill this line. The player can come back to it only if his
  // dead connection gives up its place.
  constexpr int lineForTwo = 10013;
  GameClient snow(server), dead(server);
  snow.login("小雪", "", lineForTwo);
  const auto before = dead.login("player_01", "", lineForTwo);
  // Connects before the next client but logs in after it, like a login that was delayed on its
  // way. The server has to turn it away, although its proof is right.
  GameClient late(server);
  const std::string token = registered(server, "player_01");  // the guest has to give up the name
  GameClient next(server);
  for (int i = 0; i < 2; ++i) {
    // The name belongs to an account by now, so it is the proof that makes him the same guest. The
    // second round repeats the login on the same connection and has to change nothing.
    const auto after = next.login("player_01", "", lineForTwo, before.proof);
    EXPECT_EQ(after.refusal, 0) << "he has a place there";
    EXPECT_EQ(after.you.id, before.you.id);
    EXPECT_EQ(after.proof, before.proof) << "as long as he may not have heard of another";
  }
  EXPECT_THROW(late.login("player_01", "", lineForTwo, before.proof), std::runtime_error) << "was on its way for long";
  EXPECT_EQ(next.ask<server::Said>(server::Say{0, 0, "还在"}).refusal, 0);

  GameClient account(server), stranger(server);
  // The token leads to the account, which is another player than the guest who had the same name.
  const auto owner = account.login("player_01", token);
  EXPECT_NE(owner.you.id, before.you.id);
  EXPECT_NE(stranger.login("player_01", "", 0, owner.proof).you.id, owner.you.id) << "an account needs its token";
}

TEST_F(Players, AreAwayWhenTheirLineIsSilent) {
  // The short patience lets the server give up a silent connection well within the ten seconds
  // that hear() waits.
  const Server hasty({folder / "served", "--patience", "1"});
  GameClient old(hasty), snow(hasty);
  old.login("小雨");  // an older client: it sends no echoes, so its silence proves nothing
  const auto before = snow.login("小雪");
  old.ask<server::Friends>(server::Befriend{before.you.id});
  // After this single echo the client says nothing more, and from then on its silence counts. The
  // older client has been just as silent, but has to stay connected to hear the news.
  snow.send(server::frame(server::echo, std::string(1, '\0')));
  EXPECT_FALSE(old.hear<server::PlayerChanged>().who.here);

  GameClient again(hasty);
  EXPECT_EQ(again.login("小雪").you.id, before.you.id) << "may not have heard of a proof";
  EXPECT_TRUE(old.hear<server::PlayerChanged>().who.here);
}

TEST_F(Players, AloneHaveWhatIsTheirs) {
  GameClient rain(server), stranger(server), again(server);
  const auto id = rain.login("小雨").you.id;
  // Optional, so that the connection can be closed in the middle of the test.
  std::optional<GameClient> snow(server);
  const auto before = snow->login("小雪");
  snow->send(server::frame(server::echo, std::string(1, '\0')));  // only clients that keep their proofs send echoes
  snow->ask<server::Friends>(server::Befriend{id});
  snow.reset();
  // Waits until the server has noticed the end of the connection. Otherwise the stranger could get
  // another id merely because the name was still in use.
  EXPECT_FALSE(rain.hear<server::PlayerChanged>().who.here);
  EXPECT_NE(stranger.login("小雪").you.id, before.you.id) << "a name proves nothing";
  EXPECT_EQ(again.login("小雪", "", 0, before.proof).you.id, before.you.id);
}

TEST_F(Players, HearWhatIsMeantForThem) {
  GameClient rain(server), snow(server), star(server);
  rain.login("小雨");
  const auto id = snow.login("小雪").you.id;
  star.login("[ff0000]<LK:Lobby.Dress>星");
  // The values go into the message as they are: 0 for the world, 1 for the guild and 2 for one
  // player.
  enum { World, Guild, Whisper };
  EXPECT_EQ(rain.ask<server::Said>(server::Say{Guild, 0, "大家好"}).refusal, server::NoGuildYet);
  for (auto* member : {&rain, &star}) member->ask<server::Guilds>(server::JoinGuild{1});

  // The next message that each of them gets is the one meant for them.
  rain.ask<server::Said>(server::Say{Whisper, id, "悄悄话"});
  // Whispered before, so a whisper that went to the wrong player would be the first thing star
  // hears. Guild talk that reached snow would turn up in place of the world's message below.
  rain.ask<server::Said>(server::Say{Guild, 0, "舞团的话"});
  EXPECT_EQ(snow.hear<server::Said>().text, "悄悄话");
  EXPECT_EQ(star.hear<server::Said>().text, "舞团的话");
  star.ask<server::Said>(server::Say{World, 0, "<LK:Lobby.Dress>[9fe8ff]点\\n我[-]<->[882031]", "../../boot"});
  // Takes star's message out of the way, or the next question would get it as its answer.
  rain.hear<server::Said>();
  const auto said = snow.hear<server::Said>();
  // The first colour is ended by [-] and stays. The second one has no end, so its bracket is
  // replaced, as are the backslash and each opening angle bracket.
  EXPECT_EQ(said.text, "‹LK:Lobby.Dress>[9fe8ff]点＼n我[-]‹->［882031]") << "ended colours are fine, tags and line breaks are not";
  // The name is cut as well: 8 characters of colour and 16 of link make 24, and the last character
  // is gone.
  EXPECT_EQ(said.from.name, "［ff0000]‹LK:Lobby.Dress>");
  EXPECT_EQ(said.voice, "") << "its key would be a path";

  // Still fits into a frame, whose two length bytes reach up to 65,535, so it is the text itself
  // that is refused.
  const auto tooLong = rain.ask<server::Said>(server::Say{World, 0, std::string(30'000, 'a')});
  EXPECT_EQ(tooLong.refusal, server::TextTooLong);
  EXPECT_EQ(rain.ask<server::Said>(server::Say{World, 0, "\u3000\u3000"}).refusal, server::NothingSaid);
  EXPECT_EQ(rain.ask<server::Said>(server::Say{World, 0, "短"}).refusal, 0);
  EXPECT_EQ(snow.hear<server::Said>().text, "短") << "nothing of the long one";
}

TEST_F(Players, BuyWhatIsThereAndWhatTheyCanPay) {
  GameClient rain(server), snow(server);
  const auto before = rain.login("小雨").money;
  snow.login("小雪");
  const auto goods = rain.ask<server::Goods>(server::AskGoods{}).all;
  const auto horn = std::ranges::find(goods, 1, &server::Good::left);
  const auto soldOut = std::ranges::find(goods, 0, &server::Good::left);
  ASSERT_TRUE(horn != goods.end() && soldOut != goods.end());

  // Two lines for the same good have to be added up, as both pass when looked at alone. The count
  // of two billion exceeds 32 bits once a piece costs two coins. These orders have the number 1,
  // like the good one below: a refused order must not use up its number.
  const std::vector<std::vector<server::OrderLine>> refused{{}, {{4711, 1}}, {{soldOut->id, 1}}, {{horn->id, 2}},
                                                            {{horn->id, 1}, {horn->id, 1}}, {{1, -1}}, {{1, 0}}, {{5, 500}},
                                                            {{5, 1}, {1, 2'000'000'000}},
                                                            {{1, 2}}, {{1, 1}, {1, 1}}};  // only one of each dress is allowed
  for (auto& lines : refused) {
    const auto receipt = rain.ask<server::Receipt>(server::Order{1, lines});
    EXPECT_NE(receipt.refusal, 0) << "case " << &lines - refused.data();
    EXPECT_EQ(receipt.money.coins, before.coins);
    EXPECT_TRUE(receipt.owned.empty());
  }
  // The second round repeats an order by its number and has to get the same receipt. Carried out
  // again, it would find the horn sold out.
  for (int i = 0; i < 2; ++i) {
    const auto receipt = rain.ask<server::Receipt>(server::Order{1, {{horn->id, 1}}});
    EXPECT_EQ(receipt.refusal, 0);
    EXPECT_EQ(receipt.money.coins, before.coins - horn->coins) << "carried out once";
  }
  // Numbers count for each player separately, or this order would be taken for a repetition of the
  // other player's.
  EXPECT_EQ(snow.ask<server::Receipt>(server::Order{1, {{horn->id, 1}}}).refusal, server::SoldOut) << "the other has it";

  // The new number makes the second order a purchase of its own, which is refused because the
  // dress is owned already.
  const server::Order dress{2, {{1, 1}}}, another{3, {{1, 1}}};
  EXPECT_EQ(snow.ask<server::Receipt>(dress).refusal, 0);
  EXPECT_EQ(snow.ask<server::Receipt>(another).refusal, server::OneEach);
  const auto owned = snow.ask<server::Goods>(server::AskGoods{}).owned;
  ASSERT_EQ(owned.size(), 1u);
  EXPECT_EQ(owned[0].count, 1);
}

TEST_F(Players, HaveWhatTheyWinByDancing) {
  const struct {
    std::int32_t claimed, counted;
  } dances[] = {{260, 260}, {-5000, 0}, {2'000'000'000, 1000}};
  for (auto& dance : dances) {
    // The claimed number is part of the name, so each case begins with a new player.
    GameClient rain(server);
    const std::int32_t coins = rain.login("小雨 " + std::to_string(dance.claimed)).money.coins;
    // Returns what has been won since the login, not by this call alone. For a claim of
    // 2,000,000,000 the results are 0, 0, 1000, 1000 and 1000.
    const auto win = [&](std::int64_t number) {
      const auto receipt = rain.ask<server::Receipt>(server::Win{number, dance.claimed});
      EXPECT_EQ(receipt.number, number);
      return receipt.money.coins - coins;
    };
    EXPECT_EQ(win(0), 0) << "without a dance";
    rain.ask<server::Dance>(server::Dance{1});
    EXPECT_EQ(win(2), 0) << "by another dance";
    for (int i = 0; i < 2; ++i) EXPECT_EQ(win(1), dance.counted) << "counted once";
    rain.ask<server::Dance>(server::Dance{2});
    EXPECT_EQ(win(2), dance.counted) << "nobody dances so fast";
  }
}

TEST_F(Players, AreOutWithTheirOwnBadFrames) {
  GameClient rain(server);
  rain.login("小雨");
  const std::string nested(20'000, '\x1c');  // structures in structures
  // The length is given because the text contains zero bytes, at the first of which it would
  // otherwise end. Its frame claims 2 bytes, fewer than the 4 it has.
  const std::string shorterThanItsHead("\0\2\0\1", 4), endlessText = "\x18\xff\xff\xff\xff\x0f";
  for (auto& bytes : {shorterThanItsHead, server::frame(99, ""), server::frame(server::AskFriends()),
                      server::frame(server::echo, nested), server::frame(server::Login::type, endlessText),
                      server::frame(server::Flood{100'000'000})}) {
    // Each bad frame gets a new connection, while the first player's stays open to show that the
    // others aren't disturbed.
    GameClient bad(server);
    bad.send(bytes);
    EXPECT_THROW(bad.hear<server::Welcome>(), std::runtime_error);
  }
  EXPECT_EQ(rain.ask<server::Said>(server::Say{0, 0, "还在"}).refusal, 0);
}

/// Returns the type's name, as the schema writes it.
template <class T>
std::string kinds() {
  constexpr auto kind = server::kindOf<T>();
  // Has to be decided while compiling, since types other than lists may have no value_type. A list
  // of lists is written by calling this again.
  if constexpr (kind == server::T_LIST) return "list<" + kinds<typename T::value_type>() + ">";
  return kind == server::T_BOOL     ? "bool"
         : kind == server::T_I32    ? "i32"
         : kind == server::T_I64    ? "i64"
         : kind == server::T_STRING ? "string"
                                    : "struct";
}
template <class T>
std::string fieldsOf() {
  T structure;
  // Joins the types in the order of fields(), each followed by a blank, such as "i64 string ". The
  // structure needs at least one field, or the fold over + doesn't compile.
  return std::apply([](auto&... each) { return ((kinds<std::remove_reference_t<decltype(each)>>() + ' ') + ...); },
                    structure.fields());
}

TEST(Messages, HaveTheFieldsOfTheScriptsSchema) {
  std::ifstream file(buildFolder().parent_path() / "sample/schemas/messagedefines.def");
  const std::string schema(std::istreambuf_iterator<char>(file), {});
  // Finds the structure in the schema and writes its types in the form of fieldsOf(). A structure
  // that isn't there gives an empty text, which equals none of the others.
  const auto written = [&](const std::string& name) {
    std::smatch body;
    std::regex_search(schema, body, std::regex("struct " + name + " \\{([^}]*)\\}"));
    // A copy with a name, because the iterators below point into it.
    const std::string text = body[1];
    std::string fields;
    const std::regex field("\\d+: (\\S+) ");
    for (std::sregex_iterator each(text.begin(), text.end(), field), end; each != end; ++each) fields += (*each)[1].str() + ' ';
    // Types that begin with a capital letter are structures, so "list<Player> " becomes
    // "list<struct> ". Names of fields aren't compared, only their types and order.
    return std::regex_replace(fields, std::regex("[A-Z]\\w+"), "struct");
  };
// The name serves both as the C++ type and as the structure's name in the schema, so the two have
// to be the same.
#define SAME(name) EXPECT_EQ(fieldsOf<server::name>(), written(#name)) << #name;
  SAME(Balances) SAME(Notice) SAME(Player) SAME(Login) SAME(Welcome) SAME(AskFriends) SAME(Friends) SAME(Befriend)
  SAME(PlayerChanged) SAME(AskPlayer) SAME(Say) SAME(Said) SAME(AskGuilds) SAME(Guild) SAME(Guilds) SAME(JoinGuild) SAME(AskGoods)
  SAME(Good) SAME(Goods) SAME(OrderLine) SAME(Order) SAME(Receipt) SAME(Dance) SAME(Win) SAME(ShowFace) SAME(Flood) SAME(Numbered)
#undef SAME
}

}  // namespace
}  // namespace dance
