#pragma once

#include <cstdint>
#include <filesystem>

// A player who moves by chance, with the client's own games on a board without pictures. It reads "play UID"
// from its input and writes what it sees:
//
//     in UID                 signed in
//     at GAME MOVES          the screen and the record have changed
//     over GAME MOVES        the reward is there
//     wrong TEXT             what must never happen
void PlayGames(const std::filesystem::path& folder, std::uint16_t gatePort);
