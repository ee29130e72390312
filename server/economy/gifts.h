#pragma once

namespace server {

struct World;

// Answers requests for the rewards of the level-up train and the coin banks.
void AnswerGifts(World& world);

}  // namespace server
