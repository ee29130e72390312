#include "social/screens/squads/share_to_squad_panel.h"

#include "engine/scene/component_types.h"
#include "engine/text/label.h"
#include "framework/braxel.h"
#include "social/squads/squad_service.h"

namespace braxel {

REGISTER_COMPONENT(ShareToSquadPanel);

void ShareToSquadPanel::OnCreate() {
    for (const SquadPtr& squad : SquadRepository::Instance().list_squads) {
        if (squad->uid() == SquadRepository::kGlobalChat) continue;
        engine::Object& item = m_SquadPrefab->Copy(m_SquadParent);
        item.SetActive(true);
        item.Find<engine::Label>("SquadNameText")->SetText(squad->name());
        item.Get<engine::Button>()->onClick.Add(this, [this, uid = squad->uid()] {
            Braxel::SquadService().ShareGameToSquad(m_GameID, uid);
            card_->Close();
        });
    }
}

}  // namespace braxel
