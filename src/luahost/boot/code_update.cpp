// The update of the script code at start: what came with the installed package, then what the server has newer.
#include <chrono>
#include <cmath>

#include "engine/ahead.h"
#include "engine/preferences.h"
#include "engine/requests/url.h"
#include "engine/requests/web_request.h"
#include "foundation/bytes/crc_utility.h"
#include "foundation/bytes/file_io.h"
#include "foundation/log/client_log.h"
#include "foundation/paths/config_update.h"
#include "foundation/switches/common_defines.h"
#include "foundation/text/number_text.h"
#include "luahost/boot/lua_code_loader.h"
#include "platform/sdk/funnel_marks.h"

namespace dance {

namespace {

using ErrorCode = LuaCodeLoader::eLuaCodeError;
using Names = LuaCodeLoader::Names;

constexpr float answerLimit = 15;  // real seconds
/// Of a frame's time for taking unpacked modules, so that the boot screen keeps moving.
constexpr std::chrono::milliseconds takingTime{8};

struct ErrorBox {
  Handle<SceneObject> box;
  Handle<Label> message, code;

  void hide() const { if (box) box->SetActive(false); }
  void show(ErrorCode error) const {
    auto* loader = LuaCodeLoader::GetInstance();
    if (message) message->text = loader->PraseLuaCodeMsg(error);
    if (code) code->text = loader->PraseLuaCodeError(error);
    if (box) box->SetActive(true);
  }
};

void advance(const Handle<Slider>& progress, double share) { if (progress) progress->set_value(float(share)); }
void mark(const char* step, const std::optional<std::string>& what = {}) { BrovaLog::get_Instance()->ReportDot(step, what); }
std::string secondsSince(double start) { return Number(gameClock.realTime - start).toText("F4"); }

Names codePacks() {
  Names names;
  for (int i = 0; i < LuaCodeLoader::LUA_CODE_ASSET_COUNT; ++i) names.push_back(LuaCodeLoader::GetLuaAssetName(i));
  return names;
}
Names schemaPacks() {
  Names names;
  for (auto& row : LuaCodeLoader::LUA_DEF_FILES) names.push_back(row[1]);
  return names;
}
std::string storedPath(const std::string& name) { return AssetPath::GetInstance()->GetAssetDownloadSavePath(name, EAssetType::ASSET_TXTDATA); }

// ---- lists that the update can not do without

struct NeededList {
  std::string name;  // in the log
  const char* step;
  ErrorCode missing;
  /// What is wrong with an answer, after a line in the log; nothing when it was taken.
  std::function<std::optional<ErrorCode>(const WebRequest&)> take;
};

/// Asks until a good one has come.
Shared<Routine> fetch(NeededList list, std::string address, ErrorBox errors) {
  const double start = gameClock.realTime;
  for (;;) {
    const auto request = WebRequest::send({.url = address, .wholeLimit = answerLimit});
    co_await until([&] { return request->done(); });
    ClientLog::Instance->Log("==> Download " + list.name + " : " + masked(address));
    std::optional<ErrorCode> error = list.missing;
    if (request->succeeded() && !request->bytes().empty())
      error = list.take(*request);
    else
      ClientLog::Instance->LogError("==> Download " + list.name + " Error : " + request->error());
    if (!error) break;
    errors.show(*error);
    mark(list.step, "failed");
    co_await seconds(0.5f);
  }
  const auto time = secondsSince(start);
  errors.hide();
  mark(list.step, "successed:" + time);
  ClientLog::Instance->Log("==> Download " + list.name + " Success, Use Time : " + time);
}

// ---- packs on the device

Shared<Routine> extract() {
  constexpr std::string_view key = "Last_Extract_Lua";
  const std::string build = CommonHeader::get_PUBLISH_VERSION_BUILD();
  if (preferences::text(key) == build && !CommonDefines::IsNoUpdateVersion()) co_return;
  mark("0-3");
  ClientLog::Instance->Log("==> Extract Lua From Install...");
  for (const Names& names : {codePacks(), schemaPacks()}) {
    std::vector<Shared<WebRequest>> copies;
    for (auto& name : names)
      copies.push_back(WebRequest::send({.url = AssetPath::GetInstance()->GetAssetInstallWWWPath(name, EAssetType::ASSET_TXTDATA),
                                         .file = storedPath(name),
                                         .wholeLimit = answerLimit}));
    co_await until([&] { return std::all_of(copies.begin(), copies.end(), [](auto& copy) { return copy->done(); }); });
  }
  preferences::set(key, std::string_view(build));
}

/// A stored file as a worker found it.
struct StoredFile {
  bool there = false, current = false;
  CodePack pack;
};

StoredFile readStored(const std::string& path, std::optional<std::uint32_t> wantedCrc, bool code) {
  StoredFile file;
  try {
    Bytes bytes = readFile(path);
    file.there = true;
    file.current = !wantedCrc || crc32Of(bytes) == *wantedCrc;
    if (file.current && code) file.pack = readCodePack(std::move(bytes));
  } catch (const std::exception&) {  // one that can not be read is missing
  }
  return file;
}

/// Hands on what the workers have done, in order, within the time that a frame has for it.
template <class T, class F>
void takeReady(Ahead<T>& work, const F& use) {
  const auto end = std::chrono::steady_clock::now() + takingTime;
  do {
    const std::size_t i = work.taken();
    auto result = work.take();
    if (!result) return;
    use(i, std::move(*result));
  } while (std::chrono::steady_clock::now() < end);
}

/// Unpacks the current files. With an update the others are named in `outdated`; without one all are current.
Shared<Routine> unpackStored(LuaCodeLoader& loader, bool update, Handle<Slider> progress, Names& outdated) {
  Names names = codePacks();
  const std::size_t packs = names.size();
  if (update)
    for (auto& name : schemaPacks()) names.push_back(name);
  std::vector<std::string> paths;
  std::vector<std::optional<std::uint32_t>> checksums;
  for (auto& name : names) {
    paths.push_back(storedPath(name));
    checksums.push_back(update ? std::optional(loader.GetLuaAssetServerCRC(name)) : std::nullopt);
  }

  Ahead<StoredFile> files(names.size(), [&](std::size_t i) { return readStored(paths[i], checksums[i], i < packs); });
  int unpacked = 0;
  while (!files.over()) {
    takeReady(files, [&](std::size_t i, StoredFile file) {
      if (file.current && i < packs) {
        loader.store(std::move(file.pack), names[i]);
        ++unpacked;
      }
      if (!update) {
        if (!file.there) ClientLog::Instance->LogError("==> Lua Asset not found (No Update) : " + std::to_string(i));
        return advance(progress, double(i + 1) / double(packs));
      }
      advance(progress, double(unpacked) / double(packs));
      if (file.current) return;
      if (file.there && checksums[i] == 0u) ClientLog::Instance->LogError("==> Lua Asset Server CRC is 0 : " + names[i]);
      outdated.push_back(names[i]);
    });
    co_await nextFrame();
  }
}

// ---- packs from the server

struct Download {
  std::string name;
  Shared<WebRequest> request;  // none during the pause after a failure
  int failures = 0;
  double again = 0;

  void send() {
    // From where the list of checksums came: the other data version may have other packs.
    auto* config = ConfigUpdate::get_Instance();
    const auto folder = AssetPath::GetInstance()->GetAssetTypeName(EAssetType::ASSET_TXTDATA);
    request = WebRequest::send({.url = config->DataDownURL(config->get_isUpdateVersion()) + AssetPath::remoteFolder() + folder + "/" + name + ".bytes",
                                .wholeLimit = answerLimit});
  }
  /// Why the finished request gave no good file; empty when it did.
  std::string fault(LuaCodeLoader& loader) const {
    if (!request->succeeded()) return request->error();
    if (request->bytes().empty()) return "no data";
    const std::uint32_t wanted = loader.GetLuaAssetServerCRC(name);
    return wanted && crc32Of(request->bytes()) != wanted ? "not the bytes of the server's list" : "";
  }
  void retryLater() {
    request = nullptr;
    again = gameClock.realTime + std::min(5.0, 0.1 * std::exp2(failures++));
  }
};

Shared<Routine> download(LuaCodeLoader& loader, const Names& names, Handle<Slider> progress, ErrorBox errors) {
  const double start = gameClock.realTime;
  std::vector<Download> files;
  for (auto& name : names) {
    ClientLog::Instance->Log("==> Download Lua Asset : " + name);
    files.emplace_back(name).send();
  }
  auto allowance = std::ptrdiff_t(files.size());
  for (std::size_t done = 0; done < files.size();) {
    co_await realSeconds(0.001f);
    for (; done < files.size(); ++done, advance(progress, double(done) / double(files.size()))) {
      Download& file = files[done];
      if (!file.request && gameClock.realTime >= file.again) file.send();
      if (!file.request || !file.request->done()) break;
      const auto fault = file.fault(loader);
      if (fault.empty()) continue;
      mark("0-6", "failed");
      ClientLog::Instance->Log("==> Download Lua Asset Error, Retry : " + file.name + " - error = " + fault);
      file.retryLater();
      if (--allowance <= 0) errors.show(ErrorCode::PROGRAM_DOWNLOAD_ERROR);
      break;
    }
  }
  mark("0-6", "successed:" + secondsSince(start));
  errors.hide();

  std::vector<std::string> paths;
  std::vector<bool> isCode;
  for (auto& name : names) paths.push_back(storedPath(name)), isCode.push_back(LuaCodeLoader::IsLuaResource(name));
  Ahead<CodePack> packs(files.size(), [&](std::size_t i) {
    const Bytes& bytes = files[i].request->bytes();
    try {
      replaceFile(paths[i], bytes);
    } catch (const std::exception& failure) {
      engine_log::error(failure.what());  // the next start downloads it again
    }
    return isCode[i] ? readCodePack(bytes) : CodePack();
  });
  while (!packs.over()) {
    takeReady(packs, [&](std::size_t i, CodePack pack) { if (isCode[i]) loader.store(std::move(pack), names[i]); });
    co_await nextFrame();
  }
}

Shared<Routine> load(LuaCodeLoader& loader, LuaCodeLoader::LoadLuaFinishCB finished, Handle<Slider> progress, ErrorBox errors, bool editor) {
  errors.hide();
  ClientLog::Instance->Log("==> Load Lua Asset...");
  mark("0-2");
  advance(progress, 0);
  if (!editor) {
    loader.CreateLuaAssetPath();
    co_await loader.ExtractLuaFromInstall();
  }
  const bool update = !editor && !CommonDefines::IsNoUpdateVersion();
  if (update) {
    co_await loader.DownloadVersionFile(errors.box, errors.message, errors.code);
    errors.hide();
    co_await loader.DownloadLuaVersionFile(errors.box, errors.message, errors.code);
    errors.hide();
  }
  Names outdated;
  co_await unpackStored(loader, update, progress, outdated);
  if (!outdated.empty())
    co_await download(loader, outdated, progress, errors);
  else if (update)
    mark("0-6", "NoUpdate");
  if (finished) finished();
}

}  // namespace

Shared<Routine> LuaCodeLoader::LoadLuaAsset(LoadLuaFinishCB callback, Slider* LoadingProgress, SceneObject* UpdateErrorTip,
                                            Label* UpdateMsgText, Label* UpdateErrorText, bool bEditor) {
  HOTFIX(LoadLuaAsset, callback, LoadingProgress, UpdateErrorTip, UpdateMsgText, UpdateErrorText, bEditor);
  return load(*this, std::move(callback), LoadingProgress, {UpdateErrorTip, UpdateMsgText, UpdateErrorText}, bEditor);
}

Shared<Routine> LuaCodeLoader::ExtractLuaFromInstall() {
  HOTFIX(ExtractLuaFromInstall);
  return extract();
}

Shared<Routine> LuaCodeLoader::DownloadVersionFile(SceneObject* UpdateErrorTip, Label* UpdateMsgText, Label* UpdateErrorText) {
  HOTFIX(DownloadVersionFile, UpdateErrorTip, UpdateMsgText, UpdateErrorText);
  const std::string address = ConfigUpdate::get_Instance()->GetVersionsTxtFileName();
  const auto take = [address](const WebRequest& answer) -> std::optional<ErrorCode> {
    try {
      const std::string text(answer.text());
      const auto list = make<VersionXML>();
      list->ParseXML(text);
      if (ConfigUpdate::get_Instance()->ReadDataURL(list.get())) {
        m_szVersionsFileData = text;
        return std::nullopt;
      }
      ClientLog::Instance->LogError("Version txt file data error. URL : " + masked(address));
      return ErrorCode::VERSION_PARSING_ERROR;
    } catch (const std::exception& failure) {
      ClientLog::Instance->LogError("LoadVersionTxtFileCallback Exception");
      ClientLog::Instance->LogError(failure.what());
      return ErrorCode::VERSION_PARSING_EXCEPTION;
    }
  };
  return fetch({"Version File", "0-4", ErrorCode::VERSION_DOWNLOAD_EXCEPTION, take}, address, {UpdateErrorTip, UpdateMsgText, UpdateErrorText});
}

Shared<Routine> LuaCodeLoader::DownloadLuaVersionFile(SceneObject* UpdateErrorTip, Label* UpdateMsgText, Label* UpdateErrorText) {
  HOTFIX(DownloadLuaVersionFile, UpdateErrorTip, UpdateMsgText, UpdateErrorText);
  const std::string address = ConfigUpdate::get_Instance()->GetLuaVersionFile();
  const auto take = [this, address](const WebRequest& answer) -> std::optional<ErrorCode> {
    if (ReadLuaVersionFile(answer.bytes())) return std::nullopt;
    ClientLog::Instance->LogError("Lua version txt file data error. URL : " + masked(address));
    return ErrorCode::PROGRAM_VERSION_ERROR;
  };
  return fetch({"Lua Version File", "0-5", ErrorCode::PROGRAM_VERSION_DOWNLOAD_ERROR, take}, address, {UpdateErrorTip, UpdateMsgText, UpdateErrorText});
}

void LuaCodeLoader::CreateLuaAssetPath() {
  HOTFIX(CreateLuaAssetPath);
  FileIO::get_Instance()->CheckOrCreateDirectory(AssetPath::GetInstance()->GetAssetDownloadSaveDirectory(EAssetType::ASSET_TXTDATA));
}

std::string LuaCodeLoader::PraseLuaCodeMsg(eLuaCodeError error) {
  HOTFIX(PraseLuaCodeMsg, error);
  if (CommonDefines::IsTessaryVersion()) return nameOf(error);
  if (!CommonDefines::IsVietnamVersion()) return "网络不稳定，请退出重试";
  constexpr const char* messages[] = {
      "Không có liên kết mạng, xin kiểm tra mạng",
      "Lỗi phân tích thông tin phiên bản, xin hãy thoát ra và thử lại",
      "Thông tin phân tích phiên bản là bất thường. Hãy ra và thử lại",
      "Lỗi tải thông tin phiên bản, xin hãy thoát ra và thử lại",
      "Lỗi phân tích chương trình, xin hãy thoát ra và thử lại",
      "Lỗi tải thông tin phiên bản chương trình. Vui lòng thoát ra và thử lại",
      "Chương trình tải lỗi, xin vui lòng thoát ra và thử lại",
  };
  const auto i = std::size_t(int(error) - int(eLuaCodeError::NO_NETWORK_ERROR));
  return i < std::size(messages) ? messages[i] : "Có lỗi lạ, xin hãy thoát ra và thử lại";
}

std::string LuaCodeLoader::PraseLuaCodeError(eLuaCodeError error) {
  HOTFIX(PraseLuaCodeError, error);
  const bool chinese = !CommonDefines::IsTessaryVersion() && !CommonDefines::IsVietnamVersion();
  return (chinese ? "错误码：" : "ErrorCode：") + std::to_string(int(error));
}

}  // namespace dance
