// One row per speed that matters: our way beside its reference, in alternating runs of one process.
//
//   static const bench::Row crc{"crc32", [] { ... return operations; }, [] { ... return operations; }};
//
// Each function runs a batch and answers how many operations it did. A row that needs things made first takes them
// from function statics.
#pragma once
#include <functional>
#include <string>

namespace bench {

using Batch = std::function<long()>;

struct Row {
  Row(std::string name, Batch ours, Batch reference);
};

/// Keeps the compiler from dropping a result.
template <class T>
void keep(const T& value) {
  asm volatile("" : : "r,m"(value) : "memory");
}

}  // namespace bench
