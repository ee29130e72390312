#pragma once

#include <cstdint>
#include <filesystem>

// A headless client that plays random moves. It reads commands from stdin: "meet UID" sets the opponent,
// "play UID" and "search UID" also start a game, and "quit 0" closes the client like a player does. Its
// output:
//
//     in UID                            signed in
//     at GAME WHITE BLACK REST MOVES    the game has changed; WHITE and BLACK are the seconds on the clocks
//     over GAME 0 0 - MOVES             the game is over, and its reward has arrived
//     wrong TEXT                        a violated invariant
void PlayGames(const std::filesystem::path& folder, std::uint16_t gatePort);
