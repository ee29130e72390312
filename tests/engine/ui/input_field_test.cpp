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

TEST_F(InputFields, EditWhatIsSeenAsOneCharacterAtOnce) {
    driver.Tap({540, 960});
    driver.Type("héllo 👩‍🚀👍🏽🇵🇹🇧🇷");
    for (int i = 0; i < 3; ++i) driver.PressKey(Key::Backspace);
    EXPECT_EQ(field.Text(), "héllo 👩‍🚀");
    driver.PressKey(Key::Backspace);
    EXPECT_EQ(field.Text(), "héllo ");
    driver.PressKey(Key::Backspace, true);
    EXPECT_EQ(field.Text(), "");
}

TEST_F(InputFields, TakeTagsFromCodeOnly) {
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

TEST_F(InputFields, RefuseCharactersAlsoWhenPasted) {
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
