#pragma once

namespace server {

struct World;

// Answers requests about the academy's map.
void AnswerAcademy(World& world);

}  // namespace server
