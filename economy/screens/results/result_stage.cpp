#include "economy/screens/results/result_stage.h"

#include "chess/game/chess_game_service.h"
#include "engine/scene/component_types.h"
#include "framework/audio/audio_mgr.h"
#include "framework/braxel.h"
#include "player/player_repository.h"
#include "player/player_skin_repository.h"
#include "protocol/items.h"
#include "social/squads/squad_service.h"

namespace braxel {

REGISTER_COMPONENT(ResultStage);

void ResultStage::Show(const GamePtr& game) {
    game_ = game;
    const auto outcome = game->RewardData.Value().outcome();
    const GameResult result = GetGameResult(outcome, game->SelfColor());
    const Look& look = looks_[static_cast<std::size_t>(result)];
    m_ImgResult->SetSprite(look.title);
    light_->SetColor(look.light);
    const bool isResigned =
        outcome == protodata::WHITE_RESIGNATION || outcome == protodata::BLACK_RESIGNATION;
    m_ResultConditionText->SetText(isResigned && result == GameResult::Loss ? "YOU RESIGNED"
                                                                            : GetOutcomeText(outcome));
    PlaySounds(result, look.endSound);
    AudioMgr::Instance().PlayBGM("LobbyBGM_NO_STATIC", 0.5f);

    const auto& self = *PlayerSkinRepository::Instance().Get();
    const auto other = game->OpponentSkinData();
    // Bots have no hand of their own.
    hands_->Play({self.HandID, self.HandPhase},
                 other.hand() == 0 ? HandClash::Hand{protodata::kFirstHand, 1}
                                   : HandClash::Hand{other.hand(), other.handphase()},
                 result == GameResult::Loss);
    ListenToButtons();
}

void ResultStage::PlaySounds(GameResult result, const std::string& endSound) {
    AudioMgr& audio = AudioMgr::Instance();
    if (result == GameResult::Loss) {
        audio.PlayEffect("game_lose");
    } else {
        audio.PlayEffectDelayed("game_win", 0.3f);
    }
    audio.PlayEffectDelayed(endSound, 0.1f);
}

void ResultStage::ListenToButtons() {
    m_SaveBtn->onClick.Add(this, [this] { Braxel::ChessGameService().SaveGame(game_); });
    m_ShareBtn->onClick.Add(this, [this] { Braxel::SquadService().OpenShareGamePanel(game_->GameID); });
    // The first game ends before the player has a name, but sharing leads to squads, where others see it.
    m_ShareBtn->GetObject().SetActive(!PlayerRepository::Instance().Get()->NickName.Value().empty());
    following_ += game_->Collected.ValueChanged.Add(this, [this] {
        IconSave->SetActive(!game_->Collected);
        IconSaveSelected->SetActive(game_->Collected);
    });
}

}  // namespace braxel
