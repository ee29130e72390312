#include "engine/ui/input_field.h"

#include "engine/text/unicode.h"
#include "tests/engine/stage.h"

namespace engine {
namespace {

class InputFields : public Stage {
protected:
    Object& object = Build(R"(<image name='field' size='600 100'><InputField/>
        <label name='Text' fill='parent'/></image>)");
    InputField& field = *object.Get<InputField>();
};

TEST_F(InputFields, LetAHandlerShortenTheText) {
    std::vector<std::string> seen;
    field.onValueChanged.Add([&](const std::string& text) {
        seen.push_back(text);
        if (Utf16Length(text) > 4) field.SetText(Utf16Prefix(text, 4));
    });
    driver.Tap({540, 960});
    driver.Type("abc😀😀");
    EXPECT_EQ(field.Text(), "abc");
    EXPECT_EQ(seen, (std::vector<std::string>{"abc😀😀", "abc"}));
    driver.Type("d");
    EXPECT_EQ(field.Text(), "abcd") << "the caret is still at the end";
}

TEST_F(InputFields, DeleteGraphemeClustersAsAWhole) {
    driver.Tap({540, 960});
    driver.Type("héllo 👩‍🚀👍🏽🇵🇹🇧🇷🏴󠁧󠁢󠁥󠁮󠁧󠁿1️⃣");
    for (int i = 0; i < 5; ++i) driver.PressKey(Key::Backspace);
    EXPECT_EQ(field.Text(), "héllo 👩‍🚀");
    driver.PressKey(Key::Backspace);
    EXPECT_EQ(field.Text(), "héllo ");
    driver.PressKey(Key::Backspace, true);
    EXPECT_EQ(field.Text(), "");
    driver.Type("ที่");
    driver.PressKey(Key::Backspace);
    EXPECT_EQ(field.Text(), "ที") << "Thai marks are typed one by one";
}

TEST_F(InputFields, MoveTheCaretAsTheTextRuns) {
    Object& box = Build(R"(<image name='box' size='200 400'><InputField multiline='true'/>
        <label name='Text' fill='parent' fontSize='40'/></image>)");
    auto& lines = *box.Get<InputField>();
    const struct {
        const char* text;
        int caret;
        Key key;
        bool control;
        const char* after;  // with a "|" typed there
    } kMoves[] = {
        {"knight bishop", 9, Key::Home, false, "knight |bishop"},  // wrapped at the blank
        {"knight bishop", 2, Key::End, false, "knight| bishop"},
        {"knight bishop", 9, Key::Home, true, "|knight bishop"},
        {"knight bishop", 2, Key::End, true, "knight bishop|"},
        {"ab\n", 3, Key::Home, false, "ab\n|"},
        {"ab\n", 1, Key::End, false, "ab|\n"},
        {"שלום", 2, Key::Home, false, "|שלום"},
        {"שלום", 2, Key::Left, false, "שלו|ם"},
        {"שלום", 2, Key::Right, false, "ש|לום"},
    };
    for (const auto& move : kMoves) {
        lines.SetText(move.text);
        lines.Focus();
        lines.Select(move.caret, move.caret);
        driver.PressKey(move.key, move.control);
        driver.Type("|");
        EXPECT_EQ(lines.Text(), move.after);
    }
}

TEST_F(InputFields, ComposeInPlaceOfTheSelection) {
    const auto& label = *object.Find<Label>("Text");
    const auto compose = [this](const char* text) {
        Input::Get().Compose(text);
        driver.Step();
    };
    field.SetText("black tea");
    field.Focus();
    field.Select(0, 5);
    compose("りょ");
    EXPECT_EQ(label.Text(), "りょ tea");
    EXPECT_EQ(field.Text(), "black tea") << "it may still be cancelled";
    compose("");
    EXPECT_EQ(label.Text(), "black tea");
    compose("りょく");
    driver.Type("緑");
    EXPECT_EQ(field.Text(), "緑 tea");
}

TEST_F(InputFields, NeverCutAnEmojiAtTheirLimit) {
    Object& box = Build(R"(<image name='box' size='600 100'><InputField characterLimit='10'/>
        <label name='Text' fill='parent'/></image>)");
    auto& brief = *box.Get<InputField>();
    brief.Focus();
    driver.Type("a\tb👩‍🚀👩‍🚀");
    EXPECT_EQ(brief.Text(), "a b👩‍🚀");
}

TEST_F(InputFields, InterpretMarkupFromCodeOnly) {
    Object& rich = Build(R"(<image name='rich' size='600 100' position='0 -300'><InputField rich='true'/>
        <label name='Text' fill='parent'/></image>)");
    auto& error = *rich.Get<InputField>();
    auto& label = *rich.Find<Label>("Text");
    error.SetText("<color=red>no such player</color>");
    EXPECT_EQ(label.CharacterCount(), 14);
    error.onValueChanged.Add([&](const std::string& text) { error.SetText(Utf16Prefix(text, 8)); });
    driver.Tap(rich);
    driver.PressKey(Key::A, true);
    driver.Type("<b>x</b>y");
    error.Blur();
    EXPECT_EQ(error.Text(), "<b>x</b>");
    EXPECT_EQ(label.CharacterCount(), 8);
}

// Texts that are longer than the field always fill it.
TEST_F(InputFields, StayFilledByLongTexts) {
    for (const bool multiline : {false, true}) {
        SCOPED_TRACE(multiline ? "several lines" : "one line");
        Object& box = Build(std::string("<image name='long' size='300 110'><InputField multiline='") +
                            (multiline ? "true" : "false") +
                            "'/><label name='Text' fill='parent' verticalAlign='top'/></image>");
        const auto& label = *box.Find<Label>("Text");
        const int axis = multiline ? 1 : 0;
        const auto place = [&](const Rect& rect, Vec2 point) { return rect.ToWorld(Vec3(point, 0))[axis]; };
        const auto expectFilled = [&](const char* after) {
            driver.Step();
            driver.TakePicture();
            EXPECT_TRUE(label.IsSeen()) << after;
            const Area field = box.GetRect().GetArea();
            const Area first = label.CaretAt(0), last = label.CaretAt(static_cast<int>(label.Text().size()));
            const Rect& text = label.GetRect();
            const float low = place(text, glm::min(first.Min(), last.Min()));
            const float high = place(text, glm::max(first.Max(), last.Max()));
            EXPECT_LE(low, place(box.GetRect(), field.Min()) + 0.05f) << after;
            EXPECT_GE(high, place(box.GetRect(), field.Max()) - 0.05f) << after;
        };
        std::string words;
        for (int i = 0; i < 40; ++i) words += "pawn ";
        box.Get<InputField>()->Focus();
        driver.Type(words);
        expectFilled("a paste");
        for (int i = 0; i < 80; ++i) driver.PressKey(Key::Backspace);
        expectFilled("deleting");
        driver.PressKey(Key::Home);
        expectFilled("going to the beginning");
        driver.PressKey(Key::End);
        box.GetRect().SetSize({400, 200});
        expectFilled("growing");
        box.Destroy();
    }
}

TEST_F(InputFields, ValidatePastedTextToo) {
    field.validate = [](const std::string&, int, char32_t character) {
        return IsDigit(character) ? character : U'\0';
    };
    std::string submitted;
    field.onSubmit.Add([&](const std::string& text) { submitted = text; });
    field.Focus();
    driver.Type("1a2😀3");
    EXPECT_EQ(field.Text(), "123");
    driver.PressKey(Key::Enter);
    EXPECT_EQ(submitted, "123");
    EXPECT_TRUE(field.IsFocused());
    driver.Tap({540, 300});
    EXPECT_FALSE(field.IsFocused());
}

}  // namespace
}  // namespace engine
