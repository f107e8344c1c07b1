/*
 * Checks how a parsed version list becomes ResVersion records, each with the servers listed in its
 * VL elements.
 */
#include "foundation/paths/version_records.h"

#include "script.h"

namespace dance {
namespace {

TEST(VersionRecords, ComeFromTheVersionList) {
  const auto root = make<XMLParser>()->Parse(
      "<ResVersion><BuildV>3.3.0</BuildV><VL><T>1</T><V>12</V><TxtMem>1</TxtMem><U>u/</U></VL><VL><T>2</T><V>x</V></VL></ResVersion>"
      "<ResVersion></ResVersion>");
  const auto builds = root->GetValueListOfResVersion("ResVersion", nullptr).value();
  EXPECT_EQ(builds[0]->BuildVersion, "3.3.0");
  // The second server shows the defaults: "x" isn't a number and gives 0, as does the missing
  // TxtMem. A build without any VL has a null list.
  const auto& servers = builds[0]->ServerList->items;
  EXPECT_EQ(servers[0]->DataVersion, 12);
  EXPECT_EQ(servers[0]->URL, "u/");
  EXPECT_EQ(servers[1]->ServerType, 2);
  EXPECT_EQ(servers[1]->DataVersion, 0);
  EXPECT_EQ(servers[1]->TxtCompressMem, 0);
  EXPECT_EQ(builds[1]->ServerList, nullptr);
  EXPECT_EQ(ResVersion::ParseXMLCallback(nullptr), nullptr);
  vm::close();
}

}  // namespace
}  // namespace dance
