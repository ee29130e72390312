#include "social/screens/squads/squad_edit_panel.h"

#include "engine/scene/component_types.h"
#include "engine/text/unicode.h"
#include "framework/braxel.h"
#include "player/player_repository.h"
#include "protocol/limits.h"
#include "social/screens/squads/item_member.h"
#include "social/screens/squads/squad_sure_two_panel.h"
#include "social/squads/squad_dialogs.h"
#include "social/squads/squad_service.h"
#include "ui/kit/player_info.h"
#include "ui/kit/ui_load.h"
#include "ui/kit/waiting_button.h"
#include "ui/panels/panel_mgr.h"
#include "ui/panels/question.h"

namespace braxel {
namespace {

constexpr const char* defaultStr =
    "Leader can type anything here, motto, recognition, joke, announcement, etc.";

// Places the star right after the leader's name.
void ShowStar(engine::Object& row) {
    constexpr float kNameStart = 222, kToMiddle = 34;
    const auto star = row.Find<engine::Image>("imgStar");
    const float width = row.Find<engine::Label>("Texts/NameAndFlag/Name")->PreferredWidth();
    star->GetObject().SetActive(true);
    star->GetRect().SetAnchoredPosition(
        {kNameStart + width + kToMiddle, star->GetRect().AnchoredPosition().y});
}

}  // namespace

REGISTER_COMPONENT(SquadEditPanel);

void SquadEditPanel::OnCreate() {
    btnCancel->onClick.Add(this, [this] { card_->Close(); });
    input_squadMotto->SetCharacterLimit(protodata::kMaxMottoLength);
    input_squadMotto->onFocus.Add(this, [this] {
        if (input_squadMotto->Text() == defaultStr) input_squadMotto->SetText("");
    });
    btnDone->onClick.Add(this, &SquadEditPanel::OnClickDone);
    btnDisband->onClick.Add(this, &SquadEditPanel::OnClickDisband);
    toggle_->m_OnToggleValueChange = [this](bool) {
        Braxel::SquadService().ToggleSquadOpen(squadData->uid());
    };
}

void SquadEditPanel::OnStart() {
    input_squadMotto->SetText(squadData->motto().empty() ? defaultStr : squadData->motto());
    toggle_->Init(squadData->open());
    std::size_t place = trsOpenOrClose->SiblingIndex();
    for (const protodata::SquadMemeberData& member : squadData->memberlist()) AddMember(member, ++place);
}

void SquadEditPanel::AddMember(const protodata::SquadMemeberData& member, std::size_t place) {
    engine::Object& row = demoEditMember->Copy(gridEdit);
    row.SetSiblingIndex(place);
    row.SetActive(true);
    row.Get<PlayerInfo>()->Show(UILoad::GetHeadIcon(member.head()), member.name(), member.country(),
                                PlayerCaption(member.level(), static_cast<int>(member.totalcollection())));
    if (member.uid() == squadData->owner()) ShowStar(row);
    row.Find<engine::Label>("textHeart")->SetText(std::to_string(member.heart()));
    const auto remove = row.Find<engine::Button>("Remove/btnRemove");
    remove->GetObject().SetActive(member.uid() != PlayerRepository::Instance().Get()->UID);
    remove->onClick.Add(this, [this, uid = member.uid(), remove, &row] { OnClickRemove(uid, *remove, row); });
}

void SquadEditPanel::OnClickRemove(std::int64_t member, engine::Button& remove, engine::Object& row) {
    Question::Open().Ask(
        "Kicking Player will also remove all Hearts earned by them, are you sure?", "", "Remove",
        [squad = squadData->uid(), member, remove = engine::Ref(&remove), row = engine::Ref(&row)] {
            if (remove) remove->SetInteractable(false);
            Braxel::SquadService().RemoveMember(squad, member, [=](bool isRemoved) {
                if (!row) return;
                isRemoved ? row->Destroy() : remove->SetInteractable(true);
            });
        });
}

void SquadEditPanel::OnClickDone() {
    const std::string& text = input_squadMotto->Text();
    const bool isNew = text != squadData->motto() && text != defaultStr && !text.empty();
    if (isNew && engine::Utf16Length(text) <= protodata::kMaxMottoLength) {
        Braxel::SquadService().ChangeMotto(squadData->uid(), text);
    }
    card_->Close();
}

void SquadEditPanel::OnClickDisband() {
    Question::Open().Ask("Are you sure?", "All members will be kicked and all Hearts will be lost",
                         "Yes, disband", engine::Weak(this, [this] {
                             PanelMgr::Instance()
                                 .OpenPanel<SquadSureTwoPanel>("SquadSureTwoPanel")
                                 ->SetInfo("Disbanding is a permanent action",
                                           "I understand and want to disband", "Disband",
                                           engine::Weak(this, [this](bool sure) {
                                               if (sure) Disband();
                                           }));
                         }));
}

void SquadEditPanel::Disband() {
    Braxel::SquadService().DisbandSquad(
        squadData->uid(),
        [self = engine::Ref<SquadEditPanel>(this), squad = squadData,
         stopWaiting = btnDisband->GetObject().Get<WaitingButton>()->Wait()](bool isDisbanded) {
            stopWaiting();
            if (!isDisbanded) return;
            if (self) self->card_->Close();
            PanelMgr::Instance().OpenPanel<ISquadNotice>("SquadOKPanel")->SetInfo(squad, {}, "");
        });
}

}  // namespace braxel
