// The boot scene: brings the scripts up to date, then opens the main scene.
#pragma once
#include "engine/routine.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"

namespace dance {

class StartMainScene : public Component {
  CLASS(StartMainScene, Component)
 public:
  StartMainScene() { HOTFIX_NEW(); }
  void Awake() override;
  void Start() override;
  void OnDestroy() override { HOTFIX(OnDestroy); s_Instance = nullptr; }

  /// Goes back to the boot screen when the game can't begin. There players are told, and can quit; otherwise they would only
  /// see a picture that never changes.
  static void giveUp();

  void LoadLuaAssetCallback();
  Shared<Routine> LoadSceneAsset();
  /// Whether the downloaded scene is at least as new as the installed one, by their headers.
  bool CheckVersionOutSide(std::optional<Bytes> bOutSideHeader, std::optional<Bytes> bInstallHeader);
  static void SetUpdateTipText(std::string text);
  static void InitProfiler();

  Shared<Texture> Splash_Common, Splash_Orlane;
  Handle<Image> BackGroundImage;
  Handle<Slider> LoadingProgress;
  Handle<SceneObject> UpdateErrorTipBox;
  Handle<Label> UpdateMsgText, UpdateErrorText;
  Handle<Button> ExitButton;
  Handle<Label> UpdateTipText, ExitButtonText;
  inline static Handle<StartMainScene> s_Instance;

  /// The scene to open after the boot: the game's, or that of a maker's tool.
  inline static std::string sceneName = "MainScene_ScenePKG";
  inline static bool sceneIsMissing = false;  // the package was opened, and has no such scene

 private:
  inline static bool hasGivenUp = false;
};

}  // namespace dance
