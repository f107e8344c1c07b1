// Players' pictures and voices at the server.
#include "engine/requests/form.h"
#include "server/game_client.h"

namespace dance {
namespace {

// Each member is built from the ones above it: the options point into the folder, the server
// starts with the options, and the token comes from registering at that server. Changing their
// order would use a member before it exists. They end in reverse, so the server stops before its
// folder goes.
class Uploads : public testing::Test {
 protected:
  const TempFolder folder;
  const Arguments options{folder / "served", "--keep", folder / "players", "--fault", "error:upload.do:1"};
  std::optional<Server> server{options};  // the first upload to it fails
  const std::string token = registered(*server, "player_01");
  std::string proof, key;  // what the names of the player's files are made of

  void enter() {
    GameClient player(*server);
    const server::Welcome welcome = player.login("", token);
    // A file is sent as key, proof and ".bytes", but fetched without the proof, in a folder named
    // by the date at the head of the key.
    proof = '.' + welcome.proof, key = "20240105_213004_" + std::to_string(welcome.you.id) + "_1_3";
  }
  bool send(const std::string& name, const std::string& type, std::size_t size) {
    WebCall call{.url = server->address() + "/upload.do", .wholeLimit = 20};  // the server accepts any path that ends like this
    setForm(call, {.field = "PictureData", .fileName = name + ".bytes", .type = type, .content = Bytes(size, 'p')});
    const auto request = WebRequest::send(std::move(call));
    request->wait();
    return request->succeeded();
  }
};

TEST_F(Uploads, AreGivenBackUnderTheAddressesOfTheClient) {
  enter();
  EXPECT_FALSE(send(key + proof, "UserPicture", 9)) << "the server answers with an error";
  // The first upload used up the fault set in the options. 1 << 20 is 1048576 bytes, the largest
  // size tried that is accepted.
  EXPECT_TRUE(send(key + proof, "UserPicture", 1 << 20));
  server.reset();
  // Written while no server runs, so that the next one finds a plain file where the folder for
  // sounds should be.
  std::ofstream(folder / "players/uploads/UserSound") << "in the folder's place";
  server.emplace(options);
  enter();
  const std::string name = key + ".bytes";
  EXPECT_EQ(fetched(*server, "3/UserPicture/20240105/" + name), std::string(1 << 20, 'p')) << "it outlives the server";
  // Nothing was uploaded as this kind, so the reply shows what the server says about an absent
  // file.
  const std::string missing = fetched(*server, "3/KeepSound/20240105/" + name);
  EXPECT_EQ(missing.find("ppp"), missing.npos) << "is of another kind";

  // The restarted server has the same options and fails its first upload anyway, so only the
  // second round shows the missing place.
  for (int i = 0; i < 2; ++i) EXPECT_FALSE(send(key + proof, "UserSound", 9)) << "there is no place for it";

  const struct {
    std::string name, type;
    std::size_t size;
  } refused[] = {{"../" + key, "UserPicture", 9}, {key + "/b", "UserPicture", 9}, {"." + key, "KeepSound", 9},
                 {key + "\"b", "UserPicture", 9}, {"", "UserPicture", 9},         {key, "../served", 9},
                 {key, "KeepSound", 0},           {key, "KeepSound", (1 << 20) + 1}};
  for (auto& each : refused)
    EXPECT_FALSE(send(each.name + proof, each.type, each.size)) << each.name << ' ' << each.type << ' ' << each.size;

  fetched(*server, "3/delete.do?file_name=" + key + proof + ".bytes&content_type=UserPicture");
  EXPECT_EQ(fetched(*server, "3/UserPicture/" + name), missing);
}

TEST_F(Uploads, AreTheirOwnersOnly) {
  enter();
  const std::string voice = key + "_4.50", address = "3/KeepSound/20240105/" + voice + ".bytes";
  // The second attempt is made only if the first one met the fault.
  ASSERT_TRUE(send(voice + proof, "KeepSound", 9) || send(voice + proof, "KeepSound", 9));
  GameClient stranger(*server);
  const std::string others = '.' + stranger.login("小雪").proof;
  // The names carry no proof, an empty one and that of another player. Five bytes are sent against
  // the nine stored, so an overwrite would show in the fetched text.
  for (auto& name : {voice, voice + '.', voice + others}) {
    EXPECT_FALSE(send(name, "KeepSound", 5)) << name;
    fetched(*server, "3/delete.do?file_name=" + name + ".bytes&content_type=KeepSound");
    EXPECT_EQ(fetched(*server, address), "ppppppppp") << name;
  }
}

}  // namespace
}  // namespace dance
