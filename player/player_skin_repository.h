#pragma once

#include "framework/observable_list.h"
#include "framework/observable_property.h"
#include "framework/singleton.h"
#include "protocol/chess.pb.h"

namespace braxel {

// The equipped skins, each with its phase (the upgrade stage): a hand, a white and a black piece set, and
// emotes.
struct PlayerSkinEntity {
    explicit PlayerSkinEntity(const protodata::SkinData& data);

    bool IsPieceSkinUse(int skinID) const;  // in any phase
    bool IsPieceSkinUse(int skinID, int phase) const;
    bool IsHandSkinUse(int cid) const { return cid == HandID; }
    bool IsHandSkinUse(int cid, int phase) const { return cid == HandID && phase == HandPhase; }
    bool IsEmoteUse(int skinID) const { return EmotesList.Contains(skinID); }

    ObservableProperty<int> HandID, HandPhase;
    ObservableProperty<int> WhitePieceID, WhitePiecePhase;
    ObservableProperty<int> BlackPieceID, BlackPiecePhase;
    ObservableList<int> EmotesList;  // in the order in which they were chosen
};

class PlayerSkinRepository : public VuvuSingleton<PlayerSkinRepository> {
public:
    const std::shared_ptr<PlayerSkinEntity>& Get() const { return m_Entity; }  // empty before the first login

    void Init(const protodata::S2C_55_get_select_skin& reply);
    void UploadSkinData();

    engine::Event<> OnSkinSelected;  // raised when another skin was equipped

private:
    std::shared_ptr<PlayerSkinEntity> m_Entity;
};

}  // namespace braxel
