// Records as XML documents.
#include "script.h"
#include "stage/chart/chart_parts.h"
#include "stage/chart/xml_obj_deserializer.h"

namespace dance {
namespace {

// Reads a record from XML text through a stream in memory, as the tests here need it. One test
// writes a record back and compares the bytes, the other tries documents that are unusual but
// valid and then broken ones, which have to throw.
Shared<ActiveNoteInputData> read(std::string_view document) {
  const auto stream = make<MemoryStream>(Bytes(document.begin(), document.end()));
  return XmlObjDeserializer::DeserialObj<ActiveNoteInputData>(stream);
}

TEST(TypedXml, RecordsComeBackFromWhatWasWritten) {
  constexpr std::string_view document =
      "\xEF\xBB\xBF<ActiveNoteInputData>\r\n    <O>-40</O>\r\n    <I>0</I>\r\n    <S>EAIT_Slide</S>\r\n    <N>2</N>\r\n"
      "    <index>0</index>\r\n    <TN>0</TN>\r\n    <PN>0</PN>\r\n"
      "    <P>\r\n        <x>1</x>\r\n        <y>0</y>\r\n        <T>1.5</T>\r\n        <D>0</D>\r\n    </P>\r\n"
      "    <P>\r\n        <x>0</x>\r\n        <y>0</y>\r\n        <T>100000</T>\r\n        <D>0</D>\r\n    </P>\r\n"
      "</ActiveNoteInputData>";
  // The document has a byte order mark, Windows line ends and numbers such as 1.5 and 100000,
  // since the writer has to give back just these bytes.
  const auto note = read(document);
  EXPECT_EQ(note->nOffset, -40);
  EXPECT_EQ(note->vInputPoint->get_Count(), 2);
  const auto stream = make<MemoryStream>();
  XmlObjDeserializer::SerialObj(stream, note);
  EXPECT_EQ(asText(stream->bytes), document);
}

TEST(TypedXml, OrderAndUnknownElementsDoNotMatterButWrongValuesDo) {
  // Spaces around a number are dropped, and an enum may be given by its number. The O and P inside
  // the unknown element don't belong to the record, so the offset stays 0 and there is no list of
  // points.
  const auto note = read("<?xml version='1.0'?><ActiveNoteInputData a='1'><N> 3 </N><More><O>5</O><P/></More><!-- O --><S>2</S></ActiveNoteInputData>");
  EXPECT_EQ(note->nPointNumber, 3);
  EXPECT_EQ(note->eStyle, EActiveInputType::EAIT_Press);
  EXPECT_EQ(note->nOffset, 0);
  EXPECT_FALSE(note->vInputPoint);
  // Nothing at all, an element left open, another record's root, a word for a number, an enum name
  // in the wrong case and a wrong end tag.
  for (const char* broken : {"", "<ActiveNoteInputData>", "<CameraData/>", "<ActiveNoteInputData><O>x</O></ActiveNoteInputData>",
                             "<ActiveNoteInputData><S>eait_slide</S></ActiveNoteInputData>", "<ActiveNoteInputData><O>1</N></ActiveNoteInputData>"})
    EXPECT_THROW(read(broken), std::exception) << broken;
}

}  // namespace
}  // namespace dance
