// Widgets that show players and their tags. Their scripts load the avatars.
#include "luahost/screen_class.h"
#include "ui/text/label/ui_label.h"
#include "ui/textures/ui_texture.h"
#include "widgets/sprites/sprite.h"

namespace dance {
namespace {

const ScreenClass playerScreens[] = {
    {"UI3DPlayerCamera"},
    {.name = "AutoGetCameraRender", .base = extends<LuaBehaviourUpdate>()},
    {.name = "PlayerAvatarBodyCtrl",
     .base = extends<LuaBehaviourUpdate>(),
     .fields = {{"waitLoading", Handle<SceneObject>()},
                {"avtParent", Handle<SceneObject>()},
                {"DownloadingRoot", Handle<SceneObject>()},
                {"PlayerTexture", Handle<UITexture>()},
                {"PlayerTexturePos", Vector3()},
                {"UseCustomPosAndScale", false},
                {"DownloadingTips", Handle<UILabel>()}},
     .hooks = {"UpdateAvtRelaxActionGroup"}},
    {.name = "PlayerAvatarBodyDoubleCtrl",
     .base = extends<LuaBehaviourUpdate>(),
     .fields = {{"DownloadingRoot", std::vector<Handle<SceneObject>>(2)},
                {"DownloadingTips", std::vector<Handle<UILabel>>(2)},
                hidden("m_Is3DPlayer", false)}},
    {.name = "PetAvatarBodyCtrl",
     .fields = {{"waitLoading", Handle<SceneObject>()}, {"avtParent", Handle<SceneObject>()}, {"UseCustomPosAndScale", false}}},
    {.name = "PlayerBodyTouchCtrl",
     .fields = {{"bodyPartId", 0},
                {"touchPartId", 0},
                {"isDragTouch", false},
                {"dragTimeOut", false},
                {"isPress", false},
                {"is3DTouch", false}}},
    {.name = "PlayerBaseInfoSummay",
     .fields = {hidden("charId", std::int64_t(0)), hidden("txtName", Handle<UILabel>()),
                hidden("texHeadIcon", Handle<UITexture>())}},
    {.name = "PlayerTagSummary",
     .fields = {hidden("txtTitle", Handle<UILabel>()), hidden("spBackGround", Handle<Sprite>()), hidden("nTag", 0)},
     .handlers = {hidden("OnClick")}},
    {.name = "PlayerTagTypeSummary",
     .fields = {{"type", 0}, hidden("txtName", Handle<UILabel>()), hidden("spBack", Handle<Sprite>())},
     .handlers = {"OnClick"}},
    {.name = "PlayerTagSelectPanel", .fields = {{"linePerPage", 4}}},
};

}  // namespace
}  // namespace dance
