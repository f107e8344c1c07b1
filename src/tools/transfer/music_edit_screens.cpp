// The first two screens of the edition for chart authors. Scripts create them and fill in their fields.
#include "engine/binding/kept_object.h"
#include "engine/binding/utf16.h"
#include "engine/physics/collider.h"
#include "luahost/mono_to_script.h"
#include "net/connection/offline_play.h"
#include "tools/transfer/open_music_edit.h"
#include "ui/text/label/ui_label.h"
#include "widgets/controls/value_slider.h"

namespace dance {
namespace {

/// Calls a method of the screen when a button with that name is pressed. The registration keeps the screen alive.
template <auto Method, class Screen>
void hear(Screen* screen, const char* name) {
  // The captured `kept` is never read; it is there to hold the screen. Calls go through `self`,
  // and a press is dropped if that is empty.
  const auto called = [self = Handle<Screen>(screen), kept = KeptObject().with(screen)](MonoToScriptBase* button) {
    if (self) (self->*Method)(button);
  };
  MonoToScript::GetInstance()->RegisterFunction(name, MonoToScript::MonoCallFunction(called));
}
// Scripts fill in the groups, so a group that wasn't set is simply skipped.
void show(SceneObject* object, bool on) { if (object) object->SetActive(on); }

// Switches between a loading group and a start group, whose button begins offline play.
class GUIMusicEditLogin : public Object {
  CLASS(GUIMusicEditLogin, Object)
 public:
  GUIMusicEditLogin() {
    hear<&GUIMusicEditLogin::OnClickStart>(this, "GUIMusicEditLogin.ClickStart");
    HOTFIX_NEW();
  }
  void ShowLoginButton() { HOTFIX(ShowLoginButton); show(m_StartGroup.get(), true); show(m_LoadingGroup.get(), false); }
  // Only the start group is hidden; the loading group stays as it is.
  void HideAll() { HOTFIX(HideAll); show(m_StartGroup.get(), false); }
  void UpdateProgress(float fProgress) {
    HOTFIX(UpdateProgress, fProgress);
    // Without a bar the method ends here, so the effect isn't shown either.
    if (!m_ProgressBar) return;
    m_ProgressBar->set_value(std::clamp(fProgress, 0.f, 1.f));
    // Tests the value as it came, not the clamped one: 1.2 fills the bar to 1 and shows the
    // effect, while exactly 0.9f doesn't. A lower value later leaves the effect on.
    if (fProgress > 0.9f) show(m_EffectGroup.get(), true);
  }
  void OnClickStart(MonoToScriptBase* MonoParam) {
    HOTFIX(OnClickStart, MonoParam);
    OfflinePlay::GetInstance()->StartOfflinePlay();
  }

 private:
  Handle<SceneObject> m_StartGroup, m_LoadingGroup, m_EffectGroup;
  Handle<ValueSlider> m_ProgressBar;
};

// Shows one download from start to end. OnClickDownload opens the progress group and turns its
// collider off, OpenMusicEdit then reports each finished chart, and the last report turns the
// collider on again. OnClickTip hides the group.
class GUIMusicEditMain : public Object {
  CLASS(GUIMusicEditMain, Object)
 public:
  GUIMusicEditMain() {
    hear<&GUIMusicEditMain::OnClickDownload>(this, "GUIMusicEditMain.ClickDownload");
    hear<&GUIMusicEditMain::OnClickStart>(this, "GUIMusicEditMain.ClickStart");
    hear<&GUIMusicEditMain::OnClickTip>(this, "GUIMusicEditMain.ClickTip");
    HOTFIX_NEW();
  }
  void UpdateDownloadProgress(float fValue, int iSuccessCount) {
    HOTFIX(UpdateDownloadProgress, fValue, iSuccessCount);
    if (m_DownProgress) m_DownProgress->set_value(fValue);
    // Counts the charts that were found, not those that were tried, so it can stay below the
    // number of songs when the bar is full.
    if (m_DownloadCountLabel) m_DownloadCountLabel->set_text(toUtf16(std::to_string(iSuccessCount)));
  }
  void OnDownloadEnd() { HOTFIX(OnDownloadEnd); if (m_ProgressCol) m_ProgressCol->set_enabled(true); }
  void OnClickDownload(MonoToScriptBase* MonoParam) {
    HOTFIX(OnClickDownload, MonoParam);
    show(m_ProgressGroup.get(), true);
    if (m_DownProgress) m_DownProgress->set_value(0);
    if (m_ProgressCol) m_ProgressCol->set_enabled(false);
    if (!m_AccountLabel) return;
    auto& edition = *OpenMusicEdit::GetInstance();
    // Has to be set before StartDownload, which reports at once when there are no songs. The
    // single OpenMusicEdit keeps this callback and can outlive the screen, hence the handle and
    // the check.
    edition.progressed = [self = Handle<GUIMusicEditMain>(this)](float part, int charts) {
      if (!self) return;
      self->UpdateDownloadProgress(part, charts);
      // The part is finished songs divided by all songs, so it reaches exactly 1 when both are
      // equal: 9 of 10 gives 0.9, 10 of 10 gives 1.
      if (part >= 1) self->OnDownloadEnd();
    };
    // The label holds UTF-16, but the account goes into a web address as UTF-8.
    edition.StartDownload(toUtf8(m_AccountLabel->get_text()), OpenMusicEdit::ELoadType::DynamicMusicData);
  }
  void OnClickTip(MonoToScriptBase* MonoParam) { HOTFIX(OnClickTip, MonoParam); show(m_ProgressGroup.get(), false); }
  void OnClickStart(MonoToScriptBase* MonoParam) { HOTFIX(OnClickStart, MonoParam); }

 private:
  Handle<SceneObject> m_ProgressGroup;
  Handle<UILabel> m_AccountLabel, m_DownloadCountLabel;
  Handle<ValueSlider> m_DownProgress;
  Handle<Collider> m_ProgressCol;
};

MEMBERS(GUIMusicEditLogin) {
  return {METHOD(ShowLoginButton), METHOD(HideAll), METHOD(UpdateProgress), HIDDEN(OnClickStart), HIDDEN_FIELD(m_StartGroup),
          HIDDEN_FIELD(m_LoadingGroup), HIDDEN_FIELD(m_EffectGroup), HIDDEN_FIELD(m_ProgressBar), CONSTRUCTOR()};
}
MEMBERS(GUIMusicEditMain) {
  return {METHOD(UpdateDownloadProgress), METHOD(OnDownloadEnd), HIDDEN(OnClickDownload), HIDDEN(OnClickTip),
          HIDDEN(OnClickStart), HIDDEN_FIELD(m_ProgressGroup), HIDDEN_FIELD(m_AccountLabel), HIDDEN_FIELD(m_DownloadCountLabel),
          HIDDEN_FIELD(m_DownProgress), HIDDEN_FIELD(m_ProgressCol), CONSTRUCTOR()};
}

}  // namespace
}  // namespace dance
