// Pictures that players upload and see of each other: encoded, kept in a folder of this device, and sent. Which and when say
// the scripts.
#pragma once
#include "engine/routine.h"
#include "luahost/lua_behaviour_update.h"
#include "media/pictures/picture_upload.h"

namespace dance {

class UserPicUploaderTools : public LuaBehaviourAll {
  CLASS(UserPicUploaderTools, LuaBehaviourAll)
 public:
  static constexpr int USER_PIC_FILE_COUNT_MAX = 500, USER_PIC_FILE_DEL_COUNT = 20, CHECK_PIC_TIME = 30;

  /// For scripts that send many.
  class UploadCoroutine : public Object {
    CLASS(UploadCoroutine, Object)
   public:
    UploadCoroutine() { HOTFIX_NEW(); }
    int uploadSuccessCounter = 0;
    std::vector<Shared<UserPicData>> listUserPicData;
  };

  UserPicUploaderTools() { HOTFIX_NEW(); }

  /// Keeps a picture of at most 1 MiB under a name that has none yet.
  static void SaveUserPicToFile(std::string FileName, std::optional<Bytes> DataBytes);
  /// Once more than 500 pictures are kept, at least the 20 that were not seen for longest go. Looks every 30 seconds.
  static void CheckMaxSaveFile();

  void SaveTextureCoroutine(UserPicData* uploadData);
  /// In the publisher's editions the scripts send the picture, and only its time begins here.
  void processTextureImpl(UserPicData* uploadData);
  Shared<Routine> UploadToServer(UserPicData* uploadData);
  void OnUploadPicFinished(Any objParam) { HOTFIX(OnUploadPicFinished, objParam); }

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "UserPicUploaderTools"; }

 private:
  std::vector<Shared<UploadCoroutine>> listUploadCoroutine;
  Shared<UploadCoroutine> tempAddUploadCoroutine;
  inline static float m_fPicCheckTime = 0;  // the game time of the next look
};

}  // namespace dance
