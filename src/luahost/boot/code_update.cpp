// The update of the script code at start: what came with the installed package, then what the server has newer.
#include <chrono>

#include "engine/ahead.h"
#include "engine/preferences.h"
#include "engine/requests/web_request.h"
#include "foundation/bytes/crc_utility.h"
#include "foundation/bytes/file_io.h"
#include "foundation/log/client_log.h"
#include "foundation/paths/config_update.h"
#include "foundation/switches/common_defines.h"
#include "luahost/boot/update_screen.h"

namespace dance {

namespace {

/// Of a frame's time for taking unpacked modules, so that the boot screen keeps moving.
constexpr std::chrono::milliseconds takingTime{8};

/// A pack of modules, or a schema of the network layer, as the device keeps it.
struct PackFile {
  std::string name;
  bool isCode = LuaCodeLoader::IsLuaResource(name);
  std::string path = AssetPath::GetInstance()->GetAssetDownloadSavePath(name, EAssetType::ASSET_TXTDATA);
};
using PackFiles = std::vector<PackFile>;

PackFiles codePacks() {
  PackFiles files;
  for (int i = 0; i < LuaCodeLoader::LUA_CODE_ASSET_COUNT; ++i) files.push_back({LuaCodeLoader::GetLuaAssetName(i)});
  return files;
}
PackFiles schemaPacks() {
  PackFiles files;
  for (auto& row : LuaCodeLoader::LUA_DEF_FILES) files.push_back({row[1]});
  return files;
}

/// Workers do the jobs; the main thread uses the results in their order, within the time that a frame has for it.
template <class T>
Shared<Routine> workAhead(std::size_t count, std::function<T(std::size_t)> job, std::function<void(std::size_t, T)> use) {
  Ahead<T> work(count, std::move(job));
  while (!work.over()) {
    const auto end = std::chrono::steady_clock::now() + takingTime;
    while (std::chrono::steady_clock::now() < end) {
      const std::size_t i = work.taken();
      auto result = work.take();
      if (!result) break;
      use(i, std::move(*result));
    }
    co_await nextFrame();
  }
}

Shared<Routine> extract() {
  constexpr std::string_view key = "Last_Extract_Lua";
  const std::string build = CommonHeader::get_PUBLISH_VERSION_BUILD();
  if (preferences::text(key) == build && !CommonDefines::IsNoUpdateVersion()) co_return;
  markStep("0-3");
  ClientLog::Instance->Log("==> Extract Lua From Install...");
  for (const PackFiles& files : {codePacks(), schemaPacks()}) {
    std::vector<Shared<WebRequest>> copies;
    for (auto& file : files)
      copies.push_back(
          WebRequest::send({.url = AssetPath::GetInstance()->GetAssetInstallWWWPath(file.name, EAssetType::ASSET_TXTDATA),
                            .file = file.path,
                            .wholeLimit = LuaCodeLoader::answerLimit}));
    co_await until([&] { return std::all_of(copies.begin(), copies.end(), [](auto& copy) { return copy->done(); }); });
  }
  preferences::set(key, std::string_view(build));
}

/// Nothing for a file that is missing or can not be read.
std::optional<Bytes> storedBytes(const PackFile& file) {
  try {
    return readFile(file.path);
  } catch (const std::exception&) {
    return std::nullopt;
  }
}

/// Without an update every stored pack is taken as it is.
Shared<Routine> unpackAll(LuaCodeLoader& loader, UpdateScreen screen) {
  using Found = std::optional<CodePack>;
  const PackFiles files = codePacks();
  const auto read = [&](std::size_t i) -> Found {
    auto bytes = storedBytes(files[i]);
    return bytes ? Found(readCodePack(std::move(*bytes))) : std::nullopt;
  };
  co_await workAhead<Found>(files.size(), read, [&](std::size_t i, Found pack) {
    if (pack)
      loader.store(std::move(*pack), files[i].name);
    else
      ClientLog::Instance->LogError("==> Lua Asset not found (No Update) : " + std::to_string(i));
    screen.advance(double(i + 1) / double(files.size()));
  });
}

/// Unpacks the stored packs that the server has as well, and names the others.
Shared<Routine> unpackCurrent(LuaCodeLoader& loader, UpdateScreen screen, PackFiles& outdated) {
  struct Found {
    bool there = false, current = false;
    CodePack pack = {};
  };
  PackFiles files = codePacks();
  for (auto& file : schemaPacks()) files.push_back(std::move(file));
  std::vector<std::uint32_t> checksums;
  for (auto& file : files) checksums.push_back(loader.GetLuaAssetServerCRC(file.name));

  const auto read = [&](std::size_t i) {
    auto bytes = storedBytes(files[i]);
    Found found{.there = bool(bytes), .current = bytes && crc32Of(*bytes) == checksums[i]};
    if (found.current && files[i].isCode) found.pack = readCodePack(std::move(*bytes));
    return found;
  };
  int unpacked = 0;
  co_await workAhead<Found>(files.size(), read, [&](std::size_t i, Found found) {
    if (!found.current) {
      if (found.there && !checksums[i]) ClientLog::Instance->LogError("==> Lua Asset Server CRC is 0 : " + files[i].name);
      outdated.push_back(files[i]);
    } else if (files[i].isCode) {
      loader.store(std::move(found.pack), files[i].name);
      screen.advance(double(++unpacked) / LuaCodeLoader::LUA_CODE_ASSET_COUNT);
    }
  });
}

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

Shared<Routine> download(LuaCodeLoader& loader, const PackFiles& files, UpdateScreen screen) {
  std::vector<Shared<WebRequest>> requests;
  for (auto& file : files) {
    ClientLog::Instance->Log("==> Download Lua Asset : " + file.name);
    requests.push_back(requestPack(file.name));
  }
  const double start = gameClock.realTime;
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
      failedBefore = true;
      requests[done] = requestPack(name);
      break;
    }
  }
  markStep("0-6", "successed:" + secondsSince(start));
  screen.hideError();

  const auto keep = [&](std::size_t i) {
    const Bytes& bytes = requests[i]->bytes();
    try {
      replaceFile(files[i].path, bytes);
    } catch (const std::exception& failure) {
      engine_log::error(failure.what());  // the next start downloads it again
    }
    return files[i].isCode ? readCodePack(bytes) : CodePack();
  };
  co_await workAhead<CodePack>(files.size(), keep, [&](std::size_t i, CodePack pack) {
    if (files[i].isCode) loader.store(std::move(pack), files[i].name);
    requests[i] = nullptr;
  });
}

Shared<Routine> load(LuaCodeLoader& loader, LuaCodeLoader::LoadLuaFinishCB finished, UpdateScreen screen, bool editor) {
  screen.hideError();
  ClientLog::Instance->Log("==> Load Lua Asset...");
  markStep("0-2");
  screen.advance(0);
  if (!editor) {
    loader.CreateLuaAssetPath();
    co_await loader.ExtractLuaFromInstall();
  }
  if (editor || CommonDefines::IsNoUpdateVersion()) {
    co_await unpackAll(loader, screen);
  } else {
    co_await loader.DownloadVersionFile(screen.errorBox, screen.errorMessage, screen.errorCode);
    screen.hideError();
    co_await loader.DownloadLuaVersionFile(screen.errorBox, screen.errorMessage, screen.errorCode);
    screen.hideError();
    PackFiles outdated;
    co_await unpackCurrent(loader, screen, outdated);
    if (outdated.empty())
      markStep("0-6", "NoUpdate");
    else
      co_await download(loader, outdated, screen);
  }
  if (finished) finished();
}

}  // namespace

Shared<Routine> LuaCodeLoader::LoadLuaAsset(LoadLuaFinishCB callback, Slider* LoadingProgress, SceneObject* UpdateErrorTip,
                                            Label* UpdateMsgText, Label* UpdateErrorText, bool bEditor) {
  HOTFIX(LoadLuaAsset, callback, LoadingProgress, UpdateErrorTip, UpdateMsgText, UpdateErrorText, bEditor);
  return load(*this, std::move(callback), {UpdateErrorTip, UpdateMsgText, UpdateErrorText, LoadingProgress}, bEditor);
}

Shared<Routine> LuaCodeLoader::ExtractLuaFromInstall() {
  HOTFIX(ExtractLuaFromInstall);
  return extract();
}

void LuaCodeLoader::CreateLuaAssetPath() {
  HOTFIX(CreateLuaAssetPath);
  const auto folder = AssetPath::GetInstance()->GetAssetDownloadSaveDirectory(EAssetType::ASSET_TXTDATA);
  FileIO::get_Instance()->CheckOrCreateDirectory(folder);
}

}  // namespace dance
