#include "net/connector.h"

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/platform/system.h"
#include "framework/config/deployment.h"
#include "net/disconnect_notice.h"
#include "net/net_panels.h"

namespace braxel {
namespace {

constexpr double kConnectSeconds = 3;
constexpr double kFirstPause = 0.1, kPauseGrowth = 1.25, kLongestPause = 0.5;

// Stays until the player comes back with a newer client.
void AskForUpdate() {
    NetPanels::Get().openSingleConfirm("New Update is required!", "Update", [] {
        engine::OpenAddress(Deployment::Get().Setting("storePage"));
        AskForUpdate();
    });
}

}  // namespace

std::string_view Describe(ConnectError error) {
    switch (error) {
        case ConnectError::None:
            return "no error";
        case ConnectError::GateError:
            return "no word from the gate where the server is";
        case ConnectError::WriteOuttime:
            return "the server doesn't reply";
        case ConnectError::ReadError:
            return "reading failed";
        case ConnectError::WriteError:
            return "writing failed";
        case ConnectError::SocketConnectOutTime:
            return "the server can't be reached in time";
        case ConnectError::SocketConnectFail:
            return "the server can't be reached";
    }
    return "unknown error";
}

Connector::Connector(std::function<void()> onConnected, std::function<void()> onLost)
    : onConnected_(std::move(onConnected)),
      onLost_(std::move(onLost)),
      socket_(engine::Weak(this, [this](int attempt, ConnectError error) { OnReport(attempt, error); })) {}

void Connector::StartConnect() {
    state_ = ConnectorState::Connecting;
    ++attempt_;
    AskGate(engine::Weak(this, [this, attempt = attempt_](const std::optional<GateAnswer>& answer) {
        if (attempt == attempt_ && state_ == ConnectorState::Connecting) OnGateAnswer(answer);
    }));
}

void Connector::OnGateAnswer(const std::optional<GateAnswer>& answer) {
    if (!answer) {
        DisconnectNotice::Instance().Open(DisconnectNotice::Connection);
        Fail(ConnectError::GateError);
        return;
    }
    DisconnectNotice::Instance().Close(DisconnectNotice::Connection);
    if (answer->HasServer()) {
        connectDeadline_ = engine::Clock::Get().RealTime() + kConnectSeconds;
        socket_.Connect(attempt_, answer->host, answer->port);
        return;
    }
    // There is nothing to be had by asking again: the player has to act.
    NetPanels& panels = NetPanels::Get();
    panels.closeLoading();
    if (answer->maintenanceEnd != 0) {
        panels.openMaintenance(answer->maintenanceEnd);
    } else {
        AskForUpdate();
    }
}

void Connector::OnReport(int attempt, ConnectError error) {
    if (attempt != attempt_) return;
    if (error != ConnectError::None) {
        Fail(error);
    } else if (state_ == ConnectorState::Connecting) {
        connectDeadline_ = 0;
        state_ = ConnectorState::ConnectComplete;
        onConnected_();
    }
}

void Connector::Update() {
    const double now = engine::Clock::Get().RealTime();
    if (state_ == ConnectorState::Connecting && connectDeadline_ != 0 && now > connectDeadline_) {
        Fail(ConnectError::SocketConnectOutTime);
    }
    if (state_ == ConnectorState::ConnectError && now >= retryTime_) StartConnect();
}

void Connector::Write(std::string frame) {
    socket_.Write(std::move(frame));
}

void Connector::Fail(ConnectError error) {
    if (state_ != ConnectorState::Connecting && state_ != ConnectorState::ConnectComplete) return;
    engine::log::Info("connection given up: {}", Describe(error));
    state_ = ConnectorState::ConnectError;
    // The first retry follows at once.
    retryTime_ = engine::Clock::Get().RealTime() + retryPause_;
    retryPause_ = std::clamp(retryPause_ * kPauseGrowth, kFirstPause, kLongestPause);
    connectDeadline_ = 0;
    socket_.Close();
    onLost_();
}

}  // namespace braxel
