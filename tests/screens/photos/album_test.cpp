// The sample game's album: from the camera to the player's new face, and how players see each other's.
#include <regex>

#include "engine/drawing/picture_files.h"
#include "engine/requests/form.h"
#include "server/game_client.h"

namespace dance {
namespace {

/// The player finds the gallery empty, takes a photo, and keeps it while it lies far outside its frame. The server accepts it
/// at the third try. Then he looks at a friend, whose photo arrives at the second try. Another player on the same phone has an
/// album of his own.
constexpr char photographer[] = R"(
require 'Lua.Interface.Visitor'
local function say(text) Host.ClientLog.Instance:Log('player: ' .. text) end
local tell = Tips.Tell
function Tips:Tell(message)
  say('told ' .. message)
  tell(self, message)
end
Lobby.waits, Photos.patience = true, 0
local function again(when)
  if Photos.album[1].waits then say('tries again ' .. when) end
  Visitor.Tap('Album/Middle/Photos/Rows/' .. Photos.face)
end

Visitor.Walk {
  {30, 'Login/Middle/Servers/Enter'},
  {45, 'Lobby/TopLeft/New Picture'},
  {50, 'Album/Middle/Gallery'},
  {20, 'Album/Middle/Camera'},
  {20, 'Question/Box/OK'},
  {50, 'TakePhoto/Bottom/Shoot'},
  {5, 'TakePhoto/Bottom/Again'},
  {60, 'TakePhoto/Bottom/Shoot'},  -- a second tap that comes too soon is none
  {5, 'TakePhoto/Bottom/Keep'},
  {50, 'FramePhoto/Middle/Turn'},
  {10, 'FramePhoto/Middle/Nearer'},
  {10, 'FramePhoto', function(frame)
    frame.drag:MoveRelative(Vector3(0, 900, 0))
    Visitor.Tap 'FramePhoto/Bottom/Keep'
  end},
  {60, 'Album', function() again 'after an error' end},
  {60, 'Album', function() again "after a stranger's page" end},
  {60, 'Album', function() say('waits ' .. tostring(Photos.album[1].waits)) end},
  {1, 'Album/TopLeft/Back'},
  {20, 'Lobby', function(lobby)
    local face = lobby:Get('TopLeft/Picture', Host.UITexture).mainTexture
    local middle = face:GetPixel(256, 256)
    local is = middle.r + middle.g + middle.b > 0.1 and 'lit' or 'black'
    say('face ' .. Photos.face .. ' is ' .. face.width .. ' wide and ' .. is)
  end},
  {30, 'Lobby/Right/Friends'},
  {50, 'Friends/Middle/Field', '小雪'},
  {5, 'Friends/Middle/Search'},
  {40, 'Friends', function()
    local row = Screen.Find 'Friends/Middle/List/Rows'.transform:GetChild(0)
    local picture = row:Find 'Face/Picture'.sceneObject
    say('friend has ' .. (picture.activeInHierarchy and picture:GetComponent(Host.UITexture).mainTexture.width or 'none'))
    friend, others = People.Get(tonumber(row.sceneObject.name)), 0
    Host.EventMgr.Instance:RegisterEvent(EEventType.UserPic_DownloadPicFinished, function() others = others + 1 end)
    for i = 1, 100 do Photos.Get('20240106_1_1_1_' .. i) end
  end},
  {1, 'Friends', function()
    if others < 100 then return false end
    say('friend ' .. (Photos.Get(friend.Picture) and 'stays' or 'goes') .. ' after 100 others')
  end},
  {1, 'Friends', function()
    local own = #Photos.album
    ClientLogin.instance:PlayAs('player_01', 'token')
    Photos.Open()
    local another = #Photos.album
    ClientLogin.instance:PlayAsGuest()
    Photos.Open()
    say(('albums have %d, %d and %d'):format(own, another, #Photos.album))
  end},
})";

// The script plays the photographer in a client program, while the test plays the friend and reads
// the client's log. Leaving `patience` at 0 and tapping the photo by hand makes each try a step of
// its own: the first upload meets an error, the second a page, and the third is accepted.
TEST(Album, GetsAPhotoThatOthersSee) {
  const TempFolder folder;
  packPlayed(folder.path, photographer);

  // The first two faults name the upload under `1/`, the folder in which the photographer's
  // picture is looked for at the end, and the friend uploads without it. The third fits the date
  // in the friend's picture name, so it is the first download of her face that fails.
  const Server server({folder / "served", "--fault", "error:1/upload.do:1", "--fault", "page:1/upload.do:1",
                       "--fault", "error:20240105:1"});
  // The friend has to be known to the server, with her face on show, before the client starts,
  // because the script searches for her by name.
  GameClient snow(server);
  const server::Welcome welcome = snow.login("小雪");
  // The name carries the id from her welcome. The proof is added only to the name of the uploaded
  // file, and the other players are told the name without it.
  const std::string face = "20240105_213004_" + std::to_string(welcome.you.id) + "_1_1", proven = face + '.' + welcome.proof;
  WebCall upload{.url = server.address() + "upload.do", .wholeLimit = 10};
  // 64 wide, unlike the 512 of a photo taken in the game, so `friend has 64` can only mean this
  // picture.
  const Bytes photo = encodeJpeg(*make<Picture>(64, 64));
  setForm(upload, {.field = "PictureData", .fileName = proven + ".bytes", .type = "UserPicture", .content = photo});
  // Waits until the upload is over, so that she does not show a face the server has not received
  // yet.
  WebRequest::send(std::move(upload))->wait();
  snow.ask<server::PlayerChanged>(server::ShowFace{face});

  Program client("client", {"--server", server.address(), "--package", folder / "package", "--data", folder / "data", "--phone",
                            buildFolder().parent_path() / "sample/phone.json", "--size", "426x240", "--frames", "99999"});
  // `friend goes` means that her picture is dropped from memory after 100 other names were asked
  // for, so the store does not grow without end. The three albums are those of the guest, of
  // player_01 on the same phone, and of the guest again, whose one photo must still be there.
  for (auto* told : {"told 276", "told 278", "an error", "a stranger's page", "waits false", "wide and lit", "friend has 64",
                     "friend goes", "albums have 1, 0 and 1"})
    ASSERT_TRUE(client.says(told)) << told << client.output();

  std::smatch own;
  // A copy with a name of its own, because the match points into it and is used below.
  const std::string output = client.output();
  // The outer group is the whole name of the picture and the inner one its first eight digits,
  // which also name the folder it is kept in.
  ASSERT_TRUE(std::regex_search(output, own, std::regex("face ((\\d{8})_\\S+) is")));
  const auto picture = make<Picture>();
  // Fetched from the server and not from the client's folder, which proves that the third upload
  // really arrived and can be read as a picture.
  decodePicture(asBytes(fetched(server, "1/UserPicture/" + own.str(2) + "/" + own.str(1) + ".bytes")), *picture);
  // The size the game gives a finished photo. The script looks at pixel 256, 256 of it, the
  // middle, to tell a lit face from a black one.
  EXPECT_EQ(picture->get_width(), 512);
}

}  // namespace
}  // namespace dance
