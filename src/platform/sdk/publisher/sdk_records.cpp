#include "platform/sdk/publisher/sdk_records.h"

#include "engine/system_facts.h"
#include "foundation/text/format.h"
#include "foundation/text/parse.h"

namespace dance {

Shared<JsonData> ShareInfo::ToJsonData() {
  HOTFIX(ToJsonData);
  const auto users = make<List<Any>>();
  if (toUserList) users->items.assign(toUserList->items.begin(), toUserList->items.end());
  JsonData::Members members{
      {"toUser", orNull(toUser)}, {"title", orNull(title)}, {"desc", orNull(desc)}, {"image", orNull(image)}, {"text", orNull(text)},
      {"link", orNull(link)}, {"shareChannel", shareChannel}, {"toUserList", JsonData::write(users)}, {"engshareThumb", orNull(engshareThumb)}};
  const auto add = [&](JsonData::Members more) { members.insert(members.end(), more.begin(), more.end()); };
  if (systemFacts.platform == RunningPlatform::Android)
    add({{"engShareBitmap", orNull(engShareBitmap)}, {"scope", orNull(shareScope)}, {"type", orNull(shareType)}});
  if (systemFacts.platform == RunningPlatform::IPhone)
    add({{"shareScope", orNull(shareScope)}, {"shareType", orNull(shareType)}, {"localImage", orNull(localImage)},
         {"shareCommunity", orNull(shareCommunity)}});
  return make<JsonData>(std::move(members));
}

Shared<JsonData> QueryRankInfo::ToJsonData() {
  HOTFIX(ToJsonData);
  return make<JsonData>(
      JsonData::Members{{"queryRankType", orNull(queryRankType)}, {"QUERY_RANK_TYPE_SCORE", orNull(queryRankScope)}});
}

std::vector<Shared<AccountInfo>> AccountInfo::ListFromJsonData(Shared<List<Any>> json) {
  HOTFIX_STATIC(ListFromJsonData, json);
  std::vector<Shared<AccountInfo>> accounts;
  for (auto& each : json->items) accounts.push_back(fromJsonData(each.object<JsonData>()));
  return accounts;
}

Shared<AccountInfo> AccountInfo::fromJsonData(JsonData* json) {
  HOTFIX_STATIC(fromJsonData, json);
  const JsonData& from = present(json);
  const auto number = [&](const char* name, const auto& parse) {
    if (const auto value = parse(textOf(from.at(name)))) return *value;
    throw std::invalid_argument(std::string(name) + " is no number");
  };
  auto account = make<AccountInfo>();
  account->accountId = from.at("accountId").to<Text>();
  account->idType = from.at("idType").to<Text>();
  account->nickname = from.at("nickname").to<Text>();
  account->icon = from.at("icon").to<Text>();
  account->remark = from.at("remark").to<Text>();
  account->inGame = parseBool(from.at("inGame").toText()).value_or(false);
  account->rankScore = number("rankScore", parseNumber<double>);
  account->rank = number("rank", parseInteger<std::int64_t>);
  return account;
}

Shared<JsonData> AccountInfo::toJsonData() {
  HOTFIX(toJsonData);
  return make<JsonData>(JsonData::Members{{"accountId", orNull(accountId)}, {"idType", orNull(idType)}, {"nickname", orNull(nickname)},
                                          {"icon", orNull(icon)}, {"inGame", inGame}, {"rankScore", rankScore}, {"rank", rank}});
}

MEMBERS(ShareInfo) {
  return {FIELD(toUser), FIELD(title), FIELD(desc), FIELD(image), FIELD(text), FIELD(link), FIELD(shareChannel),
          FIELD(toUserList), FIELD(engshareThumb), FIELD(engShareBitmap), FIELD(shareScope), FIELD(shareType),
          FIELD(localImage), FIELD(shareCommunity), METHOD(ToJsonData), CONSTRUCTOR()};
}
MEMBERS(QueryRankInfo) { return {FIELD(queryRankType), FIELD(queryRankScope), METHOD(ToJsonData), CONSTRUCTOR()}; }
MEMBERS(AccountInfo) {
  return {FIELD(accountId), FIELD(idType), FIELD(nickname), FIELD(icon), FIELD(remark), FIELD(inGame), FIELD(rankScore),
          FIELD(rank), METHOD(ListFromJsonData), METHOD(fromJsonData), METHOD(toJsonData), CONSTRUCTOR()};
}

}  // namespace dance
