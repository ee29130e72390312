#include "engine/text/typewriter.h"

#include "engine/core/clock.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace engine {

REGISTER_COMPONENT(Typewriter);

Label& Typewriter::GetLabel() const {
    return *GetObject().Get<Label>();
}

void Typewriter::SetText(std::string text) {
    typing_ = false;
    finished_ = false;
    ++text_;
    GetLabel().SetText(std::move(text));
    GetLabel().SetVisibleCharacters(0);
}

void Typewriter::StartTyping() {
    progress_ = 0;
    shown_ = 0;
    typing_ = true;
    GetLabel().SetVisibleCharacters(0);
    if (GetLabel().CharacterCount() == 0) Finish();
}

void Typewriter::ShowAll() {
    if (!finished_) Finish();
}

void Typewriter::Stop() {
    typing_ = false;
}

void Typewriter::Finish() {
    typing_ = false;
    GetLabel().SetVisibleCharacters(-1);
    if (std::exchange(finished_, true)) return;
    onTextShown.RaiseEach("text shown");
}

void Typewriter::OnUpdate() {
    if (!typing_) return;
    progress_ += Clock::Get().FrameTime() * charactersPerSecond;
    const int count = GetLabel().CharacterCount();
    const unsigned text = text_;
    const Ref<Typewriter> self(this);
    while (shown_ < count && static_cast<float>(shown_ + 1) <= progress_) {
        GetLabel().SetVisibleCharacters(++shown_);
        onCharacterShown.RaiseEach("character shown");
        // A listener may have closed the panel, stopped the typing or set a new text.
        if (!self || !typing_ || text != text_) return;
    }
    if (shown_ >= count) Finish();
}

}  // namespace engine
