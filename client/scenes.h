#pragma once

namespace braxel {

// Gives the scene manager what each of the five scenes does.
void SetScenes();

}  // namespace braxel
