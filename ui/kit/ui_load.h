#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/render/material.h"
#include "engine/render/sprite.h"

namespace protodata {
enum GameType : int;
}

namespace braxel {

enum class HandGestureType {
    Rock_Back,
    Rock_Palm,
    Paper_Back,
    Paper_Palm,
    Scissors_Back,
    Scissors_Palm,
    Pick_Back,
    Thumb_Palm,
    Thumb_Back,
};

// Finds sprites and materials by ids, levels and skins. Returns null if there is none, which Image accepts.
class UILoad {
public:
    using Sprite = std::shared_ptr<const engine::Sprite>;
    using Sprites = std::vector<Sprite>;
    using Material = std::shared_ptr<const engine::Material>;
    using GameType = protodata::GameType;

    // `dir` is "Left", "Mid" or "Right". The default level is the player's own.
    static Sprite GetGameModeIcon(GameType type, const std::string& dir, int level);
    static Sprite GetGameModeIcon(GameType type, const std::string& dir);
    static Sprite GetGameModeIcon(GameType type, int level) { return GetGameModeIcon(type, "Mid", level); }
    static Sprite GetGameModeIconByElo(GameType type, const std::string& dir, float elo);
    static Sprite GetHeadIcon(int head, const std::string& dir = "Mid");
    static Sprite GetRedEye();
    static Sprite LoadCountryFlag(const std::string& name);

    static Sprite LoadHand(int handID, int phase, HandGestureType gesture);
    static Sprite LoadRandomHandGesture(int handID, int phase, bool isLeftHand);

    // Returns a piece of a skin in one of its phases.
    static Sprite GetPieceSprite(int pieceType, int pieceID, int phase);
    static Sprite GetPieceShadow(int pieceType, int pieceID, int phase);
    static Sprites GetPieceBlurSprites(int pieceType, int pieceID, int phase);
    static Sprite GetDefeatKingSprite(int pieceID, int phase);
    static Sprite GetDefeatKingShadow(int pieceID, int phase);
    static Sprite GetMysteryKingPiece();

    // Returns a piece without a skin. `piece` contains the type and the colour.
    static Sprite GetPieceOriginSprite(int pieceType, int color);
    static Sprite GetPieceOriginPremoveSprite(int pieceType, int color);
    static Sprite GetCapturePiece(int piece);
    static constexpr std::array<const char*, 8> m_PieceName{"NONE", "KING",   "PAWN", "KNIGHT",
                                                            "",     "BISHOP", "ROOK", "QUEEN"};

    static Sprite GetItemTypeIcon(int itemID);
    static Sprite GetItemTypeBigIcon(int itemID);  // coins and gems only
    static Sprite GetPackageSprite(const std::string& imageName, bool opened);
    static Sprite GetDronePackageSprite(const std::string& imageName);

    static Material GetSpriteDefault();
    static Material GetSpriteGreyMaterial();
    static Material GetUIGreyMaterial();
    static Material GetUIBlurMaterial();
};

}  // namespace braxel
