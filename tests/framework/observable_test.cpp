/*
 * Checks what observable values and collections report, and in which order. TraceOf listens to
 * both signals of a collection, runs one change and returns the notices as text, which the table
 * tests compare together with the contents left behind. The other tests cover handlers that leave,
 * die, throw or change the collection during a notice, the places that dictionary keys take, and a
 * canceled task.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <limits>
#include <string>

#include "framework/cancelable_task.h"
#include "framework/observable_dictionary.h"
#include "framework/observable_list.h"
#include "framework/observable_property.h"

namespace braxel {
namespace {

using Trace = std::vector<std::string>;

// The value of the action is the index, so the names must keep the order in which CollectionAction
// declares its values.
const char* NameOf(CollectionAction action) {
    constexpr const char* names[] = {"Add", "Remove", "Replace", "Move", "Reset"};
    return names[static_cast<int>(action)];
}
std::string TextOf(int item) {
    return std::to_string(item);
}
// The overloads for items stand before the template below, because its unqualified calls would not
// find versions for int or std::pair declared after it.
std::string TextOf(const std::pair<int, int>& pair) {
    return fmt::format("{}={}", pair.first, pair.second);
}

// New items are marked with a plus and old ones with a minus, followed by the new and the old
// starting index. In "Remove -2 -1 1" the item 2 was removed, there is no new index, and the old
// index was 1.
template <class Item>
std::string TextOf(const CollectionChange<Item>& change) {
    std::string text = NameOf(change.action);
    for (const Item& item : change.newItems) text += " +" + TextOf(item);
    for (const Item& item : change.oldItems) text += " -" + TextOf(item);
    return fmt::format("{} {} {}", text, change.newStartingIndex, change.oldStartingIndex);
}

template <class Collection>
Trace TraceOf(Collection& collection, const std::function<void(Collection&)>& change) {
    Trace trace;
    // Declared after trace and so destroyed before it, since the handlers held here write into
    // trace.
    engine::Connections listening;
    listening += collection.PropertyChanged.Add([&](std::string_view name) { trace.emplace_back(name); });
    listening += collection.CollectionChanged.Add(
        [&](const typename Collection::Change& notice) { trace.push_back(TextOf(notice)); });
    // The text of an exception becomes the last entry, so a refused change also shows whether it
    // had reported anything before it failed.
    try {
        change(collection);
    } catch (const std::exception& failure) {
        trace.emplace_back(failure.what());
    }
    return trace;
}

struct Screen : engine::Tracked {
    void Refresh() { ++refreshed; }
    int refreshed = 0;
};

TEST(ObservableProperty, NotifiesAtOnceAndThenOfChangesOnly) {
    ObservableProperty<float> property(1);
    std::vector<float> seen;
    property.ValueChanged.Add([&] { seen.push_back(property); });
    constexpr float nan = std::numeric_limits<float>::quiet_NaN();
    // Adding the handler already recorded the initial 1, so setting 1 again is silent. The second
    // NaN is silent too, although NaN never compares equal to itself.
    for (const float value : {1.f, 2.f, 2.f, nan, nan}) property.SetValue(value);
    EXPECT_THAT(seen, testing::ElementsAre(1, 2, testing::NanSensitiveFloatEq(nan)));
}

TEST(ObservableProperty, HandlersMayLeaveOrDieWhileItIsRaised) {
    ObservableProperty<int> property;
    auto dying = std::make_unique<Screen>();
    Screen staying;
    int once = 0;
    engine::Connection leaving;
    leaving = property.ValueChanged.Add([&] {
        // Adding calls the handler at once with the value 0, before leaving has been assigned, so
        // that first call must do nothing.
        if (property == 0) return;
        ++once;
        leaving.Disconnect();
        dying.reset();
    });
    property.ValueChanged.Add(dying.get(), &Screen::Refresh);
    property.ValueChanged.Add(&staying, &Screen::Refresh);
    // The first handler disconnects itself and destroys dying, whose own handler is still
    // registered and must be skipped. staying counts its adding and the values 1 and 2, which
    // makes 3.
    property.SetValue(1);
    property.SetValue(2);
    property.ValueChanged.Remove(&staying, &Screen::Refresh);
    property.SetValue(3);
    EXPECT_EQ(once, 1);
    EXPECT_EQ(staying.refreshed, 3);
}

TEST(ObservableProperty, AHandlerThatFailsAtOnceIsNotAdded) {
    ObservableProperty<int> property;
    int calls = 0;
    EXPECT_ANY_THROW(property.ValueChanged.Add([&] {
        ++calls;
        throw std::runtime_error("no screen");
    }));
    property.SetValue(1);
    EXPECT_EQ(calls, 1);
}

TEST(ObservableList, Traces) {
    using List = ObservableList<int>;
    // Each case starts from 1, 2, 3. A refused change reports nothing but its exception. Setting
    // an equal value or removing an empty range is still reported, while removing an absent item
    // is not. Move takes the item out first, so moving 0 to 2 gives 2, 3, 1.
    struct {
        std::function<void(List&)> change;
        Trace trace;
        std::vector<int> after;
    } const cases[] = {
        {[](List& list) { list.Add(4); }, {"Count", "Item[]", "Add +4 3 -1"}, {1, 2, 3, 4}},
        {[](List& list) {
             list.InsertRange(1, {8, 9});
         },
         {"Count", "Item[]", "Add +8 +9 1 -1"},
         {1, 8, 9, 2, 3}},
        {[](List& list) { list.Insert(4, 0); }, {"ArgumentOutOfRangeException:4"}, {1, 2, 3}},
        {[](List& list) { list.Remove(2); }, {"Count", "Item[]", "Remove -2 -1 1"}, {1, 3}},
        {[](List& list) { list.Remove(7); }, {}, {1, 2, 3}},
        {[](List& list) { list.RemoveRange(0, 0); }, {"Count", "Item[]", "Remove -1 0"}, {1, 2, 3}},
        {[](List& list) { list.RemoveRange(1, 3); }, {"ArgumentOutOfRangeException:3"}, {1, 2, 3}},
        {[](List& list) { list.Set(0, 1); }, {"Item[]", "Replace +1 -1 0 0"}, {1, 2, 3}},
        {[](List& list) { list.Move(0, 2); }, {"Item[]", "Move +1 -1 2 0"}, {2, 3, 1}},
        {[](List& list) { list.Move(2, 0); }, {"Item[]", "Move +3 -3 0 2"}, {3, 1, 2}},
        {[](List& list) { list.Clear(); }, {"Count", "Item[]", "Reset -1 -1"}, {}},
    };
    for (const auto& [change, trace, after] : cases) {
        List list({1, 2, 3});
        EXPECT_EQ(TraceOf(list, change), trace);
        EXPECT_EQ(list.Items(), after);
    }
}

TEST(ObservableList, OnlyASingleHandlerMayChangeIt) {
    ObservableList<int> list;
    list.CollectionChanged.Add([&](const auto&) {
        if (list.Count() < 3) list.Add(0);
    });
    // The handler adds from within the notice, so one Add nests until the count is 3, and Clear
    // fills the list again in the same way.
    list.Add(0);
    EXPECT_EQ(list.Count(), 3);
    list.Clear();
    EXPECT_EQ(list.Count(), 3);

    list.CollectionChanged.Add([](const auto&) {});
    // With two handlers the nested Add is refused. The list has been emptied by then, so the count
    // stays 0.
    EXPECT_THROW(list.Clear(), std::logic_error);
    EXPECT_EQ(list.Count(), 0);
}

TEST(ObservableDictionary, Traces) {
    using Map = ObservableDictionary<int, int>;
    const Trace refused{"An item with the same key has already been added."};
    struct {
        std::function<void(Map&)> change;
        Trace trace;
        std::vector<int> keys;
    } const cases[] = {
        {[](Map& map) { map.Add(4, 40); },
         {"Count", "Item[]", "Keys", "Values", "Add +4=40 -1 -1"},
         {1, 2, 3, 4}},
        {[](Map& map) { map.Add(2, 0); }, refused, {1, 2, 3}},
        {[](Map& map) { map.AddFirst(4, 40); },
         {"Count", "Item[]", "Keys", "Values", "Add +4=40 -1 -1"},
         {4, 1, 2, 3}},
        {[](Map& map) { map.AddFirst(3, 0); }, refused, {1, 2, 3}},
        {[](Map& map) {
             // The key 5 is new but 3 exists, so the whole range is refused and 5 is not added
             // either.
             map.AddRange({{5, 0}, {3, 0}});
         },
         refused,
         {1, 2, 3}},
        {[](Map& map) { map.AddRange({}); }, {}, {1, 2, 3}},
        {[](Map& map) { map.Set(2, 20); }, {}, {1, 2, 3}},
        {[](Map& map) { map.Set(2, 7); }, {"Item[]", "Values", "Replace +2=7 -2=20 -1 -1"}, {1, 2, 3}},
        {[](Map& map) { map.RemoveLast(); },
         {"Count", "Item[]", "Keys", "Values", "Remove -3=30 -1 -1"},
         {1, 2}},
        {[](Map& map) { map.Remove(9); }, {}, {1, 2, 3}},
        {[](Map& map) { map.Clear(); }, {"Count", "Item[]", "Keys", "Values", "Reset -1 -1"}, {}},
    };
    for (const auto& [change, trace, keys] : cases) {
        Map map;
        map.AddRange({{1, 10}, {2, 20}, {3, 30}});
        EXPECT_EQ(TraceOf(map, change), trace);
        EXPECT_EQ(map.Keys(), keys);
    }
}

TEST(ObservableDictionary, ANewKeyTakesThePlaceFreedLast) {
    ObservableDictionary<int, bool> map;
    map.AddRange({{1, true}, {2, true}, {3, true}});
    map.Remove(1);
    map.Remove(2);
    // Reading an absent key gives the default value and does not insert the key, as the next list
    // of keys shows.
    EXPECT_FALSE(map[2]);
    // The key 2 was removed last, so 4 takes its place in front of 3. Then 5 takes the place of 1,
    // and 6 finds none free and goes to the end.
    map.Add(4, true);
    EXPECT_EQ(map.Keys(), (std::vector{4, 3}));
    map.Add(5, true);
    map.Add(6, true);
    EXPECT_EQ(map.Keys(), (std::vector{5, 4, 3, 6}));
    // Removing from the end frees the first place last, so 7 and 8 fill the places from the front
    // again.
    while (map.RemoveLast()) {
    }
    map.AddRange({{7, true}, {8, true}});
    EXPECT_EQ(map.Keys(), (std::vector{7, 8}));
}

TEST(CancelableTask, DropsALateReply) {
    int replies = 0;
    CancelableTask<int> task([&](int reply) { replies += reply; });
    task.Complete(1);
    task.IsCanceled = true;
    // Had this reply got through, the sum would be 11.
    task.Complete(10);
    EXPECT_EQ(replies, 1);
}

}  // namespace
}  // namespace braxel
