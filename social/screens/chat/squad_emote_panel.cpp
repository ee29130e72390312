#include "social/screens/chat/squad_emote_panel.h"

#include "engine/scene/component_types.h"
#include "framework/config/look_ups.h"
#include "player/player_skin_repository.h"
#include "ui/kit/emote_handler.h"
#include "ui/panels/fit_card.h"
#include "ui/panels/panel_anim_util.h"

namespace braxel {

REGISTER_COMPONENT(SquadEmotePanel);

void SquadEmotePanel::OnStart() {
    for (const int emote : PlayerSkinRepository::Instance().Get()->EmotesList) {
        engine::Object& button = EmotionPrefab->Copy(grid_emote);
        button.SetActive(true);
        button.Find<EmoteHandler>("Emotion")->Set(GetEmoteSkinInfo(emote).path);
        button.Get<engine::Button>()->onClick.Add(this, [this, emote] { OnClickEmotion(emote); });
    }
    FitCard(*back_, grid_emote->GetRect());
    PanelAnimUtil::GridListAnim(*grid_emote, 3);
}

void SquadEmotePanel::OnClickEmotion(int emote) {
    if (callBack) callBack(emote);
    card_->Close();
}

}  // namespace braxel
