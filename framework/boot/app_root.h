#pragma once

#include <functional>

#include "engine/scene/component.h"
#include "framework/unfilled.h"

namespace braxel {

// Lifecycle hooks. Each is set by the function or class named beside it. AppRoot runs them in the order in
// which they are listed here.
struct AppSteps {
    // Once, when the application starts.
    std::function<void()> openLoadingPanel = Unfilled("openLoadingPanel");  // StartUI
    // Connects to the server. Calls `onConnected` when the game can begin: after the first connection, and
    // after each maintenance.
    std::function<void(std::function<void()> onConnected)> connect = Unfilled("connect");  // StartNet

    // Every frame.
    std::function<void()> updateNetwork = Unfilled("updateNetwork");  // StartNet
    // Not called before the chess engine's first task (m_StockFishOn).
    std::function<void()> updateChessEngine = Unfilled("updateChessEngine");  // AIMgr

    // When the application ends, before onApplicationQuit.
    std::function<void()> closeNetwork = Unfilled("closeNetwork");  // StartNet
};

// The boot object, which starts the application and updates it in all scenes.
class AppRoot : public engine::Component {
public:
    static inline engine::Ref<AppRoot> Instance;
    static inline AppSteps steps;
    // Set by AIMgr with its first task.
    static inline bool m_StockFishOn = false;

    engine::Event<> onApplicationResume;
    engine::Event<> onApplicationPause;
    engine::Event<> onApplicationQuit;  // nothing can be sent after this

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;

private:
    void Quit();
};

}  // namespace braxel
