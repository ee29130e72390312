#pragma once

#include <google/protobuf/message.h>

#include <functional>
#include <type_traits>
#include <utility>

#include "protocol/errorcode.pb.h"
#include "protocol/message_table.h"

namespace braxel {

using google::protobuf::Message;
using protodata::Error;

// A callback for one type of message, which is the type of its argument: [](const S2C_69_get_audience& reply)
// {...}
class MessageHandler {
public:
    template <class F>
    requires(!std::is_same_v<std::decay_t<F>, MessageHandler>) MessageHandler(F handler)
        : MessageHandler(std::function(std::move(handler))) {}
    template <class M>
    MessageHandler(std::function<void(const M&)> handler)
        : id_(protodata::MessageId(*M::descriptor())),
          call_([handler = std::move(handler)](const Message& message) {
              handler(dynamic_cast<const M&>(message));
          }) {}

    int Id() const { return id_; }
    void operator()(const Message& message) const { call_(message); }

private:
    int id_;
    std::function<void(const Message&)> call_;
};

// A callback for a successful reply. It is optional, and may ignore the reply: [] {...}
class OnSuccess {
public:
    OnSuccess() = default;
    template <class F>
    requires(!std::is_same_v<std::decay_t<F>, OnSuccess>) OnSuccess(F handler) {
        if constexpr (std::is_invocable_v<F&>) {
            call_ = [handler = std::move(handler)](const Message&) mutable { handler(); };
        } else if constexpr (std::is_invocable_v<F&, const Message&>) {
            call_ = std::move(handler);
        } else {
            call_ = MessageHandler(std::move(handler));
        }
    }
    void operator()(const Message& reply) const {
        if (call_) call_(reply);
    }

private:
    std::function<void(const Message&)> call_;
};

// A callback for a failure: [](Error error) {...} or [](Error error, const S2C_153_bind_google_account&
// reply) {...}. The reply is empty if there was none.
class OnFail {
public:
    OnFail() = default;
    template <class F>
    requires(!std::is_same_v<std::decay_t<F>, OnFail>) OnFail(F handler) {
        if constexpr (std::is_invocable_v<F&, Error>) {
            call_ = [handler = std::move(handler)](Error error, const Message&) mutable { handler(error); };
        } else {
            call_ = Typed(std::function(std::move(handler)));
        }
    }
    void operator()(Error error, const Message& reply) const {
        if (call_) call_(error, reply);
    }

private:
    using Call = std::function<void(Error, const Message&)>;

    template <class M>
    static Call Typed(std::function<void(Error, const M&)> handler) {
        return [handler = std::move(handler)](Error error, const Message& reply) {
            handler(error, dynamic_cast<const M&>(reply));
        };
    }

    Call call_;
};

}  // namespace braxel
