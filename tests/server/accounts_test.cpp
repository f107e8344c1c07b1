// The account service, and what the server still knows after a restart.
#include <fstream>

#include "server/game_client.h"

namespace dance {
namespace {

// Two servers run one after the other on the same folder of players. What the second knows must
// come from the files there, and the token, the receipt and the first server's output are carried
// over to compare.
TEST(Accounts, LetAPlayerInAgainAfterTheServerWentAndCameBack) {
  const TempFolder folder;
  const Arguments options{folder / "served", "--keep", folder / "players"};
  std::string token, said;
  server::Receipt bought;
  {
    // The block ends the first server and its connection before the files are changed and the
    // second server starts.
    Server server(options);
    EXPECT_EQ(fetched(server, "account/check?name=player_01"), R"({"valid":"Y"})");
    token = registered(server, "player_01");
    EXPECT_EQ(fetched(server, "account/check?name=player_01"), R"({"valid":"N"})");
    GameClient player(server);
    EXPECT_EQ(player.login("", token).you.name, "player_01");
    bought = player.ask<server::Receipt>(server::Order{77, {{5, 2}}});
    EXPECT_EQ(bought.refusal, 0);
    said = server.output();
  }
  // The files are made to look a minute older, as if the server had been away that long. Without
  // this the two dances below would have had no time to pass.
  for (auto& file : std::filesystem::directory_iterator(folder / "players"))
    std::filesystem::last_write_time(file.path(), file.last_write_time() - std::chrono::minutes(1));
  Server server(options);
  GameClient player(server);
  const server::Welcome welcome = player.login("", token);
  EXPECT_EQ(welcome.you.name, "player_01");
  EXPECT_EQ(welcome.money.coins, bought.money.coins);
  // The order has the same number, 77, as before the restart. It must neither cost coins again nor
  // raise the count from 2 to 4.
  const auto again = player.ask<server::Receipt>(server::Order{77, {{5, 2}}});
  EXPECT_EQ(again.money.coins, bought.money.coins) << "the order is the same";
  ASSERT_EQ(again.owned.size(), 1u);
  EXPECT_EQ(again.owned[0].count, 2);
  // Each win adds 100 to the balance, so the second one expects 200 more than after the purchase.
  for (const std::int32_t dance : {1, 2}) {
    player.ask<server::Dance>(server::Dance{dance});
    EXPECT_EQ(player.ask<server::Receipt>(server::Win{dance, 100}).money.coins, bought.money.coins + 100 * dance)
        << "both were danced while the server was away";
  }

  for (auto& file : std::filesystem::directory_iterator(folder / "players"))
    said.append(std::istreambuf_iterator<char>(std::ifstream(file.path(), std::ios::binary).rdbuf()), {});
  // Finding the name first proves that there was text to search. Otherwise the secrets could be
  // missing just because nothing was read.
  EXPECT_NE(said.find("player_01"), said.npos);
  for (auto& secret : {std::string("secret_1"), token}) EXPECT_EQ(said.find(secret), said.npos) << "neither logged nor kept";
}

TEST(Accounts, TellWhatTheyRefuse) {
  const TempFolder folder;
  Server server({folder / "served"});
  registered(server, "player_01");
  // A name that can't be used gets the same answer as one that is taken, and so does a missing
  // name.
  for (const char* name : {"?name=abc", "?name=..%2Fetc%2Fpasswd", ""})
    EXPECT_EQ(fetched(server, std::string("account/check") + name), R"({"valid":"N"})");
  // The percent codes carry signs that mean something in an address: the second name starts with
  // [ff0000], and the password in the third case contains & and #. player_02 stays free throughout
  // since its registrations are refused, so its login tests an unknown name, which gets the same
  // reason as a wrong password.
  const struct {
    const char* path;
    server::Refusal reason;
  } cases[] = {{"register?name=player_01&password=secret_2&repassword=secret_2", server::AccountTaken},
               {"register?name=%5Bff0000%5D_red&password=secret_2&repassword=secret_2", server::BadAccount},
               {"register?name=player_02&password=a%26b%23cde&repassword=a%26b%23cde", server::BadAccount},
               {"register?name=player_02&password=secret_2&repassword=secret_3", server::PasswordsDiffer},
               {"login?name=player_01&password=secret_2", server::WrongPassword},
               {"login?name=player_02&password=", server::WrongPassword}};
  for (auto& each : cases) {
    const std::string refusal = R"({"result":"false","reason":)" + std::to_string(each.reason) + "}";
    EXPECT_EQ(fetched(server, std::string("account/") + each.path), refusal) << each.path;
  }
  // The first case repeats the name with another password and is refused. With the same password
  // the repetition succeeds, so a lost answer does no harm.
  EXPECT_EQ(fetched(server, "account/register?name=player_01&password=secret_1&repassword=secret_1"), R"({"result":"true"})")
      << "who heard no answer asks again";
}

TEST(Accounts, TakeTheNamesOfGuestsWhoPlayOn) {
  const TempFolder folder;
  Server server({folder / "served"});
  GameClient guest(server), player(server);
  // A guest gives just a name and does not reserve it, so the check below still reports it as
  // free.
  const auto id = guest.login("player_01").you.id;
  EXPECT_EQ(fetched(server, "account/check?name=player_01"), R"({"valid":"Y"})");
  EXPECT_EQ(player.login("", registered(server, "player_01")).you.name, "player_01");
  // The guest stays connected when the account's owner comes in, and hears of the new name without
  // asking. The id stays the same, and later chat carries the new name.
  const auto renamed = guest.hear<server::PlayerChanged>().who;
  EXPECT_EQ(renamed.id, id);
  EXPECT_EQ(renamed.name, "访客 player_01");
  EXPECT_EQ(guest.ask<server::Said>(server::Say{0, 0, "我还在"}).from.name, renamed.name);
  EXPECT_EQ(guest.login("player_01").you.id, id) << "is the same when coming back";
}

TEST(Accounts, ShowHowFullTheLinesAre) {
  const TempFolder folder;
  Server server({folder / "served"});
  constexpr int small = 10013;  // a line with room for two players
  // The search starts at the entry of this line, so it finds that line's own number. The 9 skips
  // the quoted word online and its colon, and atoi stops at the first character after the digits.
  const auto online = [&] {
    const std::string list = fetched(server, "account/servers");
    const std::size_t line = list.find(R"("id":"10013")");
    return std::atoi(list.c_str() + list.find("\"online\":", line) + 9);
  };
  const auto token = registered(server, "player_01");
  GameClient one(server), two(server), three(server);
  // This welcome is kept for its proof, which a later connection shows when it tries to come back.
  const auto before = one.login("", token, small);
  EXPECT_EQ(before.refusal, 0);
  EXPECT_EQ(two.login("小雨", "", small).refusal, 0);
  EXPECT_EQ(online(), 2);
  EXPECT_EQ(three.login("小雪", "", small).refusal, server::LineClosed);
  EXPECT_EQ(three.login("小雪", "", 4711).refusal, server::LineClosed) << "there is no such line";
  EXPECT_EQ(three.login("小雪").refusal, 0) << "another one has room";
  GameClient anew(server), back(server);
  // The line is full with two players, but this token belongs to one of them. The newcomer takes
  // over that place, so the count stays at 2.
  EXPECT_EQ(anew.login("", token, small).refusal, 0) << "whose old connection is still there";
  EXPECT_EQ(one.hear<server::Welcome>().refusal, server::Elsewhere) << "or both would go on knocking";
  // The proof dates from before the takeover, so it no longer lets its owner back in, although the
  // token is still the right one.
  EXPECT_EQ(back.login("", token, small, before.proof).refusal, server::Elsewhere) << "also when it had lost its line by then";
  EXPECT_EQ(online(), 2);
}

}  // namespace
}  // namespace dance
