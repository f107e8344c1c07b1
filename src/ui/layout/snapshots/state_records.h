// Scripts use these records to remember where something is before they move it, and to put it back.
#pragma once
#include "engine/drawing/camera.h"
#include "ui/layout/snapshots/ui_auto_align.h"

namespace dance {

class IRecord : public Object {
  CLASS(IRecord, Object)
 public:
  virtual void DoRecord() = 0;
  virtual void SetToInit() = 0;
};

template <class T>
class RecordBase : public IRecord {
  CLASS(RecordBase, IRecord)
 public:
  Handle<T> RecordCom;

  void InitRecord(T* pRecordCom) {
    HOTFIX_AS(void, InitRecord, pRecordCom);
    if (!pRecordCom) return;
    RecordCom = pRecordCom;
    OnRecord();
  }
  void DoRecord() override { HOTFIX_AS(void, DoRecord); OnRecord(); }
  void SetToInit() override { HOTFIX_AS(void, SetToInit); SetToInit(RecordCom); }
  void SetToInit(T* pRecordCom) {
    HOTFIX_AS(void, SetToInit, pRecordCom);
    if (pRecordCom) OnSetToInit(pRecordCom);
  }

 protected:
  virtual void OnRecord() = 0;
  virtual void OnSetToInit(T* pRecordCom) = 0;
};
template <class T>
MemberList RecordBase<T>::members() {
  return {FIELD(RecordCom), METHOD(InitRecord), METHOD(DoRecord), OVERLOAD(SetToInit), OVERLOAD(SetToInit, T*)};
}

/// Restores the position and scale relative to the parent, and the rotation in the world.
class RecordTransform : public RecordBase<Transform> {
  CLASS(RecordTransform, RecordBase)
 public:
  RecordTransform() { HOTFIX_NEW(); }
  explicit RecordTransform(Transform* pRecordCom) { InitRecord(pRecordCom); HOTFIX_NEW(pRecordCom); }
  Vector3 Pos, Scale;
  Quaternion Rot;

 protected:
  void OnRecord() override;
  void OnSetToInit(Transform* pTrans) override;
};

/// Restores a camera's field of view and its parent.
class RecordCamera : public RecordBase<Camera> {
  CLASS(RecordCamera, RecordBase)
 public:
  RecordCamera() { HOTFIX_NEW(); }
  explicit RecordCamera(Camera* pRecordCom) { InitRecord(pRecordCom); HOTFIX_NEW(pRecordCom); }
  float InitFov = 0;
  Handle<Transform> InitParent;

 protected:
  void OnRecord() override;
  void OnSetToInit(Camera* pCamera) override;
};

/// Records and restores several things at once, in the order of the list.
class RecordMutil : public IRecord {
  CLASS(RecordMutil, IRecord)
 public:
  using Records = std::vector<Shared<IRecord>>;
  RecordMutil() { HOTFIX_NEW(); }
  explicit RecordMutil(Records pRecordInfos) : RecordInfos(std::move(pRecordInfos)) { HOTFIX_NEW(RecordInfos); }
  Records RecordInfos;

  void AddRange(Records pRecord);
  void DoRecord() override;
  void SetToInit() override;

 private:
  void visit(void (IRecord::*what)());
  bool visiting_ = false;
};

/// Records the layout of whole screens for displays of one shape, or of all shapes.
class UIAutoAlignDoRecord : public Component {
  CLASS(UIAutoAlignDoRecord, Component)
 public:
  using Resolution = UIAutoAlign::AlignResolution;
  UIAutoAlignDoRecord() { HOTFIX_NEW(); }
  Resolution Src = Resolution::RES_16P9, Dst = Resolution::RES_16P10;

  void RecordAlign(SceneObject* obj);
  void RecordToAllMode(SceneObject* obj);
  void RecordAllModeZ(SceneObject* obj);
  void CopyTo(SceneObject* obj);
};

}  // namespace dance
