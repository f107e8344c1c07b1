// Players' pictures and voices at the server.
#include "engine/requests/form.h"
#include "server/game_client.h"

namespace dance {
namespace {

TEST(Uploads, AreGivenBackUnderTheAddressesOfTheClient) {
  const TempFolder folder;
  std::optional<Server> running(std::in_place, Arguments{folder / "served", "--keep", folder / "players", "--fault", "error:upload.do:1"});
  const Server& server = *running;
  const auto send = [&](const std::string& name, const std::string& type, std::size_t size) {
    WebCall call{.url = server.address() + "/upload.do", .wholeLimit = 20};  // no server was chosen yet
    setForm(call, {.field = "PictureData", .fileName = name, .type = type, .content = Bytes(size, 'p')});
    const auto request = WebRequest::send(std::move(call));
    request->wait();
    return request->succeeded();
  };
  const std::string name = "20240105_213004_100200300_1_3.bytes";
  EXPECT_FALSE(send(name, "UserPicture", 9)) << "the server answers with an error";
  EXPECT_TRUE(send(name, "UserPicture", 1 << 20));
  running.reset();
  std::ofstream(folder / "players/uploads/UserSound") << "in the folder's place";
  running.emplace(Arguments{folder / "served", "--keep", folder / "players"});
  EXPECT_EQ(fetched(server, "3/UserPicture/20240105/" + name), std::string(1 << 20, 'p')) << "it outlives the server";
  const std::string missing = fetched(server, "3/KeepSound/20240105/" + name);
  EXPECT_EQ(missing.find("ppp"), missing.npos) << "is of another kind";

  EXPECT_FALSE(send(name, "UserSound", 9)) << "there is no place for it";

  const struct {
    const char *name, *type;
    std::size_t size;
  } refused[] = {{"../player.bytes", "UserPicture", 9}, {"a/b.bytes", "UserPicture", 9}, {".bytes", "KeepSound", 9},
                 {"a\"b.bytes", "UserPicture", 9},      {"", "UserPicture", 9},          {"a.bytes", "../served", 9},
                 {"a.bytes", "KeepSound", 0},           {"a.bytes", "KeepSound", (1 << 20) + 1}};
  for (auto& each : refused)
    EXPECT_FALSE(send(each.name, each.type, each.size)) << each.name << ' ' << each.type << ' ' << each.size;

  fetched(server, "3/delete.do?file_name=" + name + "&content_type=UserPicture");
  EXPECT_EQ(fetched(server, "3/UserPicture/" + name), missing);
}

}  // namespace
}  // namespace dance
