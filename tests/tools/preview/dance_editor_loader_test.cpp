// The files that authors' tools write for the dance preview.
#include "data/messages/client_thrift_serialize.h"
#include "script.h"
#include "temp_folder.h"
#include "tools/preview/data/dance_editor_loader.h"

namespace dance {
namespace {

using MusicCodec::ClientThriftSerialize;

// The path is made from the folder, so the folder has to be declared first.
struct PreviewFiles : testing::Test {
  TempFolder folder;
  std::string path = folder / "file";
  void store(const std::string& text) { replaceFile(path, asBytes(text)); }
};

TEST_F(PreviewFiles, ChartsHaveDancesOfTheirOwnAndOfBattles) {
  // The chart's own dances stand on both sides of other elements, and T comes before O, so neither
  // place nor order may matter. The DD inside MusicData belongs to a battle.
  store("<DanceEditorInputDataArray><Mu><MusicData><DD><I>9</I></DD></MusicData><More/>"
        "<DD><T>500</T><O>20</O><F>true</F><S>1</S><H>1</H></DD><DD/><In><Id>7</Id><TL>3</TL></In><Sc><B>92.5</B></Sc></Mu>"
        "</DanceEditorInputDataArray>");
  const auto songs = DanceEditorLoader::LoadMusicXml(path);
  ASSERT_EQ(songs->get_Count(), 1);
  const auto& song = *songs->get_Item(0);
  // The filled DD and the empty one count, but not the battle's, which has the id 9.
  ASSERT_EQ(song.vDanceData->get_Count(), 2);
  const auto& dance = *song.vDanceData->get_Item(0);
  EXPECT_EQ(std::tuple(dance.nOffset, dance.nTime, dance.bHoldMIC), std::tuple(20, 500, 1));
  EXPECT_TRUE(dance.bFaceToFace && dance.bDanceSolo);
  EXPECT_EQ(song.vBattleDataArray->get_Item(0)->vDanceArray->get_Item(0)->nId, 9);
  EXPECT_EQ(song.sMusicInfo->nID, 7);
  // A float holds 92.5 exactly, so it can be compared without a tolerance.
  EXPECT_EQ(song.vSection->get_Item(0)->nBPM, 92.5f);
  // A chart without endings leaves the list null, not empty.
  EXPECT_FALSE(song.vEndingDance);
}

TEST_F(PreviewFiles, TablesArePlainStructures) {
  const auto row = make<CommonAnimList>();
  row->set<"M_wId">(-3);
  row->set<"M_szFemale">("wave");
  const auto table = make<CommonAnimListArray>();
  table->set<"VCommonAnimList">(make<List<Any>>(AnyList{row}));
  // Bytes after the end of the structure must not keep the table from being read.
  store(std::string(asText(*ClientThriftSerialize::Serialize(table))) + "more");
  const auto read = DanceEditorLoader::LoadAnimationList(path);
  const auto first = read->get<"VCommonAnimList">()->get_Item(0).object<CommonAnimList>();
  EXPECT_EQ(first->get<"M_wId">(), -3);
  EXPECT_EQ(first->get<"M_szFemale">(), "wave");
}

TEST_F(PreviewFiles, WhatCanNotBeReadIsNone) {
  // Nothing at all, another root, a word where a number belongs, an element left open, and bytes
  // that are no text: both loaders must answer with null and not throw.
  for (const char* text : {"", "<DynInputDataArray/>", "<DanceEditorInputDataArray><Mu><DD><O>soon</O></DD></Mu></DanceEditorInputDataArray>",
                           "<DanceEditorInputDataArray><Mu>", "\x19\xfc\xff\xff\xff\x0f"}) {
    store(text);
    EXPECT_FALSE(DanceEditorLoader::LoadMusicXml(path)) << text;
    EXPECT_FALSE(DanceEditorLoader::LoadMusicList(path)) << text;
  }
  // A file that doesn't exist gives null as well.
  EXPECT_FALSE(DanceEditorLoader::LoadCameraList(folder / "nothing"));
}

}  // namespace
}  // namespace dance
