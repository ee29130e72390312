#include <benchmark/benchmark.h>

#include "engine/app/screen.h"
#include "engine/scene/component_types.h"
#include "engine/testing/driver.h"
#include "engine/text/label.h"
#include "engine/ui/input_field.h"
#include "engine/ui/recycling_list.h"

namespace engine {
namespace {

// A chat, whose rows are as high as their text.
class Chat : public Component, public ListSource {
public:
    int GetNumberOfCells(RecyclingList&) override { return 200; }
    float GetCellViewSize(RecyclingList&, int index) override {
        return 76 + measure_->Measure(Text(index), 765.8f).y;
    }
    Ref<Object> GetCellView(RecyclingList& list, int index, int) override {
        Object& cell = list.TakeCell(*row_);
        cell.SetActive(true);
        cell.Find<Label>("Text")->SetText(Text(index));
        return &cell;
    }
    int edition = 0;  // changing it changes every text

private:
    std::string Text(int index) const {
        std::string text = fmt::format("Message {} of {}", index, edition);
        for (int i = 0; i < index % 4; ++i) text += ", which says a little more than it has to";
        return text;
    }

    Ref<Object> row_ = Bind("row");
    Ref<Label> measure_ = Bind("measure");
};
REGISTER_COMPONENT(Chat);

struct Page {
    Page() {
        Screen::Get().SetWindowSize({1080, 1920});
        Resources::Get().SetRoot(ASSETS);
        Object& canvas = Driver::Build("<object name='Canvas'><Canvas/></object>");
        Object& object = Driver::Build(R"(<image name='list' fill='parent'>
            <Mask/><ScrollView/><RecyclingList/><Chat/>
            <object name='content' fill='width'/>
            <object name='templates' active='false'>
              <image name='row' fill='width' size='0 100' sprite='white'><label name='Text' fill='parent'/></image>
              <label name='measure' size='765 100'/></object></image>)",
                                       &canvas);
        chat = object.Get<Chat>();
        list = object.Get<RecyclingList>();
        list->SetSource(Ref<ListSource>(chat));
        driver.Step(2);
    }

    Driver driver;
    Ref<Chat> chat;
    Ref<RecyclingList> list;
};

void RebuildAChatOf200NewRows(benchmark::State& state) {
    Page page;
    for (auto _ : state) {
        ++page.chat->edition;
        page.list->ReloadData(1);
    }
}
BENCHMARK(RebuildAChatOf200NewRows)->Unit(benchmark::kMillisecond);

void RebuildAChatOf200KnownRows(benchmark::State& state) {
    Page page;
    for (auto _ : state) page.list->ReloadData(1);
}
BENCHMARK(RebuildAChatOf200KnownRows)->Unit(benchmark::kMillisecond);

void FrameOfAScrollingChat(benchmark::State& state) {
    Page page;
    page.list->ReloadData();
    for (auto _ : state) {
        if (page.list->ScrollPosition() >= page.list->ScrollSize()) page.list->SetScrollPosition(0);
        page.list->GetScrollView().SetVelocity({0, 3000});
        page.driver.Step();
    }
}
BENCHMARK(FrameOfAScrollingChat)->Unit(benchmark::kMicrosecond);

// A long text that is completely selected. The number is its length in characters.
void FrameOfASelectedText(benchmark::State& state) {
    Driver driver{{540, 960}};
    InputField& field = *Driver::Build(
                             "<object name='field' size='900 900'><InputField multiline='true'/>"
                             "<label name='Text' fill='parent'/></object>")
                             .Get<InputField>();
    std::string text;
    while (text.size() < static_cast<std::size_t>(state.range())) text += "All of this is selected. ";
    field.SetText(text);
    field.Focus();
    field.Select(0, static_cast<int>(text.size()));
    for (auto _ : state) driver.Step();
}
BENCHMARK(FrameOfASelectedText)->Arg(1000)->Arg(5000)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
