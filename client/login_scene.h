#pragma once

namespace braxel {

// The scene in which every login runs. The other scenes come from their areas.
void SetLoginScene();

}  // namespace braxel
