#pragma once

#include <string>

#include "server/world/games.h"

// The actions of the players in a running game, whether they come from a client or a simulated player. Each
// one notifies the opponent; the caller saves the game.
namespace server {

struct World;

// Makes a move for the side to move.
Error MakeMove(World& world, protodata::GameInfoData& game, const std::string& move);
void Resign(World& world, protodata::GameInfoData& game, Uid player);
// Call when the side to move has run out of time. Restarts the bot's clock if it couldn't move.
void EndByTime(World& world, protodata::GameInfoData& game);

// Also accepts an offer of the other side. After a refusal, a player can offer again after their next move.
Error OfferDraw(World& world, protodata::GameInfoData& game, Uid player);
Error RefuseDraw(World& world, protodata::GameInfoData& game, Uid player);

// Asks to restart the game with another time control.
Error AskForTimeControl(World& world, protodata::GameInfoData& game, Uid player, int timeConfig);
Error AnswerTimeControl(World& world, protodata::GameInfoData& game, Uid player, bool agree);
void WithdrawTimeControl(World& world, protodata::GameInfoData& game, Uid player);

// Asks to take back the last move.
Error AskForTakeBack(World& world, protodata::GameInfoData& game, Uid player);
Error AnswerTakeBack(World& world, protodata::GameInfoData& game, Uid player, bool agree);

// Switches off hints for both sides until the end of the game. Only possible for a player who hasn't used
// any.
Error SwitchIdeasOff(World& world, protodata::GameInfoData& game, Uid player);
// Can also be called after the end of the game.
void ShowEmote(World& world, const protodata::GameInfoData& game, Uid player, int emote);

// Notifies a player of the end of a game.
void TellEnd(World& world, const protodata::GameInfoData& game, Uid player);
// Removes a game that never took place, because a player didn't arrive or has left for good.
void RemoveGame(World& world, const protodata::GameInfoData& game);

}  // namespace server
