#include <gif_lib.h>
#include <gmock/gmock.h>

#include <fstream>

#include "engine/anim/gif_player.h"
#include "engine/platform/window.h"
#include "engine/render/raw_image.h"
#include "engine/render/renderer.h"
#include "engine/testing/temp_folder.h"
#include "tests/engine/stage.h"

namespace engine {
namespace {

using testing::ElementsAre;
using Rgba = std::array<std::uint8_t, 4>;

constexpr Rgba kNothing{0, 0, 0, 0}, kRed{255, 0, 0, 255}, kBlue{0, 0, 255, 255};

// Creates a GIF of 2 x 1 pixels: red on the left, then briefly blue on the right, then blue on the left.
std::string MakeGif() {
    std::string bytes;
    int error = 0;
    GifFileType* file = EGifOpen(
        &bytes,
        [](GifFileType* to, const GifByteType* data, int size) {
            static_cast<std::string*>(to->UserData)
                ->append(reinterpret_cast<const char*>(data), static_cast<std::size_t>(size));
            return size;
        },
        &error);
    EGifSetGifVersion(file, true);
    const std::array<GifColorType, 4> colors{{{0, 0, 0}, {255, 0, 0}, {0, 0, 255}, {9, 9, 9}}};
    ColorMapObject* map = GifMakeMapObject(4, colors.data());
    EGifPutScreenDesc(file, 2, 1, 8, 0, map);
    struct Part {
        int x;
        GifPixelType color;
        int disposal;
    };
    for (const Part part :
         {Part{0, 1, DISPOSE_DO_NOT}, Part{1, 2, DISPOSE_BACKGROUND}, Part{0, 2, DISPOSE_DO_NOT}}) {
        const GraphicsControlBlock control{part.disposal, false, 5, 0};
        std::array<GifByteType, 4> extension{};
        EGifGCBToExtension(&control, extension.data());
        EGifPutExtension(file, GRAPHICS_EXT_FUNC_CODE, 4, extension.data());
        EGifPutImageDesc(file, part.x, 0, 1, 1, false, nullptr);
        GifPixelType pixel = part.color;
        EGifPutLine(file, &pixel, 1);
    }
    EGifCloseFile(file, &error);
    GifFreeMapObject(map);
    return bytes;
}

TEST(Gifs, AreComposedFrameByFrame) {
    const std::string bytes = MakeGif();
    const auto gif = Gif::Decode(bytes);
    ASSERT_EQ(gif->FrameCount(), 3);
    Gif::Screen screen(gif);
    const auto pixels = [&](int frame) {
        std::array<Rgba, 2> shown;
        std::memcpy(&shown, screen.Show(frame).data(), sizeof shown);
        return shown;
    };
    EXPECT_THAT(pixels(0), ElementsAre(kRed, kNothing));
    EXPECT_THAT(pixels(1), ElementsAre(kRed, kBlue));
    EXPECT_THAT(pixels(2), ElementsAre(kBlue, kNothing));
    EXPECT_THAT(pixels(1), ElementsAre(kRed, kBlue));
    for (std::size_t size = 0; size < bytes.size(); ++size) {
        try {
            EXPECT_LE(Gif::Decode(bytes.substr(0, size))->FrameCount(), 3);
        } catch (const std::runtime_error&) {  // not enough data for a frame
        }
    }
}

using Players = Stage;

TEST_F(Players, WaitAtTheLastFrameAndPlayOnce) {
    const TempFolder folder;
    std::ofstream(folder / "wave.gif") << MakeGif();
    Object& object = Build("<object name='emote'><RawImage/></object>");
    auto& player = object.Add<GifPlayer>();
    std::vector<int> frames;
    const auto watch = [&](int steps) {
        frames.clear();
        for (int i = 0; i < steps; ++i) {
            if (frames.empty() || frames.back() != player.Frame()) frames.push_back(player.Frame());
            driver.Step();
        }
    };
    player.onFirstFrame = [&] {
        EXPECT_EQ(player.State(), GifState::Playing);
        player.SetState(GifState::WaitAtLast);
    };
    player.Play(GifPath(folder, "", "wave"));
    driver.KeepPace();
    ASSERT_TRUE(driver.StepUntil([&] { return player.State() == GifState::WaitAtLast; }));
    EXPECT_TRUE(object.Get<RawImage>()->GetTexture());
    watch(10);
    EXPECT_THAT(frames, ElementsAre(0));
    player.SetState(GifState::PlayWait);
    watch(20);
    EXPECT_THAT(frames, ElementsAre(0, 1, 2, 0));
    EXPECT_EQ(player.State(), GifState::WaitAtLast);
    player.SetState(GifState::Playing);
    watch(13);
    EXPECT_THAT(frames, ElementsAre(0, 1, 2, 0, 1));

    std::ofstream(folder / "broken.gif") << "GIF89a?";
    player.Play(GifPath(folder, "", "broken"));
    ASSERT_TRUE(driver.StepUntil([&] { return player.State() == GifState::None; }));
    EXPECT_FALSE(object.Get<RawImage>()->GetTexture());
}

TEST_F(Players, DrawNothingWhileOutOfSight) {
    Window({"test", {540, 960}, true});  // opens the drawing surface; the frames are drawn below
    const TempFolder folder;
    std::ofstream(folder / "wave.gif") << MakeGif();
    Object& object = Build("<object name='emote' size='99 99'><RawImage/></object>");
    auto& player = object.Add<GifPlayer>();
    player.Play(GifPath(folder, "", "wave"));
    driver.KeepPace();
    ASSERT_TRUE(driver.StepUntil([&] { return player.State() == GifState::Playing; }));
    const auto framesDrawn = [&] {
        int drawn = 0;
        Renderer::Get().DrawFrame();
        for (int i = 0; i < 30; ++i) {
            driver.Step();
            drawn += Renderer::Get().DrawFrame();
        }
        return drawn;
    };
    EXPECT_GT(framesDrawn(), 1);
    object.GetRect().SetAnchoredPosition({0, 5000});
    EXPECT_EQ(framesDrawn(), 0);
    object.GetRect().SetAnchoredPosition({0, 0});
    EXPECT_GT(framesDrawn(), 1);
}

}  // namespace
}  // namespace engine
