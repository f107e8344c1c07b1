// A photo with a colour in each corner goes through the crop screen, and the corners come out where the player saw them.
#include "screens/photos/photo_crop.h"

#include "engine/engine.h"
#include "script.h"
#include "ui/layout/root/ui_auto_align_root.h"

namespace dance {
namespace {

struct PhotoCrop : testing::Test {
  void SetUp() override {
    auto& root = SceneObject::create("Crop");
    auto& renderer = root.add<TextureTrandformRender>();
    renderer.m_RenderCamera = &root.add<Camera>();
    renderer.m_RenderCamera->set_enabled(false);
    renderer.ColorMaterial = make<Material>(Shader::Find("Unlit"));
    setGlobal("renderer", &renderer);
    setGlobal("photo", &SceneObject::create("Photo").add<UITexture>());
    setGlobal("frame", &SceneObject::create("Frame").add<Panel>());
    setGlobal("crop", &root.add<PhotoPickHandleCtrl>());
    lua(R"(
      frame.clipRange = Vector4(0, 0, 200, 200)
      Host.replace(Host.PhotoPickHandleCtrl, 'UpdateTex', nil)
      crop.photoTexture, crop.clipPanel, crop.textureRender = photo, frame, renderer
      function source(width, height)
        local p = Picture(width, height)
        for x = 0, width - 1 do for y = 0, height - 1 do
          p:SetPixel(x, y, Color(x * 2 >= width and 1 or 0, y * 2 >= height and 1 or 0, 1, 1))
        end end
        p:Apply()
        return p
      end
      -- lower left, lower right, upper left, upper right: which corner of the source stands there
      function corners(p)
        local text = ''
        for _, place in ipairs {{1, 1}, {p.width - 2, 1}, {1, p.height - 2}, {p.width - 2, p.height - 2}} do
          local c = p:GetPixel(place[1], place[2])
          text = text .. (c.b < 0.5 and '-' or ({'a', 'b', 'c', 'd'})[1 + math.floor(c.r + 0.5) + 2 * math.floor(c.g + 0.5)])
        end
        return text .. ' ' .. p.width .. 'x' .. p.height
      end)");
  }
  void TearDown() override { Engine::clear(); }
};

TEST_F(PhotoCrop, PicturesAreScaledWhole) {
  EXPECT_EQ(lua("return corners(renderer:TransformTexture2D(source(40, 20), 16, 8))"), "abcd 16x8");
  EXPECT_EQ(lua("return renderer:TransformTexture2D(nil, 8, 8), renderer:TransformTexture2D(source(4, 4), 0, 8), "
                "renderer:TransformTexture2DStretch(source(4, 4), Vector2(4, 4), Vector4(0, 0, 0, 4), false, 0, 8, 8)"), "nil nil nil");
}

TEST_F(PhotoCrop, AlbumPhotosLieAsTheyAreShown) {
  const struct {
    int width, height, turn;
    const char *photo, *thumbnail;
  } cases[] = {{1200, 600, 0, "abcd 1024x512", "abcd 30x30"},   {1000, 800, 0, "abcd 800x640", "abcd 30x30"},
               {600, 400, 0, "abcd 600x400", "abcd 30x30"},     {1200, 600, 90, "cadb 320x640", "cadb 30x30"},
               {1200, 600, 180, "dcba 1024x512", "dcba 30x30"}, {1200, 600, 270, "bdac 320x640", "bdac 30x30"},
               {1200, 600, 450, "cadb 320x640", "cadb 30x30"}};
  for (auto& c : cases) {
    const std::string size = std::to_string(c.width) + ", " + std::to_string(c.height);
    EXPECT_EQ(lua("crop.photoSource = source(" + size + ") crop.Rotate = " + std::to_string(c.turn) +
                  " good, photo, small = crop:getClipPhotoTexture(30, 30) return good, corners(photo), corners(small)"),
              std::string("true ") + c.photo + " " + c.thumbnail)
        << size << " turned by " << c.turn;
  }
}

TEST_F(PhotoCrop, RegionsAreWhatTheFrameShowed) {
  lua(R"(-- the whole photo, then its upper right and its lower left quarter; what comes after the recording changes nothing
    function regions(turn)
      local wide, high = 400, 200
      if turn % 180 ~= 0 then wide, high = high, wide end
      crop.photoSource, crop.Rotate = source(40, 20), turn
      photo.transform.localScale = Vector3(400, 200, 0)
      frame.clipRange = Vector4(0, 0, wide, high)
      crop.recordHeadClipRange = true
      local whole = crop:getClipHeadTexture(wide // 10, high // 10)
      frame.clipRange = Vector4(wide / 4, high / 4, wide / 2, high / 2)
      crop.recordHeadClipRange = true
      frame.clipRange = Vector4(-wide / 4, -high / 4, wide / 2, high / 2)
      crop.recordHeadTopOneClipRange = true
      crop.Rotate = 0
      return corners(whole), corners(crop:getClipHeadTexture(8, 8)), corners(crop:getClipHeadTopOneTexture(8, 4))
    end)");
  const struct { const char *turn, *pictures; } cases[] = {{"0", "abcd 40x20 dddd 8x8 aaaa 8x4"},
                                                           {"90", "cadb 20x40 bbbb 8x8 cccc 8x4"},
                                                           {"180", "dcba 40x20 aaaa 8x8 dddd 8x4"},
                                                           {"270", "bdac 20x40 cccc 8x8 bbbb 8x4"}};
  for (auto& c : cases) EXPECT_EQ(lua("return regions(" + std::string(c.turn) + ")"), c.pictures) << "turned by " << c.turn;
}

}  // namespace
}  // namespace dance
