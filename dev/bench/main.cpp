// Prints "name <tab> ours ns <tab> reference ns <tab> ratio" for every row, or for those named on the command line. Each is
// measured in a process of its own, free of the scenes that other rows leave behind.
#include <sys/wait.h>
#include <unistd.h>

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

/// Nanoseconds per operation, measured over at least two milliseconds.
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

void print(const std::string& name, const Pair& row) {
  constexpr int runs = 21;
  std::vector<double> ours, reference, ratios;
  for (int i = 0; i < runs; ++i) {
    ours.push_back(measure(row.ours));
    reference.push_back(measure(row.reference));
    ratios.push_back(ours.back() / reference.back());
  }
  std::printf("%s\t%.1f ns\t%.1f ns\t%.2f\n", name.c_str(), median(ours), median(reference), median(ratios));
}
}  // namespace

Row::Row(std::string name, Batch ours, Batch reference) { rows()[std::move(name)] = {std::move(ours), std::move(reference)}; }

}  // namespace bench

int main(int count, char** names) {
  for (int i = 1; i < count; ++i)
    if (!bench::rows().contains(names[i])) return std::fprintf(stderr, "bench: unknown row %s\n", names[i]), 2;
  bool good = true;
  for (auto& [name, row] : bench::rows()) {
    if (count > 1 && std::none_of(names + 1, names + count, [&](const char* n) { return n == name; })) continue;
    const pid_t measuring = ::fork();
    if (measuring == 0) return bench::print(name, row), 0;
    int status = -1;
    if (measuring > 0) ::waitpid(measuring, &status, 0);
    if (status == 0) continue;
    std::fprintf(stderr, "%s failed\n", name.c_str());
    good = false;
  }
  return good ? 0 : 1;
}
