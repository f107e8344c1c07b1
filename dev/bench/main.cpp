// Prints "name <tab> ours ns <tab> reference ns <tab> ratio" for every row, or for those named on the command line.
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <map>
#include <vector>

#include "bench.h"

namespace bench {

namespace {
struct Pair {
  Batch ours, reference;
};
std::map<std::string, Pair>& rows() {
  static std::map<std::string, Pair> all;
  return all;
}

/// Nanoseconds an operation takes, over a run of at least two milliseconds.
double measure(const Batch& batch) {
  using namespace std::chrono;
  batch();  // warms up
  long operations = 0;
  const auto start = steady_clock::now();
  auto now = start;
  do {
    operations += batch();
    now = steady_clock::now();
  } while (now - start < 2ms);
  return double(duration_cast<nanoseconds>(now - start).count()) / double(operations);
}

double median(std::vector<double> values) {
  std::nth_element(values.begin(), values.begin() + values.size() / 2, values.end());
  return values[values.size() / 2];
}
}  // namespace

Row::Row(std::string name, Batch ours, Batch reference) { rows()[std::move(name)] = {std::move(ours), std::move(reference)}; }

}  // namespace bench

int main(int count, char** names) {
  constexpr int runs = 21;
  for (auto& [name, row] : bench::rows()) {
    if (count > 1 && std::none_of(names + 1, names + count, [&](const char* n) { return n == name; })) continue;
    std::vector<double> ours, reference, ratios;
    for (int i = 0; i < runs; ++i) {
      ours.push_back(bench::measure(row.ours));
      reference.push_back(bench::measure(row.reference));
      ratios.push_back(ours.back() / reference.back());
    }
    std::printf("%s\t%.1f ns\t%.1f ns\t%.2f\n", name.c_str(), bench::median(ours), bench::median(reference), bench::median(ratios));
    std::fflush(stdout);
  }
}
