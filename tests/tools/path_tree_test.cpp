// The file of note paths: read, changed by scripts, and written again.
#include "tools/paths/path_tree.h"

#include "mutate.h"
#include "script.h"

namespace dance {
namespace {

// What the writer must put right is all in here: a comment, blanks around -7, a y before its x,
// and a Type without paths. The empty Path and Two have to stay.
constexpr char paths[] = R"(<!-- by hand --><DynInputDataArray><Root>
  <One><Slow><Up><End><y> -7 </y><x>2</x></End></Up><Path/></Slow></One><Two/>
  <Other><Type/><Type><Path><Point><x>1</x><y>50</y></Point></Path></Type></Other></Root></DynInputDataArray>)";

TEST(PathTree, IsWrittenAsItWasReadButForTypesWithoutPaths) {
  const auto tree = readPaths(paths);
  EXPECT_EQ(pathDocument(*tree), R"(<DynInputDataArray>
  <Root>
    <One>
      <Slow>
        <Up>
          <End>
            <x>2</x>
            <y>-7</y>
          </End>
        </Up>
        <Path></Path>
      </Slow>
    </One>
    <Two></Two>
    <Other>
      <Type>
        <Path>
          <Point>
            <x>1</x>
            <y>50</y>
          </Point>
        </Path>
      </Type>
    </Other>
  </Root>
</DynInputDataArray>
)");
  // Written text must read back to the same text, so saving twice changes nothing.
  EXPECT_EQ(pathDocument(*readPaths(pathDocument(*tree))), pathDocument(*tree));
  setGlobal("tree", tree);
  // One and Two become beats 1 and 2, and Other becomes 0. The empty Type is still in the tree
  // (two types), so it is left out in writing, not in reading.
  EXPECT_EQ(lua(R"(
    local beats = tree.rootNode.beats
    beats[1].types:Add(Host.MusicNoteEditorSpace.TypeNode())
    local low = beats[0].types[0].paths[0].points[0]
    return beats.Count, beats[0].beat, beats[1].beat, beats[2].beat, beats[2].types.Count, low.y)"),
            "3 1 2 0 2 -7");
  // The script's Add reached the very tree that is held here, not a copy.
  EXPECT_EQ(tree->rootNode->beats[1]->types.size(), 1u);
  // An element's name can't have a blank in it, so writing throws rather than making a file that
  // can't be read.
  tree->rootNode->beats[0]->name = "a b";
  EXPECT_THROW(pathDocument(*tree), std::invalid_argument);
}

TEST(PathTree, WhatIsNoneFails) {
  for (const char* document : {"", "<DynInputDataArray>", "<DynInputDataArray/>", "<Root/>", "<a><Root/></a>"})
    EXPECT_THROW(readPaths(document), std::invalid_argument) << document;
  // A point needs two whole numbers that fit an int: 2147483648 is one more than the largest.
  for (const char* point : {"<x>1</x>", "<x>1</x><y>1.5</y>", "<x>1</x><y/>", "<x>2147483648</x><y>1</y>"})
    EXPECT_THROW(readPaths("<DynInputDataArray><Root><One><Type><Path><Point>" + std::string(point) +
                           "</Point></Path></Type></One></Root></DynInputDataArray>"),
                 std::invalid_argument)
        << point;
}

TEST(PathTree, DamagedFilesAreSurvived) {
  std::string deep;
  // Nesting this deep would exhaust the stack of a reader that calls itself for each level.
  for (int i = 0; i < 200'000; ++i) deep += "<a>";
  for (int i = 0; i < 200'000; ++i) deep += "</a>";
  // Writes what it has read, so damaged text that still parses is tried on the writer too.
  const auto read = [](const Bytes& bytes) { pathDocument(*readPaths(std::string(bytes.begin(), bytes.end()))); };
  EXPECT_EQ(mutate::failure({mutate::bytesOf(paths)}, read), "");
  EXPECT_EQ(mutate::failureOn(mutate::bytesOf(deep), read), "");
}

}  // namespace
}  // namespace dance
