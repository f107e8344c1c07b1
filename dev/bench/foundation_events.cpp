// Fires an event. The reference calls the same handlers through a vector.
#include <memory>

#include "bench.h"
#include "foundation/events/event_mgr.h"

namespace dance {
namespace {

// Compares an event bus with a plain loop of virtual calls, where both reach eight handlers that
// do the same tiny work. Both sides change the one counter `heard`, and keep makes its value count
// as used. Half of the handlers add 1 and half subtract 2, so a fire changes it by 4 - 8 = -4 and
// a batch by -40000. One operation is a fire, not a call of a handler.
constexpr int handlers = 8, fires = 10000;
long heard = 0;

// There are two kinds of handler: with only one, the compiler could know which function is called, and inline it.
struct Handler {
  // The vector deletes handlers through this base, which needs a virtual destructor.
  virtual ~Handler() = default;
  virtual void hear(const Any&) = 0;
};
struct Adder : Handler {
  void hear(const Any&) override { heard += 1; }
};
struct Subtracter : Handler {
  void hear(const Any&) override { heard -= 2; }
};

const bench::Row fire{"event-fire",
                      [] {
                        static const auto bus = [] {
                          auto made = make<EventMgr>();
                          for (int i = 0; i < handlers / 2; ++i) {
                            // The two kinds are registered in turn, in the same order as in the
                            // reference's vector.
                            made->RegisterEvent(EEventType::OpenCamera, [](const Any&) { heard += 1; });
                            made->RegisterEvent(EEventType::OpenCamera, [](const Any&) { heard -= 2; });
                          }
                          return made;
                        }();
                        const Any param = 1;
                        for (int i = 0; i < fires; ++i) bus->FireEvent(EEventType::OpenCamera, param);
                        return bench::keep(heard), fires;
                      },
                      [] {
                        static const auto all = [] {
                          std::vector<std::unique_ptr<Handler>> made;
                          for (int i = 0; i < handlers / 2; ++i)
                            made.push_back(std::make_unique<Adder>()), made.push_back(std::make_unique<Subtracter>());
                          return made;
                        }();
                        const Any param = 1;
                        for (int i = 0; i < fires; ++i)
                          for (auto& handler : all) handler->hear(param);
                        return bench::keep(heard), fires;
                      }};

}  // namespace
}  // namespace dance
