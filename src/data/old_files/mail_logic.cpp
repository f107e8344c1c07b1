/*
 * Reads two files from the download config folder and hands their contents to scripts as lists.
 * Mail states are returned just as they were stored. A MailDataInfo is converted into a
 * MailDataInfo_Save, with its messages serialized to Base64 and its other fields copied.
 */
#include "data/old_files/mail_logic.h"

#include "data/messages/client_thrift_serialize.h"
#include "data/old_files/stored_objects.h"
#include "foundation/log/client_log.h"
#include "foundation/paths/asset_path.h"

namespace dance {

/// Returns an empty list when the file can't be read.
template <class T>
static Shared<List<Shared<T>>> readList(const char* file, const char* failed) {
  try {
    // The path has no character id in it, unlike that of the chat records, so the result isn't
    // narrowed to one character.
    return storedList<T>(AssetPath::GetInstance()->GetAssetDownloadSaveDirectory(EAssetType::ASSET_DOWNCONFIG) + file);
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogError(std::string(failed) + failure.what());
    return make<List<Shared<T>>>();
  }
}

Shared<List<Shared<MailLogic::FWQMailState>>> MailLogic::ReadOldFWQMailStateFromClientDB() {
  HOTFIX_STATIC(ReadOldFWQMailStateFromClientDB);
  return readList<FWQMailState>("/FWQMailStateRecord.bytes", "ReadFWQMailStateFromClientDB:");
}

Shared<List<Shared<MailLogic::MailDataInfo_Save>>> MailLogic::ReadOldMailDataFromConfigDB() {
  HOTFIX_STATIC(ReadOldMailDataFromConfigDB);
  const auto text = [](Structure* message) {
    // A message that can't be serialized has already been logged at this point; the empty text
    // keeps the rest of its mail in the result.
    return MusicCodec::ClientThriftSerialize::SerializeToBase64String(message).value_or("");
  };
  auto mails = make<List<Shared<MailDataInfo_Save>>>();
  const auto stored = readList<MailDataInfo>("/MailRecord.bytes", "");
  for (auto& old : stored->items) {
    auto mail = make<MailDataInfo_Save>();
    // A null message is skipped, since SerializeToBase64String would log it as an error. Its text
    // then stays empty.
    if (old->mailItem) mail->szMailItem = text(old->mailItem);
    if (old->mailInfoItem) mail->szMailInfoItem = text(old->mailInfoItem);
    mail->ClientMailState = old->ClientMailState, mail->playerCharID = old->playerCharID, mail->isHavePrize = old->isHavePrize;
    mails->Add(mail);
  }
  return mails;
}

// The names must stay as the files have them, because storedRecords matches fields by name.
std::vector<StoredField> MailLogic::FWQMailState::stored() { return {STORED(MailID), STORED(MailState)}; }
std::vector<StoredField> MailLogic::MailDataInfo::stored() {
  return {STORED(mailItem), STORED(mailInfoItem), STORED(ClientMailState), STORED(playerCharID), STORED(isHavePrize)};
}

MEMBERS(MailLogic) {
  return {METHOD(ReadOldFWQMailStateFromClientDB), METHOD(ReadOldMailDataFromConfigDB), METHOD(MailTypeToNumber),
          CONSTRUCTOR()};
}
MEMBERS(MailLogic::FWQMailState) { return membersOf(stored(), {CONSTRUCTOR()}); }
MEMBERS(MailLogic::MailDataInfo) { return membersOf(stored(), {CONSTRUCTOR()}); }
// This class isn't read from a file and has no stored(), so its fields are listed by hand. A field
// added to MailDataInfo has to be added here and to the copying above.
MEMBERS(MailLogic::MailDataInfo_Save) {
  return {FIELD(szMailItem), FIELD(szMailInfoItem), FIELD(ClientMailState), FIELD(playerCharID), FIELD(isHavePrize),
          CONSTRUCTOR()};
}

}  // namespace dance
