#include "engine/render/image.h"
#include "engine/scene/component_types.h"
#include "engine/ui/button.h"
#include "engine/ui/list_view.h"
#include "engine/ui/recycling_list.h"
#include "tests/engine/stage.h"

namespace engine {
namespace {

// Rows with alternating heights of 100 and 200 units.
class Rows : public Component, public ListSource {
public:
    int GetNumberOfCells(RecyclingList&) override { return count; }
    float GetCellViewSize(RecyclingList&, int index) override {
        return index == unfolded ? 500.f : index % 2 == 0 ? 100.f : 200.f;
    }
    Ref<Object> GetCellView(RecyclingList& list, int index, int) override {
        Object& cell = list.TakeCell(*prefab_);
        cell.SetName(std::to_string(index));
        cell.SetActive(true);
        cell.Get<Button>()->onClick.ReplaceAll(this, [&list] { list.ReloadData(1); });
        return &cell;
    }
    void OnStart() override {
        auto& list = *GetObject().Get<RecyclingList>();
        list.SetSource(this);
        list.ReloadData();
        list.JumpToDataIndex(jumpTo);
    }

    int count = 100;
    int unfolded = -1;
    int jumpTo = Value("jumpTo", 0);

private:
    Ref<Object> prefab_ = Bind("row");
};
REGISTER_COMPONENT(Rows);

class Lists : public Stage {
protected:
    RecyclingList& BuildList(const std::string& jumpTo) {
        return *Build(
                    "<image name='list' size='1000 1000'><Mask/><ScrollView/><RecyclingList/><Rows jumpTo='" +
                    jumpTo + R"('/>
            <object name='content' fill='width'/>
            <object name='templates' active='false'><image name='row' fill='width' size='0 100'><Button/></image></object>
          </image>)")
                    .Get<RecyclingList>();
    }
};

TEST_F(Lists, CanJumpWhileTheyStart) {
    RecyclingList& list = BuildList("50");
    driver.Step(3);
    EXPECT_EQ(list.ScrollPosition(), 7500);
    EXPECT_EQ(list.FirstVisibleIndex(), 50);
    EXPECT_EQ(list.LastVisibleIndex(), 56);
    EXPECT_TRUE(list.CellAt(56));
    EXPECT_FALSE(list.CellAt(57));
    // Only the visible rows exist.
    EXPECT_LT(list.Content()->GetObject().ChildCount(), 16u);
}

TEST_F(Lists, ReloadFromTheClickOfARow) {
    RecyclingList& list = BuildList("0");
    driver.Step();
    driver.Tap({540, 1400});
    EXPECT_EQ(list.ScrollPosition(), list.ScrollSize());
    EXPECT_EQ(list.LastVisibleIndex(), 99);
}

TEST_F(Lists, IgnoreClicksOnRowsThatWereRefilledMeanwhile) {
    RecyclingList& list = BuildList("0");
    driver.Step();
    driver.Press({540, 1400});
    list.RefreshActiveCells();
    driver.Release();
    driver.Step();
    EXPECT_EQ(list.ScrollPosition(), 0);
}

TEST_F(Lists, IgnoreTheClickOfATapThatStopsThem) {
    RecyclingList& list = BuildList("50");
    driver.Step(3);
    driver.Drag({540, 1300}, {540, 1000}, 4);
    driver.Step(10);
    driver.Tap({540, 960});
    const float caught = list.ScrollPosition();
    driver.Step(10);
    EXPECT_EQ(list.ScrollPosition(), caught);
    driver.Tap({540, 960});
    EXPECT_EQ(list.LastVisibleIndex(), 99) << "a tap on a list at rest is a click";
}

TEST_F(Lists, UnfoldRowsInPlace) {
    constexpr float kSeconds = 0.2f;
    RecyclingList& list = BuildList("50");
    Rows& rows = *list.GetObject().Get<Rows>();
    driver.Step(3);
    rows.unfolded = 50;
    list.ResizeCells(kSeconds);
    EXPECT_EQ(list.CellEnd(50) - list.CellStart(50), 100);
    driver.StepSeconds(kSeconds / 2);
    const float half = list.CellAt(50)->GetRect().Size().y;
    EXPECT_GT(half, 100);
    EXPECT_LT(half, 500);

    // Unfolds another row before the first one is open.
    rows.unfolded = 52;
    list.ResizeCells(kSeconds);
    driver.StepSeconds(2 * kSeconds);
    EXPECT_EQ(list.ScrollPosition(), 7500);
    EXPECT_EQ(list.CellAt(50)->GetRect().Size().y, 100);
    EXPECT_EQ(list.CellAt(52)->GetRect().Size().y, 500);
    EXPECT_EQ(list.LastVisibleIndex(), 53);
}

TEST_F(Lists, ReportOverscrolling) {
    RecyclingList& list = BuildList("0");
    driver.Step();
    float most = 0, least = 1;
    list.onScrolled.Add([&](RecyclingList&, Vec2 normalized, float) {
        most = std::max(most, normalized.y);
        least = std::min(least, normalized.y);
    });
    driver.Press({540, 960});
    driver.MoveTo({540, 720}, 10);
    EXPECT_GT(list.NormalizedPosition(), 1);
    driver.Release();
    driver.StepSeconds(1);
    EXPECT_EQ(list.ScrollPosition(), 0);

    list.SetScrollPosition(list.ScrollSize());
    driver.Wheel({540, 960}, -1);
    driver.StepSeconds(1);
    EXPECT_LT(least, 0);
    EXPECT_EQ(list.ScrollPosition(), list.ScrollSize());

    // A list that doesn't fill its view can be pulled as well.
    list.GetObject().Get<Rows>()->count = 2;
    list.ReloadData();
    driver.Step();
    EXPECT_EQ(list.NormalizedPosition(), 1);
    most = 0;
    driver.Press({540, 960});
    driver.MoveTo({540, 720}, 10);
    driver.Release();
    EXPECT_GT(most, 1);
}

TEST_F(Lists, CallBackForTheNewestJumpOnly) {
    RecyclingList& list = BuildList("0");
    driver.Step();
    std::string ends;
    list.JumpToDataIndex(20, {.seconds = 0.2f, .done = [&] { ends += "a"; }});
    driver.Step(3);
    list.JumpToDataIndex(10, {.seconds = 0.2f, .done = [&] { ends += "b"; }});
    driver.StepSeconds(0.5);
    EXPECT_EQ(list.ScrollPosition(), 1500);
    list.JumpToDataIndex(10, {.seconds = 0.2f, .done = [&] { ends += "c"; }});
    EXPECT_EQ(ends, "bc");
}

class NumberCell : public Cell<int> {
public:
    void UpdateContent(const int& number) override { shown = number; }
    void UpdatePosition(float position) override {
        place = position;
        CellBase::UpdatePosition(position);
    }
    int shown = -1;
    float place = -1;
};
REGISTER_COMPONENT(NumberCell);
class NumberStrip : public ListView<int> {};
REGISTER_COMPONENT(NumberStrip);
class NumberTable : public ScrollListView<int> {};
REGISTER_COMPONENT(NumberTable);

class Scrollers : public Stage {
protected:
    template <class View>
    View& BuildView(const std::string& view, const std::string& scroller) {
        return *Build("<image name='list' size='1000 1000'><Scroller " + scroller + "/><" + view + R"(/>
            <object name='cellPrefab' active='false' size='100 100'><NumberCell/></object></image>)")
                    .Get<View>();
    }
    static std::vector<int> Numbers(int count) {
        std::vector<int> numbers(static_cast<std::size_t>(count));
        for (int i = 0; i < count; ++i) numbers[static_cast<std::size_t>(i)] = i;
        return numbers;
    }
};

// Code that follows the position relies on this: every event of a movement except the last one has a
// velocity.
TEST_F(Scrollers, SnapToAnItemAndAreAtRestInTheLastEvent) {
    auto& strip = BuildView<NumberStrip>("NumberStrip cellInterval='0.25'", "vertical='false' snaps='true'");
    strip.UpdateContents(Numbers(30));
    Scroller& scroller = strip.GetScroller();
    std::vector<float> positions, speeds;
    std::vector<int> chosen;
    std::string ends;
    scroller.onPositionChanged.Add([&](float position, MovedBy) {
        positions.push_back(position);
        speeds.push_back(scroller.Velocity());
    });
    scroller.onSelectionChanged.Add([&](int index) { chosen.push_back(index); });
    scroller.onMoveComplete.Add([&] { ends += "complete "; });
    scroller.onDragEnd.Add([&] { ends += scroller.Velocity() == 0 ? "still " : "moving "; });

    driver.Press({800, 960});
    driver.MoveTo({400, 960}, 8);
    driver.Release();
    driver.StepSeconds(2);
    EXPECT_EQ(ends, "moving complete ");
    ASSERT_EQ(chosen.size(), 1u);
    EXPECT_EQ(positions.back(), static_cast<float>(chosen[0]));
    EXPECT_GE(chosen[0], 2);
    EXPECT_EQ(speeds.back(), 0);
    EXPECT_EQ(std::ranges::count(speeds, 0.f), 1);
    EXPECT_TRUE(std::ranges::is_sorted(positions));

    ends.clear();
    const float from = scroller.Position();
    positions.clear();
    scroller.ScrollTo(from + 3, 0.35f, {}, [&] { ends += "done "; });
    driver.StepSeconds(0.5);
    EXPECT_EQ(ends, "complete done ");
    EXPECT_EQ(positions.back(), from + 3);
    EXPECT_EQ(scroller.Velocity(), 0);
    EXPECT_GT(positions.size(), 15u);

    // The current item is in the middle, and its neighbours are a quarter of the view away.
    const auto cells = strip.ActiveCells();
    ASSERT_EQ(cells.size(), 5u);
    EXPECT_EQ(dynamic_cast<NumberCell&>(*cells[3]).place, 0.75f);
    EXPECT_EQ(dynamic_cast<NumberCell&>(*cells[3]).shown, static_cast<int>(from) + 4);
}

TEST_F(Scrollers, ReachTheirTargetWhileTheyAreHidden) {
    auto& strip = BuildView<NumberStrip>("NumberStrip cellInterval='0.25'", "vertical='false' snaps='true'");
    strip.UpdateContents(Numbers(30));
    Scroller& scroller = strip.GetScroller();
    int chosen = -1;
    float reported = -1;
    scroller.onSelectionChanged.Add([&](int index) { chosen = index; });
    scroller.onPositionChanged.Add([&](float position, MovedBy) { reported = position; });
    driver.Drag({900, 960}, {200, 960}, 4);
    EXPECT_LT(std::lround(reported), chosen);
    strip.GetObject().SetActive(false);
    driver.Step();
    strip.GetObject().SetActive(true);
    driver.Step();
    EXPECT_EQ(scroller.Position(), static_cast<float>(chosen));
    EXPECT_EQ(reported, scroller.Position());
}

TEST_F(Scrollers, FlickToTheNextOfLargeItems) {
    auto& cards = BuildView<NumberStrip>("NumberStrip cellInterval='0.9'", "vertical='false' snaps='true'");
    cards.UpdateContents(Numbers(5));
    driver.Drag({600, 960}, {500, 960}, 6);
    driver.StepSeconds(2);
    EXPECT_EQ(cards.GetCurrentPosition(), 1);
    driver.Press({600, 960});
    driver.MoveTo({400, 960}, 10);
    driver.Step(30);
    driver.Release();
    driver.StepSeconds(2);
    EXPECT_EQ(cards.GetCurrentPosition(), 1) << "a slow pull comes back";
}

TEST_F(Scrollers, FollowEveryNotchOfAFastWheel) {
    auto& strip = BuildView<NumberStrip>("NumberStrip cellInterval='0.25'", "vertical='false' snaps='true'");
    strip.UpdateContents(Numbers(30));
    for (int notch = 0; notch < 10; ++notch) driver.Wheel({540, 960}, -1);
    driver.StepSeconds(1);
    EXPECT_EQ(strip.GetCurrentPosition(), 10);
    for (int part = 0; part < 8; ++part) driver.Wheel({540, 960}, 0.25f);
    driver.StepSeconds(1);
    EXPECT_EQ(strip.GetCurrentPosition(), 8);
}

TEST_F(Scrollers, KeepTheirPlaceWhileTheTableGrows) {
    auto& table = BuildView<NumberTable>("NumberTable cellSize='100' spacing='20' paddingHead='-50'", "");
    int last = -1;
    table.GetScroller().onSelectionChanged.Add([&](int index) { last = index; });
    table.UpdateContents(Numbers(5));
    driver.Press({540, 960});
    driver.MoveTo({540, 1300}, 5);
    driver.Release();
    EXPECT_EQ(table.GetScroller().Position(), 0) << "rows that fit never scroll";

    table.UpdateContents(Numbers(30));
    table.JumpTo(100, 1);
    EXPECT_EQ(last, 29) << "the very end asks for the next page";
    const auto before = table.ActiveCells();
    const float place = dynamic_cast<NumberCell&>(*before.back()).place;
    EXPECT_FLOAT_EQ(place, 0.9f);
    table.UpdateContents(Numbers(60));
    const auto after = table.ActiveCells();
    const auto same = std::ranges::find(after, 29, [](const auto& cell) { return cell->Index(); });
    ASSERT_NE(same, after.end());
    EXPECT_NEAR(dynamic_cast<NumberCell&>(**same).place, place, 1e-4f);
    table.ScrollTo(40, 0.2f, {}, 0.5f);
    driver.StepSeconds(0.5);
    EXPECT_NEAR(dynamic_cast<NumberCell&>(*table.ActiveCells()[4]).place, 0.45f, 0.01f);
}

}  // namespace
}  // namespace engine
