/*
 * Answers what is danced at a position in the current song: its start, length, id, clip name and
 * microphone hand. Positions count through the chart's dances and on into the two ending dances,
 * whose ids are in m_vEndingDance. A lookup goes from the position to the id, and with it to a row
 * in the list of animations. Missing data gives null, never, -1, 0 or no name, depending on the
 * method, so callers can ask past the end.
 */
#include "tools/preview/player/preview_dances.h"

#include "engine/scene_object.h"

namespace dance {

CommonAnimList* PreviewDances::GetAnimData(int id) {
  HOTFIX(GetAnimData, id);
  const auto rows = m_animitionArray ? m_animitionArray->get<"VCommonAnimList">() : nullptr;
  if (!rows) return nullptr;
  // The first row with the id wins, and entries of another type are passed over.
  for (auto& each : rows->items)
    if (auto* row = each.object<CommonAnimList>(); row && row->get<"M_wId">() == id) return row;
  return nullptr;
}

DanceEditorInputData* PreviewDances::getDanceInfoByIndex(int index) {
  HOTFIX(getDanceInfoByIndex, index);
  if (!m_dynInputArr || m_nMusicIndex < 0 || m_nMusicIndex >= m_dynInputArr->get_Count()) return nullptr;
  return m_dynInputArr->get_Item(m_nMusicIndex);
}

/// Returns a Shared, because scripts may load another chart while a dance is being looked up.
Shared<List<Shared<DanceEditorDance>>> PreviewDances::dances(int list) {
  auto* song = getDanceInfoByIndex(m_nMusicIndex);
  return song ? (list == 0 ? song->vDanceData : song->vDanceData2) : nullptr;
}

DanceEditorDance* PreviewDances::getDanceByIndex(int index, int list) {
  HOTFIX(getDanceByIndex, index, list);
  const auto all = dances(list);
  return all && index >= 0 && index < all->get_Count() ? all->get_Item(index) : nullptr;
}

int PreviewDances::getDanceOffsetByIndex(int index, int list) {
  HOTFIX(getDanceOffsetByIndex, index, list);
  if (auto* dance = getDanceByIndex(index, list)) return dance->nOffset;
  const auto all = dances(list);
  if (!all || all->items.empty() || index < 0) return never;
  // Ending dances have no offset of their own, so they are lined up behind the last dance, each as
  // long as that one. If the last of 10 dances begins at 60000 and takes 8000, position 10 begins
  // at 68000 and position 11 at 76000. From position 12 on the answer is never, which ends the
  // loop in danceAt.
  const int ending = index - all->get_Count();
  if (ending > 1) return never;
  const DanceEditorDance& last = *all->items.back();
  // The sum is made in double and then limited to the range of int, so large numbers in the chart
  // can't overflow.
  return saturate<int>(last.nOffset + double(last.nTime) * (ending + 1));
}

int PreviewDances::getDanceTimeByIndex(int index, int list) {
  HOTFIX(getDanceTimeByIndex, index, list);
  const auto all = dances(list);
  if (!all) return 0;
  if (auto* dance = getDanceByIndex(index, list)) return dance->nTime;
  const int id = getDanceIdByIndex(index, list);
  const auto* song = getDanceInfoByIndex(m_nMusicIndex);
  // Only the ids of the chosen endings are kept, so the length is found again by id. If two
  // endings share an id, the first one's length counts.
  if (index >= all->get_Count() && song && song->vEndingDance)
    for (auto& each : song->vEndingDance->items)
      if (each && each->nId == id) return each->nTime;
  return never;
}

int PreviewDances::getDanceIdByIndex(int index, int list) {
  HOTFIX(getDanceIdByIndex, index, list);
  if (!getDanceInfoByIndex(m_nMusicIndex) || index < 0) return -1;
  if (auto* dance = getDanceByIndex(index, list)) return dance->nId;
  const auto all = dances(list);
  // With 10 dances, position 10 gives the first chosen ending. A difference below 0 becomes a huge
  // unsigned number, fails the check of the size, and gives -1.
  const auto ending = std::size_t(index - (all ? all->get_Count() : 0));
  return ending < m_vEndingDance.size() ? m_vEndingDance[ending] : -1;
}

std::optional<std::string> PreviewDances::getDanceNameByIndex(int index, bool male) {
  HOTFIX(getDanceNameByIndex, index, male);
  auto* row = GetAnimData(getDanceIdByIndex(index));
  // No row gives no name at all, which differs from a row whose name is empty. leadOver depends on
  // this to skip a dance that isn't in the list.
  if (!row) return std::nullopt;
  return male ? row->get<"M_szMale">() : row->get<"M_szFemale">();
}

int PreviewDances::GetDanceMICHandByIndex(int index) {
  HOTFIX(GetDanceMICHandByIndex, index);
  auto* row = GetAnimData(getDanceIdByIndex(index));
  // An id that isn't in the list gives 0, the same as a row that holds 0.
  return row ? row->get<"MicHand">() : 0;
}

MemberList PreviewDances::members() {
  return {HIDDEN_FIELD(m_animitionArray), HIDDEN_FIELD(m_MusicList), HIDDEN_FIELD(m_dynInputArr), HIDDEN_FIELD(m_nMusicIndex),
          HIDDEN_FIELD(m_CurMisicInfo), HIDDEN_FIELD(m_curDance), HIDDEN_FIELD(m_vEndingDance), HIDDEN_FIELD(m_CurMICHand),
          HIDDEN_FIELD(m_nCurrentPlayingAnimClip), HIDDEN_FIELD(m_danceIdArr), HIDDEN_FIELD(m_DancePlayerMale),
          HIDDEN_FIELD(m_DancePlayerFemale), HIDDEN_FIELD(m_MaleAnimation), HIDDEN_FIELD(m_FemaleAnimation),
          HIDDEN(GetAnimData), HIDDEN(getDanceInfoByIndex), HIDDEN(getDanceOffsetByIndex), HIDDEN(getDanceTimeByIndex),
          HIDDEN(getDanceIdByIndex), HIDDEN(getDanceByIndex), HIDDEN(getDanceNameByIndex), HIDDEN(GetDanceMICHandByIndex)};
}

}  // namespace dance
