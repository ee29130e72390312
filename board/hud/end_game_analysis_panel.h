#pragma once

#include "board/hud/base_game_panel.h"
#include "chess/records/game_entity.h"

namespace braxel {

// The panel around a finished game, where players can step through it, save or share it, and leave an emote.
class EndGameAnalysisPanel : public BaseGamePanel {
public:
    void OnStart() override;

private:
    void OnEmotionBtn() override;
    void OnPinBtn();
    bool IsOwner() const;

    // A button that also shows a state: "Save" or "Saved".
    struct Mark : Fields {
        void Show(bool marked) const;

        engine::Ref<engine::Button> button = Bind("button");
        engine::Ref<engine::Image> icon = Bind("icon");
        engine::Ref<engine::Object> selected = Bind("selected");
        engine::Ref<engine::Label> text = Bind("text");
        std::string off = Value("off", ""), on = Value("on", "");
        engine::Color offColor = Value("offColor", engine::Color(135, 144, 166, 255) / 255.f);
        engine::Color onColor = Value("onColor", engine::Color(167, 110, 26, 255) / 255.f);
    };

    engine::Records<Mark> marks_ = List("mark");  // saving, then pinning
    engine::Ref<engine::Button> m_ShareBtn = Bind("m_ShareBtn");
    engine::Ref<engine::Label> m_LeaveEmoteText = Bind("m_LeaveEmoteText");
    GamePtr entity_;
    engine::Connections following_;
};

}  // namespace braxel
