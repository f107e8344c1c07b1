// The mails that earlier clients kept on the device, in a form that scripts can store again.
#pragma once
#include "data/messages/messages.h"

namespace dance {

class MailLogic : public Object {
  CLASS(MailLogic, Object)
 public:
  // The nesting is part of the file format: a stored "MailLogic+MailDataInfo" is compared with the
  // class name in its dotted form, so moving or renaming a stored class would make old files fail
  // to load.
  class FWQMailState;
  class MailDataInfo;
  class MailDataInfo_Save;
  MailLogic() { HOTFIX_NEW(); }

  static Shared<List<Shared<FWQMailState>>> ReadOldFWQMailStateFromClientDB();
  static Shared<List<Shared<MailDataInfo_Save>>> ReadOldMailDataFromConfigDB();
  static int MailTypeToNumber(MusicCodec::MailType type) { HOTFIX_STATIC(MailTypeToNumber, type); return int(type); }
};

class MailLogic::FWQMailState : public Object {
  CLASS(FWQMailState, Object)
 public:
  FWQMailState() { HOTFIX_NEW(); }
  static std::vector<struct StoredField> stored();
  std::int64_t MailID = 0;
  int MailState = 0;
};

class MailLogic::MailDataInfo : public Object {
  CLASS(MailDataInfo, Object)
 public:
  MailDataInfo() { HOTFIX_NEW(); }
  static std::vector<struct StoredField> stored();
  // Both messages start out empty instead of null, so a record whose file lacks the field still
  // has one to serialize.
  Shared<MusicCodec::Mail> mailItem = make<MusicCodec::Mail>();
  Shared<MusicCodec::SCShowMailInfoMsg> mailInfoItem = make<MusicCodec::SCShowMailInfoMsg>();
  int ClientMailState = 0;
  std::int64_t playerCharID = 0;
  bool isHavePrize = false;
};

/// A MailDataInfo with its messages as Base64.
class MailLogic::MailDataInfo_Save : public Object {
  CLASS(MailDataInfo_Save, Object)
 public:
  MailDataInfo_Save() { HOTFIX_NEW(); }
  // Plain strings can't tell a null message from one that failed to serialize; both are empty
  // here.
  std::string szMailItem, szMailInfoItem;
  int ClientMailState = 0;
  std::int64_t playerCharID = 0;
  bool isHavePrize = false;
};

}  // namespace dance
