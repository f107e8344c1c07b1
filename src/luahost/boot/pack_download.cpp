#include "luahost/boot/pack_download.h"

#include "engine/ahead.h"
#include "engine/requests/web_request.h"
#include "foundation/bytes/crc_utility.h"
#include "foundation/bytes/open_file.h"
#include "foundation/log/client_log.h"
#include "foundation/paths/config_update.h"

namespace dance {

namespace {

using Requests = std::vector<Shared<WebRequest>>;

Shared<WebRequest> requestPack(const std::string& name) {
  // From where the list of checksums came: the other data version may have other packs.
  auto* config = ConfigUpdate::get_Instance();
  const std::string folder = config->DataDownURL(config->get_isUpdateVersion()) + AssetPath::remoteFolder() +
                             AssetPath::GetInstance()->GetAssetTypeName(EAssetType::ASSET_TXTDATA);
  return WebRequest::send({.url = folder + "/" + name + ".bytes", .wholeLimit = LuaCodeLoader::answerLimit});
}

/// Why a finished request gave no good pack; empty when it did.
std::string faultOf(const WebRequest& request, std::uint32_t checksum) {
  if (!request.succeeded()) return request.error();
  if (request.bytes().empty()) return "no data";
  return checksum && crc32Of(request.bytes()) != checksum ? "not the bytes of the server's list" : "";
}

/// Ends when every request has a good answer.
Shared<Routine> awaitAll(LuaCodeLoader& loader, const PackFiles& files, Requests& requests, UpdateScreen screen) {
  auto allowance = std::ptrdiff_t(files.size());
  bool failedBefore = false;  // the one whose turn it is
  for (std::size_t done = 0; done < files.size();) {
    co_await realSeconds(0.001f);
    while (done < files.size() && requests[done]->done()) {
      const std::string& name = files[done].name;
      const auto fault = faultOf(*requests[done], loader.GetLuaAssetServerCRC(name));
      if (fault.empty()) {
        screen.advance(double(++done) / double(files.size()));
        failedBefore = false;
        continue;
      }
      markStep("0-6", "failed");
      ClientLog::Instance->Log("==> Download Lua Asset Error, Retry : " + name + " - error = " + fault);
      if (--allowance <= 0) {
        screen.showError(LuaCodeLoader::eLuaCodeError::PROGRAM_DOWNLOAD_ERROR);
        if (failedBefore) co_await seconds(0.5f);
      }
      if (failedBefore && requests[done]->succeeded()) {
        // The server may have got newer packs since its list was read. All that came is held against the new list.
        co_await loader.DownloadLuaVersionFile(screen.errorBox, screen.errorMessage, screen.errorCode);
        done = 0;
        failedBefore = false;
      } else {
        requests[done] = requestPack(name);
        failedBefore = true;
      }
      break;
    }
  }
}

/// A pack that can not be stored is unpacked all the same.
Shared<Routine> keepAll(LuaCodeLoader& loader, const PackFiles& files, Requests& requests) {
  struct Kept {
    CodePack pack;
    std::string failure;
  };
  const auto keep = [&](std::size_t i) {
    Kept kept;
    const Bytes& bytes = requests[i]->bytes();
    try {
      replaceFile(files[i].path, bytes);
    } catch (const std::exception& failure) {
      kept.failure = failure.what();
    }
    if (files[i].isCode) kept.pack = readCodePack(bytes);
    return kept;
  };
  std::string failure;
  co_await workAhead<Kept>(files.size(), keep, [&](std::size_t i, Kept kept) {
    if (files[i].isCode) loader.store(std::move(kept.pack), files[i].name);
    if (!kept.failure.empty()) failure = kept.failure;
    requests[i] = nullptr;
  });
  if (!failure.empty()) engine_log::error("the new script packs could not all be stored, the next start downloads them again: " + failure);
}

}  // namespace

Shared<Routine> downloadPacks(LuaCodeLoader& loader, const PackFiles& files, UpdateScreen screen) {
  Requests requests;
  for (auto& file : files) {
    ClientLog::Instance->Log("==> Download Lua Asset : " + file.name);
    requests.push_back(requestPack(file.name));
  }
  const double start = gameClock.realTime;
  co_await awaitAll(loader, files, requests, screen);
  markStep("0-6", "successed:" + secondsSince(start));
  screen.hideError();
  co_await keepAll(loader, files, requests);
}

}  // namespace dance
