#include "data/codec/read_thread.h"

#include <algorithm>

#include "engine/asset.h"
#include "engine/log.h"

namespace dance {

using ThriftThreadInfo = ThriftReadWrite::ThriftThreadInfo;
using ReadThreading = ThriftReadThread::ReadThreading;

// ---- one job

ThriftDecode::ThriftDecode(const std::string& className, int thriftType, std::shared_ptr<const Bytes> bytes)
    : set_(ThriftCodeSet::of(thriftType)), type_(set_ ? set_->find(className) : nullptr), bytes_(std::move(bytes)) {}

bool ThriftDecode::run() {
  if (!type_ || bytes_->empty()) return false;
  tree_ = std::make_unique<const ValueTree>(set_, *type_, bytes_);
  finished_ = true;
  return true;
}

namespace {

/// Returns the table that opens at `event`, and moves `event` on to where it closes.
Shared<ThriftReadWrite::ThriftTableValue> tableFrom(const ValueTree::Event*& event, int thriftType) {
  auto table = make<ThriftReadWrite::ThriftTableValue>();
  table->szClassName = event->structure ? event->structure->name : "";
  table->thriftType = thriftType;
  table->tableType = int(event->type);
  for (++event; event->kind != ValueTree::Event::Close; ++event) {
    const Place& place = event->place;
    auto value = make<ThriftReadWrite::ThriftVarValue>();
    value->DataType = int(event->type);
    value->IsBinary = place.binary;
    if (place.kind == Place::Field) value->VarName = place.field->VarName;
    if (place.kind == Place::TextKey) value->objKey = place.text, value->KeyType = int(ThriftType::String);
    if (place.kind == Place::NumberKey) value->objKey = place.number, value->KeyType = int(ThriftType::I64);
    if (event->kind == ValueTree::Event::Open)
      value->objValue = tableFrom(event, thriftType);
    else
      value->objValue = std::visit([](auto v) { return Any(v); }, event->value);
    table->listVarValues.push_back(value);
  }
  return table;
}

}  // namespace

Shared<ThriftReadWrite::ThriftTableValue> ThriftThreadInfo::get_readValue() const {
  const ValueTree* tree = decode ? decode->tree() : nullptr;
  if (!tree) return nullptr;
  const ValueTree::Event* root = tree->events().data();
  return tableFrom(root, thriftType);
}

// ---- one worker

ReadThreading::ReadThreading() : m_Thread([this] { run(); }) { HOTFIX_NEW(); }

bool ReadThreading::in(State state) {
  const std::lock_guard guard(lock_);
  return m_JobState == state;
}

void ReadThreading::enter(State state, std::shared_ptr<ThriftDecode> work) {
  const std::lock_guard guard(lock_);
  m_JobState = state;
  work_ = std::move(work);
  changed_.notify_one();
}

void ReadThreading::SetThreadData(Shared<ThriftThreadInfo> pInfo) {
  HOTFIX(SetThreadData, pInfo);
  m_ThriftInfo = pInfo;
  if (pInfo) enter(Given, pInfo->prepare());
}

void ReadThreading::ClearJob() {
  HOTFIX(ClearJob);
  m_ThriftInfo = nullptr;
  enter(Idle, nullptr);
}

void ReadThreading::end() {
  {
    const std::lock_guard guard(lock_);
    m_ThreadWorking = false;
    changed_.notify_one();
  }
  if (m_Thread.joinable()) m_Thread.join();
}

void ReadThreading::run() {
  std::unique_lock guard(lock_);
  for (;;) {
    changed_.wait(guard, [this] { return !m_ThreadWorking || m_JobState == Given; });
    if (!m_ThreadWorking) return;
    const auto work = work_;
    guard.unlock();
    try {
      work->run();
    } catch (const std::exception& failure) {
      engine_log::error("The data of " + work->className() + " can not be decoded: " + failure.what());
    }
    guard.lock();
    if (work == work_) m_JobState = Done;
  }
}

// ---- all workers

ThriftReadThread* ThriftReadThread::GetInstance() {
  HOTFIX_STATIC(GetInstance);
  static const auto instance = make<ThriftReadThread>();
  return instance;
}

void ThriftReadThread::CreateThread() {
  HOTFIX(CreateThread);
  if (!m_listReadThreads.empty()) return;
  m_ReadThreadCount = std::clamp(int(std::thread::hardware_concurrency()) - 1, 1, MAX_READ_THREAD);
  for (int i = 0; i < m_ReadThreadCount; ++i) m_listReadThreads.push_back(make<ReadThreading>());
}

void ThriftReadThread::CloseThread() {
  HOTFIX(CloseThread);
  for (auto& worker : m_listReadThreads) worker->CloseThread();
  m_listReadThreads.clear();
}

ReadThreading* ThriftReadThread::FindIdleThread() {
  HOTFIX(FindIdleThread);
  const auto it = std::ranges::find_if(m_listReadThreads, [](auto& worker) { return worker->IsWaitingData(); });
  return it == m_listReadThreads.end() ? nullptr : it->get();
}

ReadThreading* ThriftReadThread::FindJobDoneThread() {
  HOTFIX(FindJobDoneThread);
  const auto it = std::ranges::find_if(m_listReadThreads, [](auto& worker) { return worker->IsJobDone(); });
  return it == m_listReadThreads.end() ? nullptr : it->get();
}

int ThriftReadThread::GetWorkingThreadCount() {
  HOTFIX(GetWorkingThreadCount);
  return int(std::ranges::count_if(m_listReadThreads, [](auto& worker) { return !worker->IsWaitingData(); }));
}

// ---- the queue

const Shared<List<Shared<ThriftThreadInfo>>> ThriftReadWrite::m_listThriftThreadInfo = make<List<Shared<ThriftThreadInfo>>>();

void ThriftReadWrite::InitReadThread() {
  HOTFIX_STATIC(InitReadThread);
  ThriftReadThread::GetInstance()->CreateThread();
  CheckStartNewDeserialize();
}

void ThriftReadWrite::ClearReadThread() {
  HOTFIX_STATIC(ClearReadThread);
  ThriftReadThread::GetInstance()->CloseThread();
  for (auto& job : m_listThriftThreadInfo->items)  // unfinished jobs are left to the next workers
    if (job->readThread && !job->readThread->IsJobDone()) job->readThread = nullptr;
}

void ThriftReadWrite::DeserializeThrift_Loader(std::string szClassName, TextAsset* txtAsset, int thriftType) {
  HOTFIX_STATIC(DeserializeThrift_Loader, szClassName, txtAsset, thriftType);
  auto job = make<ThriftThreadInfo>();
  job->szClassName = std::move(szClassName);
  job->thriftType = thriftType;
  if (txtAsset) job->set_szBuf(txtAsset->bytes);
  m_listThriftThreadInfo->Add(job);
  CheckStartNewDeserialize();
}

void ThriftReadWrite::CheckStartNewDeserialize() {
  HOTFIX_STATIC(CheckStartNewDeserialize);
  for (auto& job : m_listThriftThreadInfo->items) {
    if (job->readThread) continue;
    ReadThreading* worker = ThriftReadThread::GetInstance()->FindIdleThread();
    if (!worker) return;
    job->readThread = worker;
    worker->SetThreadData(job);
  }
}

bool ThriftReadWrite::DoDeserializeThread(Shared<ThriftThreadInfo> pInfo) {
  HOTFIX_STATIC(DoDeserializeThread, pInfo);
  return pInfo && pInfo->readThread && pInfo->prepare()->run();
}

LuaTableRef ThriftReadWrite::GetFirstFinishDeserialize() {
  HOTFIX_STATIC(GetFirstFinishDeserialize);
  const auto job = m_listThriftThreadInfo->get_Count() ? m_listThriftThreadInfo->get_Item(0) : nullptr;
  if (!job || !job->readThread || !job->readThread->IsJobDone()) return {};
  m_listThriftThreadInfo->RemoveAt(0);
  job->readThread->ClearJob();
  CheckStartNewDeserialize();
  LuaTableRef made;
  TableBuilder::build(job->thriftType, [&](TableBuilder& tables) {
    const ValueTree* tree = job->decode ? job->decode->tree() : nullptr;
    const ThriftCodeClass empty(job->szClassName);
    made = tables.get(tree ? tree->tell(tables) : tables.open({}, ThriftType::Struct, &empty));
  });
  return made;
}

MEMBERS(ThriftReadWrite::ThriftThreadInfo) {
  return {FIELD(readThread), FIELD(szClassName), FIELD(thriftType), PROPERTY(szBuf), READONLY(readValue), CONSTRUCTOR()};
}
MEMBERS(ThriftReadWrite::ThriftTableValue) {
  return {FIELD(szClassName), FIELD(thriftType), FIELD(tableType), FIELD(listVarValues), CONSTRUCTOR()};
}
MEMBERS(ThriftReadWrite::ThriftVarValue) {
  return {FIELD(objValue), FIELD(DataType), FIELD(VarName), FIELD(IsBinary), FIELD(objKey), FIELD(KeyType), CONSTRUCTOR()};
}
MEMBERS(ThriftReadThread) {
  return {METHOD(GetInstance), METHOD(CreateThread), METHOD(CloseThread), METHOD(FindIdleThread),
          METHOD(FindJobDoneThread), METHOD(GetWorkingThreadCount), FIELD(MAX_READ_THREAD),
          HIDDEN_FIELD(m_ReadThreadCount), HIDDEN_FIELD(m_listReadThreads), HOST_CONSTRUCTOR};
}
MEMBERS(ThriftReadThread::ReadThreading) {
  return {METHOD(IsWaitingData), METHOD(IsJobDone), METHOD(SetThreadData), METHOD(ClearJob), METHOD(CloseThread),
          HIDDEN_FIELD(m_ThriftInfo), HOST_CONSTRUCTOR};
}

}  // namespace dance
