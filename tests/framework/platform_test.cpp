/*
 * Reads figures of the real machine, so it checks ranges and relations instead of exact values.
 */
#include "framework/device/platform.h"

#include <gtest/gtest.h>

namespace braxel {
namespace {

TEST(Platform, ReadsTheMachinesFigures) {
    const float usage = Platform::GetCPUUsage();
    EXPECT_TRUE(usage >= 0 && usage <= 100) << usage;
    std::int64_t size = 0, peak = 0;
    Platform::GetVmUsage(size, peak);
    EXPECT_TRUE(size > 0 && peak >= size);
    EXPECT_GE(Platform::GetDeviceDiskSpace(), Platform::GetDeviceDiskFreeSpace());
    EXPECT_FALSE(Platform::IsDiskFull(0)) << "unknown is not full";
    EXPECT_TRUE(Platform::IsDiskFull(1));
    // The threshold itself still counts as enough space; only known values below it are full.
    EXPECT_FALSE(Platform::IsDiskFull(Platform::diskFullThresh));
}

}  // namespace
}  // namespace braxel
