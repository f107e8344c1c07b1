// Copies the packs shipped with the app to the update folder: on a build's first start, or on every start if the build has no
// updates.
#include "engine/preferences.h"
#include "engine/requests/web_request.h"
#include "foundation/log/client_log.h"
#include "foundation/paths/asset_path.h"
#include "foundation/switches/common_defines.h"
#include "luahost/boot/pack_files.h"
#include "luahost/boot/update_screen.h"

namespace dance {

namespace {

Shared<WebRequest> copyOut(const PackFile& file) {
  return WebRequest::send({.url = AssetPath::GetInstance()->GetAssetInstallWWWPath(file.name, EAssetType::ASSET_TXTDATA),
                           .file = file.path,
                           .wholeLimit = LuaCodeLoader::answerLimit});
}

Shared<Routine> extract() {
  constexpr std::string_view key = "Last_Extract_Lua";
  const std::string build = CommonHeader::get_PUBLISH_VERSION_BUILD();
  if (preferences::text(key) == build && !CommonDefines::IsNoUpdateVersion()) co_return;
  markStep("0-3");
  ClientLog::Instance->Log("==> Extract Lua From Install...");
  std::string failure;
  for (const PackFiles& files : {codePacks(), schemaPacks()}) {
    std::vector<Shared<WebRequest>> copies;
    for (auto& file : files) copies.push_back(copyOut(file));
    co_await until([&] { return std::all_of(copies.begin(), copies.end(), [](auto& copy) { return copy->done(); }); });
    for (auto& copy : copies)
      if (!copy->succeeded()) failure = copy->error();
  }
  // The update can still get whatever is missing from the server.
  if (!failure.empty()) engine_log::error("the installed script packs could not all be copied: " + failure);
  preferences::set(key, std::string_view(build));
}

}  // namespace

Shared<Routine> LuaCodeLoader::ExtractLuaFromInstall() {
  HOTFIX(ExtractLuaFromInstall);
  return extract();
}

}  // namespace dance
