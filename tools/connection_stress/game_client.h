#pragma once

#include <cstdint>
#include <filesystem>

// A headless client that plays random moves. It reads commands from stdin, each followed by the
// opponent's UID:
//
//     meet                waits for a game
//     play                starts a game with this friend
//     search              searches for a live game
//     minimise, restore   change the window
//     login               signs in again
//     quit                closes the client like a player does
//
// Its output:
//
//     in UID                            signed in
//     at GAME WHITE BLACK REST MOVES    the game has changed; WHITE and BLACK are the seconds on the clocks
//     over GAME 0 0 - MOVES             the game is over, and its reward has arrived
//     wrong TEXT                        a violated invariant
void PlayGames(const std::filesystem::path& folder, std::uint16_t gatePort);
