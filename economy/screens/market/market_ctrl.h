#pragma once

#include "economy/screens/market/market_section.h"
#include "lobby/lobby_page.h"
#include "onboarding/tutorial_manager.h"

namespace braxel {

// The lobby's market: free banks, shards and packages.
class MarketCtrl : public engine::Component, public ILobbyPage {
public:
    void EnableContent(bool enable) override { m_Content->SetActive(enable); }

    void OnStart() override;

private:
    void OnBuyChipBtn(std::int64_t uid);
    void OnBuyPackage(std::int64_t uid);
    void OnTutorialStepStarted(const std::string& tutorialId, int stepId,
                               const TutorialManager::TutorialStep& step);

    engine::Ref<engine::Object> m_Content = Bind("m_Content");
    engine::Ref<engine::Object> m_catGO = Bind("m_catGO");
    engine::Ref<MarketSection> chips_ = Bind("Chips");
    engine::Ref<MarketSection> packages_ = Bind("Packages");
};

}  // namespace braxel
