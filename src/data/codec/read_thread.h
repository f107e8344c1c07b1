// Decodes large data on worker threads. Scripts take the results in the order in which the jobs were queued. A worker keeps its
// job until the result is taken, so no more jobs are decoded ahead than there are workers.
#pragma once
#include <atomic>
#include <condition_variable>
#include <mutex>
#include <thread>

#include "data/codec/thrift_read_write.h"
#include "data/codec/value_tree.h"

namespace dance {

class ThriftReadThread : public Object {
  CLASS(ThriftReadThread, Object)
 public:
  class ReadThreading;
  static constexpr int MAX_READ_THREAD = 8;

  ThriftReadThread() { HOTFIX_NEW(); }
  static ThriftReadThread* GetInstance();
  /// Starts one worker fewer than the device has processors, but at least 1 and at most MAX_READ_THREAD. Does nothing when
  /// there are workers already.
  void CreateThread();
  void CloseThread();
  ReadThreading* FindIdleThread();
  ReadThreading* FindJobDoneThread();
  int GetWorkingThreadCount();

 private:
  int m_ReadThreadCount = 1;
  std::vector<Shared<ReadThreading>> m_listReadThreads;
};

/// The part of a job that its worker thread uses.
class ThriftDecode {
 public:
  ThriftDecode(const std::string& className, int thriftType, std::shared_ptr<const Bytes> bytes);
  /// Decodes the bytes. Returns false when there are none, or when the class is unknown. Malformed bytes throw.
  bool run();
  /// Null until run() has succeeded.
  const ValueTree* tree() const { return finished_ ? tree_.get() : nullptr; }
  const std::string& className() const { return type_->name; }

 private:
  std::shared_ptr<const ThriftCodeSet> set_;
  const ThriftCodeClass* type_;
  std::shared_ptr<const Bytes> bytes_;
  std::unique_ptr<const ValueTree> tree_;
  std::atomic<bool> finished_ = false;
};

class ThriftReadWrite::ThriftThreadInfo : public Object {
  PLAIN_CLASS(ThriftThreadInfo, Object)
 public:
  Shared<ThriftReadThread::ReadThreading> readThread;
  std::string szClassName;
  int thriftType = 0;
  Bytes get_szBuf() const { return *bytes; }
  void set_szBuf(Bytes value) { bytes = std::make_shared<const Bytes>(std::move(value)); }
  Shared<ThriftTableValue> get_readValue() const;

  std::shared_ptr<ThriftDecode> decode;
  std::shared_ptr<ThriftDecode> prepare() {
    return decode = std::make_shared<ThriftDecode>(szClassName, thriftType, bytes);
  }

 private:
  std::shared_ptr<const Bytes> bytes = std::make_shared<const Bytes>();
};

class ThriftReadThread::ReadThreading : public Object {
  CLASS(ReadThreading, Object)
 public:
  ReadThreading();
  ~ReadThreading() override { end(); }
  bool IsWaitingData() { HOTFIX(IsWaitingData); return in(Idle); }
  bool IsJobDone() { HOTFIX(IsJobDone); return in(Done); }
  void SetThreadData(Shared<ThriftReadWrite::ThriftThreadInfo> pInfo);
  void ClearJob();
  void CloseThread() { HOTFIX(CloseThread); end(); }

 private:
  enum State { Idle, Given, Done };
  bool in(State state);
  void enter(State state, std::shared_ptr<ThriftDecode> work);
  void run();
  void end();

  Shared<ThriftReadWrite::ThriftThreadInfo> m_ThriftInfo;
  std::mutex lock_;  // for the members below
  std::condition_variable changed_;
  State m_JobState = Idle;
  bool m_ThreadWorking = true;
  std::shared_ptr<ThriftDecode> work_;
  std::thread m_Thread;
};

/// A decoded table in a form that scripts can look at before they take it.
class ThriftReadWrite::ThriftTableValue : public Object {
  PLAIN_CLASS(ThriftTableValue, Object)
 public:
  std::string szClassName;
  int thriftType = 0;
  int tableType = 0;
  std::vector<Shared<ThriftVarValue>> listVarValues;
};

class ThriftReadWrite::ThriftVarValue : public Object {
  PLAIN_CLASS(ThriftVarValue, Object)
 public:
  Any objValue;
  int DataType = 0;
  std::string VarName;
  bool IsBinary = false;
  Any objKey;
  int KeyType = 0;
};

}  // namespace dance
