#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace engine {

// Shows a plain card with some choices on top of everything, for services that have their own dialogs on
// phones. Closing it makes no choice.
void ShowChoiceCard(const std::string& title, const std::vector<std::string>& choices,
                    std::function<void(std::optional<std::size_t>)> done);

// Plays the game's sound for a tap on a choice. Set when the screens are started.
inline std::function<void()> playChoiceSound;

}  // namespace engine
