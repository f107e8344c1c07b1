/*
 * Downloads the charts of all songs and uploads single ones, with one shared instance holding the
 * state. StartDownload gets the song list from the scripts, fetches the first songs and queues the
 * rest. Each request that ends comes back to DownMusicDataCallback, which stores the chart, starts
 * the next waiting song and reports progress. The counters and the queue belong to one download at
 * a time, so a new StartDownload resets them. An upload is independent of this: it reads a chart
 * from the authors' folder and sends it with PUT.
 */
#include "tools/transfer/open_music_edit.h"

#include <filesystem>

#include "data/records/music_rows.h"
#include "engine/next_number.h"
#include "engine/part_file.h"
#include "engine/requests/http_names.h"
#include "engine/requests/url.h"
#include "foundation/build_settings.h"
#include "foundation/bytes/file_io.h"
#include "foundation/calls/script_calls.h"
#include "foundation/log/client_log.h"
#include "foundation/switches/common_defines.h"
#include "foundation/text/culture.h"
#include "foundation/text/date_time.h"
#include "luahost/message_box.h"

namespace dance {

namespace {
// The most songs that are fetched at once: of 25 songs, 10 start right away and 15 wait in
// m_listMusicId.
constexpr int atATime = 10;

// The phone version saves downloaded charts here, and StartUpload reads from the same place.
std::string authorsFile(const std::string& name) {
  return AssetPath::GetInstance()->GetAssetDownloadSaveDirectoryRoot() + "UserTextData/" + name;
}
void say(const std::string& text) { MessageBox::get_Instance()->CreateMsgBox(text, {}, {}); }
}  // namespace

OpenMusicEdit* OpenMusicEdit::GetInstance() {
  HOTFIX_STATIC(GetInstance);
  // Made on the first call and kept until the program ends. The addresses are set here and not in
  // the constructor, so an object made in another way has none.
  static const auto instance = [] {
    const auto made = make<OpenMusicEdit>();
    made->m_DownURLPre = build_settings::musicEditCharts;
    made->m_UploadURL = build_settings::musicEditUploads;
    return made;
  }();
  return instance;
}

std::string OpenMusicEdit::getResName() {
  HOTFIX(getResName);
  // The prefix is used both for the name on the server and for the saved file, so the two stay
  // alike. A value outside the enum gives an empty prefix.
  switch (m_ELoadType) {
    case ELoadType::DynamicMusicData: return "DynamicMusicData_";
    case ELoadType::TRAMusicData: return "TRAMusicData_";
  }
  return {};
}

void OpenMusicEdit::StartDownload(std::string szAccount, ELoadType loadType) {
  HOTFIX(StartDownload, szAccount, loadType);
  m_FTPAccount = szAccount;
  m_ELoadType = loadType;
  // An account adds its own folder, encoded so that it can stand in an address: "ann" adds "ann/".
  // Without an account the charts come from the base address itself.
  m_DownURLFull = m_DownURLPre + (szAccount.empty() ? "" : formValue(szAccount) + "/");
  m_listMusicId.clear();
  downloads_.clear();  // the charts of an earlier download don't count
  m_iTotalCount = m_iCurCount = 0;
  // Only this type starts the count anew; a download of the other type goes on from the number
  // already reached.
  if (loadType == ELoadType::DynamicMusicData) m_iSuccessCount = 0;
  std::vector<Shared<MusicListTabLine>> songs;
  ScriptCalls::CSCallLuaAs<decltype(songs)>("GetDataLoader", "GetMusicList", false, songs);
  for (auto& song : songs) {
    const int id = present(song.get()).get<"M_wId">();
    // The total is raised before the comparison, so the tenth song is still fetched and the
    // eleventh is the first to wait.
    if (++m_iTotalCount <= atATime)
      fetch(id);
    else
      m_listMusicId.push_back(id);
  }
  ScriptCalls::CSCallLua("GetDataLoader", "ClearDynInputDataForOpenMusicEdit", false);
  // With no songs no request would ever end, so the listener is told here.
  if (songs.empty()) tellProgress();
}

void OpenMusicEdit::fetch(int song) {
  // Song 12 gives "DynamicMusicData_12_TxtPKG". The callback gets this name through `param` and
  // adds the ending itself where it needs one.
  const std::string name = getResName() + std::to_string(song) + "_TxtPKG";
  const auto param = make<ParamData>(name);
  std::erase_if(downloads_, [](auto& each) { return each->done(); });
  // The ticks make the address differ from call to call, so that a cache doesn't answer with an
  // older chart.
  WebCall call{.url = m_DownURLFull + name + ".txt?p=" + std::to_string(DateTime::now().ticks())};
  call.finished = [param](WebRequest& www) { GetInstance()->DownMusicDataCallback(&www, param, true); };
  downloads_.push_back(WebRequest::send(std::move(call)));
}

// Taking `www` as Shared matters: fetch, called below, drops finished requests from downloads_,
// and this reference keeps the current one alive until the method returns.
void OpenMusicEdit::DownMusicDataCallback(Shared<WebRequest> www, Shared<ParamData> Param, bool bDownload) {
  HOTFIX(DownMusicDataCallback, www, Param, bDownload);
  // A failed or empty answer stores nothing but still counts as finished below; otherwise the
  // progress would never reach 1.
  if (www && www->succeeded() && !www->bytes().empty()) {
    m_iSuccessCount = nextNumber(m_iSuccessCount);
    const std::string name = Param->szParam.value_or("");
    if (MusicEditSwitches::IsMusicEditPhoneVersion()) {
      const std::string file = authorsFile(name + ".txt");
      makeFolderFor(file);
      FileIO::get_Instance()->WriteToFile(file, www->bytes());
    } else {
      SaveAssetToDisk(culture::lower(name), EAssetType::ASSET_EXT, www->bytes());
    }
  }
  m_iCurCount = nextNumber(m_iCurCount);
  // One finished request starts at most one new one, so the limit holds, and songs go out in the
  // order of the list.
  if (!m_listMusicId.empty()) {
    const int next = m_listMusicId.front();
    m_listMusicId.erase(m_listMusicId.begin());
    fetch(next);
  }
  tellProgress();
}
void OpenMusicEdit::tellProgress() {
  // Divides as float, since 3 of 12 would be 0 in whole numbers instead of 0.25. An empty list
  // counts as finished, which also avoids dividing by zero.
  if (progressed) progressed(m_iTotalCount ? float(m_iCurCount) / float(m_iTotalCount) : 1, m_iSuccessCount);
}

bool OpenMusicEdit::SaveAssetToDisk(std::string szName, EAssetType Type, std::optional<Bytes> bytes) {
  HOTFIX(SaveAssetToDisk, szName, Type, bytes);
  return bytes && saveAsset(szName, Type, *bytes);
}

void OpenMusicEdit::StartUpload(std::string szAccount, std::string szPassword, int iMusicId) {
  HOTFIX(StartUpload, szAccount, szPassword, iMusicId);
  m_FTPAccount = szAccount;
  // Uploads use this prefix whatever type was downloaded last, so song 7 is read from
  // "DynamicMusicData_7_TxtPKG.txt".
  const std::string name = "DynamicMusicData_" + std::to_string(iMusicId) + "_TxtPKG.txt", file = authorsFile(name);
  if (!std::filesystem::exists(file)) return say("Error! File [" + name + "] not exists!");
  auto chart = FileIO::get_Instance()->ReadFromFile(file);
  if (!chart || chart->empty()) return say("Error! File [" + name + "] data error!");
  // The list holds requests while they run; finished ones are only removed when the next upload
  // starts.
  std::erase_if(uploads_, [](auto& each) { return each->done(); });
  WebCall call{.url = m_UploadURL + name, .method = "PUT", .body = std::move(*chart), .account = szAccount, .password = szPassword,
               .connectLimit = 10, .stallLimit = 10};
  call.finished = [](WebRequest& sent) { if (!sent.succeeded()) ClientLog::Instance->LogError(sent.error()); };
  uploads_.push_back(WebRequest::send(std::move(call)));
}

// Param has to hold the song's number as an int when the status is OK, as it is shown in the
// message.
void OpenMusicEdit::PostFileCallback(Shared<URLParams> ParamURL) {
  HOTFIX(PostFileCallback, ParamURL);
  if (!ParamURL) return say("Upload Error!");
  if (ParamURL->StatusCode != HttpStatusCode::OK) return say("Upload Error! Code = " + nameOf(ParamURL->StatusCode));
  say("Upload Success! MusicId = " + std::to_string(ParamURL->Param.as<int>()));
}

FACADE(OpenMusicEdit) {
  return joined<MusicEditSwitches>(
      {METHOD(GetInstance), FIELD(IsMusicEditPhone), METHOD(GetSavedFTPAccount), METHOD(StartDownload), METHOD(StartUpload),
       HIDDEN(DownMusicDataCallback), HIDDEN(SaveAssetToDisk), HIDDEN(PostFileCallback), HIDDEN(getResName),
       HIDDEN_FIELD(m_FTPAccount), HIDDEN_FIELD(m_DownURLPre), HIDDEN_FIELD(m_UploadURL), HIDDEN_FIELD(m_DownURLFull),
       HIDDEN_FIELD(m_listMusicId), HIDDEN_FIELD(m_iTotalCount), HIDDEN_FIELD(m_iCurCount), HIDDEN_FIELD(m_iSuccessCount),
       HIDDEN_FIELD(m_ELoadType), HOST_CONSTRUCTOR});
}

}  // namespace dance
