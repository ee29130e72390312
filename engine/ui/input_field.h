#pragma once

#include <functional>
#include <string>

#include "engine/core/event.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "engine/ui/pointer.h"

namespace engine {

class TextMarks;

// A text field with a single line or, with `multiline`, with several wrapped lines. Positions in the text are
// counted in characters, not bytes.
class InputField : public Component,
                   public PointerDownHandler,
                   public PointerClickHandler,
                   public DragHandler,
                   public SelectHandler,
                   public KeyboardHandler {
public:
    // Also raised when code sets another text, inside that call. A handler may change the text again.
    Event<const std::string&> onValueChanged;
    Event<const std::string&> onSubmit;  // raised by Enter; the field keeps the focus
    Event<> onFocus;

    const std::string& Text() const { return text_; }
    void SetText(const std::string& text);

    void Focus();
    void Blur();
    bool IsFocused() const { return focused_; }

    // Called for each character that is typed, pasted or composed, with the current text, the position and
    // the character. Returns the character to insert, or 0 to reject it.
    std::function<char32_t(const std::string& text, int index, char32_t character)> validate;

    void SetCharacterLimit(int limit) { characterLimit_ = limit; }  // in UTF-16 units; 0 for no limit

    // The height that the whole text needs at the field's current width.
    float PreferredHeight() const;

    void Select(int from, int to);  // places the caret at `to`
    std::string SelectedText() const;

    bool IsInteractable() const { return interactable_; }
    void SetInteractable(bool interactable);

    void OnCreate() override;
    void OnHide() override;
    void OnLateUpdate() override;
    void CopyFrom(const Component& source) override {
        interactable_ = static_cast<const InputField&>(source).interactable_;
    }

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerClick(PointerEvent&) override {}  // keeps taps from the objects behind the field
    bool WantsDrag(const PointerEvent& event) const override;
    void OnDrag(PointerEvent& event) override;
    void OnSelect() override;
    void OnDeselect() override;
    void OnKey(KeyStroke stroke) override;
    void OnType(const std::string& text) override;
    void OnCompose(const std::string& text) override;

private:
    int Length() const { return static_cast<int>(characters_.size()); }
    // Returns the next or previous grapheme boundary, or word boundary.
    int Next(int index, bool word) const;
    int Previous(int index, bool word) const;
    int IndexAt(Vec2 screen) const;
    int LineAway(int lines) const;
    int LineEnd(int way) const;  // the last place for a caret in its line, forwards or (-1) backwards
    int ByteOf(int index) const;
    int IndexOf(int byte) const;

    void MoveCaret(int index, bool select);
    void Insert(const std::string& text);
    void Erase(int from, int to);
    void Change(std::u32string characters, int caret);
    void Edit(std::u32string characters, int caret);  // a change by the player
    void Show();
    void LoseFocus();

    Ref<Label> label_ = Bind("Text");
    Ref<Object> placeholder_ = BindOptional("Placeholder");  // shown while the field is empty and not focused
    bool multiline_ = Value("multiline", false);
    bool rich_ = Value("rich", false);  // interprets tags in a text set by code, until the field is focused
    int characterLimit_ = Value("characterLimit", 1000);
    bool interactable_ = Value("interactable", true);

    Ref<TextMarks> marks_;
    std::u32string characters_;
    std::string text_;         // the same
    std::string composition_;  // the input method's text at the caret, which isn't part of the text yet
    int caret_ = 0;
    int anchor_ = 0;        // the other end of the selection
    Vec2 home_{0, 0};       // the label's upper left corner if the text fits
    double caretTime_ = 0;  // when the caret last moved
    bool focused_ = false;
    bool editing_ = false;  // whether handlers are running for a change by the player
    bool typed_ = false;    // whether the text comes from the player, and must not contain tags
};

}  // namespace engine
