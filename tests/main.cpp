#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/engine.h"

namespace {

/// Each group of tests begins with an empty scene, and at the beginning of a fixed step.
struct Cleaner : testing::EmptyTestEventListener {
  void OnTestSuiteEnd(const testing::TestSuite&) override { dance::Engine::clear(); }
};

}  // namespace

int main(int argc, char** argv) {
  // Some tests go on in a copy of the process, where the software renderer's threads are missing: so it has none.
  ::setenv("LP_NUM_THREADS", "0", 1);
  testing::InitGoogleTest(&argc, argv);
  testing::UnitTest::GetInstance()->listeners().Append(new Cleaner);
  return RUN_ALL_TESTS();
}
