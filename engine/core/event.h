#pragma once

#include <algorithm>
#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/core/call_out.h"
#include "engine/core/ref.h"

namespace engine {

// A callback. Two callbacks are equal if they name the same method of the same object, so Event::Remove can
// find one by its method. A callback isn't called any more once its owner is gone. Only one without captures
// needs no owner.
template <class... Args>
class Delegate {
public:
    template <class T, class C>
    Delegate(T* object, void (C::*method)(Args...))
        : call_([object, method](Args... args) { (object->*method)(args...); }), object_(object) {
        static_assert(sizeof(method) <= sizeof(method_));
        std::memcpy(method_.data(), &method, sizeof(method));
        methodType_ = &typeid(method);
        OwnBy(object);
    }
    // Lives as long as its owner, and equals no other callback.
    template <class T, class F>
    requires std::is_invocable_v<F&, Args...> Delegate(T* owner, F function) : call_(std::move(function)) {
        OwnBy(owner);
    }
    template <class F>
    requires std::is_empty_v<F> Delegate(F function) : call_(std::move(function)) {}
    // For a caller that drops the callback before its captures are gone.
    template <class F>
    static Delegate WithoutOwner(F function) {
        Delegate delegate;
        delegate.call_ = std::move(function);
        return delegate;
    }

    bool IsGone() const { return owned_ && owner_.IsOver(); }
    void operator()(Args... args) const { call_(args...); }
    bool operator==(const Delegate& other) const {
        return object_ && object_ == other.object_ && method_ == other.method_ &&
               *methodType_ == *other.methodType_;
    }

private:
    Delegate() = default;

    void OwnBy(const Tracked* owner) {
        owner_ = owner->GetLife();
        owned_ = true;
    }

    std::function<void(Args...)> call_;
    const void* object_ = nullptr;
    std::array<char, 2 * sizeof(void*)> method_{};
    const std::type_info* methodType_ = nullptr;
    Life owner_;
    bool owned_ = false;
};

// One listener of one event. Disconnecting it twice, or after the event was destroyed, does nothing.
class Connection {
public:
    Connection() = default;
    explicit Connection(std::weak_ptr<bool> listening) : listening_(std::move(listening)) {}
    void Disconnect() {
        if (auto listening = listening_.lock()) *listening = false;
    }

private:
    std::weak_ptr<bool> listening_;
};

// Connections that end together, at the latest when this object is destroyed.
class Connections {
public:
    Connections() = default;
    Connections(Connections&&) = default;
    ~Connections() { DisconnectAll(); }

    void operator+=(Connection connection) { connections_.push_back(std::move(connection)); }
    void DisconnectAll() {
        for (auto& connection : connections_) connection.Disconnect();
        connections_.clear();
    }

private:
    std::vector<Connection> connections_;
};

// Calls its listeners synchronously, in the order in which they were added. While it is raised, listeners may
// add, remove and clear listeners, or destroy the event. Listeners that are added meanwhile are first called
// the next time; those that are removed, or whose owner is gone, aren't called any more.
template <class... Args>
class Event {
public:
    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;
    ~Event() { Clear(); }

    // event.Add(this, &Panel::OnClose), event.Add(this, [..] {..}) or event.Add([] {..})
    template <class Owner, class Callback>
    Connection Add(Owner* owner, Callback callback) {
        return Add(Delegate<Args...>(owner, std::move(callback)));
    }
    Connection Add(Delegate<Args...> delegate) {
        if (!state_) state_ = std::make_shared<State>();
        auto listener = std::make_shared<Listener>(std::move(delegate));
        state_->listeners.push_back(listener);
        return Connection(std::shared_ptr<bool>(listener, &listener->listening));
    }
    // Without an owner, captures may be gone before the event is. So keep the connection as long as they
    // exist.
    template <class Callback>
    requires(!std::is_convertible_v<Callback, Delegate<Args...>>) [[nodiscard]] Connection
        Add(Callback callback) {
        return Add(Delegate<Args...>::WithoutOwner(std::move(callback)));
    }
    // Removes one listener with this object and method, if there is one.
    template <class T, class C>
    void Remove(T* object, void (C::*method)(Args...)) {
        if (!state_) return;
        const Delegate<Args...> wanted(object, method);
        for (auto& listener : state_->listeners) {
            if (!listener->listening || !(listener->delegate == wanted)) continue;
            listener->listening = false;
            break;
        }
        state_->Tidy();
    }
    template <class Owner, class Callback>
    Connection ReplaceAll(Owner* owner, Callback callback) {
        Clear();
        return Add(owner, std::move(callback));
    }
    void Clear() {
        if (!state_) return;
        for (auto& listener : state_->listeners) listener->listening = false;
        if (!state_->listeners.empty()) ++state_->timesCleared;
        state_->Tidy();
    }
    // The number of times that all listeners were removed, so that callers can tell whether theirs still
    // exist.
    int TimesCleared() const { return state_ ? state_->timesCleared : 0; }
    std::size_t ListenerCount() const {
        if (!state_) return 0;
        return static_cast<std::size_t>(std::ranges::count_if(
            state_->listeners, [](const auto& listener) { return listener->IsAlive(); }));
    }
    bool HasListeners() const { return ListenerCount() > 0; }

    // An exception in a listener stops the event and reaches the caller.
    void Raise(Args... args) const {
        Walk([&](const Delegate<Args...>& delegate) { delegate(args...); });
    }
    // For events of the engine: an exception only ends the listener that threw it.
    void RaiseEach(std::string_view name, Args... args) const {
        Walk([&](const Delegate<Args...>& delegate) { CallOut(name, {}, [&] { delegate(args...); }); });
    }

private:
    struct Listener {
        explicit Listener(Delegate<Args...> callback) : delegate(std::move(callback)) {}
        bool IsAlive() const { return listening && !delegate.IsGone(); }

        Delegate<Args...> delegate;
        bool listening = true;
    };
    struct State {
        void Tidy() {
            if (raising > 0) return;
            std::erase_if(listeners, [](const auto& listener) { return !listener->IsAlive(); });
        }

        std::vector<std::shared_ptr<Listener>> listeners;
        int raising = 0;
        int timesCleared = 0;
    };

    template <class Call>
    void Walk(Call call) const {
        if (!state_) return;
        struct Raising {
            explicit Raising(std::shared_ptr<State> raised) : state(std::move(raised)) { ++state->raising; }
            ~Raising() {
                --state->raising;
                if (sawDead) state->Tidy();
            }
            std::shared_ptr<State> state;
            bool sawDead = false;
        } raising(state_);
        const std::size_t count = raising.state->listeners.size();
        for (std::size_t i = 0; i < count; ++i) {
            Listener& listener = *raising.state->listeners[i];
            if (listener.IsAlive()) call(listener.delegate);
            if (!listener.IsAlive()) raising.sawDead = true;
        }
    }

    std::shared_ptr<State> state_;
};

}  // namespace engine
