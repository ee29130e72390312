#include "engine/ui/layout.h"

#include "engine/ui/scroll_view.h"
#include "tests/engine/stage.h"

namespace engine {
namespace {

using Layouts = Stage;

TEST_F(Layouts, AreUpToDateWheneverTheyAreRead) {
    // A column inside another column, in scrolled content.
    Object& view = Build(R"(<image name='view' size='1000 1000'><ScrollView/>
        <object name='content' anchorMin='0 1' anchorMax='1 1' pivot='0.5 1' size='0 0'>
          <VerticalLayout spacing='10' padding='0 20' childWidth='fill'/><FitContent/>
          <object name='head' size='50 100'/>
          <object name='inner' size='50 50'><VerticalLayout spacing='5'/><FitContent/>
            <object name='a' size='50 30'/><object name='b' size='50 40'/></object>
          <object name='tail' size='50 0'/>
        </object></image>)");
    Object& content = *view.Find("content");
    Object& inner = *content.Find("inner");
    EXPECT_EQ(content.GetRect().Size(), glm::vec2(1000, 20 + 100 + 10 + 75 + 10 + 0 + 20));
    EXPECT_EQ(inner.GetRect().Size().x, 1000);
    EXPECT_EQ(inner.GetRect().AnchoredPosition().y, -130 - 75 / 2.f);

    inner.Find("a")->SetActive(false);
    EXPECT_EQ(content.GetRect().Size().y, 200);
    // Clears and refills the column in the same frame.
    inner.DestroyChildren();
    for (int i = 0; i < 3; ++i) Object::Create("row", &inner).GetRect().SetSize({10, 60});
    EXPECT_EQ(inner.GetRect().Size().y, 190);
    EXPECT_EQ(content.GetRect().Size().y, 350);

    // Growing content doesn't move the visible part, and keeps a requested position.
    inner.Find("row")->GetRect().SetHeight(2000);
    auto& scroll = *view.Get<ScrollView>();
    scroll.SetVerticalNormalizedPosition(0);
    content.Find("head")->GetRect().SetHeight(500);
    driver.Step();
    EXPECT_EQ(scroll.VerticalNormalizedPosition(), 0);
    driver.Step(3);
    const float place = content.GetRect().AnchoredPosition().y;
    content.Find("tail")->GetRect().SetHeight(500);
    driver.Step();
    EXPECT_EQ(content.GetRect().AnchoredPosition().y, place);

    // A disabled group doesn't move its children.
    content.Get<VerticalLayout>()->SetEnabled(false);
    content.Find("head")->GetRect().SetAnchoredPosition({7, 7});
    EXPECT_EQ(content.Find("head")->GetRect().AnchoredPosition(), glm::vec2(7, 7));
}

TEST_F(Layouts, ShareTheRemainingWidthOfARow) {
    Object& row =
        Build(R"(<object name='row' size='1000 100'><HorizontalLayout spacing='10' childWidth='fill'/>
        <object name='icon'><LayoutElement preferred='100 -1'/></object>
        <object name='a'/><object name='b'/></object>)");
    EXPECT_EQ(row.Child(0).GetRect().Size().x, 100);
    EXPECT_EQ(row.Child(1).GetRect().Size().x, 440);
    EXPECT_EQ(row.Child(2).GetRect().AnchoredPosition().x, 560 + 220);
}

}  // namespace
}  // namespace engine
