#pragma once

#include "chess/records/game_entity.h"
#include "economy/results/game_outcome.h"
#include "economy/screens/results/hand_clash.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"

namespace braxel {

// The common part of all results: who has won and how, both hands, and the buttons that save or share the
// game.
class ResultStage : public engine::Component {
public:
    void Show(const GamePtr& game);

private:
    struct Look : Fields {
        std::shared_ptr<const engine::Sprite> title = Value("title", std::shared_ptr<const engine::Sprite>());
        engine::Color light = Value("light", engine::kWhite);
        std::string endSound = Value("endSound", "");
    };

    static void PlaySounds(GameResult result, const std::string& endSound);
    void ListenToButtons();

    engine::Ref<engine::Image> light_ = Bind("Light");
    engine::Ref<engine::Image> m_ImgResult = Bind("m_ImgResult");
    engine::Ref<engine::Label> m_ResultConditionText = Bind("m_ResultConditionText");
    engine::Ref<HandClash> hands_ = Bind("Hands");
    engine::Records<Look> looks_ = List("look");  // won, lost, drawn
    engine::Ref<engine::Button> m_SaveBtn = Bind("m_SaveBtn");
    engine::Ref<engine::Object> IconSave = Bind("IconSave");
    engine::Ref<engine::Object> IconSaveSelected = Bind("IconSaveSelected");
    engine::Ref<engine::Button> m_ShareBtn = Bind("m_ShareBtn");
    GamePtr game_;
    engine::Connections following_;
};

}  // namespace braxel
