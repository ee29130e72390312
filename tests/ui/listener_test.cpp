#include "engine/scene/component_types.h"
#include "tests/ui/screen.h"
#include "ui/kit/event_trigger_listener.h"
#include "ui/kit/normal_reuse_list.h"
#include "ui/panels/ui_util.h"

namespace braxel {
namespace {

class Listeners : public Screen {
protected:
    PanelMgr& panels = PanelMgr::Instance();
};

TEST_F(Listeners, DistinguishTapsFromDrags) {
    engine::Object& target = Build("<image name='target' size='600 600' sprite='white'/>");
    EventTriggerListener& listener = EventTriggerListener::Get(target);
    std::string trace;
    const auto note = [&](auto& event, const char* name) {
        event.Add([&trace, name](engine::PointerEvent&) { trace += name; });
    };
    note(listener.onDown, "down ");
    note(listener.onUp, "up ");
    note(listener.onClick, "click ");
    note(listener.onBeginDrag, "begin ");
    note(listener.onDrag, "drag ");
    note(listener.onEndDrag, "end ");
    listener.onDragComplete.Add([&](engine::Vec2 way) { trace += fmt::format("({}, {}) ", way.x, way.y); });

    const engine::Vec2 middle = engine::ScreenPosition(target);
    const auto play = [&](bool ignoreClick, engine::Vec2 way) {
        trace.clear();
        listener.m_DragingIgnoreClick = ignoreClick;
        driver.Press(middle);
        if (way != engine::Vec2(0, 0)) driver.MoveTo(middle + way, 1);
        driver.Release();
        return trace;
    };
    EXPECT_EQ(play(true, {0, 0}), "down up click ");
    EXPECT_EQ(play(true, {60, -50}), "down begin drag up (60, -50) end ");
    EXPECT_EQ(play(false, {60, -50}), "down begin drag up click (60, -50) end ");
}

TEST_F(Listeners, PassEventsToObjectsBelow) {
    engine::Object& below = Build("<image name='below' size='600 600' sprite='white'/>");
    engine::Object& above = Build("<image name='above' size='600 600' sprite='white'/>");
    int clicks = 0;
    EventTriggerListener::Get(below).onClick.Add([&](engine::PointerEvent&) { ++clicks; });
    EventTriggerListener::Get(above).onClick.Add([&](engine::PointerEvent& event) {
        const auto reached = UIUtil::PassEvent(event, &engine::PointerClickHandler::OnPointerClick);
        EXPECT_THAT(reached, testing::ElementsAre(engine::Ref(&below)));
    });
    driver.Tap(above);
    EXPECT_EQ(clicks, 1);
}

class Item : public NormalReuseItem {};
REGISTER_COMPONENT(Item);

TEST_F(Listeners, ReusedItemsComeBackInTheirOrder) {
    engine::Object& parent = Build("<object name='parent'/>");
    engine::Object& original = Build("<object name='item' active='false'><Item/></object>");
    NormalReuseList<Item> items(&original, &parent);
    Item& first = items.Get();
    Item& second = items.Get();
    Item& third = items.Get();
    items.Release(&second);
    EXPECT_THAT(items.GetActiveList(), testing::ElementsAre(engine::Ref(&first), engine::Ref(&third)));
    items.ReleaseAll();
    EXPECT_FALSE(items.HasActive());
    EXPECT_EQ(&items.Get(), &first);
    EXPECT_EQ(parent.ChildCount(), 3u);
}

}  // namespace
}  // namespace braxel
