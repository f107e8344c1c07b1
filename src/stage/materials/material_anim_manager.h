// Plays materials whose texture is a sheet of pictures. Their shader declares "_AnimCountXY" (the number of columns, rows and
// pictures), "_AnimFPS", and "_AnimLoop" if the material can switch looping off. In scripts:
//
//   local manager = Host.MaterialAnimManager.GetInstance()
//   manager:PlayMaterialAnimation(material)
//   manager:UpdateAnimation()  -- in each frame
#pragma once
#include "engine/drawing/material.h"

namespace dance {

class MaterialAnimManager : public Object {
  CLASS(MaterialAnimManager, Object)
 public:
  class MaterialAnim : public Object {
    CLASS(MaterialAnim, Object)
   public:
    MaterialAnim() { HOTFIX_NEW(); }
    Handle<dance::Material> Material;  // the animation ends when it is destroyed
    int ColCount = 0, RowCount = 0;
    int TotalCell = 0;
    float FPS = 0;
    bool Loop = true;
    double Time = 0;  // when it started, in seconds of game time
    bool Playing = false;
    int IndexU = -1, IndexV = -1;  // column and row of the current picture, counted from the top left
    Vector2 TexSize, TexOffset;
  };

  MaterialAnimManager() { HOTFIX_NEW(); }
  static MaterialAnimManager* GetInstance();

  /// Returns whether the material plays now; one that is playing already goes on. `iForceLoopState` is 0 to loop if the
  /// material says so, 1 to loop anyway, and anything else to end at the sheet's last place, which is never reached
  /// if the sheet isn't full.
  bool PlayMaterialAnimation(Material* InMat, int iForceLoopState);
  void StopMaterialAnimation(Material* InMat, bool bResetToFirstFrame);
  bool IsMaterialAnimPlaying(Material* InMat);
  void UpdateAnimation();

  Shared<MaterialAnim> GetMaterialAnim(Material* InMat);
  void CalcAnimation(Shared<MaterialAnim> anim);
  void ResetToFirstFrame(Shared<MaterialAnim> anim);

 private:
  std::vector<Shared<MaterialAnim>> m_listMaterialAnim;
};

}  // namespace dance
