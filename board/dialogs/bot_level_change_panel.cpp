#include "board/dialogs/bot_level_change_panel.h"

#include <algorithm>
#include <cmath>

#include "engine/anim/tween.h"
#include "engine/render/camera.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/ui/button.h"
#include "framework/audio/audio_mgr.h"
#include "framework/audio/handheld_mgr.h"
#include "framework/braxel.h"
#include "framework/config/confige_mgr.h"
#include "player/system_setting_service.h"

namespace braxel {

REGISTER_COMPONENT(BotLevelChangePanel);

void BotLevelChangePanel::OnCreate() {
    levels_ = static_cast<int>(ConfigeMgr::Instance().m_BuddyBot.Count());
    for (int level = 0; level < levels_; ++level) {
        engine::Object& dot = m_DotPrefab->Copy(&m_ProgressBack->GetObject());
        dot.SetActive(true);
        dot.GetRect().SetAnchoredPosition({DotAt(level), 0});
        dot.Get<engine::Button>()->onClick.Add(this, [this, level] { OnClickDot(level); });
    }
    m_ProgressBar->GetObject().MoveLast();
}

void BotLevelChangePanel::OnStart() {
    SetBotLevel(0);
}

float BotLevelChangePanel::DotAt(int level) const {
    constexpr float kEnd = 16;
    const float length = m_ProgressBack->Size().x - 2 * kEnd;
    return kEnd + length * static_cast<float>(level) / static_cast<float>(std::max(levels_ - 1, 1));
}

int BotLevelChangePanel::GetMinDistanceLevel(float width) const {
    int nearest = 0;
    for (int level = 1; level < levels_; ++level) {
        if (std::abs(DotAt(level) - width) < std::abs(DotAt(nearest) - width)) nearest = level;
    }
    return nearest;
}

void BotLevelChangePanel::SetBotLevel(float seconds) {
    const int level =
        std::clamp(Braxel::SystemSettingService().GetBuddyBotElo(), 0, std::max(levels_ - 1, 0));
    if (seconds > 0) {
        engine::Tween::Resize(m_ProgressBar, {DotAt(level), engine::kKeep}, seconds);
    } else {
        m_ProgressBar->SetSize({DotAt(level), m_ProgressBar->Size().y});
    }
    m_DiffcultText->SetText(ConfigeMgr::Instance().m_BuddyBot.At(level).difficulty);
}

void BotLevelChangePanel::OnDrag(engine::PointerEvent& event) {
    engine::Tween::KillOn(m_ProgressBar);
    const float x =
        engine::ViewOf(GetObject()).ToRect(event.position, *m_ProgressBack).x + m_ProgressBack->Size().x / 2;
    const float width = std::clamp(x, DotAt(0), DotAt(levels_ - 1));
    m_ProgressBar->SetSize({width, m_ProgressBar->Size().y});
    UpdateDifficultyText(GetMinDistanceLevel(width));
}

void BotLevelChangePanel::OnEndDrag(engine::PointerEvent&) {
    Braxel::SystemSettingService().SetBuddyBotElo(GetMinDistanceLevel(m_ProgressBar->Size().x));
    SetBotLevel(0.1f);
}

void BotLevelChangePanel::OnClickDot(int level) {
    Braxel::SystemSettingService().SetBuddyBotElo(level);
    UpdateDifficultyText(level);
    SetBotLevel(0.1f);
}

void BotLevelChangePanel::UpdateDifficultyText(int level) {
    const std::string& difficulty = ConfigeMgr::Instance().m_BuddyBot.At(level).difficulty;
    if (m_DiffcultText->Text() == difficulty) return;
    HandheldMgr::VibrateSuccess();
    AudioMgr::Instance().PlayEffect("big_toggle_click");
    m_DiffcultText->SetText(difficulty);
}

}  // namespace braxel
