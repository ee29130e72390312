#include "net/frames.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace braxel {
namespace {

using Frames = std::vector<std::string>;

std::string Number(std::uint32_t number) {
    return {static_cast<char>(number >> 24), static_cast<char>(number >> 16), static_cast<char>(number >> 8),
            static_cast<char>(number)};
}

std::string Frame(const std::string& payload) {
    return Number(static_cast<std::uint32_t>(16 + payload.size())) + Number(0) + Number(7) + Number(5) +
           payload;
}

struct Stream {
    // Passes the bytes in pieces that fit the reader's buffer.
    bool Feed(std::string_view bytes) {
        while (!bytes.empty()) {
            const auto room = reader.Room();
            const std::size_t count = std::min(room.size(), bytes.size());
            std::copy_n(bytes.begin(), count, room.begin());
            bytes.remove_prefix(count);
            const auto take = [this](std::string_view frame) {
                frames.emplace_back(frame);
                return true;
            };
            if (!reader.Received(count, take)) return false;
        }
        return true;
    }

    FrameReader reader;
    Frames frames;
};

TEST(Frames, ArriveWholeHoweverTheStreamIsSplit) {
    const Frames sent = {Frame("one"), Frame(""), Frame(std::string(40, 'x'))};
    const std::string bytes = sent[0] + Number(0) + sent[1] + sent[2];
    for (std::size_t first = 0; first <= bytes.size(); ++first) {
        for (std::size_t second = first; second <= bytes.size(); ++second) {
            Stream stream;
            ASSERT_TRUE(stream.Feed(bytes.substr(0, first)));
            ASSERT_TRUE(stream.Feed(bytes.substr(first, second - first)));
            ASSERT_TRUE(stream.Feed(bytes.substr(second)));
            ASSERT_EQ(stream.frames, sent) << "cut at " << first << " and " << second;
        }
    }
}

TEST(Frames, MayBeLargerThanTheBuffer) {
    Stream stream;
    const Frames sent = {Frame("before"), Frame(std::string(200'000, 'x')), Frame("after")};
    ASSERT_TRUE(stream.Feed(sent[0] + sent[1] + sent[2]));
    EXPECT_EQ(stream.frames, sent);
}

TEST(Frames, AnImpossibleLengthEndsTheStreamBeforeAnythingIsAllocated) {
    for (const std::uint32_t length : {0xffffffffu, 0x80000000u, (16u << 20) + 1, 15u, 1u}) {
        Stream stream;
        const std::size_t before = stream.reader.Room().size();
        EXPECT_FALSE(stream.Feed(Number(length))) << length;
        EXPECT_LE(stream.reader.Room().size(), before);
    }
}

TEST(Frames, ARequestConsistsOfLengthNumberIdAndMessage) {
    EXPECT_EQ(ClientFrame(-2, 68, ""), Number(12) + Number(0xfffffffe) + Number(68));
    EXPECT_EQ(ClientFrame(1, 4, "ab"), Number(14) + Number(1) + Number(4) + "ab");
}

}  // namespace
}  // namespace braxel
