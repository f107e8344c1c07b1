/*
 * Parses a small photo document and checks the objects built from it, including what stands in for
 * parts that are missing or are no numbers.
 */
#include "data/records/photo_show.h"

#include "script.h"

namespace dance {
namespace {

TEST(PhotoShows, HoldWhatTheirDocumentSays) {
  const auto show = make<ZmShowPhotoData>();
  // The gaps are deliberate: CameraPos has no y, and "wide", "none" and "x" stand where numbers
  // belong. Each of these must come out as 0.
  show->ParseXML(R"(<ZmShowPhotoData>
    <PhotoInfo ConfID="7" Count="2" Icon="beach">
      <Camera><CameraPos><x>1.5</x><z>-3</z></CameraPos><CameraRo><x>0</x><y>90</y><z>wide</z></CameraRo></Camera>
      <PlayerData><Index>1</Index><Sex>2</Sex><AnimID>30</AnimID><Position><y>4</y></Position>
        <AvtIDList>11</AvtIDList><AvtIDList>none</AvtIDList><AvtIDList>13</AvtIDList></PlayerData>
      <PlayerData><Index>x</Index></PlayerData>
    </PhotoInfo>
    <PhotoInfo ConfID="8"></PhotoInfo>
  </ZmShowPhotoData>)");
  // A text without photos leaves the earlier ones in place.
  for (const char* none : {"", "<Other></Other>", "<ZmShowPhotoData></ZmShowPhotoData>"}) show->ParseXML(none);
  ASSERT_EQ(show->photoInfoList->get_Count(), 2);
  const auto beach = show->photoInfoList->get_Item(0), bare = show->photoInfoList->get_Item(1);
  // Both numbers are checked at once: 7 * 10 + 2 = 72.
  EXPECT_EQ(beach->confID * 10 + beach->playerCount, 72);
  EXPECT_EQ(beach->photoIcon, "beach");
  EXPECT_EQ(beach->camera->position, Vector3(1.5f, 0, -3));
  EXPECT_EQ(beach->camera->eulerAngles, Vector3(0, 90, 0));
  ASSERT_EQ(beach->playerDataList->get_Count(), 2);
  const auto first = beach->playerDataList->get_Item(0), second = beach->playerDataList->get_Item(1);
  EXPECT_EQ(std::tuple(first->index, first->sex, first->animID), std::tuple(1, 2, 30));
  EXPECT_EQ(first->position, Vector3(0, 4, 0));
  // The unreadable middle entry keeps its place as 0, so the entries after it do not move up.
  EXPECT_EQ(first->avtIdList->items, (std::vector{11, 0, 13}));
  EXPECT_EQ(second->index, 0);
  // Elements that are absent leave null pointers, not empty objects, so code that uses these
  // members has to check them first. An absent Icon, in contrast, gives an empty text.
  EXPECT_FALSE(second->avtIdList || bare->camera || bare->playerDataList);
  EXPECT_EQ(bare->photoIcon, "");
}

}  // namespace
}  // namespace dance
