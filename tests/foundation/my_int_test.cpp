/*
 * Checks that MyInt counts digits from the right starting at 1, ignores places outside the number,
 * and takes -0.5 to -1.
 */
#include "foundation/my_int.h"

#include <gtest/gtest.h>

namespace dance {
namespace {

TEST(MyInt, Digits) {
  EXPECT_EQ(MyInt::GetInt(4567, 2), 6);
  EXPECT_EQ(MyInt::GetInt(2147483647, 9), 1);
  EXPECT_EQ(MyInt::GetInt(4567, 0), 0);
  EXPECT_EQ(MyInt::ChangeInt(4567, 2, 9), 4597);
  EXPECT_EQ(MyInt::ChangeInt(4567, 99, 9), 4567);
  EXPECT_EQ(MyInt::GetNegative(-0.5f), -1);
}

}  // namespace
}  // namespace dance
