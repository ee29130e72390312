#pragma once

#include <functional>
#include <string>

#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "engine/ui/input.h"
#include "engine/ui/pointer.h"

namespace engine {

class Image;
class Label;

// A field to type in, on one line or, with `multiline`, on several that wrap. Positions in the text count
// characters, never bytes.
class InputField : public Component,
                   public PointerDownHandler,
                   public PointerClickHandler,
                   public DragHandler,
                   public SelectHandler,
                   public KeyboardHandler {
public:
    // Also when code sets another text, inside that call. A handler may set the text again.
    Event<const std::string&> onValueChanged;
    Event<const std::string&> onSubmit;  // Enter; the field keeps the focus
    Event<> onFocus;
    Event<> onBlur;

    const std::string& Text() const { return text_; }
    void SetText(std::string text);

    void Focus();
    void Blur();
    bool IsFocused() const { return focused_; }

    // Asked for each character that is typed, pasted or composed: the text so far, the place it goes to, the
    // character. Answers the character to take, or 0 to refuse it.
    std::function<char32_t(const std::string& text, int index, char32_t character)> validate;

    // The height that the whole text needs at the present width, with the field's margins.
    float PreferredHeight() const;

    int Caret() const { return caret_; }
    void Select(int from, int to);  // the caret stands at `to`
    std::string SelectedText() const;

    bool IsInteractable() const { return interactable_; }
    void SetInteractable(bool interactable);

private:
    void OnKey(KeyStroke stroke) override;
    void OnType(const std::string& text) override;
    void OnCompose(const std::string& text) override;

    void OnCreate() override;
    void OnHide() override;
    void OnLateUpdate() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;
    bool WantsDrag(const PointerEvent& event) const override;
    void OnDrag(PointerEvent& event) override;
    void OnSelect() override;
    void OnDeselect() override;

    Ref<Label> label_ = Bind("Text");
    Ref<Object> placeholder_ = BindOptional("Placeholder");
    bool multiline_ = Value("multiline", false);
    bool rich_ = Value("rich", false);  // shows tags in texts that code has set
    int characterLimit_ = Value("characterLimit", 0);
    bool interactable_ = Value("interactable", true);

    std::string text_;
    std::string composition_;
    int caret_ = 0;
    int anchor_ = 0;  // the other end of the selection
    bool focused_ = false;
};

}  // namespace engine
