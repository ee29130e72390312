#include "player/player_skin_service.h"

#include "economy/skins/skin_repository.h"
#include "framework/braxel.h"
#include "framework/config/look_ups.h"
#include "player/player_skin_repository.h"
#include "protocol/items.h"
#include "protocol/limits.h"

namespace braxel {
namespace {

PlayerSkinEntity& Skins() {
    return *PlayerSkinRepository::Instance().Get();
}

void Select(ObservableProperty<int>& id, ObservableProperty<int>& phase, int newID, int newPhase) {
    if (id == newID && phase == newPhase) return;
    id.SetValue(newID);
    phase.SetValue(newPhase);
    PlayerSkinRepository::Instance().UploadSkinData();
}

}  // namespace

PlayerSkinService& Braxel::PlayerSkinService() {
    static braxel::PlayerSkinService service;
    return service;
}

void PlayerSkinService::SelectHand(int handID, int handPhase) {
    Select(Skins().HandID, Skins().HandPhase, handID, handPhase);
}

void PlayerSkinService::SelectPiece(int skinID, int phase) {
    if (GetPieceSkinConfig(skinID, phase).color == "W") {
        Select(Skins().WhitePieceID, Skins().WhitePiecePhase, skinID, phase);
    } else {
        Select(Skins().BlackPieceID, Skins().BlackPiecePhase, skinID, phase);
    }
}

void PlayerSkinService::UnlockFirstPieces() {
    using namespace protodata;
    SelectPiece(kFirstWhitePieces, 1);
    for (const int pieces : {kFirstWhitePieces, kFirstBlackPieces})
        SkinRepository::Instance().SetSkinPhaseUnlocked(pieces, 1);
}

void PlayerSkinService::SelectEmote(int skinID) {
    auto& emotes = Skins().EmotesList;
    if (emotes.Contains(skinID)) return;
    if (emotes.Count() >= protodata::kMaxSelectedEmotes)
        emotes.RemoveRange(0, emotes.Count() - protodata::kMaxSelectedEmotes + 1);
    emotes.Add(skinID);
    PlayerSkinRepository::Instance().UploadSkinData();
}

void PlayerSkinService::UnSelectEmote(int skinID) {
    if (Skins().EmotesList.Remove(skinID)) PlayerSkinRepository::Instance().UploadSkinData();
}

}  // namespace braxel
