#pragma once

namespace server {

struct World;

// Answers developer commands.
void AnswerCommands(World& world);

}  // namespace server
