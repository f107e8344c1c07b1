/*
 * Turns the text of a chart's file into a tree of items and back, driven by each item's list of
 * values rather than by code for each field. Reading goes from Read to read, which hands each part
 * of a song to readPart and so to the Read method of its kind. Writing goes from Write to text,
 * which builds elements from CreateMuItem downwards. Both ways meet in dynInputDataArray, so a
 * chart has to be there before it can be written. The steps with a HOTFIX line can be replaced,
 * which is why lists are copied before they are walked.
 */
#include "tools/export/chart_file.h"

#include <set>

#include "engine/log.h"
#include "foundation/bytes/open_file.h"
#include "foundation/text/parse.h"

namespace dance {

namespace {

// Fills the item from the element's children by name. A text that can't be parsed throws for
// needed and known values alike; only a missing one is treated differently. Assigned values match
// neither branch, so a file's text for them isn't even parsed.
void readValues(const ItemValues& values, Object& item, const XmlElement& element) {
  const auto read = [&](const ItemValue& value, const XmlElement& from) {
    if (!value.read(item, from.text))
      throw std::invalid_argument("\"" + from.text + "\" is no number: " + from.name + " in " + element.name);
  };
  for (auto& value : values) {
    if (value.place == ItemValue::Needed) {
      const auto* found = element.find(value.member.name);
      if (!found) throw std::invalid_argument(element.name + " has no " + value.member.name);
      read(value, *found);
    } else if (value.place == ItemValue::Known) {
      // Goes on after a match, so where a plain value is there twice, the later one wins.
      for (auto& child : element.children)
        if (child->name == value.member.name) read(value, *child);
    }
  }
}

template <class Item>
Shared<Item> itemOf(const XmlElement* element) {
  // Built once for each item type and then shared by all its items, so a list must not depend on a
  // single item.
  static const ItemValues values = Item::values();
  const auto item = make<Item>();
  // Without an element the check for needed values is skipped too, and the item keeps its
  // defaults.
  if (element) readValues(values, *item, *element);
  return item;
}

}  // namespace

// ---- reading

Shared<ScItem> ChartFile::ReadScItem(XmlElement* element) {
  HOTFIX(ReadScItem, element);
  const auto section = itemOf<ScItem>(element);
  if (!element) return section;
  for (auto& each : element->children) {
    if (each->name != "I") continue;
    const auto note = section->iitems.emplace_back(itemOf<IItem>(each));
    for (auto& point : each->children)
      if (point->name == "P") note->Ps.push_back(itemOf<PItem>(point));
  }
  return section;
}

// Parts may come in any order. Those that a song has once are replaced by a later one of the same
// name, while the others are appended and keep the order of the file among their own kind.
bool ChartFile::readPart(MuItem& song, XmlElement& part) {
  if (part.name == "In") song.inItem = ReadInItem(&part);
  else if (part.name == "Sc") song.scItems.push_back(ReadScItem(&part));
  else if (part.name == "DD") song.ddItems.push_back(ReadDDItem(&part));
  else if (part.name == "ED") song.edItem = ReadEDItem(&part);
  else if (part.name == "CM") song.cmItems.push_back(ReadCMItem(&part));
  else if (part.name == "BOSS") song.bossItems.push_back(ReadBOSSItem(&part));
  else return false;
  return true;
}

void ChartFile::Read(std::string path) { HOTFIX(Read, path); read(asText(readFile(path)), path); }

void ChartFile::read(std::string_view text, const std::string& name) {
  const auto document = XmlElement::read(text);
  // Filled apart from the field and only stored once everything has been read. An exception on the
  // way therefore leaves the previous chart in place.
  const auto chart = make<ExportedSongs>();
  if (document->name != chart->name) throw std::invalid_argument("there is no " + chart->name);
  // A set, so that a part that is unknown in a hundred songs is named once in the warning.
  std::set<std::string> lost;
  for (auto& element : document->children) {
    const auto song = chart->muItems.emplace_back(make<MuItem>());
    for (auto& part : element->children)
      if (!readPart(*song, *part)) lost.insert(part->name);
  }
  dynInputDataArray = chart;
  std::string names;
  for (auto& each : lost) names += " " + each;
  if (!names.empty()) engine_log::warning(name + ": exported charts don't have" + names);
}

// ---- writing

template <class Item>
Shared<XmlElement> ChartFile::elementOf(const Item& item, XmlElement* document) {
  static const ItemValues values = Item::values();
  // The reference alone would not keep the item alive while CreateElement runs.
  const Shared<const Item> kept = &item;  // a replacement may remove it from its song
  const auto element = make<XmlElement>(item.name);
  // The order of the list is the order in the file. Values that were never set give no text and
  // get no element: a note without TN and PN is written with O, I, S, N and index only.
  for (auto& value : values)
    if (const auto text = value.write(item)) element->children.push_back(CreateElement(document, value.member.name, *text));
  return element;
}

// The document isn't used here, but is handed to a replacement along with the name and the value.
Shared<XmlElement> ChartFile::CreateElement(XmlElement* document, std::string name, std::string value) {
  HOTFIX(CreateElement, document, name, value);
  return make<XmlElement>(name, value);
}

// The items that only have values.
#define VALUES_ALONE(Item, Read, Create)                                                                     \
  Shared<Item> ChartFile::Read(XmlElement* element) { HOTFIX(Read, element); return itemOf<Item>(element); } \
  Shared<XmlElement> ChartFile::Create(Item* item, XmlElement* document) {                                   \
    HOTFIX(Create, item, document);                                                                          \
    return elementOf(present(item), document);                                                               \
  }
// Each line defines a Read and Create pair. An item belongs here only as long as it has no child
// items; otherwise it needs methods of its own, as ScItem has.
VALUES_ALONE(InItem, ReadInItem, CreateInItem)
VALUES_ALONE(DDItem, ReadDDItem, CreateDDItem)
VALUES_ALONE(EDItem, ReadEDItem, CreateEDItem)
VALUES_ALONE(CMItem, ReadCMItem, CreateCMItem)
VALUES_ALONE(BOSSItem, ReadBOSSItem, CreateBOSSItem)

Shared<XmlElement> ChartFile::CreateScItem(ScItem* item, XmlElement* document) {
  HOTFIX(CreateScItem, item, document);
  const auto section = elementOf(present(item), document);
  // Notes come after the section's values, and points after the values of their note. Both lists
  // are copied, since a replaced CreateElement could change them during the loop.
  for (auto& note : std::vector(item->iitems)) {
    const auto element = section->children.emplace_back(elementOf(*note, document));
    for (auto& point : std::vector(note->Ps)) element->children.push_back(elementOf(*point, document));
  }
  return section;
}

Shared<XmlElement> ChartFile::CreateMuItem(MuItem* item, XmlElement* document) {
  HOTFIX(CreateMuItem, item, document);
  const auto song = make<XmlElement>(present(item).name);
  auto& parts = song->children;
  // In is the one part that a song can't be written without. ED may be missing, and the lists may
  // be empty.
  if (!item->inItem) throw std::invalid_argument("a song without In");
  parts.push_back(CreateInItem(item->inItem, document));
  // Parts are grouped by kind here, so a file that mixed them comes out in the order In, Sc, DD,
  // ED, CM, BOSS.
  for (auto& each : std::vector(item->scItems)) parts.push_back(CreateScItem(each, document));
  for (auto& each : std::vector(item->ddItems)) parts.push_back(CreateDDItem(each, document));
  if (item->edItem) parts.push_back(CreateEDItem(item->edItem, document));
  for (auto& each : std::vector(item->cmItems)) parts.push_back(CreateCMItem(each, document));
  for (auto& each : std::vector(item->bossItems)) parts.push_back(CreateBOSSItem(each, document));
  return song;
}

// The whole text is made before storeFile is called, so a chart that can't be written throws
// before the file is touched.
void ChartFile::Write(std::string path) { HOTFIX(Write, path); storeFile(path, asBytes(text())); }

std::string ChartFile::text() {
  const auto document = make<XmlElement>(dynInputDataArray->name);
  for (auto& song : std::vector(dynInputDataArray->muItems)) document->children.push_back(CreateMuItem(song, document));
  return document->document();
}

// Takes what follows the last dot, so "a.b.c" gives "c".
std::string ItemTools::GetVarName(std::string expression) {
  HOTFIX_STATIC(GetVarName, expression);
  const auto dot = expression.rfind('.');
  // Text without a dot, or with its only dot at the start, gives an empty name, as does a dot at
  // the end. All of these throw below.
  const std::string name = dot == 0 || dot == expression.npos ? "" : expression.substr(dot + 1);
  const auto inWord = [](char c) { return isLetter(c) || isDigit(c) || c == '_'; };
  // The test for empty has to come first, because name[0] is looked at next and all_of would
  // accept an empty name.
  if (name.empty() || isDigit(name[0]) || !std::ranges::all_of(name, inWord))
    throw std::invalid_argument("\"" + expression + "\" names no member");
  return name;
}

MEMBERS_AS(ItemTools, "MusicNoteEditorSpace.Tools") { return {METHOD(GetVarName)}; }
// Lists every method that has a HOTFIX line. The helpers read, text, readPart and elementOf have
// none and are left out, so a new replaceable method needs both.
MemberList ChartFile::members() {
  return {HIDDEN_FIELD(dynInputDataArray), METHOD(Read), METHOD(Write), HIDDEN(ReadInItem), HIDDEN(ReadScItem),
          HIDDEN(ReadDDItem), HIDDEN(ReadEDItem), HIDDEN(ReadCMItem), HIDDEN(ReadBOSSItem), HIDDEN(CreateMuItem),
          HIDDEN(CreateInItem), HIDDEN(CreateScItem), HIDDEN(CreateDDItem), HIDDEN(CreateEDItem), HIDDEN(CreateCMItem),
          HIDDEN(CreateBOSSItem), HIDDEN(CreateElement)};
}

}  // namespace dance
