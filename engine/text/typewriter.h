#pragma once

#include "engine/core/event.h"
#include "engine/text/label.h"

namespace engine {

// Makes the text of its object's label appear character by character.
class Typewriter : public Component {
public:
    // The text takes its full space immediately, but is invisible until it is typed or shown. If it replaces
    // a text that is still being typed, onTextShown isn't raised for that one.
    void SetText(std::string text);
    void StartTyping();  // from the beginning
    void ShowAll();
    void Stop();  // keeps the part that was typed

    Event<> onCharacterShown;
    Event<> onTextShown;  // once per text; immediately for an empty one

    float charactersPerSecond = Value("charactersPerSecond", 30.f);

    void OnUpdate() override;

private:
    Label& GetLabel() const;
    void Finish();

    float progress_ = 0;
    int shown_ = 0;
    unsigned text_ = 0;  // incremented with each text
    bool typing_ = false;
    bool finished_ = false;
};

}  // namespace engine
