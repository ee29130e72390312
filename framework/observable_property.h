#pragma once

#include <utility>

#include "engine/core/event.h"
#include "framework/same_value.h"

namespace braxel {

// Handlers take no arguments and read the property themselves, so that one handler can watch several.
class ValueChangedEvent {
public:
    // Also calls the handler immediately, so that observers don't have to read the value first. As with any
    // event, keep the connection of a handler without an owner.
    template <class Owner, class Handler>
    engine::Connection Add(Owner* owner, Handler handler) {
        return Add(engine::Delegate<>(owner, std::move(handler)));
    }
    template <class Handler>
    [[nodiscard]] engine::Connection Add(Handler handler) {
        return Add(engine::Delegate<>::WithoutOwner(std::move(handler)));
    }
    engine::Connection Add(engine::Delegate<> handler) {
        handler();
        return event_.Add(std::move(handler));
    }
    template <class T, class C>
    void Remove(T* object, void (C::*method)()) {
        event_.Remove(object, method);
    }

private:
    template <class T>
    friend class ObservableProperty;

    engine::Event<> event_;
};

// A value that screens can observe:
//
//     ObservableProperty<int> m_Level{1};
//     UntilHidden(player.m_Level.ValueChanged.Add(this, &ProfilePanel::OnLevel));
template <class T>
class ObservableProperty {
public:
    ObservableProperty() = default;
    explicit ObservableProperty(T value) : value_(std::move(value)) {}

    const T& Value() const { return value_; }
    operator const T&() const { return value_; }
    // Raises ValueChanged if the value differs.
    void SetValue(T value) {
        if (IsSameValue(value_, value)) return;
        value_ = std::move(value);
        ValueChanged.event_.Raise();
    }

    ValueChangedEvent ValueChanged;

private:
    T value_{};
};

}  // namespace braxel
