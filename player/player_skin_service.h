#pragma once

namespace braxel {

// Takes skins into use. The server is told of what has changed.
class PlayerSkinService {
public:
    void SelectHand(int handID, int handPhase);
    void SelectPiece(int skinID, int phase);
    void UnlockFirstPieces();      // those that every player begins with
    void SelectEmote(int skinID);  // more than nine push out the ones chosen first
    void UnSelectEmote(int skinID);
};

}  // namespace braxel
