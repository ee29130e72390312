#pragma once

#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "player/player_entity.h"
#include "ui/kit/circle_rouned_ctrl.h"

namespace braxel {

// The player's name, level, coins and gems at the top of a page. Hidden while rewards fly into the floating
// bar.
class TopBarCtrl : public engine::Component {
public:
    void OnCreate() override;

    virtual void RefreshGold();
    virtual void RefreshDiamond();

protected:
    void RefreshName();
    void RefreshLevel();

    PlayerPtr player_;
    engine::Ref<engine::Label> m_TxtName = Bind("m_TxtName");
    engine::Ref<engine::Label> m_TxtLevel = Bind("m_TxtLevel");
    engine::Ref<engine::Label> m_TxtCoin = Bind("m_TxtCoin");
    engine::Ref<engine::Label> m_TxtGem = Bind("m_TxtGem");
    engine::Ref<engine::Image> img_levelMax = Bind("img_levelMax");
    engine::Ref<engine::Object> m_Currency = Bind("m_Currency");
    engine::Ref<CircleRounedCtrl> m_LevelProgress = Bind("m_LevelProgress");
    engine::Ref<engine::Object> m_DotTrain = Bind("m_DotTrain");

private:
    // Before the tutorials about them, new players can't open the profile and the market.
    bool IsProfileDisabled() const;
    void OnClickLevel();
    void OnClickCurrency();
    void OnDotTrainChange();
};

}  // namespace braxel
