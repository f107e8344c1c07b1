// Records that the publisher's SDK reads and writes as JSON.
#pragma once
#include "foundation/text/json_data.h"

namespace dance {

/// What a player shares, and with whom.
class ShareInfo : public Object {
  CLASS(ShareInfo, Object)
 public:
  using Text = std::optional<std::string>;
  ShareInfo() { HOTFIX_NEW(); }

  Text toUser, title, desc, image, text, link, engshareThumb, engShareBitmap, shareScope, shareType, localImage, shareCommunity;
  int shareChannel = 0;
  Shared<List<std::string>> toUserList = make<List<std::string>>();

  /// Each platform's SDK has keys of its own.
  Shared<JsonData> ToJsonData();
};

class QueryRankInfo : public Object {
  CLASS(QueryRankInfo, Object)
 public:
  QueryRankInfo() { HOTFIX_NEW(); }
  std::optional<std::string> queryRankType, queryRankScope;
  Shared<JsonData> ToJsonData();
};

/// A player, as queries for friends, invitees and accounts describe one.
class AccountInfo : public Object {
  CLASS(AccountInfo, Object)
 public:
  using Text = std::optional<std::string>;
  AccountInfo() { HOTFIX_NEW(); }

  Text accountId, idType, nickname, icon, remark;
  bool inGame = false;
  double rankScore = 0;
  std::int64_t rank = 0;

  static std::vector<Shared<AccountInfo>> ListFromJsonData(Shared<List<Any>> json);
  /// Throws when a member is missing, or a number can't be read.
  static Shared<AccountInfo> fromJsonData(JsonData* json);
  Shared<JsonData> toJsonData();
};

}  // namespace dance
