#include "net/msg_hander.h"

#include "engine/core/log.h"
#include "framework/singleton.h"
#include "framework/thread_manager.h"
#include "net/frames.h"
#include "net/network_mgr.h"
#include "protocol/constant.pb.h"

namespace braxel {
namespace {

using protodata::Protocol;
using MessageEvent = engine::Event<const Message&>;

struct Listeners : VuvuSingleton<Listeners> {
    std::map<int, MessageEvent> handlers;
    std::map<Error, MessageEvent> reactions;
};

template <class Key>
void Tell(const std::map<Key, MessageEvent>& listeners, Key key, const char* name, const Message& message) {
    const auto event = listeners.find(key);
    if (event != listeners.end()) event->second.RaiseEach(name + std::to_string(key), message);
}

// This client has no receiver for these messages.
bool IsUnwanted(int id) {
    switch (id) {
        case Protocol::S2C_51_NUDGE_GAME_NOTIFY:
        case Protocol::S2C_259_GET_APPLY_JOIN_SQUAD_LIST:
        case Protocol::S2C_279_GET_SQUAD_TRADE_OFFER_LIST:
        case Protocol::S2C_319_GET_NEW_FRIEND_NOTIFY_HISTORY:
            return true;
        default:
            return false;
    }
}

// Messages that also reach a client that hasn't signed in: results of a login, the server's time, and
// notifications that don't depend on the login data.
bool ReachesAnyone(int id) {
    switch (id) {
        case Protocol::S2C_1_REGISTER:
        case Protocol::S2C_5_HEART:
        case Protocol::S2C_331_CONFIRM_GAME_START_NOTIFY:
        case Protocol::S2C_339_UPDATE_FRIEND_DATA_NOTIFY:
        case Protocol::S2C_349_OTHER_DEVICE_LOGIN_NOTIFY:
            return true;
        default:
            return false;
    }
}

}  // namespace

engine::Connection MsgHander::On(MessageHandler handler) {
    return Listeners::Instance().handlers[handler.Id()].Add(handler);
}

engine::Connection MsgHander::OnError(Error code, std::function<void(const Message&)> reaction) {
    return Listeners::Instance().reactions[code].Add(std::move(reaction));
}

bool MsgHander::OnMsg(std::string_view frame) {
    const ServerFrame content = ServerFrame::Parse(frame);
    const int id = content.messageId, request = content.clientMessageId;
    const bool isKnown = id % 2 != 0 && !IsUnwanted(id) && protodata::FindMessageType(id);
    if (!isKnown) engine::log::Error("{}", id);
    const std::shared_ptr<Message> message = isKnown ? protodata::ParseMessage(id, content.payload) : nullptr;
    if (!message) {
        if (request == 0) return !isKnown;
        ThreadManager::ExecuteOnMainThread([request] { NetworkMgr::Instance().ReceiveUnreadable(request); },
                                           "unreadable reply");
        return false;
    }

    const Error error = protodata::ErrorCode(*message);
    if (error != protodata::CODE_0_OK) {
        ThreadManager::ExecuteOnMainThread([message, error] {
            Tell(Listeners::Instance().reactions, error, "reaction to error ", *message);
        });
    } else {
        const auto post = ReachesAnyone(id) ? ThreadManager::ExecuteOnMainThread
                                            : ThreadManager::ExecuteOnMainThreadAndCheckLogin;
        post([message, id] { Tell(Listeners::Instance().handlers, id, "message ", *message); },
             "server message");
    }
    if (request != 0) {
        ThreadManager::ExecuteOnMainThread(
            [message, request, error] { NetworkMgr::Instance().ReceivePkg(request, *message, error); },
            "reply " + std::to_string(id));
    }
    return true;
}

}  // namespace braxel
