#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/engine.h"

namespace {

/// Each suite begins with an empty scene, and at the beginning of a fixed step.
struct Cleaner : testing::EmptyTestEventListener {
  void OnTestSuiteEnd(const testing::TestSuite&) override { dance::Engine::clear(); }
};

}  // namespace

int main(int argc, char** argv) {
  // Some tests go on in a fork of the process, where the software renderer's threads would be missing. So it gets none.
  ::setenv("LP_NUM_THREADS", "0", 1);
  testing::InitGoogleTest(&argc, argv);
  testing::UnitTest::GetInstance()->listeners().Append(new Cleaner);
  return RUN_ALL_TESTS();
}
