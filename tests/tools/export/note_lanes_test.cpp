// Which notes of a section are kept, and on which lanes.
#include "heard_log.h"
#include "script.h"
#include "tools/export/delete_iitem_manager.h"

namespace dance {
namespace {

// Four has an empty type 0 and a type 1 whose path 0 is empty, so only type 1 with path 1 can be
// used by a slide of four points. The gaps serve the error cases below.
constexpr char paths[] = R"(<DynInputDataArray><Root>
  <Four><Type/><Type><Path/><Path><Point><x>1</x><y>90</y></Point><Point><x>2</x><y>50</y></Point></Path></Type></Four>
  <One><Type><Path><Point><x>1</x><y>100</y></Point></Path></Type></One></Root></DynInputDataArray>)";

// A note in short form. All its points share the same `x` and `length`, and the defaults describe
// a click on lane 2.
struct TestNote {
  int time;
  std::string kind;  // without "EAIT_"
  int x = 100;
  float length = 0;
  int points = 1;
};

Shared<ScItem> sectionOf(const std::vector<TestNote>& notes, int end) {
  const auto section = make<ScItem>();
  section->E = end;
  for (auto& each : notes) {
    auto& note = *section->iitems.emplace_back(make<IItem>());
    note.O = each.time;
    note.S = "EAIT_" + each.kind;
    for (int i = 0; i < each.points; ++i) {
      auto& point = *note.Ps.emplace_back(make<PItem>());
      point.x = each.x;
      point.T = each.length;
    }
    // Type 1 and path 1 are the one usable choice for four points in the note paths above.
    if (each.points == 4) note.set_TN(1), note.set_PN(1);
  }
  return section;
}

TEST(NoteLanes, LieSideBySide) {
  const struct {
    // Lanes change at -256, 0 and 256, and a border belongs to the lane on its right. The outer
    // lanes have no far limit, which the huge values test.
    int x, lane;
  } cases[] = {{-2'000'000'000, 0}, {-257, 0}, {-256, 1}, {-1, 1}, {0, 2}, {255, 2}, {256, 3}, {2'000'000'000, 3}};
  for (auto& c : cases) {
    const auto section = sectionOf({{0, "Click", c.x}}, 0);
    EXPECT_EQ(make<DeleteIItemManager>()->GetAreaIndex(section->iitems[0]), c.lane) << c.x;
  }
}

TEST(NoteLanes, TakeWhatHasRoom) {
  const struct {
    const char* name;
    std::vector<TestNote> notes;
    std::string lanes;  // the lane of each note; - for a note that is dropped
    int end = 100'000;
    bool isFirst = false;
  } cases[] = {
      {"at the same time", {{1000, "Click"}, {1000, "Click"}, {1000, "Click"}}, "20-"},
      {"a click ends", {{1000, "Click"}, {1289, "Click"}}, "20"},
      {"a click has ended", {{1000, "Click"}, {1290, "Click"}}, "22"},
      {"on the outer lanes", {{0, "Click", -300}, {0, "Click", -300}, {0, "Click", 300}}, "02-"},
      {"before the song", {{5758, "Click"}, {5759, "Click"}}, "-2", 100'000, true},
      {"dropped notes take no lane", {{5758, "Click"}, {5759, "Click"}, {5759, "Click"}}, "-20", 100'000, true},
      {"a later section", {{5758, "Click"}}, "2"},
      {"clicks before the end", {{9710, "Click"}, {9711, "Click", -300}}, "2-", 10'000},
      {"holds before the end", {{1000, "Press", 100, 2}, {2000, "Press", -300, 2}}, "2-", 3700},
      {"slides before the end", {{1000, "Slide", 100, 0, 4}, {3001, "Slide", 100, 0, 4}}, "2-", 4800},
      // up to 2010 the slide takes its lane and the one beside it
      {"a slide", {{1000, "ConsecutiveHits", 100, 0, 4}, {2010, "Click", 300}, {2010, "Click"}, {2011, "Click"}}, "20-2"},
      {"a hold", {{1000, "Press", 100, 2}, {2010, "Click"}, {2011, "Click"}}, "202"},
      {"a slide with one point", {{1000, "Slide"}, {1710, "Click"}, {1711, "Click"}}, "202"},
      {"others take no lane", {{5000, "DJ"}, {5000, "DJ"}, {5000, "Click"}, {5000, "DJ"}}, "2220", 1},
  };
  // A click holds its lane for less than 290: one at 1289 must still avoid the click at 1000, one
  // at 1290 need not. The same 290 must fit before the end of the section, so with an end of 10000
  // a click at 9710 stays and one at 9711 goes.
  for (auto& c : cases) {
    const auto section = sectionOf(c.notes, c.end);
    // An end of 1 in the table only marks the case that uses 6000.
    if (c.end == 1) section->E = 6000;
    const auto kept = make<DeleteIItemManager>()->Delete(readPaths(paths), section, c.isFirst);
    std::string lanes;
    // Walks through both lists together. Notes that are kept must be the same objects in the same
    // order; the final comparison with the size shows that nothing else was returned.
    std::size_t next = 0;
    for (auto& note : section->iitems)
      lanes += next < kept.size() && kept[next] == note ? ++next, std::to_string(note->index) : "-";
    EXPECT_EQ(lanes, c.lanes) << c.name;
    EXPECT_EQ(next, kept.size());
  }
}

TEST(NoteLanes, SayWhatIsMissing) {
  const struct {
    TestNote note;
    const char* reason;
  } cases[] = {{{0, "Click", 0, 0, 0}, "the note at 0 has no points"},
               {{0, "Slide", 0, 0, 2}, "for 2 points"},
               {{0, "Slide", 0, 0, 9}, "for 9 points"}};
  // Gives back the message of the exception, or an empty text if there was none, in which no
  // reason can be found, so the check fails.
  const auto reasonFor = [](const Shared<ScItem>& section) -> std::string {
    try {
      make<DeleteIItemManager>()->Delete(readPaths(paths), section, false);
    } catch (const std::exception& failure) {
      return failure.what();
    }
    return "";
  };
  for (auto& c : cases) EXPECT_NE(reasonFor(sectionOf({c.note}, 10'000)).find(c.reason), std::string::npos) << c.reason;
  const auto slide = sectionOf({{0, "Slide", 0, 0, 4}}, 10'000);
  // Type -1 lies before the list and 2 behind it, while type 0 exists but has no paths. All three
  // must be reported and not used as an index.
  for (const int type : {-1, 0, 2}) {
    slide->iitems[0]->set_TN(type);
    EXPECT_NE(reasonFor(slide).find("not among the note paths"), std::string::npos) << type;
  }
  slide->iitems[0]->set_TN(1);
  // This path exists but is empty, which has a message of its own.
  slide->iitems[0]->set_PN(0);
  EXPECT_NE(reasonFor(slide).find("no points"), std::string::npos);
}

}  // namespace
}  // namespace dance
