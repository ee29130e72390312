#pragma once

namespace braxel {

// Puts the outside services in place that the deployment names.
void SetServices();

}  // namespace braxel
