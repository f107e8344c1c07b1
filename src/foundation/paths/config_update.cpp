/*
 * Chooses the address of the version list for this build, and turns the list, once read, into the
 * addresses of game data, gateways and players' files. The constructor sets the list's address and
 * provisional data addresses. ReadDataURL then replaces these through setData and fills the
 * templates for pictures and voices. Until that has happened, the addresses of players' files come
 * out empty. Names of players' files carry their own server id and folder, so GetUploadDownURL
 * reads the address out of the name. A method that begins with HOTFIX can be replaced by a script.
 */
#include "foundation/paths/config_update.h"

#include "engine/preferences.h"
#include "engine/requests/url.h"
#include "engine/requests/web_request.h"
#include "engine/system_facts.h"
#include "foundation/build_settings.h"
#include "foundation/device/ip_manager.h"
#include "foundation/log/client_log.h"
#include "foundation/paths/plain_name.h"
#include "foundation/paths/speaker_data.h"
#include "foundation/state/global_value.h"
#include "foundation/switches/common_defines.h"
#include "foundation/text/date_time.h"
#include "foundation/text/parse.h"
#include "foundation/text/replace.h"
#include "foundation/text/string_format.h"

namespace dance {

namespace {

// Needed because + doesn't join two string views.
std::string join(std::string_view start, std::string_view end) { return std::string(start).append(end); }

// An empty text would become "/". ReadDataURL therefore skips empty templates, as an empty one
// means that no server is known.
void endWithSlash(std::string& text) {
  if (!text.ends_with('/')) text += '/';
}

/// Whether this is one of the makers' own builds, which use other servers.
bool internalBuild() {
  // One of the three is enough, so a build that doesn't use the release download address counts as
  // internal too.
  return CommonDefines::IsDevTest2Version() || CommonDefines::IsVersionOfDepartmentVersion() ||
         !CommonDefines::UseReleaseResDownURL();
}
bool onOfficeNetwork() { return IPManager::GetIP(ADDRESSFAM::IPv4).starts_with(build_settings::officeIPv4Prefix); }

/// An address on the test server. It contains the time, so that no cache answers with an old file.
std::string testAddress(std::string_view name) {
  return join(build_settings::quenbyTestPrefix, name) + "?p=" + std::to_string(DateTime::now().ticks());
}

// Turns "versions_web.txt" into "versions_web_online.txt": ".txt" is found at 12 and its 4
// characters are replaced. The name must contain ".txt", or else replace throws; each name from
// GetVersionName does.
std::string online(std::string name) { return name.replace(name.rfind(".txt"), 4, "_online.txt"); }

/// Returns the path's address on the server. Empty until a list has named the server.
std::string onServer(const std::string& server, const std::string& path) { return server.empty() ? server : server + path; }

template <class Entries, class Fits>
auto firstThatFits(const Entries& entries, const Fits& fits) {
  // The entries must not be empty, because front() is the answer when nothing fits. Both callers
  // check this first.
  const auto found = std::find_if(entries.begin(), entries.end(), fits);
  return found == entries.end() ? entries.front() : *found;
}

}  // namespace

ConfigUpdate::ConfigUpdate() {
  m_szDataDownURLBegin = build_settings::quenbyDownloadHost;
  // Until a list is applied, update and base data share one address that ends with the build and
  // has no data version. Both versions are 0 then, so get_isUpdateVersion is false.
  m_szUpdateDataDownURL = m_szBaseDataDownURL =
      join(build_settings::internalResourceHost, "clientresource/Data_") + CommonHeader::get_PUBLISH_VERSION_BUILD();
  chooseVersionList();
  HOTFIX_NEW();
}

ConfigUpdate* ConfigUpdate::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  // The first call runs the constructor, which reads the platform, the switches and maybe the IP
  // address. These must be ready by then.
  static const auto instance = make<ConfigUpdate>();
  return instance;
}

// The music edit switches come before the platform, and for them bCopyUpdateToDebug makes no
// difference. If both are on, the phone's list wins.
std::string ConfigUpdate::GetVersionName(bool bCopyUpdateToDebug) {
  HOTFIX(GetVersionName, bCopyUpdateToDebug);
  if (MusicEditSwitches::IsMusicEditPhoneVersion()) return "versions_musiceditphone.txt";
  if (MusicEditSwitches::IsOpenMusicEditVersion()) return "versions_musicedit.txt";
  switch (systemFacts.platform) {
    case RunningPlatform::Android: return bCopyUpdateToDebug ? "versions_android_debug.txt" : "versions_android_b.txt";
    case RunningPlatform::IPhone: return bCopyUpdateToDebug ? "versions_ios_debug.txt" : "versions_ios_b.txt";
    default: return bCopyUpdateToDebug ? "versions_web_debug.txt" : "versions_web.txt";
  }
}

// The first branch that fits wins, so an internal build uses the internal servers whatever
// publisher it is for. Only the first two branches set the address of the activity pictures; in
// the others it stays empty.
void ConfigUpdate::chooseVersionList() {
  using namespace build_settings;
  const std::string name = GetVersionName(false), debug = GetVersionName(true);
  const bool test = ExDefines::IsOurTestVersion(), onlineTest = ExDefines::IsOurTestVersion_Online();
  constexpr std::string_view activities = "ActivityPictures.txt";
  if (internalBuild()) {
    // The office network has its own server; elsewhere an internal build reads the design test
    // server. Both use the debug list.
    const auto folder = onOfficeNetwork() ? join(internalResourceHost, "clientresource/") : std::string(designTestPrefix);
    m_szVersionTxtURL = folder + debug;
    m_szActivityTxtURL = join(folder, activities);
  } else if (CommonDefines::IsQuenbyVersion()) {
    // The online test is asked about first, so it wins when both test switches are on. On Android
    // it reads "versions_android_b_online.txt", the plain test "versions_android_b.txt", both with
    // the time added. The released game reads the latter from the version host, without the time.
    m_szVersionTxtURL = onlineTest ? testAddress(online(name)) : test ? testAddress(name) : join(quenbyVersionHost, name);
    m_szActivityTxtURL = join(quenbyVersionHost, activities);
  } else if (CommonDefines::IsTessaryVersion()) {
    m_szVersionTxtURL = onlineTest ? join(tessaryTestPrefix, online(name))
                        : test     ? join(tessaryTestPrefix, name)
                                   : join(tessaryGatewayHost, "login_gateway/") + name;
  } else if (CommonDefines::IsVietnamVersion()) {
    m_szVersionTxtURL = test ? join(vietnamTestPrefix, name) : join(vietnamVersionHost, "version/") + name;
  } else if (MusicEditSwitches::IsOpenMusicEditVersion() || MusicEditSwitches::IsMusicEditPhoneVersion()) {
    m_szVersionTxtURL = join(musicEditResourceHost, "clientresource/") + debug;
  } else {
    m_szVersionTxtURL = testAddress(name);
  }
}

bool ConfigUpdate::ReadDataURL(VersionXML* pXML) {
  HOTFIX(ReadDataURL, pXML);
  // Without a list nothing changes, and the earlier addresses stay in use.
  if (!pXML) return false;
  // Decides twice below: for the gateways and for the server's data URL.
  const bool office = internalBuild() && onOfficeNetwork();
  // The last case has a check, so a list without GatewaysDev leaves the earlier gateways in place.
  // The first two take over what the list has, even if that is nothing, which is why the gateways
  // are tested again before use.
  if (office)
    m_GateWays = pXML->GatewaysEditor;
  else if (CommonDefines::IsSDKVersion())
    m_GateWays = pXML->Gateways;
  else if (pXML->GatewaysDev)
    m_GateWays = pXML->GatewaysDev;

  m_szUploadPicURLTemplate = pXML->UploadPicURL;
  m_szDownPicURLTemplate = pXML->DownPicURL;
  m_szUploadVocURLTemplate = pXML->UploadVoiceURL;
  m_szDownVocURLTemplate = pXML->DownVoiceURL;
  // File names and "upload.do" are appended directly to the merged template, so it has to end with
  // a slash.
  for (auto* form : {&m_szUploadPicURLTemplate, &m_szDownPicURLTemplate, &m_szUploadVocURLTemplate, &m_szDownVocURLTemplate})
    if (!form->empty()) endWithSlash(*form);
  m_szNoticeURL = pXML->NoticeURL;
  m_szQuenbyUploadVoice = pXML->QuenbyUploadVoice;
  m_szQuenbyDownVoice = pXML->QuenbyDownVoice;
  m_szQuenbyVoiceTranslate = pXML->QuenbyVoiceTranslate;
  m_szQuenbyUploadPic = pXML->QuenbyUploadPic;
  m_szQuenbyDownloadPic = pXML->QuenbyDownloadPic;
  // The list writes "&amp;" between arguments, and the XML reader leaves entities as they are. So the "amp;" is removed here.
  if (const auto entity = preferences::text("VersionXMLVoice_REPLACE", "amp;"); !entity.empty())
    for (auto* service : {&m_szQuenbyUploadVoice, &m_szQuenbyDownVoice})
      *service = replaced(std::string_view(*service), entity, "");

  // Only the first gateway becomes the region's address. The gateways by build are cleared before
  // they are filled again, so that builds which a newer list no longer names don't linger.
  if (m_GateWays && !m_GateWays->items.empty()) GlobalValue::SetRegionURL(m_GateWays->items.front());
  GlobalValue::ClearVersionRegionURL();
  // A list without builds still counts as applied: the data comes from the backup address, with
  // the version numbers from the preferences.
  if (!pXML->BuildVersionList || pXML->BuildVersionList->items.empty()) {
    setData(pXML->BackupURL, preferences::integer("TOLV_Update_VERSION"), preferences::integer("TOLV_Base_VERSION"));
    return true;
  }
  // Registers the gateways of all builds in the list, not just of this one.
  for (auto& build : pXML->BuildVersionList->items)
    GlobalValue::SetVersionRegionURL(build->BuildVersion, build->VersionGateWay);
  // The build's own entry, or else the first. The list isn't empty here, as firstThatFits
  // requires.
  const auto build = firstThatFits(pXML->BuildVersionList->items, [own = CommonHeader::get_PUBLISH_VERSION_BUILD()](
                                                                      auto& each) { return each->BuildVersion == own; });
  // By now the gateways, templates and publisher's services are already those of the new list.
  // Only the data addresses, their versions and the compression setting remain as they were.
  if (!build->ServerList || build->ServerList->items.empty()) return false;
  // Prefers the type of server stored in the preferences, and otherwise takes the first.
  const auto server = firstThatFits(build->ServerList->items, [type = preferences::integer("CU_LAST_SEL_SERVER_TYPE")](
                                                                  auto& each) { return each->ServerType == type; });
  setData(office ? server->URLEditor : server->URL, server->DataVersion, server->BDataVersion);
  GlobalValue::SetTxtCompressMem(server->TxtCompressMem == 1);
  ClientLog::Instance->LogEx("m_szDataDownURLBegin is : " + m_szDataDownURLBegin);
  return true;
}

// Sets the prefix, both versions and both addresses together, so that they match. With the prefix
// "cdn", build "1.2", update 7 and base 5, the addresses are "cdn/Data_1.2.7" and
// "cdn/Data_1.2.5". They have no slash at the end, because AssetPath::remoteFolder begins with
// one.
void ConfigUpdate::setData(std::string prefix, int update, int base) {
  endWithSlash(prefix);
  m_szDataDownURLBegin = prefix;
  m_iUpdateDataVersion = update;
  m_iBaseDataVersion = base;
  const auto build = CommonHeader::get_PUBLISH_VERSION_BUILD() + ".";
  m_szUpdateDataDownURL = prefix + "Data_" + build + std::to_string(update);
  m_szBaseDataDownURL = prefix + "Data_" + build + std::to_string(base);
  ClientLog::Instance->LogWarning("Data version is : " + build + std::to_string(update));
  ClientLog::Instance->LogWarning("Base Data version is : " + build + std::to_string(base));
}

std::string ConfigUpdate::DataDownURL(bool isUpdateData) {
  HOTFIX(DataDownURL, isUpdateData);
  if (!isUpdateData) return m_szBaseDataDownURL;
  // Empty unless the update version is above the base version: with update 5 and base 5 there is
  // no update data to fetch.
  return get_isUpdateVersion() ? m_szUpdateDataDownURL : "";
}

// Chooses for a single file, where the other overload is told which data to use.
std::string ConfigUpdate::DataDownURL(std::string resName, EAssetType Type) {
  HOTFIX(DataDownURL, resName, Type);
  return DataDownURL(isUpdateData(resName, Type));
}

bool ConfigUpdate::isUpdateData(std::optional<std::string> resName, EAssetType Type) {
  HOTFIX(isUpdateData, resName, Type);
  // Only a DownConfig file whose name contains the version number counts as update data; with
  // version 42, "list_42" does. The test for zero is needed because "0" would otherwise match
  // names such as "list_10".
  return resName && Type == EAssetType::ASSET_DOWNCONFIG && m_iServerCRCUpdateVersion &&
         resName->find(std::to_string(m_iServerCRCUpdateVersion)) != std::string::npos;
}

std::string ConfigUpdate::GetLuaVersionFile() {
  HOTFIX(GetLuaVersionFile);
  // Passing get_isUpdateVersion means that the update address is asked for only when there is one,
  // so the first part doesn't come out empty for lack of an update.
  return DataDownURL(get_isUpdateVersion()) + AssetPath::remoteFolder() + "DownConfig/lua_version.txt";
}

// ---- players' files

std::string ConfigUpdate::merged(const std::string& form, const Shared<Map>& made, const std::string& serverId) {
  // Returns before anything is stored. Otherwise an id that is asked for before the list arrives
  // would keep an empty address for good.
  if (form.empty()) return {};
  // The lookup adds an empty entry for a new id, and the next line fills it through the reference.
  Any& address = made->items[serverId];
  // A template "pic{0}/" with id "3" gives "pic3/". One without "{0}" is a single server for all
  // ids and is used as it stands.
  if (!address) address = form.find("{0}") == form.npos ? form : StringFormat::Format(form, Rest{serverId});
  return address.toText();
}

/// Whether the name can safely be a part of an address. Names come from other players, who must not be able to change
/// everybody's requests, or send them to another server.
static bool isUploadName(const std::string& name, EAssetType type) {
  // A picture's name has five fields and a sound's six, and in both the server's id is fields[4].
  // As that field goes into the template, a dot in it could make it part of a host name:
  // "1_2_3_4_x.y" is refused as a picture. With other counts the field isn't used as the id, so it
  // isn't tested. The four characters are refused because they have a meaning of their own in a
  // URL.
  const auto fields = splitKey(name);
  const bool hasServer = fields.size() == (type == EAssetType::ASSET_USERPIC ? 5 : 6);
  const bool namesHost = hasServer && fields[4].find('.') != name.npos;
  return isPlainName(name) && name.find_first_of("?#%@") == name.npos && !namesHost;
}

std::string ConfigUpdate::GetUploadDownURL(EAssetType Type, std::optional<std::string> szName) {
  HOTFIX(GetUploadDownURL, Type, szName);
  // Callers get an empty address for a missing name, for ASSET_EXT and for a name that fails the
  // check.
  if (!szName || Type == EAssetType::ASSET_EXT || !isUploadName(*szName, Type)) return {};
  const std::string file = *szName + ".bytes";
  if (Type == EAssetType::ASSET_USERPIC) {
    const auto fields = splitKey(*szName);
    // The picture "77_a_b_c_3" is on server 3, at "UserPicture/77/77_a_b_c_3.bytes". A name with
    // another number of fields is looked up on server 1, directly in "UserPicture/".
    if (fields.size() == 5) return onServer(MergePictureDownloadURL(fields[4]), "UserPicture/" + fields[0] + "/" + file);
    return onServer(MergePictureDownloadURL("1"), "UserPicture/" + file);
  }
  using Key = SpeakerData::SOUND_NAME_KEY;
  // Each type other than pictures and ASSET_EXT is treated as a sound from here on. The list of
  // fields is shared with later callers of SplitNameKey, so it must only be read.
  const auto fields = SpeakerData::SplitNameKey(*szName)->items;
  if (fields.size() != std::size_t(Key::COUNT_MAX)) return onServer(MergeSoundDownloadURL("1"), "UserSound/" + file);
  // A type that isn't a number compares unequal to KEEP, so such a sound is looked for in
  // "UserSound/".
  const auto kind = parseInteger<std::uint8_t>(fields[std::size_t(Key::TYPE)]);
  const std::string folder = kind == std::uint8_t(CommonHeader::EVOICE_TYPE::KEEP) ? "KeepSound/" : "UserSound/";
  return onServer(MergeSoundDownloadURL(fields[std::size_t(Key::SERVERID)]),
                  folder + fields[std::size_t(Key::DATE)] + "/" + file);
}

std::string ConfigUpdate::GetPicUploadURLServer() {
  HOTFIX(GetPicUploadURLServer);
  // A missing id becomes an empty one, which still gives a full address when the template has no
  // "{0}".
  return onServer(MergePictureUploadURL(GlobalValue::get_PictureUploadServerId().value_or("")), "upload.do");
}

std::string ConfigUpdate::GetUploadURLServer() {
  HOTFIX(GetUploadURLServer);
  return onServer(MergeSoundUploadURL(GlobalValue::get_VoiceUploadServerId().value_or("")), "upload.do");
}

void ConfigUpdate::DelUploadServerSound(std::string szSoundNameKey, int SoundType) {
  HOTFIX(DelUploadServerSound, szSoundNameKey, SoundType);
  const bool kept = SoundType == int(CommonHeader::EVOICE_TYPE::KEEP);
  // Nothing is deleted here for kept sounds under the file picker solution, nor for any sound
  // under the sound solution.
  if ((kept && CommonDefines::UseQuenbyFilePickerSolution()) || CommonDefines::UseQuenbySoundSolution()) return;
  // The request goes to the server named in the sound's own key, not to the one that current
  // uploads use.
  const auto server = MergeSoundUploadURL(
      SpeakerData::ParseSoundNameKey(szSoundNameKey, SpeakerData::SOUND_NAME_KEY::SERVERID));
  if (server.empty()) return;
  static std::vector<Shared<WebRequest>> sent;  // a request only runs while somebody holds it
  // Finished requests are dropped before the new one is added, so the list doesn't keep growing.
  // Those still running must stay in it. Nothing reads the answers, so a failed deletion goes
  // unnoticed.
  std::erase_if(sent, [](auto& each) { return each->done(); });
  sent.push_back(WebRequest::send({.url = server + "delete.do?file_name=" + formValue(szSoundNameKey) +
                                          ".bytes&content_type=" + (kept ? "KeepSound" : "UserSound")}));
}

bool ConfigUpdate::SaveAssetToDisk(std::string szName, EAssetType Type, std::optional<Bytes> bytes) {
  HOTFIX(SaveAssetToDisk, szName, Type, bytes);
  // Missing bytes count as a failure; saveAsset checks the rest.
  return bytes && saveAsset(szName, Type, *bytes);
}

// DataDownURL has two overloads, so each is listed with its argument types. The helpers
// chooseVersionList, setData and merged aren't in the table.
MEMBERS(ConfigUpdate) {
  return {FIELD(PICTURE_FILE_INFO_SPLITTER), READONLY(Instance), METHOD(GetVersionsTxtFileName), METHOD(GetActivityTxtURL),
          METHOD(ReadDataURL), METHOD(GetiUpdateDataVersion), METHOD(GetUpdateDataVersion), METHOD(GetiBaseDataVersion),
          METHOD(GetBaseDataVersion), READONLY(isUpdateVersion), OVERLOAD(DataDownURL, bool),
          OVERLOAD(DataDownURL, std::string, EAssetType), METHOD(isUpdateData), METHOD(GetUpdateDataDownURL),
          METHOD(GetLuaVersionFile), METHOD(GetNoticeURL), METHOD(GetQuenbyUploadVoiceURL), METHOD(GetQuenbyDownVoiceURL),
          METHOD(GetQuenbyVoiceTranslateURL), METHOD(GetQuenbyUploadPicURL), METHOD(GetQuenbyDownloadPicURL),
          METHOD(GetUploadDownURL), METHOD(MergePictureUploadURL), METHOD(MergePictureDownloadURL), METHOD(MergeSoundUploadURL),
          METHOD(MergeSoundDownloadURL), METHOD(GetPicUploadURLServer), METHOD(GetUploadURLServer),
          METHOD(DelUploadServerSound), METHOD(DelUploadServerPicture), METHOD(SaveAssetToDisk),
          METHOD(LoadLocalMaterialRefTexture), PROPERTY(bConfigLoadDone), HIDDEN(GetVersionName),
          HIDDEN_FIELD(m_szVersionTxtURL), HIDDEN_FIELD(m_szActivityTxtURL), HIDDEN_FIELD(m_szDataDownURLBegin),
          HIDDEN_FIELD(m_szUpdateDataDownURL), HIDDEN_FIELD(m_szBaseDataDownURL), HIDDEN_FIELD(m_iUpdateDataVersion),
          HIDDEN_FIELD(m_iBaseDataVersion), HIDDEN_FIELD(m_iServerCRCUpdateVersion), HIDDEN_FIELD(m_GateWays),
          HIDDEN_FIELD(m_szUploadPicURLTemplate), HIDDEN_FIELD(m_szDownPicURLTemplate), HIDDEN_FIELD(m_szUploadVocURLTemplate),
          HIDDEN_FIELD(m_szDownVocURLTemplate), HIDDEN_FIELD(m_dicUpPicURL), HIDDEN_FIELD(m_dicDownPicURL),
          HIDDEN_FIELD(m_dicUpVocURL), HIDDEN_FIELD(m_dicDownVocURL), HIDDEN_FIELD(m_szNoticeURL),
          HIDDEN_FIELD(m_szQuenbyUploadVoice), HIDDEN_FIELD(m_szQuenbyDownVoice), HIDDEN_FIELD(m_szQuenbyVoiceTranslate),
          HIDDEN_FIELD(m_szQuenbyUploadPic), HIDDEN_FIELD(m_szQuenbyDownloadPic), HIDDEN_FIELD(m_bConfigLoadDone),
          CONSTRUCTOR()};
}

}  // namespace dance
