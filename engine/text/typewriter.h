#pragma once

#include "engine/core/event.h"
#include "engine/text/label.h"

namespace engine {

// Lets the text of its object's label appear character by character.
class Typewriter : public Component {
public:
    // The text takes its full room at once, but is invisible until it is typed or shown. Replaces a text that
    // is still being typed, whose onTextShown is then not raised.
    void SetText(std::string text);
    void StartTyping();  // from the beginning
    void ShowAll();
    void Stop();  // keeps what is typed so far

    Event<> onCharacterShown;
    Event<> onTextShown;  // once per text; at once for an empty one

    float charactersPerSecond = Value("charactersPerSecond", 30.f);

    void OnUpdate() override;

private:
    Label& GetLabel() const;
    void Finish();

    float progress_ = 0;
    int shown_ = 0;
    unsigned text_ = 0;  // another number for each text
    bool typing_ = false;
    bool finished_ = false;
};

}  // namespace engine
