// The two lists that the update of the script code can't do without: where the data of this build is, and the checksums of its
// packs. Each is requested until a good one has come.
#include "engine/requests/url.h"
#include "engine/requests/web_request.h"
#include "foundation/log/client_log.h"
#include "foundation/paths/config_update.h"
#include "luahost/boot/update_screen.h"

namespace dance {

namespace {

using ErrorCode = LuaCodeLoader::eLuaCodeError;

// 8 << 20 is 8,388,608, the sizeLimit of a request for either list.
constexpr std::int64_t longestList = 8 << 20;

// What differs between the two lists. fetch does the rest: missing is the error for an answer that
// failed or is empty, and take judges an answer that has content.
struct NeededList {
  std::string name;  // for the log
  std::string step;
  ErrorCode missing;
  /// Takes an answer. When something is wrong with it, logs that and returns the error.
  std::function<std::optional<ErrorCode>(const WebRequest&)> take;
};

// The parameters are taken by value, because the routine goes on after its caller has returned.
// The number of tries has no limit: the update can't go on without a good list, so the loop ends
// only when take returns no error.
Shared<Routine> fetch(NeededList list, std::string address, UpdateScreen screen) {
  // Set before the loop, so the logged time covers all tries and the pauses between them.
  const double start = gameClock.realTime;
  for (;;) {
    const auto request = WebRequest::send({.url = address, .wholeLimit = LuaCodeLoader::answerLimit, .sizeLimit = longestList});
    co_await until([&] { return request->done(); });
    ClientLog::Instance->Log("==> Download " + list.name + " : " + masked(address));
    // Assumes the worst until take has decided: a failed or empty answer leaves this error in
    // place.
    std::optional<ErrorCode> error = list.missing;
    if (request->succeeded() && !request->bytes().empty())
      error = list.take(*request);
    else
      ClientLog::Instance->LogError("==> Download " + list.name + " Error : " + request->error());
    if (!error) break;
    // The message stays up during the pause and the next try, until hideError runs after a good
    // answer.
    screen.showError(*error);
    markStep(list.step, "failed");
    co_await seconds(0.5f);
  }
  const auto time = secondsSince(start);
  screen.hideError();
  markStep(list.step, "successed:" + time);
  ClientLog::Instance->Log("==> Download " + list.name + " Success, Use Time : " + time);
}

}  // namespace

Shared<Routine> LuaCodeLoader::DownloadVersionFile(SceneObject* UpdateErrorTip, Label* UpdateMsgText,
                                                   Label* UpdateErrorText) {
  HOTFIX(DownloadVersionFile, UpdateErrorTip, UpdateMsgText, UpdateErrorText);
  const std::string address = ConfigUpdate::get_Instance()->GetVersionsTxtFileName();
  const auto take = [address](const WebRequest& answer) -> std::optional<ErrorCode> {
    try {
      const std::string text(answer.text());
      const auto list = make<VersionXML>();
      list->ParseXML(text);
      if (ConfigUpdate::get_Instance()->ReadDataURL(list.get())) {
        // Kept only once ReadDataURL has accepted the list, so a rejected answer doesn't replace
        // an earlier good text.
        m_szVersionsFileData = text;
        return std::nullopt;
      }
      ClientLog::Instance->LogError("Version txt file data error. URL : " + masked(address));
      return ErrorCode::VERSION_PARSING_ERROR;
    } catch (const std::exception& failure) {
      // An exception becomes an error code here, so that fetch tries again instead of ending.
      ClientLog::Instance->LogError("LoadVersionTxtFileCallback Exception");
      ClientLog::Instance->LogError(failure.what());
      return ErrorCode::VERSION_PARSING_EXCEPTION;
    }
  };
  return fetch({"Version File", "0-4", ErrorCode::VERSION_DOWNLOAD_EXCEPTION, take}, address,
               {UpdateErrorTip, UpdateMsgText, UpdateErrorText});
}

Shared<Routine> LuaCodeLoader::DownloadLuaVersionFile(SceneObject* UpdateErrorTip, Label* UpdateMsgText,
                                                      Label* UpdateErrorText) {
  HOTFIX(DownloadLuaVersionFile, UpdateErrorTip, UpdateMsgText, UpdateErrorText);
  const std::string address = ConfigUpdate::get_Instance()->GetLuaVersionFile();
  // kept holds the loader for as long as the routine needs take, and address is copied for the
  // same reason.
  const auto take = [kept = Shared<LuaCodeLoader>(this), address](const WebRequest& answer) -> std::optional<ErrorCode> {
    if (kept->ReadLuaVersionFile(answer.bytes())) return std::nullopt;
    ClientLog::Instance->LogError("Lua version txt file data error. URL : " + masked(address));
    return ErrorCode::PROGRAM_VERSION_ERROR;
  };
  return fetch({"Lua Version File", "0-5", ErrorCode::PROGRAM_VERSION_DOWNLOAD_ERROR, take}, address,
               {UpdateErrorTip, UpdateMsgText, UpdateErrorText});
}

}  // namespace dance
