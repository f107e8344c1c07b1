#include <gtest/gtest.h>

#include <cstdlib>

int main(int argc, char** argv) {
  // Some tests go on in a copy of the process, where the software renderer's threads are missing: so it has none.
  ::setenv("LP_NUM_THREADS", "0", 1);
  testing::InitGoogleTest(&argc, argv);
  return RUN_ALL_TESTS();
}
