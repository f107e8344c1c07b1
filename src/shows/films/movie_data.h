// The data of a film: nodes that follow one another, each with events at their times, and the actions that happen at an event.
// The designer fills them in:
//
//   {"class": "MovieController", "movieData": {"class": "MovieData", "movieNodeData": [
//     {"class": "MovieNodeData", "nodeName": "Entrance", "movieTimeLength": 4, "eventDataList": [
//       {"class": "ActionEventData", "happenTime": 0.5, "actionDatas": [
//         {"class": "ActionData", "actionType": "Rotation", "target": "@/Stage/Ann", "rotationValue": 90,
//          "rotationTime": 1}]}]}]}}
#pragma once
#include "engine/scene_object.h"

namespace dance {

ENUM(EActionNameEnum, Rotation, PlayAction, MoveToTarget, InitTran, LoadItemToBone, DeletItem, LoadEffectToBone, Camera,
     PlayEffect, PlayStory, Pause, ChangeStep, ThrowBall, MAX);

/// Counts the parts of all films together, to limit them: a single wrong number in a file or a script could fill the memory,
/// and so could many smaller ones.
class FilmPart {
 public:
  FilmPart() { ++sum_; }
  FilmPart(const FilmPart&) = delete;
  ~FilmPart() { --sum_; }
  static void checkRoom(int more);

 private:
  inline static int sum_ = 0;  // the number of parts in all films
};

/// An action of any kind: each kind reads the fields that it needs. Times are in seconds, angles in degrees.
class ActionData : public Record {
  CLASS(ActionData, Record)
 public:
  ActionData() { HOTFIX_NEW(); }

  Handle<SceneObject> target;
  EActionNameEnum actionType = EActionNameEnum::Rotation;
  int enumIndex = 0;
  float actionStartTime = 0;  // in the film's time
  int actionID = 0;           // the move that the dancer makes meanwhile

  float moveSpeed = 0.5f;
  Handle<Transform> startPoint, endPoint;
  int moveEndActionID = 0;
  bool isUseRotation = false;
  float rotationValue = 0, rotationTime = 0;
  Handle<Transform> initTran;

  std::string groupName, name;
  float cameraTime = 0;
  Vector3 offsetPos;
  int targetIndex = -1;

  std::string effectID;
  float effectDurTime = 0;
  Vector3 effectPos, effectRot, effectScale{1, 1, 1};
  Handle<Transform> effectRootTran;
  std::string boneName;

  int storyID = 0;
  float storyTime = 0;
  int nextStepId = 0;

  Handle<SceneObject> editForLoadObj;
  int avataID = 0;
  Vector3 loadItem_Pos, loadItem_Rot;
  int loadItem_ItemOwnerKey = 0, deletItem_ItemOwnerKey = 0;

  float waitTimeForThrowBall = 0;
  Vector3 offsetWithTarget;
  float throw_FromThrowWaitTimeForToJump = 0;
  int jumpActionID = 0;
  float waitTimeForTakeBall = 0, waitTimeForIdle = 0;
  int idleActionID = 0, piapiaActionID = 0;
  int ballOwnerKey = 0;
  float throw_ballTime = 10, throw_angle = 45, throw_limitAngle = 42;
  float rotateSpeed = 3, rotateTime = 1.5f;
  int throw_targetIndex = 0;
  const FilmPart counted;

  /// Returns the moves that the dancer needs for this action.
  std::vector<int> GetActionIDList();
  float GetTimeForStartToEnd();
  /// Returns the scripts' table for actions of this kind.
  LuaTableRef GetAction();
};

class ActionEventData : public Record {
  CLASS(ActionEventData, Record)
 public:
  ActionEventData() { HOTFIX_NEW(); }

  float happenTime = 0;  // seconds after the start of its node
  Handle<SceneObject> tobj;
  std::string eventTargetName;
  int eventTargetIndex = -1;
  std::vector<Shared<ActionData>> actionDatas;
  bool isGlobalEvent = false;
  int actionCount = 0;

  /// The target of all the event's actions.
  SceneObject* get_targetObj() { HOTFIX(get_targetObj); return tobj; }
  void set_targetObj(SceneObject* value);
  int get_ActionCount() { HOTFIX(get_ActionCount); return actionCount; }
  void set_ActionCount(int value);
  std::vector<int> GetActionIDList();
  void SetActionStartTime(float movieNodeStartTime);
};

/// Compares events by their time.
class ActionNodeDataComparer : public Object {
  CLASS(ActionNodeDataComparer, Object)
 public:
  ActionNodeDataComparer() { HOTFIX_NEW(); }
  int Compare(Shared<ActionEventData> x, Shared<ActionEventData> y);
};

class MovieNodeData : public Record {
  CLASS(MovieNodeData, Record)
 public:
  MovieNodeData() { HOTFIX_NEW(); }
  float movieTimeLength = 2, movieTimeStartTime = 0;
  float sliderValue = 0;
  std::string nodeName;
  std::vector<Shared<ActionEventData>> eventDataList;
  const FilmPart counted;
};

class PersonInfo : public Record {
  CLASS(PersonInfo, Record)
 public:
  PersonInfo(std::string name = {}, Color color = {}, bool sex = false) : name(std::move(name)), sex(sex), color(color) {
    HOTFIX_NEW(this->name, color, sex);
  }
  std::string name;
  bool sex;
  Color color;
  Handle<SceneObject> model;
  std::string tempName;
};

/// The players, and the names that the editing tools show for the targets of events.
class AllPersonData : public Record {
  CLASS(AllPersonData, Record)
 public:
  AllPersonData() { HOTFIX_NEW(); }
  int mAllEventTargetCount = 0;
  std::vector<Shared<PersonInfo>> personInfoList;
  std::vector<std::string> diyEventTargetNames, mFixEventTarget{"Global"};
  std::vector<Color> mFixEventColor{{0.5f, 0.5f, 0.5f}};
  std::vector<std::string> AllEventName;
};

class MovieData : public Record {
  CLASS(MovieData, Record)
 public:
  MovieData() { HOTFIX_NEW(); }
  Shared<AllPersonData> personData;
  std::vector<Shared<MovieNodeData>> movieNodeData;
  Shared<MovieNodeData> curSelectMovieNode;
  int mAllMovieNodeCount = 0;

  int get_AllMovieNodeCount() { HOTFIX(get_AllMovieNodeCount); return mAllMovieNodeCount; }
  void set_AllMovieNodeCount(int value);
};

}  // namespace dance
