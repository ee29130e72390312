#pragma once

#include <cstdint>
#include <filesystem>

// A headless client that plays random moves. Commands on stdin: "meet UID" names the opponent, "play UID" and
// "search UID" also ask for a game, and "quit 0" closes the client as players do. Output:
//
//     in UID                            signed in
//     at GAME WHITE BLACK REST MOVES    the game has changed; WHITE and BLACK are the seconds on the clocks
//     over GAME 0 0 - MOVES             the game is over, and its reward has arrived
//     wrong TEXT                        a violated invariant
void PlayGames(const std::filesystem::path& folder, std::uint16_t gatePort);
