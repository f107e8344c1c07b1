// Shows a picture on the renderer of the same object. Scripts have downloaded it by then, as ShowPicture_3 in this example:
//
//   {"class": "PlayShowPicture", "PictureNameIndex": 3}
#include "engine/drawing/picture_files.h"
#include "engine/drawing/renderer.h"
#include "engine/requests/web_request.h"
#include "engine/routine.h"
#include "engine/scene_object.h"
#include "foundation/paths/asset_path.h"

namespace dance {

namespace {

class PlayShowPicture : public Component {
  CLASS(PlayShowPicture, Component)
 public:
  PlayShowPicture() { HOTFIX_NEW(); }
  // Negative means that there is no picture to load; 0 is a valid index.
  int PictureNameIndex = -1;

  // The loading goes on over later frames, so the renderer keeps its old look until load() ends.
  void Start() override { HOTFIX(Start); if (!mTex && PictureNameIndex >= 0) startRoutine(load()); }
  void OnDestroy() override { HOTFIX(OnDestroy); SceneObject::destroyAtOnce(mTex); }

 private:
  Shared<Routine> load() {
    const std::string name = "ShowPicture_" + std::to_string(PictureNameIndex);
    const std::string url = AssetPath::GetInstance()->GetAssetDownloadWWWPath(name, EAssetType::ASSET_EXT);
    const auto request = WebRequest::send({.url = url});
    co_await until([&] { return request->done(); });
    const auto picture = make<Picture>();
    // A failed download or an unreadable picture ends the routine before mTex is set, so the
    // renderer stays as it was.
    if (!request->succeeded() || !tryDecodePicture(request->bytes(), *picture)) co_return;
    // Kept even if there turns out to be no renderer or material, so that OnDestroy can destroy
    // the texture in either case.
    mTex = picture;
    auto* renderer = owner().component<Renderer>();
    if (renderer && renderer->sharedMaterial) renderer->get_material()->texture = mTex;
  }

  Shared<Texture> mTex;
};

MEMBERS(PlayShowPicture) {
  return {FIELD(PictureNameIndex), HIDDEN(Start), HIDDEN(OnDestroy), HIDDEN_FIELD(mTex), HOST_CONSTRUCTOR};
}

}  // namespace
}  // namespace dance
