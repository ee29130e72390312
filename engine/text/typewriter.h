#pragma once

#include "engine/core/event.h"
#include "engine/text/label.h"

namespace engine {

// Lets the text of its object's label appear character by character.
class Typewriter : public Component {
public:
    // Ends a text that is still being typed without its "whole text shown".
    void SetText(std::string text);
    void StartTyping();  // from the beginning
    void ShowAll();
    void Stop();  // stays as far as it has come

    Event<> onTypingStarted;
    Event<> onCharacterShown;  // visible ones only
    Event<> onTextShown;       // once per text; at once for an empty one

    float charactersPerSecond = Value("charactersPerSecond", 30.f);

    void OnUpdate() override;

private:
    void Show(int count);
    void Finish();

    Ref<Label> GetLabel() const;

    float progress_ = 0;
    bool typing_ = false;
    bool finished_ = false;
};

}  // namespace engine
