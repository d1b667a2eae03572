#include <gtest/gtest.h>

#include "engine/base/Variant.h"

using namespace engine;

TEST(VariantValue, ReadsOtherKindsByConverting) {
    EXPECT_EQ(VariantValue("12ab").asLong(), 12);
    EXPECT_EQ(VariantValue(-2.9).asLong(), -2);
    EXPECT_TRUE(VariantValue("1").asBool());
    EXPECT_FALSE(VariantValue("true").asBool());
}
