#pragma once

#include <string>

#include "economy/screens/quests/quest_slot.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "ui/kit/waiting_button.h"

namespace braxel {

// A quest in the card: its task, its reward, and a button that leads to the right screen.
class QuestItemCtrl : public QuestSlot {
public:
    void OnCreate() override;

    engine::Button& CollectButton() const { return *m_BtnRewardDone; }
    static bool LeadsSomewhere(const std::string& type);  // whether "Go" opens a screen for such quests

protected:
    void OnFace(Face face) override;

private:
    void OnPlayBtn();
    void OnClickRewardDone();
    engine::Routine SendCoins(int amount);

    engine::Ref<engine::Label> m_TxtDescDone = Bind("m_ItemDone/Text");
    engine::Ref<engine::Label> m_TxtDescNew = Bind("m_ItemNew/Text");
    engine::Ref<engine::Label> m_TxtCoinDone = Bind("m_ItemDone/Coins");
    engine::Ref<engine::Label> m_TxtCoinNew = Bind("m_ItemNew/Coins");
    engine::Ref<engine::Button> m_BtnRewardDone = Bind("m_ItemDone/Button");
    engine::Ref<WaitingButton> waiting_ = Bind("m_ItemDone/Button");
    engine::Ref<engine::Button> m_PlayBtn = Bind("m_ItemNew/Button");
    engine::Ref<engine::Label> playText_ = Bind("m_ItemNew/Button/Label");
    int _coinsRewardAmount = 0;
    std::int64_t questUid_ = 0;
};

}  // namespace braxel
