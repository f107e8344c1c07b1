// A web page inside the game, such as the rules of an event. OpenWeb only remembers the page; OpenWebDelay opens it.
#include "engine/scene_object.h"
#include "foundation/log/client_log.h"
#include "foundation/text/format.h"
#include "widgets/web_view.h"

namespace dance {
namespace {

class CommonWebView : public Object {
  CLASS(CommonWebView, Object)
 public:
  CommonWebView() { HOTFIX_NEW(); }
  static Shared<CommonWebView> get__Instance() {
    HOTFIX_STATIC(get__Instance);
    if (!_instance) _instance = make<CommonWebView>();
    return _instance;
  }

  /// `cutSize` has the margins: left, top, right and bottom.
  void OpenWeb(std::string url, Shared<List<float>> cutSize) {
    HOTFIX(OpenWeb, url, cutSize);
    ClientLog::Instance->LogError("CommonWebView.OpenWeb: Enter");
    if (!cutSize || cutSize->get_Count() < sides) return;
    ClientLog::Instance->Log("CommonWebView.OpenWeb: Not Return");
    mUrl = std::move(url);
    mCutSizel = std::move(cutSize);
  }
  void OpenWebDelay(Any objParam);
  void BackCurrentWeb();

 private:
  static constexpr int sides = 4;

  void open();
  void OnLoaded(WebView* view, bool good, std::string why) {
    HOTFIX(OnLoaded, view, good, why);
    if (good && view) return view->show(true);
    engine_log::error("Something wrong in webview loading: " + why);
  }
  bool OnClosing(WebView* view) {
    HOTFIX(OnClosing, view);
    if (!view || m_webView != view) return false;
    m_webView = nullptr;
    return true;
  }
  Vector4 OnTurned(WebView* view, bool upright) { HOTFIX(OnTurned, view, upright); return m_EdgeInsets; }

  inline static Shared<CommonWebView> _instance;
  Handle<WebView> m_webView;
  Vector4 m_EdgeInsets{5, 5, 5, 5};
  std::string mUrl;
  Shared<List<float>> mCutSizel;
};

void CommonWebView::OpenWebDelay(Any objParam) {
  HOTFIX(OpenWebDelay, objParam);
  ClientLog::Instance->LogError("CommonWebView.OpenWebDelay: Enter");
  if (!mCutSizel || mCutSizel->get_Count() < sides) return;
  try {
    open();
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogError(failure.what());
  }
}

void CommonWebView::open() {
  ClientLog::Instance->Log("CommonWebView.OpenWebDelay: Not Return");
  ClientLog::Instance->Log(pageName(mUrl));
  const std::vector<float> cut = mCutSizel->items;
  const char* const names[sides] = {"left", "top", "right", "bottom"};
  if (cut.size() == sides)
    for (int i = 0; i < sides; ++i)
      ClientLog::Instance->LogError("webView Size " + std::string(names[i]) + " offset__" + textOf(cut[i]));
  if (mUrl.empty()) return;
  if (!m_webView) {
    auto& view = SceneObject::create("CommonWebView").add<WebView>();
    const Shared<CommonWebView> self(this);
    view.loaded = [self](WebView& page, bool good, const std::string& why) { self->OnLoaded(&page, good, why); };
    view.closing = [self](WebView& page) { return self->OnClosing(&page); };
    view.turned = [self](WebView& page, bool upright) { return self->OnTurned(&page, upright); };
    m_webView = &view;
  }
  ClientLog::Instance->Log("CommonWebView.OpenWebDelay.url : " + pageName(m_webView->url));
  const auto whole = [&](int side) { return float(saturate<int>(cut[side])); };
  m_webView->load(mUrl, {whole(1), whole(0), whole(3), whole(2)});
}

void CommonWebView::BackCurrentWeb() {
  HOTFIX(BackCurrentWeb);
  if (WebView* view = std::exchange(m_webView, nullptr)) {
    view->show(false);
    view->loaded = nullptr;
    view->closing = nullptr;
    view->turned = nullptr;
    SceneObject::destroy(&view->owner());
  }
}

/// Logs the messages of another web view plug-in.
class WebViewCallback : public Object {
  CLASS(WebViewCallback, Object)
 public:
  WebViewCallback() { HOTFIX_NEW(); }
  void onLoadStart(std::string url) { HOTFIX(onLoadStart, url); log("call onLoadStart : ", url); }
  void onLoadFinish(std::string url) { HOTFIX(onLoadFinish, url); log("call onLoadFinish : ", url); }
  void onLoadFail(std::string url) { HOTFIX(onLoadFail, url); log("call onLoadFail : ", url); }

 private:
  static void log(const char* what, const std::string& url) { ClientLog::Instance->Log(what + pageName(url)); }
};

MEMBERS(CommonWebView) {
  return {READONLY(_Instance), METHOD(OpenWeb), METHOD(OpenWebDelay), METHOD(BackCurrentWeb), HIDDEN(OnLoaded),
          HIDDEN(OnClosing), HIDDEN(OnTurned), HIDDEN_FIELD(_instance), HIDDEN_FIELD(m_webView),
          HIDDEN_FIELD(m_EdgeInsets), HIDDEN_FIELD(mUrl), HIDDEN_FIELD(mCutSizel), CONSTRUCTOR()};
}
MEMBERS(WebViewCallback) { return {METHOD(onLoadStart), METHOD(onLoadFinish), METHOD(onLoadFail), CONSTRUCTOR()}; }

}  // namespace
}  // namespace dance
