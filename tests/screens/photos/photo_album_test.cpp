#include "engine/engine.h"
#include "script.h"

namespace dance {
namespace {

struct PhotoAlbum : testing::Test {
  void SetUp() override {
    add("album", "PhotoAlbumListPanel"), add("list", "Panel"), add("progress", "UILabel");
    for (auto* photo : {"one", "two", "three", "stranger"}) add(photo, "PhotoAlbumSummary");
    // A replacement opens the private members of its class to scripts.
    lua("Host.replace(Host.PhotoAlbumListPanel, 'RefreshPhotoList', function(_, check) refreshed = check end) "
        "Host.replace(Host.PhotoAlbumSummary, 'OnThumbnailLoadOK', function() end) "
        "for _, photo in ipairs{one, two, three} do album.listPhotoSummary:Add(photo) end");
  }
  static void add(const char* name, const char* type) { setGlobal(name, SceneObject::create(name).add(*ClassRegistry::find(type))); }
  void TearDown() override {
    lua("Host.replace(Host.PhotoAlbumListPanel, 'RefreshPhotoList', nil) Host.replace(Host.PhotoAlbumSummary, 'OnThumbnailLoadOK', nil)");
    Engine::clear();
  }
};

TEST_F(PhotoAlbum, LosesPhotos) {
  EXPECT_EQ(lua("album:DelePhoto(stranger, true) album:DelePhoto(nil, true) "
                "return album.listPhotoSummary.Count, refreshed, tostring(stranger) ~= 'null'"), "3 nil true");
  EXPECT_EQ(lua("album:DelePhoto(two, true) return album.listPhotoSummary.Count, refreshed, tostring(two)"), "2 true null");
  EXPECT_EQ(lua("refreshed = nil album:ClearPhotoList() album:ClearPhotoList() return album.listPhotoSummary.Count, refreshed, tostring(three)"), "0 nil null");
  // The list is cleared even when a script's replacement deletes nothing.
  EXPECT_EQ(lua("album.listPhotoSummary:Add(stranger) Host.replace(Host.PhotoAlbumListPanel, 'DelePhoto', function() end) "
                "album:ClearPhotoList() Host.replace(Host.PhotoAlbumListPanel, 'DelePhoto', nil) return album.listPhotoSummary.Count"), "0");
}

TEST_F(PhotoAlbum, HidesItsListByItsHeight) {
  EXPECT_EQ(lua("album.panel = list album:HidePhotoList(true) s = list.transform.localScale "
                "return s.x, s.y, list.sceneObject.activeSelf"), "1.0 0.0 true");
  lua("album:startRoutine(album:ChangePhotoListState())");
  for (int i = 0; i < 3; ++i) Engine::runFrame(0.1);
  EXPECT_EQ(lua("return list.transform.localScale.y"), "1.0");
}

TEST_F(PhotoAlbum, NamesItsPlayer) {
  EXPECT_EQ(lua("album.txtName = progress album.PlayerName = 'Anna' return progress.text"), "Anna");
}

TEST_F(PhotoAlbum, ShowsTheUploadAfterSeconds) {
  lua("l = progress.sceneObject l:SetActive(false) one.m_UpProgressLabel = progress one:ShowUploadProgressDelay(true, 1.5)");
  for (int i = 0; i < 12; ++i) Engine::runFrame(0.1);
  EXPECT_EQ(lua("return l.activeSelf"), "false");
  for (int i = 0; i < 5; ++i) Engine::runFrame(0.1);
  EXPECT_EQ(lua("return l.activeSelf"), "true");
}

}  // namespace
}  // namespace dance
