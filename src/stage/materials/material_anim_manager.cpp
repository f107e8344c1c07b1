/*
 * Shows one picture of a sheet at a time by setting a material's scale and offset.
 * PlayMaterialAnimation checks the material's properties and adds an entry to the list;
 * UpdateAnimation derives the picture from the time since the start, not from a count of calls, so
 * the speed doesn't depend on the frame rate. It also drops entries that have ended or whose
 * material is gone.
 */
#include "stage/materials/material_anim_manager.h"

#include "engine/clock.h"

namespace dance {

namespace {

// Scripts can write the fields of an entry, so the counts are checked again before CalcAnimation
// divides by them.
bool canShow(const MaterialAnimManager::MaterialAnim& anim) {
  return anim.Material && anim.ColCount > 0 && anim.RowCount > 0 && anim.TotalCell > 0;
}

}  // namespace

MaterialAnimManager* MaterialAnimManager::GetInstance() {
  HOTFIX_STATIC(GetInstance);
  static const auto one = make<MaterialAnimManager>();
  return one;
}

bool MaterialAnimManager::PlayMaterialAnimation(Material* InMat, int iForceLoopState) {
  HOTFIX(PlayMaterialAnimation, InMat, iForceLoopState);
  if (!InMat) return false;
  if (GetMaterialAnim(InMat)) return true;
  if (!InMat->HasProperty("_AnimCountXY") || !InMat->HasProperty("_AnimFPS")) return false;
  const auto anim = make<MaterialAnim>();
  const Vector4 counts = InMat->GetVector("_AnimCountXY");
  anim->FPS = InMat->GetFloat("_AnimFPS");
  anim->TotalCell = saturate<int>(counts.z);
  anim->ColCount = saturate<int>(counts.x);
  anim->RowCount = saturate<int>(counts.y);
  // Leaves before the material or the list has been touched; the first test also rejects an FPS
  // that isn't a number.
  if (!(anim->FPS > 0) || anim->TotalCell <= 0 || anim->ColCount <= 0 || anim->RowCount <= 0) return false;

  // A material without the property loops.
  const bool once = InMat->HasProperty("_AnimLoop") && InMat->GetFloat("_AnimLoop") < 0.01f;
  anim->Loop = iForceLoopState == 0 ? !once : iForceLoopState == 1;
  anim->Material = InMat;
  anim->Time = gameClock.time;
  anim->Playing = true;
  InMat->scale = anim->TexSize = {1 / float(anim->ColCount), 1 / float(anim->RowCount)};
  m_listMaterialAnim.push_back(anim);
  return true;
}
void MaterialAnimManager::StopMaterialAnimation(Material* InMat, bool bResetToFirstFrame) {
  HOTFIX(StopMaterialAnimation, InMat, bResetToFirstFrame);
  const auto anim = GetMaterialAnim(InMat);
  if (!anim) return;
  if (bResetToFirstFrame) ResetToFirstFrame(anim);
  std::erase(m_listMaterialAnim, anim);
}
bool MaterialAnimManager::IsMaterialAnimPlaying(Material* InMat) {
  HOTFIX(IsMaterialAnimPlaying, InMat);
  const auto anim = GetMaterialAnim(InMat);
  return anim && anim->Playing;
}
Shared<MaterialAnimManager::MaterialAnim> MaterialAnimManager::GetMaterialAnim(Material* InMat) {
  HOTFIX(GetMaterialAnim, InMat);
  // A null argument must not match an entry whose material has been destroyed.
  if (InMat)
    for (auto& anim : m_listMaterialAnim)
      if (anim->Material.get() == InMat) return anim;
  return nullptr;
}

void MaterialAnimManager::UpdateAnimation() {
  HOTFIX(UpdateAnimation);
  // Goes through a copy, because entries are erased from the list on the way.
  for (auto& anim : std::vector(m_listMaterialAnim.rbegin(), m_listMaterialAnim.rend()))
    if (anim->Material && anim->Playing)
      CalcAnimation(anim);
    else
      std::erase(m_listMaterialAnim, anim);
}
void MaterialAnimManager::CalcAnimation(Shared<MaterialAnim> anim) {
  HOTFIX(CalcAnimation, anim);
  if (!anim->Playing || !canShow(*anim)) return;
  // At 10 FPS, 1.35 seconds make 13 pictures; with 8 on a sheet of 4 columns that is cell 5, in
  // column 1 and row 1. The wide type holds the count until the remainder brings it into range.
  const int cell = int(saturate<std::int64_t>((gameClock.time - anim->Time) * anim->FPS) % anim->TotalCell);
  const int u = cell % anim->ColCount, v = cell / anim->ColCount;
  if (u == anim->IndexU && v == anim->IndexV) return;
  anim->IndexU = u;
  anim->IndexV = v;
  // This ends the animation for later calls only; the last picture is still written below.
  if (u == anim->ColCount - 1 && v == anim->RowCount - 1 && !anim->Loop) anim->Playing = false;
  const Vector2 size = anim->TexSize;
  // Rows count from the top but offsets from the bottom: with 2 rows, row 0 lies at 0.5 and row 1
  // at 0.
  anim->Material->offset = anim->TexOffset = {size.x * float(u), 1 - size.y - size.y * float(v)};
  anim->Material->scale = size;
}
void MaterialAnimManager::ResetToFirstFrame(Shared<MaterialAnim> anim) {
  HOTFIX(ResetToFirstFrame, anim);
  if (canShow(*anim)) anim->Material->offset = anim->TexOffset = {0, 1 - anim->TexSize.y};
}

MEMBERS(MaterialAnimManager::MaterialAnim) {
  return {FIELD(Material), FIELD(ColCount), FIELD(RowCount), FIELD(TotalCell), FIELD(FPS), FIELD(Loop), FIELD(Time),
          FIELD(Playing), FIELD(IndexU), FIELD(IndexV), FIELD(TexSize), FIELD(TexOffset), CONSTRUCTOR()};
}
MEMBERS(MaterialAnimManager) {
  return {METHOD(GetInstance), METHOD(PlayMaterialAnimation, 0), METHOD(StopMaterialAnimation, false),
          METHOD(IsMaterialAnimPlaying), METHOD(UpdateAnimation), METHOD(GetMaterialAnim), METHOD(CalcAnimation),
          METHOD(ResetToFirstFrame), HIDDEN_FIELD(m_listMaterialAnim), HOST_CONSTRUCTOR};
}

}  // namespace dance
