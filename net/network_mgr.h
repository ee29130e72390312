#pragma once

#include <cstdint>
#include <functional>
#include <list>
#include <memory>
#include <string>

#include "framework/singleton.h"
#include "net/message_handler.h"

namespace braxel {

class Connector;

// Every request to the server, one at a time and in order:
//
//     NetworkMgr::Instance().Send(request, [](const S2C_17_set_nick_name& reply) {...},
//                                 [](Error error) {...});
//
// Requests survive a lost connection, and the server does none of them twice. Main thread.
class NetworkMgr : public VuvuSingleton<NetworkMgr> {
public:
    NetworkMgr();
    ~NetworkMgr() override;

    void Send(const Message& request, OnSuccess success = {}, OnFail fail = {});

    // `onConnectOK` is called when the game can begin: after the first connection, and after each
    // maintenance.
    void Connect(std::function<void()> onConnectOK);
    // Whoever signs in waits for the connection.
    void Hurry();
    // The server closes until then.
    void ShutOut(std::int64_t maintenanceEnd);
    void Update();     // every frame
    void SendHeart();  // tells the server that this player is there
    void Close();

    // From the dispatcher, for every reply.
    void ReceivePkg(std::int32_t clientMsgID, const Message& message, Error error);
    void ReceiveUnreadable(std::int32_t clientMsgID);

private:
    struct Packet {
        int m_MsgID;
        std::int32_t m_ClientMsgID;
        std::string m_Frame;
        OnSuccess m_OnSuccess;
        OnFail m_OnFail;
        bool m_IsSended = false;
        double m_SendTime = 0;
        bool wasUnreadable = false;
    };
    using Queue = std::list<Packet>;

    void OnConnected(bool isEntry);
    void ResetMsgQueueIndex();

    void SendAtFirst(const Message& request);
    Packet Pack(const Message& request);
    void WriteNext();
    Packet Take(Queue::iterator packet);
    Queue::iterator Find(std::int32_t clientMsgID);
    static void Fail(const Packet& packet);

    std::unique_ptr<Connector> m_Connector;
    std::function<void()> m_OnConnectOK;
    Queue m_SendQueue;
    std::int32_t m_ClientMsgID;
    double m_NextHeart = 0;
};

}  // namespace braxel
