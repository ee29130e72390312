#pragma once

#include <array>
#include <optional>

#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "engine/scene/rect.h"
#include "engine/ui/layout.h"
#include "engine/ui/pointer.h"
#include "engine/ui/scroll_motion.h"
#include "engine/ui/scrolling.h"

namespace engine {

// Moves its content behind a viewport. A position counts from 0 to 1, vertically from the bottom (0) to the
// top (1), and lies outside while the content is pulled past an end.
class ScrollView : public Component, public DragHandler, public ScrollHandler, private Scrolling {
public:
    Event<Vec2> onValueChanged;  // the normalised position

    Vec2 NormalizedPosition() const;
    float VerticalNormalizedPosition() const { return NormalizedPosition().y; }
    float HorizontalNormalizedPosition() const { return NormalizedPosition().x; }
    // Stops any movement. Holds, even when the content gets its size only later in this frame.
    void SetNormalizedPosition(Vec2 position);
    void SetVerticalNormalizedPosition(float position);
    void SetHorizontalNormalizedPosition(float position);

    Vec2 Velocity() const;  // of the content, in units per second
    void SetVelocity(Vec2 velocity);
    void Stop() { SetVelocity({0, 0}); }

    Ref<Rect> Content() const { return content_; }
    void SetContent(Ref<Rect> content);
    Rect& Viewport() const;

    bool horizontal = Value("horizontal", false);
    bool vertical = Value("vertical", true);
    bool inertia = Value("inertia", true);
    bool elastic = Value("elastic", true);
    // Off: it moves only by the calls below, which others make for it.
    bool listens = Value("listens", true);

    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnScroll(PointerEvent& event) override;
    // A drag along the axis that this view does not scroll goes to the one further up.
    bool WantsDrag(const PointerEvent& event) const override;
    bool WantsScroll(const PointerEvent& event) const override;

    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;

private:
    friend class RecyclingList;

    // One axis: how far the content has moved from its start, and how far it can.
    struct Span {
        float offset = 0, low = 0, high = 0, view = 0;
    };
    Span Measure(Axis axis) const;
    void MoveTo(Axis axis, float offset);
    float Normalized(Axis axis) const;
    void Update(Axis axis, float seconds);
    void Apply(const Vec2& normalized);
    void MoveOn(float seconds) override;
    void Settle() override;
    void Report();

    struct Asked {
        Vec2 position;
        Vec2 range;
        int frames = 0;
    };

    Ref<Rect> content_ = Bind("content");
    Ref<Rect> viewport_ = BindOptional("viewport");
    std::array<ScrollMotion, 2> motions_;
    std::optional<Asked> asked_;
    Vec2 reported_{0, 0};
};

}  // namespace engine
