// Each speed that matters has a row, which compares our code with a reference in alternating runs of one process.
//
//   static const bench::Row crc{"crc32", [] { ... return operations; }, [] { ... return operations; }};
//
// Each function runs a batch and returns how many operations it did. What a row needs is created once, in function statics.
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
