// Earlier clients kept a file for each character and feature, with marks for what is new. Scripts take over the marks, and the
// files stay as they are.
#include "data/old_files/stored_objects.h"
#include "foundation/log/client_log.h"
#include "foundation/paths/asset_path.h"

namespace dance {

class NewFlagLogic : public Object {
  CLASS(NewFlagLogic, Object)
 public:
  NESTED_ENUM(NewFlagLogic, ENewFlagType, COMPOSE, EVOLUTION, COLORDIY, FASHIONCENTER, ANNOUNCESHOP, GUILDSHOP);
  class NewFlagData;
  NewFlagLogic() { HOTFIX_NEW(); }

  static std::string GetTypePath(ENewFlagType type);
  static Shared<List<Shared<NewFlagData>>> ReadOldFlagTypeDataFromConfigDB(int NewFlagType, std::int64_t iCharId);
};

class NewFlagLogic::NewFlagData : public Object {
  CLASS(NewFlagData, Object)
 public:
  NewFlagData() { HOTFIX_NEW(); }
  static std::vector<StoredField> stored() {
    return {STORED(type),  STORED(id),         STORED(startTime), STORED(endTime),
            STORED(isNew), STORED(isFirstNew), STORED(isTabelNew)};
  }
  ENewFlagType type = ENewFlagType::COMPOSE;
  int id = 0;  // of the new thing, within its feature
  float startTime = 0, endTime = 0;
  bool isNew = true, isFirstNew = true, isTabelNew = true;
  int type_int = 0;  // the same as the type, for the scripts
};

std::string NewFlagLogic::GetTypePath(ENewFlagType type) {
  HOTFIX_STATIC(GetTypePath, type);
  switch (type) {
    case ENewFlagType::COMPOSE: return "compose";
    case ENewFlagType::EVOLUTION: return "evolution";
    case ENewFlagType::COLORDIY: return "colordiy";
    case ENewFlagType::FASHIONCENTER: return "fashioncenter";
    default: return nameOf(type);  // the files of later types are named in capitals
  }
}

auto NewFlagLogic::ReadOldFlagTypeDataFromConfigDB(int NewFlagType, std::int64_t iCharId) -> Shared<List<Shared<NewFlagData>>> {
  HOTFIX_STATIC(ReadOldFlagTypeDataFromConfigDB, NewFlagType, iCharId);
  try {
    const std::string folder = AssetPath::GetInstance()->GetAssetDownloadSaveDirectory(EAssetType::ASSET_DOWNCONFIG);
    const std::string file = "/NewFlagTips" + std::to_string(iCharId) + GetTypePath(ENewFlagType(NewFlagType)) + ".bytes";
    const auto marks = storedList<NewFlagData>(folder + file, StoredIn::Map);
    for (auto& mark : marks->items) mark->type_int = int(mark->type);
    return marks;
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogError(failure.what());
    return make<List<Shared<NewFlagData>>>();
  }
}

MEMBERS(NewFlagLogic) { return {METHOD(GetTypePath), METHOD(ReadOldFlagTypeDataFromConfigDB), CONSTRUCTOR()}; }
MEMBERS(NewFlagLogic::NewFlagData) { return membersOf(stored(), {FIELD(type_int), CONSTRUCTOR()}); }

}  // namespace dance
