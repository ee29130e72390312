#pragma once

namespace braxel {

// Installs the external services that the deployment names.
void SetServices();

}  // namespace braxel
