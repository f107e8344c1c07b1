#include "luahost/boot/pack_download.h"

#include "engine/ahead.h"
#include "engine/requests/web_request.h"
#include "foundation/bytes/crc_utility.h"
#include "foundation/bytes/file_io.h"
#include "foundation/bytes/open_file.h"
#include "foundation/log/client_log.h"
#include "foundation/paths/config_update.h"

namespace dance {

namespace {

struct Download {
  PackFile file;
  Shared<WebRequest> request = {};
  int refused = 0;        // how many answers didn't match the server's list
  bool unlisted = false;  // taken although it doesn't match the list

  void send() {
    // Packs come from the same data version as the list of checksums, since the other version may have other packs.
    auto* config = ConfigUpdate::get_Instance();
    const std::string folder = config->DataDownURL(config->get_isUpdateVersion()) +
                               AssetPath::remoteFolder() +
                               AssetPath::GetInstance()->GetAssetTypeName(EAssetType::ASSET_TXTDATA);
    request = WebRequest::send(
        {.url = folder + "/" + file.name + ".bytes", .wholeLimit = LuaCodeLoader::answerLimit});
  }
  bool answered() const { return request->succeeded() && !request->bytes().empty(); }
  /// Returns why the finished request gave no good pack, or an empty text when it did.
  std::string fault(LuaCodeLoader& loader) const {
    if (!request->succeeded()) return request->error();
    if (request->bytes().empty()) return "no data";
    const std::uint32_t listed = loader.GetLuaAssetServerCRC(file.name);
    return listed && !unlisted && crc32Of(request->bytes()) != listed ? "not the bytes of the server's list"
                                                                      : "";
  }
};
using Downloads = std::vector<Download>;

/// Also requests the current packs whose checksums differ in a new list. Returns how many there are.
std::ptrdiff_t sendOutdated(LuaCodeLoader& loader, std::vector<CurrentPack>& current, Downloads& downloads) {
  return std::ptrdiff_t(std::erase_if(current, [&](CurrentPack& pack) {
    if (loader.GetLuaAssetServerCRC(pack.file.name) == pack.checksum) return false;
    downloads.push_back({pack.file});
    downloads.back().send();
    return true;
  }));
}

/// Ends when every request has a good answer.
Shared<Routine> awaitAll(LuaCodeLoader& loader, std::vector<CurrentPack>& current, Downloads& downloads,
                         UpdateScreen screen) {
  auto allowance = std::ptrdiff_t(downloads.size());
  for (std::size_t done = 0; done < downloads.size();) {
    co_await realSeconds(0.001f);
    while (done < downloads.size() && downloads[done].request->done()) {
      Download& next = downloads[done];
      const std::string& name = next.file.name;
      const std::string fault = next.fault(loader);
      if (fault.empty()) {
        screen.advance(double(++done) / double(downloads.size()));
        continue;
      }
      // A server whose pack never matches its own list must not lock players out.
      if (allowance <= 0 && next.refused > 1 && next.answered() &&
          isWholePack(next.request->bytes(), next.file.isCode)) {
        ClientLog::Instance->LogError("==> Lua Asset taken though it is " + fault + " : " + name);
        next.unlisted = true;
        continue;
      }
      markStep("0-6", "failed");
      ClientLog::Instance->Log("==> Download Lua Asset Error, Retry : " + name + " - error = " + fault);
      const bool shown = --allowance <= 0;
      if (shown) screen.showError(LuaCodeLoader::eLuaCodeError::PROGRAM_DOWNLOAD_ERROR);
      if (allowance < 0) co_await seconds(0.5f);
      if (next.answered() && ++next.refused % 2 == 0) {
        // The server may have got newer packs since its list was read, so the list is fetched again, and all packs that have
        // come are checked against it. DownloadLuaVersionFile hides the error box that it is given, so it doesn't get a box
        // that has to stay open.
        co_await loader.DownloadLuaVersionFile(shown ? nullptr : screen.errorBox.get(), screen.errorMessage,
                                               screen.errorCode);
        allowance += sendOutdated(loader, current, downloads);
        done = 0;
      } else {
        next.send();
      }
      break;
    }
  }
}

/// Packs that can't be stored are still used for this run.
Shared<Routine> keepAll(LuaCodeLoader& loader, Downloads& downloads) {
  struct Kept {
    CodePack pack;
    std::string failure;
  };
  const auto keep = [&](std::size_t i) {
    Kept kept;
    const auto& [file, request, refused, unlisted] = downloads[i];
    const Bytes& bytes = request->bytes();
    try {
      // Schemas are always stored: data/codec reads the files. Code that doesn't match the server's list is for this run only.
      if (!unlisted || !file.isCode) replaceFile(file.path, bytes);
    } catch (const std::exception& failure) {
      kept.failure = failure.what();
    }
    if (file.isCode) kept.pack = readCodePack(bytes);
    return kept;
  };
  std::string failure;
  co_await workAhead<Kept>(downloads.size(), keep, [&](std::size_t i, Kept kept) {
    const auto& [file, request, refused, unlisted] = downloads[i];
    if (file.isCode) loader.store(std::move(kept.pack), file.name);
    else if (!kept.failure.empty()) FileIO::unstored[file.path] = request->bytes();
    if (!kept.failure.empty()) failure = kept.failure;
    downloads[i].request = nullptr;
  });
  if (!failure.empty())
    engine_log::error("the new script packs could not all be stored, the next start downloads them again: " + failure);
}

}  // namespace

Shared<Routine> downloadPacks(LuaCodeLoader& loader, std::vector<CurrentPack> current,
                              const PackFiles& outdated, UpdateScreen screen) {
  Downloads downloads;
  for (auto& file : outdated) {
    ClientLog::Instance->Log("==> Download Lua Asset : " + file.name);
    downloads.push_back({file});
    downloads.back().send();
  }
  const double start = gameClock.realTime;
  co_await awaitAll(loader, current, downloads, screen);
  markStep("0-6", "successed:" + secondsSince(start));
  screen.hideError();
  storeAll(loader, std::move(current));
  co_await keepAll(loader, downloads);
}

}  // namespace dance
