#pragma once

namespace braxel {

// Registers the scene in which every login runs. The other areas register their own scenes.
void SetLoginScene();

}  // namespace braxel
