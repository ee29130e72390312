#pragma once

#include <functional>
#include <string>

#include "engine/core/ref.h"
#include "net/gate.h"
#include "net/socket_thread.h"

namespace braxel {

// Holds the one connection to the game server: asks the gate where it is, connects, and starts over whenever
// the connection is lost, for as long as it takes. Main thread.
class Connector : public engine::Tracked {
public:
    enum class ConnectorState { None, Connecting, ConnectComplete, ConnectError };

    // Each connection is reported when it stands and when it is lost.
    Connector(std::function<void()> onConnected, std::function<void()> onLost);

    void StartConnect();
    void Update();  // every frame
    void Write(std::string frame);
    // The server does its work, so the next failure deserves a quick retry.
    void ConfirmWorking() { retryPause_ = 0; }
    void Fail(ConnectError error);

    ConnectorState State() const { return state_; }
    bool IsConnect() const { return state_ == ConnectorState::ConnectComplete; }

private:
    void OnGateAnswer(const std::optional<GateAnswer>& answer);
    void OnReport(int attempt, ConnectError error);

    std::function<void()> onConnected_, onLost_;
    ConnectorState state_ = ConnectorState::None;
    int attempt_ = 0;             // counts the attempts, to tell late news of earlier ones
    double connectDeadline_ = 0;  // of the running attempt to reach the server; 0 while there is none
    double retryTime_ = 0;
    double retryPause_ = 0;
    SocketThread socket_;
};

}  // namespace braxel
