/*
 * Runs the boot scene and opens the main scene's bundle. Awake prepares the screen, then Start
 * either reports an earlier failure, opens the scene at once, or first has LuaCodeLoader update
 * the scripts and goes on in LoadLuaAssetCallback. Both ways to the scene lead through
 * LoadSceneAsset to openScene, which prefers a downloaded bundle that is not older than the
 * installed one. When the installed one is needed and can't be opened, giveUp sets a static flag
 * and loads the boot scene again, whose Start shows the error.
 */
#include "luahost/boot/start_main_scene.h"

#include <filesystem>
#include <utility>

#include "engine/bundle.h"
#include "engine/engine.h"
#include "engine/requests/web_request.h"
#include "engine/scene_file.h"
#include "engine/system_facts.h"
#include "foundation/bytes/open_file.h"
#include "foundation/paths/asset_path.h"
#include "foundation/state/global_value.h"
#include "foundation/switches/common_defines.h"
#include "foundation/text/tolerant_parsing.h"
#include "luahost/boot/update_screen.h"
#include "platform/reports/brova_log.h"

namespace dance {

namespace {

constexpr std::size_t headerSize = 24;  // the build version as text

// The file must be longer than the header, so that something is left to open as a bundle: 24 bytes
// give nullopt, 25 give the first 24.
std::optional<Bytes> headerOf(const Bytes& file) {
  if (file.size() <= headerSize) return std::nullopt;
  return Bytes(file.begin(), file.begin() + headerSize);
}

// Gives nullopt when not on a phone, when no file is there and when reading fails; openScene then
// takes the installed scene.
std::optional<Bytes> downloadedScene() {
  const auto path = AssetPath::GetInstance()->GetAssetDownloadSavePath("mainscene", EAssetType::ASSET_SCENE);
  if (!systemFacts.onPhone() || !std::filesystem::is_regular_file(path)) return std::nullopt;
  try {
    return readFile(path);
  } catch (const std::exception& failure) {
    engine_log::error(failure.what());
    return std::nullopt;
  }
}

std::string installedScene() {
  const bool artEditor = systemFacts.platform == RunningPlatform::Editor && GlobalValue::IsArtEditorRunGame();
  const char* name = artEditor ? "mainscene_editor_scenepkg" : "mainscene_scenepkg";
  return AssetPath::GetInstance()->GetAssetInstallWWWPath(name, EAssetType::ASSET_SCENE);
}

/// The main scene's bundle. It is never closed, because templates and records that are loaded later may use its files.
auto& opened = *new Shared<AssetBundle>;

Shared<Routine> openScene(Handle<StartMainScene> boot) {
  BrovaLog::get_Instance()->ReportDot("0-7");
  // The installed scene is fetched even if a downloaded one will be used, since its header is what
  // the download is compared with.
  const auto installed = WebRequest::send({.url = installedScene()});
  co_await until([&] { return installed->done(); });
  if (!installed->succeeded()) engine_log::error(installed->error() + " (" + installed->url() + ")");
  const auto installedHeader = headerOf(installed->bytes());
  if (!installed->succeeded() || !installedHeader) co_return StartMainScene::giveUp();

  auto downloaded = downloadedScene();
  if (downloaded && boot->CheckVersionOutSide(headerOf(*downloaded), installedHeader)) {
    engine_log::info("Use OutSide Scene.");
    const auto bundle = AssetBundle::openFromMemory(std::move(*downloaded), "the downloaded main scene", headerSize);
    co_await until([&] { return bundle->get_isDone(); });
    // An opened bundle isn't enough: the scene must load from it too. If either fails, the
    // installed bundle is opened next and takes this one's place in opened.
    if ((opened = bundle->get_assetBundle()) && loadScene(StartMainScene::sceneName)) co_return;
    engine_log::error("the downloaded main scene is damaged");
  }
  engine_log::info("Use Install Scene.");
  const auto bundle = AssetBundle::openFromMemory(installed->takeBytes(), installed->url(), headerSize);
  co_await until([&] { return bundle->get_isDone(); });
  if (!(opened = bundle->get_assetBundle())) co_return StartMainScene::giveUp();
  // The bundle did open here, so a failure is only recorded in the flag, and giveUp isn't called.
  StartMainScene::sceneIsMissing = !loadScene(StartMainScene::sceneName);
}

}  // namespace

void StartMainScene::Awake() {
  HOTFIX(Awake);
  BrovaLog::get_Instance()->ReportDot("0-1");
  if (CommonDefines::IsSpecialSplashVersion() && Splash_Orlane && BackGroundImage) BackGroundImage->picture = Splash_Orlane;
  if (ExitButton) ExitButton->add_clicked([] { Engine::quit(); });
  if (ExitButtonText) ExitButtonText->text = CommonDefines::IsTessaryVersion() ? "Quit" : "退出游戏";
  s_Instance = this;
}

void StartMainScene::Start() {
  HOTFIX(Start);
  // Reads the flag and clears it in one step, so a later start of this scene tries the boot again.
  if (std::exchange(hasGivenUp, false))
    return UpdateScreen{UpdateErrorTipBox, UpdateMsgText, UpdateErrorText}.showError(
        LuaCodeLoader::eLuaCodeError::PROGRAM_DOWNLOAD_ERROR);
  const bool editor = !systemFacts.onPhone();
  if (editor && !GlobalValue::IsArtEditorRunGame()) return void(startRoutine(LoadSceneAsset()));
  // The update may outlast this component, so the callback holds a Handle and tests it before use.
  const auto finished = [boot = Handle<StartMainScene>(this)] { if (boot) boot->LoadLuaAssetCallback(); };
  startRoutine(LuaCodeLoader::GetInstance()->LoadLuaAsset(finished, LoadingProgress, UpdateErrorTipBox, UpdateMsgText,
                                                          UpdateErrorText, editor));
}

void StartMainScene::giveUp() {
  // The flag is static, as it must outlive this scene's objects, and it is set before the load so
  // that the new Start finds it.
  hasGivenUp = true;
  loadScene("BootScene");
}

void StartMainScene::LoadLuaAssetCallback() {
  HOTFIX(LoadLuaAssetCallback);
  startRoutine(LoadSceneAsset());
}

Shared<Routine> StartMainScene::LoadSceneAsset() {
  HOTFIX(LoadSceneAsset);
  return openScene(this);
}

bool StartMainScene::CheckVersionOutSide(std::optional<Bytes> bOutSideHeader, std::optional<Bytes> bInstallHeader) {
  HOTFIX(CheckVersionOutSide, bOutSideHeader, bInstallHeader);
  if (!bOutSideHeader || !bInstallHeader) return false;
  const auto number = [](const Bytes& header) { return TolerantParsing::BuildVersionToInt({header.begin(), header.end()}); };
  // Equal versions favour the downloaded scene. A missing header on either side has already
  // returned false, which means the installed one.
  return number(*bOutSideHeader) >= number(*bInstallHeader);
}

void StartMainScene::SetUpdateTipText(std::string text) {
  HOTFIX_STATIC(SetUpdateTipText, text);
  // This can be called before Awake or after OnDestroy, when there is no instance; the text is
  // then dropped.
  if (s_Instance && s_Instance->UpdateTipText) s_Instance->UpdateTipText->text = std::move(text);
}

void StartMainScene::InitProfiler() {
  HOTFIX_STATIC(InitProfiler);
  engine_log::error("InitProfiler Profiler.maxUsedMemory = 536870912");
}

MEMBERS(StartMainScene) {
  return {METHOD(Awake), METHOD(Start), METHOD(OnDestroy), METHOD(LoadLuaAssetCallback), METHOD(LoadSceneAsset),
          METHOD(CheckVersionOutSide), METHOD(SetUpdateTipText), METHOD(InitProfiler), FIELD(Splash_Common),
          FIELD(Splash_Orlane), FIELD(BackGroundImage), FIELD(LoadingProgress), FIELD(UpdateErrorTipBox), FIELD(UpdateMsgText),
          FIELD(UpdateErrorText), FIELD(ExitButton), FIELD(UpdateTipText), FIELD(ExitButtonText), HIDDEN_FIELD(s_Instance),
          HOST_CONSTRUCTOR};
}

}  // namespace dance
