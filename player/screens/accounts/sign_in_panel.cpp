#include "player/screens/accounts/sign_in_panel.h"

#include "chess/rules/piece.h"
#include "engine/core/random.h"
#include "engine/render/image.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/text/format.h"
#include "framework/braxel.h"
#include "framework/config/confige_mgr.h"
#include "net/login/login_service.h"
#include "player/player_repository.h"
#include "ui/kit/ui_load.h"
#include "ui/panels/panel_anim_util.h"

namespace braxel {

REGISTER_COMPONENT(SignInPanel);

void SignInPanel::OnCreate() {
    if (!LoginService::HasOutsideAccounts()) {
        text_->SetText("There are no accounts on this server, but you can play without one.");
        for (const auto& button : {m_GoogleBtn, m_AppleBtn}) button->GetObject().SetActive(false);
    }
    m_GoogleBtn->onClick.Add(this, [] { Braxel::LoginService().StartGoogleLogin(); });
    m_AppleBtn->onClick.Add(this, [] { Braxel::LoginService().StartAppleLogin(); });
    m_UnsecuredBtn->onClick.Add(this, &SignInPanel::OnUnsecured);
    Braxel::LoginService().onLoginFailed.Add(this, [this] { m_UnsecuredBtn->SetInteractable(true); });
    PlayerRepository::Instance().ReqRefreshActivityNum(engine::Weak(this, [this] {
        m_PlayerText->SetText(engine::Format("Over {0:N0} have joined Torvane!",
                                             PlayerRepository::Instance().GetRegisterNum()));
    }));
    ShowKings();
}

// Only one login runs at a time. If it succeeds, the screen closes.
void SignInPanel::OnUnsecured() {
    m_UnsecuredBtn->SetInteractable(false);
    Braxel::LoginService().Login();
}

void SignInPanel::ShowKings() {
    std::vector<const PieceSkin*> sets;
    for (const auto& [cid, row] : ConfigeMgr::Instance().m_PieceSkinConfigs) sets.push_back(&row);
    sets = engine::Random::Get().Shuffled(std::move(sets));
    std::vector<engine::Ref<engine::Object>> kings;
    std::size_t perLine = 1;
    for (const auto& line : lines_) {
        perLine = line->ChildCount();
        for (const auto& cell : line->Children()) {
            const PieceSkin& set = *sets[kings.size() % sets.size()];
            cell->Find<engine::Image>("shadow")->SetSprite(
                UILoad::GetPieceShadow(Piece::King, set.skin_id, set.unlock_phase));
            cell->Find<engine::Image>("icon")->SetSprite(
                UILoad::GetPieceSprite(Piece::King, set.skin_id, set.unlock_phase));
            kings.push_back(cell.get());
        }
    }
    PanelAnimUtil::GridListAnim(kings, static_cast<int>(perLine));
}

}  // namespace braxel
